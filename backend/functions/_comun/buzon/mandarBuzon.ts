import { entorno } from '../entorno';
import { porTurnos } from '../porTurnos';
import type { Carta, Salida } from './Carta';
import { porAviso } from './porAviso';
import { porCorreo } from './porCorreo';

const A_LA_VEZ = 5;
/** A pass ends well before a hosted function is cut off; the next one goes on. */
const PASADA_MS = 45_000;

/**
 * Each channel has a queue of its own: a sign-in code waits behind no notice. Of the mails those go first that
 * were never tried and carry nothing, as codes do; of the notices one for each person.
 */
const EN_TURNO: Record<string, string> = {
  correo: `select id from privado.buzon where toca_en <= now() and canal = 'correo'
            order by intentos, datos ?| '{dte,fsv}', id`,
  aviso: 'select id from privado.avisos_en_turno',
};

/** A mail whose sender dies comes up again by itself; a notice does not, since it may have left. */
const reclamar = (canal: string) =>
  entorno().consulta<Carta>(
    `update privado.buzon set intentos = intentos + 1,
            toca_en = case canal when 'correo' then now() + interval '2 minutes' end
      where id = any (array(${EN_TURNO[canal]} limit $1)) and toca_en <= now()
      returning *`,
    [A_LA_VEZ],
  );

async function anotar({ id, canal }: Carta, salida: Salida): Promise<void> {
  const { consulta } = entorno();
  if (!salida.salio) console.warn(`Outbox ${id} (${canal}) did not leave: ${salida.fallo}`);
  if (!salida.salio && salida.otraVez) {
    await consulta(
      `update privado.buzon set fallo = $2,
              toca_en = now() + least(interval '15 minutes', interval '2 seconds' * 2 ^ least(intentos, 10))
        where id = $1`,
      [id, salida.fallo],
    );
    return;
  }
  // Codes and documents are not kept; `datos` stays, by which nothing is written twice.
  await consulta(
    `update privado.buzon set toca_en = null, texto = '', adjuntos = '[]', fallo = $2,
            mandado_en = case when $2::text is null then now() end where id = $1`,
    [id, salida.salio ? null : salida.fallo],
  );
}

/** Sends what waits in the outbox, each once; what can't leave now is tried again, ever less often. */
export async function mandarBuzon(): Promise<void> {
  const { consulta, ajustes } = entorno();
  const { correo, avisos } = ajustes;
  const canales = [correo && 'correo', avisos && 'aviso'].filter((canal) => canal !== undefined);
  // Without a service the outbox page is as far as they go: one that is set up later gets none of these.
  await consulta(
    `update privado.buzon set toca_en = null, fallo = 'sin servicio'
      where toca_en is not null and canal <> all ($1)`,
    [canales],
  );
  if (!canales.length) return;
  const hasta = Date.now() + PASADA_MS;
  const mandar = async (carta: Carta) =>
    anotar(
      carta,
      await (carta.canal === 'correo' ? porCorreo(carta, correo!) : porAviso(carta, avisos!)),
    );
  const mandarTodas = async (canal: string) => {
    while (Date.now() < hasta) {
      const cartas = await reclamar(canal);
      if (!cartas.length) return;
      await Promise.all(cartas.map(mandar));
    }
  };
  await Promise.all(
    canales.map((canal) => porTurnos(`buzon:${canal}`, () => mandarTodas(canal), 0)),
  );
}
