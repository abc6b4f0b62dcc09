import { round2 } from '@/lib/utils/dinero/round2';
import { textoONull } from '@/lib/utils/texto/textoONull';

/** The most that one simplified invoice may total, in dollars. */
export const TOPE_FSV = 12;

/** What a simplified invoice says; stored whole with its number. */
export interface DocumentoFSV {
  /** The business as it was that day. */
  emisor: EmisorFSV;
  items: ItemFSV[];
  totales: TotalesFSV;
  metodoPago: string | null;
  version: 1;
  cliente?: { nombre?: string };
}
export interface EmisorFSV {
  nombre: string;
  nit: string | null;
  nrc: string | null;
  actividad: string | null;
  direccion: string | null;
  telefono: string | null;
  correo: string | null;
}
export interface ItemFSV {
  descripcion: string;
  cantidad: number;
  precioUnitario: number;
}
export interface TotalesFSV {
  total: number;
  gravada: number;
  iva: number;
}

/** Splits a gross amount; what rounding leaves over falls to the tax, so that both add up to it. */
export function extraerIVA(bruto: number): TotalesFSV {
  const total = round2(bruto);
  const gravada = round2(total / 1.13);
  return { total, gravada, iva: round2(total - gravada) };
}

type EmpresaFSV = Partial<
  Record<'legal_name' | 'nit' | 'nrc' | 'giro' | 'address' | 'phone' | 'email', unknown>
>;

export const congelarEmisor = (empresa?: EmpresaFSV | null): EmisorFSV => ({
  nombre: textoONull(empresa?.legal_name) ?? '',
  nit: textoONull(empresa?.nit),
  nrc: textoONull(empresa?.nrc),
  actividad: textoONull(empresa?.giro),
  direccion: textoONull(empresa?.address),
  telefono: textoONull(empresa?.phone),
  correo: textoONull(empresa?.email),
});

export function construirDocumentoFSV(venta: {
  company?: EmpresaFSV | null;
  total: number;
  items?: { descripcion?: unknown; cantidad: number; precioUnitario: number }[] | null;
  metodoPago?: string | null;
}): DocumentoFSV {
  const totales = extraerIVA(venta.total);
  const items = venta.items?.length
    ? venta.items
    : [{ descripcion: null, cantidad: 1, precioUnitario: totales.total }];
  return {
    emisor: congelarEmisor(venta.company),
    items: items.map(({ descripcion, cantidad, precioUnitario }) => ({
      descripcion: textoONull(descripcion) ?? 'Venta',
      cantidad,
      precioUnitario: round2(precioUnitario),
    })),
    totales,
    metodoPago: textoONull(venta.metodoPago),
    version: 1,
  };
}
