import type { DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { conIvaDentro } from './buildCuerpoDocumento';
import { lineaConDescuento } from './lineas';
import { valorDonado } from './sumas';

/** What a line comes to at its typed price: rounded as documents of this type round it. */
export function lineaSegunTipo(item: DTERequestItem, tipo: TipoDte) {
  if (tipo === '15') {
    const { valorUni, depreciacion, valor } = valorDonado(item);
    return { precioUni: valorUni, montoDescu: depreciacion, venta: valor };
  }
  return tiposDte[tipo].precio === 'conIva' ? conIvaDentro(item) : lineaConDescuento(item);
}
