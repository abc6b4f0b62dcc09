import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { round2 } from '@/lib/utils/dinero/round2';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { uuidDe } from '../_comun/uuid';

const MONTO_MAXIMO = 1_000_000;
const INCOMPLETO = 'Al cobro le faltan datos de la venta. Actualiza la app e inténtalo de nuevo.';

const esObjeto = (valor: unknown): valor is object =>
  !!valor && typeof valor === 'object' && !Array.isArray(valor);

/** What a request for the charge `id` asks for, or the sentence that refuses it. */
export function leerPedido(cuerpo: Record<string, unknown>, id: string, companyId: string) {
  const { amount } = cuerpo;
  if (
    typeof amount !== 'number' ||
    !(amount > 0 && amount < MONTO_MAXIMO) ||
    round2(amount) !== amount
  )
    return 'El monto tiene que ser mayor que cero y en centavos enteros.';
  const mode = cuerpo.mode ?? null;
  if (mode !== null && mode !== 'cobro_only' && mode !== 'porcion_dividida') return INCOMPLETO;

  const venta = mode === 'porcion_dividida' ? null : (cuerpo.solicitud as DTERequest | undefined);
  const nombrado = cuerpo.location_id || venta?.locationId;
  const lugar = uuidDe(nombrado);
  if (nombrado && !lugar) return INCOMPLETO;
  const canal = (textoONull(cuerpo.canal) ?? textoONull(venta?.cierre?.canal) ?? 'pos').slice(
    0,
    40,
  );

  let solicitud: DTERequest | null = null;
  let ventaId = uuidDe(cuerpo.venta_id);
  if (mode !== 'porcion_dividida') {
    const dteId = uuidDe(venta?.dteId);
    const cuentaDeMesa = uuidDe(venta?.cierre?.cuentaDeMesa);
    const tipos = mode ? ['01', '03'] : ['01'];
    if (!venta || !dteId || !tipos.includes(venta.documentType)) return INCOMPLETO;
    if (!Array.isArray(venta.items) || !venta.items.every(esObjeto)) return INCOMPLETO;
    if (venta.cierre?.cuentaDeMesa && !cuentaDeMesa) return INCOMPLETO;
    ventaId = dteId;
    solicitud = {
      ...venta,
      dteId,
      companyId,
      locationId: lugar,
      paymentCondition: 1,
      paymentMethod: '02',
      pagos: null,
      cierre: { cobrada: true, pagos: [id], canal, cuentaDeMesa },
    };
  }
  return {
    amount,
    mode,
    descripcion: (textoONull(cuerpo.descripcion) ?? 'Venta').slice(0, 100),
    rail: (cuerpo.rail === 'quickpay' ? 'quickpay' : 'enlace') as Rail,
    receptor: esObjeto(cuerpo.receptor) ? cuerpo.receptor : null,
    canal,
    lugar,
    solicitud,
    ventaId,
  };
}
