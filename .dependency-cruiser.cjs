const nucleo = '^(lib/(fiscal|utils)|validation|emission/builders)/';
const prohibe = (name, from, to, comment) => ({ name, severity: 'error', comment, from, to });

/** The rooms of the house and the way the arrows may point. Type-only imports are free. */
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
      { path: '^stores/', dependencyTypesNot: ['type-only'] },
    ),
    prohibe(
      'emision-arriba',
      { path: '^(validation|lib/fiscal|lib/utils)/' },
      { path: '^emission/', dependencyTypesNot: ['type-only'] },
    ),
    prohibe('validacion-arriba', { path: '^lib/(fiscal|utils)/' }, { path: '^validation/' }),
    prohibe('utils-abajo', { path: '^lib/utils/' }, { path: '^lib/(?!utils/)' }),
    prohibe(
      'respaldo-aparte',
      {
        path: '^(app|screens|ui|stores|emission|validation|lib)/',
        pathNot: '\\.test\\.tsx?$|/pruebas/',
      },
      { path: '^backend/' },
    ),
    prohibe(
      'nucleo-puro',
      { path: nucleo, pathNot: '\\.test\\.ts$' },
      {
        path: '(^|node_modules/)(react|react-native|zustand|@supabase|expo[^/]*|@react-native[^/]*)(/|$)',
      },
      'The backend issues documents with these same files.',
    ),
    prohibe(
      'respaldo-usa-el-nucleo',
      { path: '^backend/', pathNot: '\\.test\\.ts$' },
      { path: '^(lib|emission|stores)/', pathNot: nucleo },
    ),
    prohibe('sin-circulos', {}, { circular: true, dependencyTypesNot: ['type-only'] }),
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '(^|/)(dist|\\.cache|\\.datos)/' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    enhancedResolveOptions: { extensions: ['.ts', '.tsx', '.js', '.json'] },
  },
};
