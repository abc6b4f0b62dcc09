import { TIPO_OE_CONTROL_INTERNO } from '../fiscal/catalogos/operacionesEspeciales';
import { netoDeBrutoEnCentavos } from '../fiscal/precios/iva';
import { comoNumero } from '../utils/comoNumero';
import { aCentavos, aDolares } from '../utils/dinero/centavos';
import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { limitesDelMes, type Mes } from '../utils/fechas/mes';
import { type ItemEOE, LARGO_DE_DESCRIPCION, MAX_ITEMS_EOE, numeroDelTiquete } from './declaracion';

/** A day of an authorised register, as a Z cut or a cash close tells it. */
export interface Fuente {
  fecha: string;
  locationId?: string | null;
  docDel?: number | string | null;
  docAl?: number | string | null;
  cantidad: number | null;
  ventaGravada: number;
  ventaExenta: number;
  ventaNoSujeta: number;
  /** Whether the taxable sales hold their VAT; null while nobody knows. */
  gravadaEsBruta: boolean | null;
  /** Net of VAT, when that is settled. */
  baseGravada?: number | null;
  deDonde?: string | null;
  /** Of a close: the authority holds its tickets. */
  declarado?: boolean;
  /** Set by `unirFuentes`: nobody knows yet whether its day is told whole. */
  enDuda?: true;
}

type Tiquetes = Pick<Fuente, 'fecha' | 'locationId' | 'docDel' | 'docAl'>;

/** The taxable sales net of VAT; null when they cannot be told. */
export function baseDelCorte({
  baseGravada,
  ventaGravada,
  gravadaEsBruta,
}: Pick<Fuente, 'baseGravada' | 'ventaGravada' | 'gravadaEsBruta'>): number | null {
  if (typeof baseGravada === 'number' && Number.isFinite(baseGravada)) return round2(baseGravada);
  const venta = aCentavos(comoNumero(ventaGravada));
  if (venta !== 0 && gravadaEsBruta == null) return null;
  return aDolares(gravadaEsBruta ? netoDeBrutoEnCentavos(venta) : venta);
}

const tiquete = (numero: Fuente['docDel']): string => String(numero ?? '').trim();

const numerosDe = ({ docDel, docAl }: Tiquetes) =>
  [docDel, docAl].map((numero) => numeroDelTiquete(tiquete(numero))) as [number, number];

/** Numbers that can't be read are taken for shared. */
const sinTiquetesEnComun = (uno: Tiquetes, otro: Tiquetes): boolean => {
  const [[del, al], [otroDel, otroAl]] = [numerosDe(uno), numerosDe(otro)];
  return al < otroDel || otroAl < del;
};

const mismoLugar = (uno: Tiquetes, otro: Tiquetes): boolean =>
  !uno.locationId || !otro.locationId || uno.locationId === otro.locationId;

const DIA_MS = 86_400_000;
/** A tape that was captured late may stand in the book under the day of its capture. */
const DIAS_DE_ATRASO = 7;

const otroDia = (fecha: string, dias: number): string =>
  new Date(Date.parse(fecha) + dias * DIA_MS).toISOString().slice(0, 10);

/** A month with the days around it whose tapes and closes may be its own; `hasta` is no longer among them. */
export function alrededorDelMes(mes: Mes) {
  const { desde, hasta } = limitesDelMes(mes);
  return { desde: otroDia(desde, -DIAS_DE_ATRASO), hasta: otroDia(hasta, DIAS_DE_ATRASO) };
}

/** Since when a close may hold the tickets of a tape that bears this date. */
export const desdeCuandoEsLaCinta = (fecha: string): string => otroDia(fecha, -DIAS_DE_ATRASO);

/** The earlier day whose close holds a tape's tickets; null when its own day's does, or none. */
export function diaDeLaCinta(
  cinta: Tiquetes,
  cierres: readonly Pick<Fuente, keyof Tiquetes>[],
): string | null {
  const dias = cierres
    .filter((cierre) => mismoLugar(cinta, cierre) && !sinTiquetesEnComun(cinta, cierre))
    .map(({ fecha }) => fecha)
    .sort();
  return dias.includes(cinta.fecha) ? null : (dias.at(-1) ?? null);
}

/** The tapes that stand under another day than the close with their very tickets. */
function cintasDeOtroDia<F extends Fuente>(cortes: readonly F[], cierres: readonly F[]) {
  const porTiquetes = new Map<string, F[]>();
  for (const corte of cortes) {
    const clave = numerosDe(corte).join();
    porTiquetes.set(clave, [...(porTiquetes.get(clave) ?? []), corte]);
  }
  const deOtroDia = new Map<F, F>();
  for (const cierre of cierres) {
    const [desde, hasta] = [-DIAS_DE_ATRASO, DIAS_DE_ATRASO].map((d) => otroDia(cierre.fecha, d));
    const corte = porTiquetes
      .get(numerosDe(cierre).join())
      ?.find(
        (uno) =>
          mismoLugar(uno, cierre) &&
          uno.fecha >= desde! &&
          uno.fecha <= hasta! &&
          !deOtroDia.has(uno),
      );
    if (corte) deOtroDia.set(corte, cierre);
  }
  return deOtroDia;
}

/**
 * A Z cut and a close of one place tell the same sales when they are of one day, or within a week when
 * their first and last tickets are the same: only the cut counts, unless another month's declaration told
 * of that close. Without a ticket in common the close of a cut's day may be that of another register, whose cut is
 * missing: that day waits. Answers those of `mes`, which its neighbours' days help to tell.
 */
export function unirFuentes<F extends Fuente>(
  cortes: readonly F[],
  cierres: readonly F[],
  mes: Mes = '',
) {
  const delDia = new Map<string, F[]>();
  for (const corte of cortes) delDia.set(corte.fecha, [...(delDia.get(corte.fecha) ?? []), corte]);
  const deSuDia = (cierre: F) =>
    (delDia.get(cierre.fecha) ?? []).filter((corte) => mismoLugar(corte, cierre));

  /** Each close that a cut takes the place of, and that cut. */
  const reemplazos = new Map<F, F>();
  const enSuDia = new Set<F>();
  for (const cierre of cierres)
    for (const corte of deSuDia(cierre))
      if (!sinTiquetesEnComun(corte, cierre)) {
        reemplazos.set(cierre, corte);
        enSuDia.add(corte);
      }
  const deOtroDia = cintasDeOtroDia(
    cortes.filter((corte) => !enSuDia.has(corte)),
    cierres.filter((cierre) => !reemplazos.has(cierre)),
  );
  const yaDeclarados = new Set<F>();
  // Within a month its declaration holds the two apart.
  for (const [corte, cierre] of deOtroDia)
    if (cierre.declarado && !corte.fecha.startsWith(cierre.fecha.slice(0, 7)))
      yaDeclarados.add(corte);
    else reemplazos.set(cierre, corte);

  const enDuda = new Set<F>();
  const solos = cierres.filter((cierre) => !reemplazos.has(cierre));
  for (const cierre of solos) {
    const otros = deSuDia(cierre).filter((corte) => !deOtroDia.has(corte));
    if (otros.length > 0) for (const uno of [cierre, ...otros]) enDuda.add(uno);
  }
  const delMes = ({ fecha }: F) => fecha.startsWith(mes);
  const fechasDe = (fuentes: Iterable<F>) =>
    [...new Set([...fuentes].filter(delMes).map(({ fecha }) => fecha))].sort();
  return {
    cortes: [...cortes.filter((corte) => !yaDeclarados.has(corte)), ...solos]
      .filter(delMes)
      .map((fuente) => (enDuda.has(fuente) ? { ...fuente, enDuda: true as const } : fuente))
      .sort((a, b) => (a.fecha === b.fecha ? 0 : a.fecha < b.fecha ? -1 : 1)),
    desplazadas: fechasDe(reemplazos.keys()),
    reemplazos,
    /** The days of the cuts whose tickets were declared with a close of another month. */
    yaDeclaradas: fechasDe(yaDeclarados),
  };
}

/** Why a day cannot be declared; null when it can. */
export function porQueNoSeDeclara(fuente: Fuente): string | null {
  if (!tiquete(fuente.docDel) || !tiquete(fuente.docAl))
    return 'No tiene el rango de tiquetes (desde–hasta).';
  return baseDelCorte(fuente) === null
    ? 'No se sabe si la venta gravada trae el IVA adentro. Sin eso, la base se declararía con 13% de más o de menos.'
    : null;
}

const itemDe = (fuente: Fuente): ItemEOE => ({
  tipoDocumento: TIPO_OE_CONTROL_INTERNO,
  numDocumento: null,
  fechaEmision: fuente.fecha,
  cantidad: Math.max(1, Math.trunc(comoNumero(fuente.cantidad))),
  descripcion: `Tiquetes ${fuente.fecha}${fuente.deDonde ? ` — ${fuente.deDonde}` : ''}`.slice(
    0,
    LARGO_DE_DESCRIPCION,
  ),
  docDel: tiquete(fuente.docDel),
  docAl: tiquete(fuente.docAl),
  precioUni: 0,
  ventaNoSuj: round2(comoNumero(fuente.ventaNoSujeta)),
  ventaExenta: round2(comoNumero(fuente.ventaExenta)),
  ventaGravada: baseDelCorte(fuente) ?? 0,
});

export type Proyeccion = ReturnType<typeof proyectarLibro>;

/**
 * A month of register days as the items of its declaration, and the days that are held back:
 * `rechazados` are to be mended before anything is sent, `enDuda` wait while the others go.
 */
export function proyectarLibro(fuentes: readonly Fuente[]) {
  const items: ItemEOE[] = [];
  const rechazados: { fecha: string; motivo: string }[] = [];
  const enDuda = new Set<string>();
  for (const fuente of fuentes) {
    const motivo = porQueNoSeDeclara(fuente);
    if (motivo) rechazados.push({ fecha: fuente.fecha, motivo });
    else if (fuente.enDuda) enDuda.add(fuente.fecha);
    else items.push(itemDe(fuente));
  }
  return {
    items,
    rechazados,
    enDuda: [...enDuda],
    baseGravadaTotal: sumarMontos(items, (item) => item.ventaGravada),
    exentaTotal: sumarMontos(items, (item) => item.ventaExenta),
    noSujetaTotal: sumarMontos(items, (item) => item.ventaNoSuj),
    superaElTope: items.length > MAX_ITEMS_EOE,
  };
}
