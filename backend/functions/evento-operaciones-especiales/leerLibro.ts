import { type ItemEOE, itemsDelLibro } from '@/lib/caja/declaracion';
import {
  alrededorDelMes,
  type Fuente,
  proyectarLibro,
  unirFuentes,
} from '@/lib/caja/proyectarLibro';
import { resumirEOE } from '@/lib/caja/resumirEOE';
import { firmaDe } from '@/lib/caja/sinDeclarar';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import {
  TIPO_OE_FSV,
  type TipoOperacionEspecial,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { limitesDelMes, type Mes } from '@/lib/utils/fechas/mes';
import { entorno } from '../_comun/entorno';

interface Libro {
  items: ItemEOE[];
  /** It goes whole or not at all. */
  entero: boolean;
  /** The closes that a declaration of these items covers; without a list, all of the month. */
  cierres?: string[];
}

async function deSimplificadas(companyId: string, mes: Mes): Promise<Libro> {
  const { desde, hasta } = limitesDelMes(mes);
  const fsv = await entorno().consulta<
    NonNullable<Parameters<typeof resumirEOE>[0]['fsv']>[number]
  >(
    `select correlativo, total, anulado_at, correlative_authorization_id from public.fsv_documentos
      where company_id = $1 and fecha_sv >= $2 and fecha_sv < $3`,
    [companyId, desde, hasta],
  );
  return { items: itemsDelLibro(mes, resumirEOE({ fsv })), entero: true };
}

type Dia = Fuente & { id: string };

async function deLaCaja(companyId: string, ambiente: Ambiente, mes: Mes): Promise<Libro> {
  const { consulta } = entorno();
  const { desde, hasta } = alrededorDelMes(mes);
  const comunes = `id, fecha::text, location_id as "locationId", doc_del as "docDel", doc_al as "docAl", cantidad,
    venta_gravada as "ventaGravada", venta_exenta as "ventaExenta", venta_no_sujeta as "ventaNoSujeta"`;
  const [cortes, cierres] = await Promise.all([
    consulta<Dia>(
      `select ${comunes}, base_gravada as "baseGravada", gravada_es_bruta as "gravadaEsBruta"
         from public.cortes_z where company_id = $1 and fecha >= $2 and fecha < $3`,
      [companyId, desde, hasta],
    ),
    consulta<Dia>(
      `select ${comunes}, true as "gravadaEsBruta", exists (
           select from public.dte_events e where e.id = dte_event_id and e.status = 'accepted') as declarado
         from public.cierres_caja
        where company_id = $1 and fecha >= $2 and fecha < $3 and tipo_documento = '97' and environment = $4`,
      [companyId, desde, hasta, ambiente],
    ),
  ]);
  const { cortes: fuentes, reemplazos } = unirFuentes(cortes, cierres, mes);
  const enDuda = new Set(fuentes.filter((dia) => dia.enDuda).map(({ id }) => id));
  return {
    items: proyectarLibro(fuentes).items,
    entero: false,
    // What a cut of another month tells is declared there.
    cierres: cierres
      .filter((cierre) => (reemplazos.get(cierre) ?? cierre).fecha.startsWith(mes))
      .map(({ id }) => id)
      .filter((id) => !enDuda.has(id)),
  };
}

/** A month as it has to be declared right now: a screen may have read it before a colleague's change. */
export const leerLibro = (
  { id, ambiente }: { id: string; ambiente: Ambiente },
  tipo: TipoOperacionEspecial,
  mes: Mes,
): Promise<Libro> =>
  tipo === TIPO_OE_FSV ? deSimplificadas(id, mes) : deLaCaja(id, ambiente, mes);

/** Whether one of them is not in the book as it stands, or missing of a book that goes whole. */
export function difieren(items: readonly ItemEOE[], { items: libro, entero }: Libro): boolean {
  const clave = (item: ItemEOE) => `${firmaDe(item)}|${item.cantidad}`;
  const quedan = libro.map(clave);
  const suyos = items.filter((item) => {
    const i = quedan.indexOf(clave(item));
    if (i >= 0) quedan.splice(i, 1);
    return i >= 0;
  });
  return suyos.length < items.length || (entero && quedan.length > 0);
}
