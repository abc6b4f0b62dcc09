import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { inject } from 'vitest';
import type { Ajustes } from '@/backend/server/ajustes';
import { paqueteDeEstaMaquina } from './postgresDePrueba';

export const SECRETO_DEL_GANCHO = `v1,whsec_${Buffer.alloc(32, 7).toString('base64')}`;

/** The settings of a hosted project whose other services a local backend plays. */
export const variablesDe = (ajustes: Ajustes, baseUrl: string) => ({
  SUPABASE_URL: ajustes.webHost,
  SUPABASE_DB_URL: baseUrl,
  SUPABASE_ANON_KEY: ajustes.claveAnonima,
  SUPABASE_SERVICE_ROLE_KEY: ajustes.claveDeServicio,
  CLAVE_MAESTRA: ajustes.claveMaestra,
  SECRETO_DEL_GANCHO,
  EXPO_PUBLIC_WEB_HOST: ajustes.webHost,
  EXPO_PUBLIC_CORREO_DE_SOPORTE: ajustes.correoDeSoporte,
  HACIENDA_PRUEBAS_URL: ajustes.haciendaUrl['00'],
  HACIENDA_PRODUCCION_URL: ajustes.haciendaUrl['01'],
  HACIENDA_CONSULTA_URL: ajustes.consultaPublicaUrl,
  WOMPI_ENTRADA_URL: ajustes.wompiEntradaUrl,
  WOMPI_API_URL: ajustes.wompiApiUrl,
  CORREO_URL: ajustes.correo?.url ?? `${ajustes.webHost}/simulador/sin-correo`,
  CORREO_CLAVE: ajustes.correo?.clave ?? 'ninguna',
  CORREO_REMITENTE: ajustes.correo?.remitente ?? 'nadie@ejemplo.test',
  AVISOS_URL: ajustes.avisos?.url,
  AVISOS_CLAVE: ajustes.avisos?.clave,
});

/** Starts the written functions under Deno, which may read no file, as in a hosted project. */
export function funcionesEnDeno(variables: Record<string, string | undefined>) {
  const proceso = spawn(
    join(paqueteDeEstaMaquina('@deno'), 'deno'),
    [
      'run',
      '--no-config',
      '--no-prompt',
      '--allow-net',
      '--allow-env',
      'functions/sign-dte/index.ts',
    ],
    {
      cwd: inject('proyecto'),
      env: {
        ...variables,
        NO_COLOR: '1',
        DENO_NO_UPDATE_CHECK: '1',
        DENO_DIR: join(inject('proyecto'), '../deno'),
        DENO_SERVE_ADDRESS: 'tcp:127.0.0.1:0',
      } as unknown as NodeJS.ProcessEnv,
      stdio: ['ignore', 'ignore', 'pipe'],
    },
  );
  const url = new Promise<string>((listo, fallo) => {
    let dicho = '';
    let direccion: string | undefined;
    proceso.stderr.setEncoding('utf8').on('data', (texto: string) => {
      if (direccion) return console.warn(`Deno: ${texto}`);
      dicho += texto;
      direccion = /Listening on (http:[^/]*\/\/[\d.:]+)\//.exec(dicho)?.[1];
      if (direccion) listo(direccion);
    });
    proceso.on('error', fallo).on('close', () => fallo(new Error(dicho)));
  });
  return { url, parar: () => void proceso.kill('SIGKILL') };
}
