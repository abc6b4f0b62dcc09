import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { conIvaDentro } from './buildCuerpoDocumento';
import { lineaConDescuento } from './lineas';
import type { DTERequestItem } from './solicitud';

/** What a line comes to at its typed price: rounded as documents of this type round it. */
export const lineaSegunTipo = (item: DTERequestItem, tipo: TipoDte) =>
  tiposDte[tipo].precio === 'conIva' ? conIvaDentro(item) : lineaConDescuento(item);
