import { TIPO_OE_CONTROL_INTERNO } from '../fiscal/catalogos/operacionesEspeciales';
import { netoDeBrutoEnCentavos } from '../fiscal/precios/iva';
import { comoNumero } from '../utils/comoNumero';
import { aCentavos, aDolares } from '../utils/dinero/centavos';
import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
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
  /** Set by `unirFuentes`: nobody knows yet whether its day is told whole. */
  enDuda?: true;
}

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

/** Numbers that can't be read are taken for shared. */
const sinTiquetesEnComun = (uno: Fuente, otro: Fuente): boolean => {
  const [del, al, otroDel, otroAl] = [uno.docDel, uno.docAl, otro.docDel, otro.docAl].map((n) =>
    numeroDelTiquete(tiquete(n)),
  );
  return al! < otroDel! || otroAl! < del!;
};

/**
 * A Z cut and a close of the same day and place tell the same sales: only the cut counts. Without a
 * ticket in common the close may be that of another register, whose cut is missing: that day waits.
 */
export function unirFuentes<F extends Fuente>(cortes: readonly F[], cierres: readonly F[]) {
  const delDia = new Map<string, F[]>();
  for (const corte of cortes) delDia.set(corte.fecha, [...(delDia.get(corte.fecha) ?? []), corte]);
  const enDuda = new Set<F>();
  const solos: F[] = [];
  const desplazadas = new Set<string>();
  for (const cierre of cierres) {
    const { fecha, locationId } = cierre;
    const suyos = (delDia.get(fecha) ?? []).filter(
      (corte) => !locationId || !corte.locationId || corte.locationId === locationId,
    );
    if (suyos.some((corte) => !sinTiquetesEnComun(corte, cierre))) {
      desplazadas.add(fecha);
      continue;
    }
    solos.push(cierre);
    if (suyos.length > 0) for (const uno of [cierre, ...suyos]) enDuda.add(uno);
  }
  return {
    cortes: [...cortes, ...solos]
      .map((fuente) => (enDuda.has(fuente) ? { ...fuente, enDuda: true as const } : fuente))
      .sort((a, b) => (a.fecha === b.fecha ? 0 : a.fecha < b.fecha ? -1 : 1)),
    desplazadas: [...desplazadas].sort(),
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
