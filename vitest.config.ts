import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: {
    alias: [
      { find: /^@\//, replacement: fileURLToPath(new URL('./', import.meta.url)) },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
  },
  define: { __DEV__: 'false' },
  test: {
    include: ['{app,screens,ui,stores,emission,validation,lib,backend}/**/*.test.{ts,tsx}'],
    exclude: ['backend/pruebas/hospedado/**'],
    globalSetup: './backend/pruebas/prepararPlantilla.ts',
    setupFiles: ['./vitest.preparar.ts'],
    testTimeout: 60_000,
    hookTimeout: 180_000,
  },
});
