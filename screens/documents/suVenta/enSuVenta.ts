import { seDevolvio } from '@/lib/api/leerVentas';
import { estaAnulado, estadoVisible } from '@/lib/fiscal/documentos/estadosDelDocumento';
import type { Detalle } from '../detalle/servidor';

/** Where a document stands that isn't in force, once it is known what became of its sale. */
export function enSuVenta({ documento, venta }: Pick<Detalle, 'documento' | 'venta'>) {
  const { id, status, mh_response } = documento;
  const otro = venta?.documento && venta.documento.id !== id ? venta.documento : null;
  const apartado = estadoVisible(documento) === 'sin_efecto';
  const saldada = !!venta && (seDevolvio(venta) || (apartado && venta.monto === 0));
  /** Nobody has to send it: its sale has another document, or its money went back. */
  const sobra = !estaAnulado(status) && (otro ? otro.salio : saldada);
  return {
    otro,
    sobra,
    /** One that was set aside is wanted again if the other document was invalidated and left its money. */
    estado: sobra ? 'sin_efecto' : apartado && mh_response ? 'rejected' : estadoVisible(documento),
  };
}

export type EnSuVenta = ReturnType<typeof enSuVenta>;
