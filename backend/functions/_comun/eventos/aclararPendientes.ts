import { entorno } from '../entorno';
import { negocioDe } from '../hacienda/negocioDe';
import { aclararEventos } from './mandarEvento';

/** Each waits for the network; the next pass goes on. */
const POR_PASADA = 20;

/** Settles invalidations, returns and declarations whose answer was lost, with nobody at the phone. */
export async function aclararPendientes(): Promise<void> {
  // Marked first: another pass, in this copy of the backend or in another one, takes others.
  const tomados = await entorno().consulta<{ company_id: string; asunto: string }>(
    `update privado.eventos_enviados set preguntado_en = now() where id in (
       select e.id from privado.eventos_enviados e join privado.eventos_por_aclarar using (id)
        order by coalesce(e.preguntado_en, e.enviado_en) limit $1 for update of e skip locked)
     returning company_id, asunto`,
    [POR_PASADA],
  );
  const asuntos = new Map(tomados.map((uno) => [`${uno.company_id}:${uno.asunto}`, uno]));
  await Promise.all(
    [...asuntos.values()].map(async ({ company_id, asunto }) => {
      try {
        await aclararEventos(await negocioDe(company_id), asunto);
      } catch (error) {
        console.error(`Evento sobre ${asunto}:`, error);
      }
    }),
  );
}
