/*
 * Turns stored cuts into the month's book. corteDelLibro renames the columns of a row, and
 * libroDelMes passes the resulting cuts to the chain, gap and projection helpers and joins their
 * findings into one text. The column list, the row type and the mapping depend on one another and
 * must change together.
 */
import type { Leida } from '@/lib/api/filas';
import { proyectarLibro } from '@/lib/caja/proyectarLibro';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { contar } from '@/lib/utils/texto/contar';
import { cadenaDelLibro, cortesQueNoEstan, faltasDe, huecosDelLibro } from './cadena';

/**
 * The type of a row is derived from this text through typeof, so it has to stay one literal: built
 * by concatenation it would widen to string and the columns would be lost to the type.
 */
export const COLUMNAS_CORTE_Z =
  'id, location_id, caja, fecha, numero_z, doc_del, doc_al, cantidad, venta_gravada, venta_exenta, venta_no_sujeta, base_gravada, gravada_es_bruta, veredicto, origen, notas';

export type CorteDelLibro = ReturnType<typeof corteDelLibro>;

export const corteDelLibro = (fila: Leida<'cortes_z', typeof COLUMNAS_CORTE_Z>) => ({
  id: fila.id,
  locationId: fila.location_id,
  caja: fila.caja,
  fecha: fila.fecha,
  numeroZ: fila.numero_z,
  docDel: fila.doc_del,
  docAl: fila.doc_al,
  cantidad: fila.cantidad,
  ventaGravada: fila.venta_gravada,
  ventaExenta: fila.venta_exenta,
  ventaNoSujeta: fila.venta_no_sujeta,
  baseGravada: fila.base_gravada,
  gravadaEsBruta: fila.gravada_es_bruta,
  veredicto: fila.veredicto,
  origen: fila.origen,
  notas: fila.notas,
});

export type LibroDelMes = ReturnType<typeof libroDelMes>;

/** A month's chains and totals, and what stands in the way of declaring it. */
export function libroDelMes(cortes: readonly CorteDelLibro[]) {
  const { baseGravadaTotal, rechazados } = proyectarLibro(cortes);
  const { hayImposible, tiquetesSinDeclarar, cortesSinRegistrar } = faltasDe(
    huecosDelLibro(cortes),
  );
  // An entry whose condition fails is false and is filtered out below, so a month without problems
  // gives an empty problema. The order here is the order in which the person reads them.
  const problemas = [
    hayImposible &&
      'Hay rangos que se pisan. Un tiquete no puede estar en dos cortes: declararlo así le informa dos veces la misma venta al MH.',
    tiquetesSinDeclarar > 0 &&
      `Faltan ${conMiles(tiquetesSinDeclarar)} tiquetes entre cortes. Es lo primero que mira una fiscalización.`,
    cortesSinRegistrar > 0 && cortesQueNoEstan(cortesSinRegistrar),
    rechazados.length > 0 &&
      `${contar(rechazados.length, 'corte no se puede declarar', 'cortes no se pueden declarar')} todavía.`,
  ];
  return {
    cadenas: cadenaDelLibro(cortes),
    cortes: cortes.length,
    tiquetes: cortes.reduce((suma, { cantidad }) => suma + cantidad, 0),
    baseGravadaTotal,
    hayImposible,
    problema: problemas.filter(Boolean).join('\n\n'),
  };
}
