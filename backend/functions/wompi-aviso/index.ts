import { aCentavos } from '@/lib/utils/dinero/centavos';
import { avisarAlDueno } from '../_comun/cobros/avisos';
import { type Cobro, leerCobro } from '../_comun/cobros/Cobro';
import { cerrarCobro, desactivar } from '../_comun/cobros/cerrarCobro';
import { emitirCobrosDe } from '../_comun/cobros/emitirCobros';
import { entorno } from '../_comun/entorno';
import { negocioDe } from '../_comun/hacienda/negocioDe';
import { json } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';
import { cuentasDe } from '../_comun/wompi/cuenta';
import { APROBADA, type AvisoDeWompi, firmadoCon } from '../_comun/wompi/servicio';
import { anotarPago } from './anotarPago';

function leerAviso(bytes: Uint8Array): AvisoDeWompi {
  try {
    return JSON.parse(new TextDecoder().decode(bytes)) ?? {};
  } catch {
    return {};
  }
}

/** The charge that a notice is about, when it comes from its business's account and names its amount. */
async function cobroDe(aviso: AvisoDeWompi, bytes: Uint8Array, firma: string) {
  const cobro = await leerCobro(uuidDe(aviso.EnlacePago?.IdentificadorEnlaceComercio));
  if (!cobro || aCentavos(Number(aviso.Monto)) !== aCentavos(cobro.amount)) return null;
  const cuentas = await cuentasDe(cobro.company_id, cobro.llaves_id);
  return cuentas.some(({ llaves }) => firmadoCon(llaves, bytes, firma)) ? cobro : null;
}

async function rechazar(cobro: Cobro): Promise<boolean> {
  const rechazado = await cerrarCobro(cobro.id, 'declined');
  if (rechazado) await desactivar(cobro);
  return rechazado;
}

/** The gateway tells of an attempt to pay. It repeats a notice until it is answered. */
export default async function wompiAviso(request: Request): Promise<Response> {
  const bytes = new Uint8Array(await request.arrayBuffer());
  const aviso = leerAviso(bytes);
  const cobro = await cobroDe(aviso, bytes, request.headers.get('wompi_hash') ?? '');
  if (!cobro) return json({ error: 'No reconocemos este aviso.' }, 401);

  if (aviso.ResultadoTransaccion !== APROBADA) await rechazar(cobro);
  else if (aviso.EsProductiva === false && (await negocioDe(cobro.company_id)).ambiente === '01') {
    await entorno().consulta(
      `update public.payment_intents set es_productivo = false where id = $1 and status <> 'paid'`,
      [cobro.id],
    );
    if (await rechazar(cobro))
      await avisarAlDueno(
        entorno(),
        cobro,
        'Tu Wompi está en modo de pruebas',
        'Wompi lo aprobó como una prueba, así que no entró dinero y no se facturó. Pasa tu cuenta de Wompi a producción.',
      );
  } else {
    await anotarPago(cobro.id, aviso);
    // The money is noted: what goes wrong from here on is the next pass's, not the gateway's.
    await emitirCobrosDe(cobro.company_id).catch(console.error);
  }
  return json({ success: true });
}
