/*
 * Turns the Z cuts and cash closes of a month into the rows, totals and pending items that the
 * screen shows. Both kinds are first brought to one shape and merged, so that a day told twice is
 * declared once. The merged list then feeds both the rows and the projection, and the projection
 * is compared with what the authority already holds. It is all computed from the arguments,
 * without reading or writing anything.
 */
import { type Cierre, cuadreDelCierre, estaDeclarado, nombreDelLugar } from '@/lib/caja/cierre';
import type { ItemEOE } from '@/lib/caja/declaracion';
import {
  type Fuente,
  type Proyeccion,
  porQueNoSeDeclara,
  proyectarLibro,
  unirFuentes,
} from '@/lib/caja/proyectarLibro';
import { sinDeclarar } from '@/lib/caja/sinDeclarar';
import { TIPO_OE_CONTROL_INTERNO } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { brutoDeNetoEnCentavos, ivaDeNetoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { nombreDelDia } from '@/lib/utils/fechas/diasDeLaSemana';
import { conMayuscula } from '@/lib/utils/fechas/fechaEnPalabras';
import type { Mes } from '@/lib/utils/fechas/mes';
import { contar } from '@/lib/utils/texto/contar';

/**
 * `caja` is the register's own label; when null, the row falls back to the name of the place.
 */
type Corte = Fuente & { id: string; caja: string | null };
type Lugares = readonly { id: string; name: string }[];

/**
 * The shape that `leerMesDeLaCaja` returns. Cuts and closes may include days next to the month, so
 * don't assume that each date falls within `mes`.
 */
interface Leido {
  mes: Mes;
  cortes: readonly Corte[];
  cierres: readonly Cierre[];
  /** Closes from before the business went live. */
  dePrueba: readonly Cierre[];
  /** What the authority holds of the month. */
  declarados: readonly ItemEOE[];
}

/**
 * Inferred from the function, so a field added to or removed from its result reaches the
 * components' types at once.
 */
export type MesDeLaCaja = ReturnType<typeof mesDeLaCaja>;
export type RenglonDelMes = MesDeLaCaja['dias'][number];

/** A register's month, day by day and as it will be declared. */
export function mesDeLaCaja(
  { mes, cortes, cierres, dePrueba, declarados }: Leido,
  lugares: Lugares,
) {
  // Gives null when the business has no places, which leaves the label out of the detail. The same
  // function labels closes and later finds them again, so both sides must keep using it.
  const lugarDe = (location_id: string | null = null) =>
    lugares.length > 0 ? nombreDelLugar({ location_id }, lugares) : null;
  // Brings a close to the shape shared with cuts. `gravadaEsBruta` marks its taxed sales as
  // including IVA, which the projection has to take out to reach the net base.
  const delCierre = (cierre: Cierre): Fuente & { id: string } => ({
    id: cierre.id,
    fecha: cierre.fecha,
    locationId: cierre.location_id,
    docDel: cierre.doc_del,
    docAl: cierre.doc_al,
    cantidad: cierre.cantidad,
    ventaGravada: cierre.venta_gravada,
    ventaExenta: cierre.venta_exenta,
    ventaNoSujeta: cierre.venta_no_sujeta,
    gravadaEsBruta: true,
    deDonde: lugarDe(cierre.location_id),
    declarado: estaDeclarado(cierre),
  });
  const delCorte = (corte: Corte): Fuente & { id: string } => ({
    ...corte,
    deDonde: corte.caja ? `Caja ${corte.caja}` : lugarDe(corte.locationId),
  });
  // Position carries meaning: cuts first, closes second. `as const` keeps the pair a tuple, so it
  // can be spread into `unirFuentes`.
  const reales = [cortes.map(delCorte), cierres.map(delCierre)] as const;
  // `cortes` here is the merged list, closes included, hence the new name.
  const { cortes: fuentes, desplazadas, yaDeclaradas } = unirFuentes(...reales, mes);

  // Practice whose day was told anew since, by a tape or by another close, is nothing to speak of.
  const practicas = dePrueba.map(delCierre);
  // A second merge, used only to learn which practice closes were replaced by real ones.
  // `reemplazos` is asked by object identity, so `practicas` must be mapped once and reused;
  // mapping it again would match nothing.
  const { reemplazos } = unirFuentes(reales.flat(), practicas);
  // Neighbouring days took part in the merge but aren't reported: for "2026-11", a close of
  // "2026-12-01" is dropped here.
  const enPruebas = practicas.filter((uno) => uno.fecha.startsWith(mes) && !reemplazos.has(uno));

  const dias = fuentes.map((fuente) => {
    const { id, fecha, deDonde, cantidad } = fuente;
    // Matched by date and place label. Without places both labels are null and the date alone
    // decides; the first match wins.
    const cierre = cierres.find(
      (uno) => uno.fecha === fecha && lugarDe(uno.location_id) === deDonde,
    );
    // Absent parts become null, false or undefined and are filtered out before joining, so no
    // stray separator is left. A count of 0 is still told; only null is skipped.
    const detalle = [
      deDonde,
      cantidad !== null && contar(cantidad, 'comprobante', 'comprobantes'),
      cierre && cuadreDelCierre(cierre).dice,
    ];
    // The day loses its leading zero: "2026-11-08" gives "08", then 8. A reason from
    // `porQueNoSeDeclara` goes before the doubt. `vendido` adds the amounts as the source wrote
    // them, so for a close it includes IVA.
    return {
      id,
      titulo: `${conMayuscula(nombreDelDia(fecha))} ${Number(fecha.slice(8))}`,
      motivo: porQueNoSeDeclara(fuente) ?? (fuente.enDuda ? EN_DUDA : null),
      detalle: detalle.filter(Boolean).join(' · '),
      vendido: round2(fuente.ventaGravada + fuente.ventaExenta + fuente.ventaNoSujeta),
    };
  });

  const proyeccion = proyectarLibro(fuentes);
  const { baseGravadaTotal, exentaTotal, noSujetaTotal } = proyeccion;
  // Worked out in cents on the month's net total, not added up day by day, which would gather a
  // rounding per day. A base of 100.00 gives 1300 cents, so 13.00.
  const iva = aDolares(ivaDeNetoEnCentavos(aCentavos(baseGravadaTotal)));
  const total = round2(baseGravadaTotal + iva + exentaTotal + noSujetaTotal);
  const declarado = declarados.length > 0;
  const { nuevos, contradicen } = sinDeclarar(
    { tipo: TIPO_OE_CONTROL_INTERNO, periodo: mes, items: proyeccion.items },
    declarados,
  );
  // With nothing new the authority's seal is asked for again.
  const porEnviar = nuevos.length > 0 ? nuevos : proyeccion.items;
  const basePorEnviar = sumarMontos(porEnviar, (item) => item.ventaGravada);
  // The totals cover the whole month, while `porEnviar` covers only what the next declaration
  // carries. With 12 items declared and 2 new, `faltan` and `cuantos` are both 2; with none new,
  // `faltan` is 0 but `cuantos` is 12. Dates pass through a Set because two sources can share a
  // day.
  return {
    ...proyeccion,
    dias,
    desplazadas,
    iva,
    total,
    porEnviar: {
      cuantos: porEnviar.length,
      gravadaConIva: aDolares(brutoDeNetoEnCentavos(aCentavos(basePorEnviar))),
    },
    declarado,
    /** Days that came after the month was declared. */
    faltan: declarado ? nuevos.length : 0,
    /** Declared days that now read otherwise: the authority keeps what it has. */
    cambiaron: [...new Set(contradicen.map(({ fechaEmision }) => fechaEmision))],
    yaDeclaradas,
    /** Days that are left out, as practice. */
    enPruebas: [...new Set(enPruebas.map(({ fecha }) => fecha))],
  };
}

const EN_DUDA = 'El corte Z y el cierre de caja no tienen ningún tiquete en común.';

/**
 * Shared by the date lists and the refusals. Three dates are written in full; a fourth turns into
 * "…".
 */
const A_LA_VISTA = 3;

/** "2026-11-08, 2026-11-09, 2026-11-10…" */
export const variasFechas = (fechas: readonly string[]): string =>
  fechas.slice(0, A_LA_VISTA).join(', ') + (fechas.length > A_LA_VISTA ? '…' : '');

/**
 * The count covers all the dates even when the list is cut short. Call it with at least one, as
 * `FueraDelMes` does.
 */
export function avisoDeDesplazadas(fechas: readonly string[]): string {
  const cuantos = fechas.length === 1 ? 'Un día está' : `${fechas.length} días están`;
  return `${cuantos} en el libro de cortes Z y también en el cierre de caja (${variasFechas(fechas)}). Se declara el del libro: declarar los dos le informaría dos veces la misma venta al MH.`;
}

export function avisoDeRechazados(rechazados: Proyeccion['rechazados']): string {
  // Zero or negative with three or fewer, and then no "more" line is added; 5 refusals list three
  // and say 2 more.
  const otros = rechazados.length - A_LA_VISTA;
  return [
    `${contar(rechazados.length, 'corte no se puede declarar', 'cortes no se pueden declarar')}:`,
    rechazados
      .slice(0, A_LA_VISTA)
      .map(({ fecha, motivo }) => `· ${fecha}: ${motivo}`)
      .join('\n'),
    ...(otros > 0 ? [`…y ${otros} más.`] : []),
    'Ábrelos en el Historial y complétalos antes de declarar.',
  ].join('\n\n');
}
