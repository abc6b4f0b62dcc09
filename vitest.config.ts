import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const RAIZ = fileURLToPath(new URL('./', import.meta.url));
const SALAS = ['app', 'screens', 'ui', 'stores', 'emission', 'validation', 'lib'];

/**
 * Tests share their modules, which makes them several times faster. The backend's run apart, and so do
 * those that replace a module or use the backend: what they leave behind would change their neighbours.
 */
const APARTE = SALAS.flatMap((sala) =>
  readdirSync(RAIZ + sala, { recursive: true, encoding: 'utf8' }).map((ruta) => `${sala}/${ruta}`),
)
  .filter((ruta) => /\.test\.tsx?$/.test(ruta))
  .filter((ruta) => /\bvi\.(mock|doMock)\(|@\/backend\//.test(readFileSync(RAIZ + ruta, 'utf8')));

export default defineConfig({
  resolve: {
    alias: [
      { find: /^@\//, replacement: RAIZ },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
  },
  define: { __DEV__: 'false' },
  test: {
    setupFiles: ['./vitest.preparar.ts'],
    testTimeout: 60_000,
    // What somebody else stores a moment later may take its time on a busy machine.
    expect: { poll: { timeout: 15_000 } },
    hookTimeout: 180_000,
    projects: [
      {
        extends: true,
        test: {
          name: 'juntas',
          include: [`{${SALAS}}/**/*.test.{ts,tsx}`],
          exclude: APARTE,
          isolate: false,
        },
      },
      {
        extends: true,
        test: {
          name: 'aparte',
          include: ['backend/**/*.test.ts', ...APARTE],
          exclude: ['backend/pruebas/hospedado/**'],
          globalSetup: './backend/pruebas/prepararPlantilla.ts',
        },
      },
    ],
  },
});
