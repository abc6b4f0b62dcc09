import { AsyncLocalStorage } from 'node:async_hooks';
import { abrirEmbebida, type OpcionesDeEmbebida } from './datos/embebida';
import type { Consultable, Motor } from './datos/Motor';
import { leerMigraciones, migracionesPendientes, migrar } from './datos/migraciones';

export type { Consultable, Fila } from './datos/Motor';

/** Who a request comes from, as its access token says. */
export interface Persona {
  rol: 'anon' | 'authenticated' | 'service_role';
  claims: Record<string, unknown>;
}

export interface Base extends Motor {
  /** One transaction under the person's role and claims, so that row security applies. */
  como<T>(
    persona: Persona,
    hacer: (tx: Consultable) => Promise<T>,
    opciones?: { soloLectura?: boolean },
  ): Promise<T>;
  /** Throws inside a transaction, where a call that comes back to this base would never end. */
  exigirFuera(): void;
}

interface OpcionesDeBase extends OpcionesDeEmbebida {
  /** A PostgreSQL server, in place of the embedded one. */
  url?: string;
}

/** Opens a database and brings it up to this version; a fresh one in memory when none is named. */
export async function abrirBase({ url, ...opciones }: OpcionesDeBase = {}): Promise<Base> {
  if (!url) return baseSobre(await abrirEmbebida(opciones));
  const { abrirPostgres, conUnaConexion } = await import('./datos/postgres');
  const migraciones = await leerMigraciones();
  await conUnaConexion(url, async (ejecutar) =>
    migrar(ejecutar, await migracionesPendientes(ejecutar, migraciones)),
  );
  return baseSobre(abrirPostgres(url));
}

export function baseSobre(motor: Motor): Base {
  // Connections are few, or one: whoever asks for another from within a transaction may wait for ever.
  const enCurso = new AsyncLocalStorage<{ abierta: boolean }>();
  const exigirFuera = () => {
    if (enCurso.getStore()?.abierta) {
      throw new Error(
        'Inside a transaction use its own `tx`, and call nothing that needs this base.',
      );
    }
  };

  const base: Base = {
    ...motor,
    exigirFuera,
    consulta: async (texto, valores) => {
      exigirFuera();
      return motor.consulta(texto, valores);
    },
    transaccion: async (hacer) => {
      exigirFuera();
      const esta = { abierta: true };
      try {
        return await motor.transaccion((tx) => enCurso.run(esta, () => hacer(tx)));
      } finally {
        esta.abierta = false;
      }
    },
    como: (persona, hacer, { soloLectura = false } = {}) =>
      base.transaccion(async (tx) => {
        await tx.consulta(
          `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true),
                  set_config('transaction_read_only', $3, true), set_config('statement_timeout', '15s', true)`,
          [
            persona.rol,
            JSON.stringify({ role: persona.rol, ...persona.claims }),
            soloLectura ? 'on' : 'off',
          ],
        );
        return hacer(tx);
      }),
  };
  return base;
}
