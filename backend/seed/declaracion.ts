/*
 * Declares the register's cuts of a past month through the backend's own function. The cuts are
 * read, projected into items and sent with the `pedir` it is given; only then is there an event
 * whose date can be set back.
 */
import eventoOperacionesEspeciales from '@/backend/functions/evento-operaciones-especiales';
import type { Consultable } from '@/backend/server/base';
import { proyectarLibro } from '@/lib/caja/proyectarLibro';
import { inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes, mesDeHoy, otroMes } from '@/lib/utils/fechas/mes';
import { DEMO } from './ids';

type Pedir = (funcion: (pedido: Request) => Promise<Response>, cuerpo: object) => Promise<void>;

/** The register's month before last, declared on the third day after it. */
export async function sembrarDeclaracion(base: Consultable, pedir: Pedir, ahora: number) {
  // Run in March, this is January. `hasta` is left out of the range by the query, so it has to be
  // the first day of February.
  const { desde, hasta } = limitesDelMes(otroMes(mesDeHoy(ahora), -2));
  const cortes = await base.consulta<Parameters<typeof proyectarLibro>[0][number]>(
    `select fecha::text, doc_del as "docDel", doc_al as "docAl", cantidad,
            base_gravada::float as "baseGravada", 'Caja ' || caja as "deDonde"
       from public.cortes_z where company_id = $1 and fecha >= $2 and fecha < $3 order by fecha`,
    [DEMO.panaderia, desde, hasta],
  );
  const { items } = proyectarLibro(cortes);
  await pedir(eventoOperacionesEspeciales, { company_id: DEMO.panaderia, items });
  // Two days and nine hours after the start of February 1 is February 3 at 09:00.
  await base.consulta(
    `update public.dte_events set created_at = $2::timestamptz + interval '2 days 9 hours'
      where company_id = $1 and event_type = '17'`,
    [DEMO.panaderia, inicioDelDiaSV(hasta)],
  );
}
