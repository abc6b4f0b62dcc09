/**
 * Configures dependency-cruiser so that imports run one way: app over screens, screens over
 * stores, then emission, validation and lib, with the ui kit and the backend to the sides. The
 * patterns here are regular expressions over project paths, shared by several rules. A rule fires
 * when the importing file matches its "from" and the imported one its "to", and one match is
 * enough to break it. Because tsPreCompilationDeps counts imports that vanish when compiled, a
 * type import breaks a rule too, unless that rule excludes the type-only kind.
 */
const nucleo = '^(lib/(fiscal|utils|ventas|cobros|caja|planilla)|validation|emission/builders)/';
/**
 * Matches names ending in .test.ts or .test.tsx, and whatever lies under a pruebas folder. As
 * pathNot in a "from" it exempts tests from the rule.
 */
const pruebas = '\\.test\\.tsx?$|/pruebas/';
const cliente = '^lib/api/supabase\\.ts$';
/**
 * Spread into a "to", it narrows the rule to imports that carry values, so "import type" passes.
 */
const noSoloTipos = { dependencyTypesNot: ['type-only'] };
/**
 * Severity "error" makes the check exit with a failure. A rule given without a comment just
 * carries undefined there.
 */
const prohibe = (name, from, to, comment) => ({ name, severity: 'error', comment, from, to });

/** The rooms of the house and the way the arrows may point, for types too unless a rule lets them go. */
module.exports = {
  forbidden: [
    prohibe(
      'nadie-llama-a-app',
      { path: '^(screens|ui|stores|emission|validation|lib|backend)/' },
      { path: '^app/', dependencyTypesNot: ['type-only'] },
    ),
    prohibe(
      'pantallas-arriba',
      { path: '^(ui|stores|emission|validation|lib|backend)/' },
      { path: '^screens/' },
    ),
    prohibe('kit-solo', { path: '^ui/' }, { path: '^(stores|emission|validation|backend)/' }),
    prohibe('kit-arriba', { path: '^(stores|emission|validation|lib|backend)/' }, { path: '^ui/' }),
    prohibe(
      'tiendas-arriba',
      { path: '^(emission|validation|lib|backend)/' },
      { path: '^stores/' },
    ),
    prohibe(
      'emision-arriba',
      { path: '^(validation|lib)/', pathNot: pruebas },
      { path: '^emission/' },
    ),
    prohibe('validacion-arriba', { path: '^lib/', pathNot: pruebas }, { path: '^validation/' }),
    prohibe('utils-abajo', { path: '^lib/utils/' }, { path: '^lib/(?!utils/)' }),
    prohibe(
      'respaldo-aparte',
      {
        path: '^(app|screens|ui|stores|emission|validation|lib)/',
        pathNot: pruebas,
      },
      { path: '^backend/' },
    ),
    prohibe(
      'nucleo-puro',
      { path: nucleo, pathNot: pruebas },
      { pathNot: [nucleo, '^lib/config\\.ts$'], ...noSoloTipos },
      'The core imports the core, settings and types: the backend issues documents with these same files.',
    ),
    prohibe(
      'reglas-puras',
      { path: '^screens/.*/reglas/', pathNot: pruebas },
      {
        path: '^stores/|^lib/api/(supabase|invocar|pedirConSesion)|/servidor\\.ts$',
        ...noSoloTipos,
      },
      'A rule takes what it needs as arguments.',
    ),
    prohibe(
      'solo-el-servidor-llama',
      { path: '^screens/', pathNot: [pruebas, '/servidor\\.ts$'] },
      { path: cliente },
      "An area's calls stand in its servidor.ts.",
    ),
    prohibe('pruebas-aparte', { pathNot: pruebas }, { path: '/pruebas/', pathNot: 'node_modules' }),
    prohibe(
      'respaldo-usa-el-nucleo',
      { path: '^backend/', pathNot: pruebas },
      { path: '^(lib|emission|stores)/', pathNot: nucleo, ...noSoloTipos },
    ),
    prohibe(
      'hacienda-juzga-sola',
      { path: '^backend/authority/juicio/', pathNot: pruebas },
      { pathNot: '^backend/authority/', ...noSoloTipos },
      'The simulated authority shares no rule with the code that it judges.',
    ),
    prohibe('sin-circulos', {}, { circular: true }),
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '(^|/)(dist|\\.cache|\\.datos)/' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    enhancedResolveOptions: { extensions: ['.ts', '.tsx', '.js', '.json'] },
  },
};
