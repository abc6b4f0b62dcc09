import { defineConfig } from 'vitest/config';
import local from './vitest.config.js';

/** The backend's tests as a hosted project runs it: on a PostgreSQL server, the functions under Deno. */
export default defineConfig({
  ...local,
  test: {
    ...local.test,
    projects: undefined,
    include: ['backend/**/*.test.ts'],
    // These are about the embedded database and its folder, or turn its clock.
    exclude: [
      'backend/server/principal.test.ts',
      'backend/server/datos/datos.test.ts',
      'backend/pruebas/base/noche.test.ts',
    ],
    globalSetup: './backend/pruebas/hospedado/preparar.ts',
    setupFiles: ['./vitest.preparar.ts', './backend/pruebas/hospedado/sustituir.ts'],
  },
});
