import { randomUUID } from 'node:crypto';
import { setTimeout as esperar } from 'node:timers/promises';
import { entorno } from './entorno';

/** A copy that died in its turn holds up the others no longer; one at work renews it in time. */
const DURA_S = 30;
const RENUEVA_MS = 10_000;
const ESPERA_MS = 15_000;
const PASO_MS = 100;

/**
 * Lets one caller at a time do something, in all running copies of the backend, also while it waits
 * for the network. The others wait for their turn; null when it does not come.
 */
export async function porTurnos<T>(
  clave: string,
  hacer: () => Promise<T>,
  esperaMs = ESPERA_MS,
): Promise<T | null> {
  const { consulta } = entorno();
  const dueno = randomUUID();
  for (let esperado = 0; ; esperado += PASO_MS) {
    const [turno] = await consulta(
      `insert into privado.turnos as t (clave, dueno, vence)
       values ($1, $2, now() + make_interval(secs => $3))
       on conflict (clave) do update set dueno = excluded.dueno, vence = excluded.vence
         where t.vence < now() returning clave`,
      [clave, dueno, DURA_S],
    );
    if (turno) break;
    if (esperado >= esperaMs) return null;
    await esperar(PASO_MS);
  }
  const reloj = setInterval(() => {
    consulta(
      `update privado.turnos set vence = now() + make_interval(secs => $3)
        where clave = $1 and dueno = $2`,
      [clave, dueno, DURA_S],
    ).catch(console.error);
  }, RENUEVA_MS);
  try {
    return await hacer();
  } finally {
    clearInterval(reloj);
    await consulta('delete from privado.turnos where clave = $1 and dueno = $2', [clave, dueno]);
  }
}
