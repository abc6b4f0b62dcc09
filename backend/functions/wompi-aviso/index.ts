import { leerCobro } from '../_comun/cobros/Cobro';
import { emitirCobrosDe } from '../_comun/cobros/emitirCobros';
import { esPorSuMonto, rechazar, recibirPago } from '../_comun/cobros/recibirPago';
import { json } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';
import { cuentasDe } from '../_comun/wompi/cuenta';
import { APROBADA, type AvisoDeWompi, firmadoCon } from '../_comun/wompi/servicio';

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
  if (!cobro || !esPorSuMonto(cobro, aviso)) return null;
  const cuentas = await cuentasDe(cobro.company_id, cobro.llaves_id);
  return cuentas.some(({ llaves }) => firmadoCon(llaves, bytes, firma)) ? cobro : null;
}

/** The gateway tells of an attempt to pay. It repeats a notice until it is answered. */
export default async function wompiAviso(request: Request): Promise<Response> {
  const bytes = new Uint8Array(await request.arrayBuffer());
  const aviso = leerAviso(bytes);
  const cobro = await cobroDe(aviso, bytes, request.headers.get('wompi_hash') ?? '');
  if (!cobro) return json({ error: 'No reconocemos este aviso.' }, 401);

  if (aviso.ResultadoTransaccion !== APROBADA) await rechazar(cobro);
  else {
    await recibirPago(cobro, aviso);
    // The money is noted: what goes wrong from here on is the next pass's, not the gateway's.
    await emitirCobrosDe(cobro.company_id).catch(console.error);
  }
  return json({ success: true });
}
