/*
 * Makes payment links at the gateway, deactivates them and reads back their approved payments. The
 * calls take a token and go through pedirAWompi, so a refused token comes back as 'sinPermiso' and
 * an unusable answer as null. That shape is what conCuenta expects of the function it runs, which
 * lets it log in and repeat the call. Payments that are read back take the form of the gateway's
 * notices.
 */
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { entorno } from '../entorno';
import { APROBADA, type AvisoDeWompi, type DeWompi, pedirAWompi } from './servicio';

/**
 * Making a link, deactivating it and asking what it took. These three calls have not been checked against
 * the real gateway: confirm their addresses and fields before real use. Nothing outside this file depends
 * on them.
 */

interface PorCobrar {
  id: string;
  monto: number;
  descripcion: string;
  rail: Rail;
  vence: Date;
}

const conFicha = (ficha: string) => ({
  authorization: `Bearer ${ficha}`,
  'content-type': 'application/json',
});

/**
 * A missing field becomes the text "undefined" and fails the pattern, so no separate check for
 * null is needed.
 */
const esDireccion = (texto: unknown): texto is string => /^https?:\/\//.test(String(texto));

export async function crearEnlace(
  ficha: string,
  { id, monto, descripcion, rail, vence }: PorCobrar,
): Promise<DeWompi<{ id: string; url: string; qr: string }>> {
  const { wompiApiUrl, wompiAvisoUrl } = entorno().ajustes;
  // The rail opens one way to pay and closes the other: 'enlace' sends true for cards and false
  // for QuickPay, 'quickpay' the reverse. The link runs from now until vence and takes one
  // successful payment.
  const creado = await pedirAWompi<Record<'idEnlace' | 'urlEnlace' | 'urlQrCodeEnlace', unknown>>(
    `${wompiApiUrl}/EnlacePago`,
    {
      method: 'POST',
      headers: conFicha(ficha),
      body: JSON.stringify({
        identificadorEnlaceComercio: id,
        monto,
        nombreProducto: descripcion,
        formaPago: {
          permitirTarjetaCreditoDebido: rail === 'enlace',
          permitePagoQuickPay: rail === 'quickpay',
        },
        configuracion: { urlWebhook: wompiAvisoUrl },
        vigencia: { fechaInicio: new Date(), fechaFin: vence },
        limitesDeUso: { cantidadMaximaPagosExitosos: 1 },
      }),
    },
  );
  if (!creado || creado === 'sinPermiso') return creado;
  const { idEnlace, urlEnlace: url, urlQrCodeEnlace: qr } = creado.cuerpo;
  // An answer without the id or without either address counts as null, so no caller gets half a
  // link. A numeric id becomes text here.
  return idEnlace && esDireccion(url) && esDireccion(qr)
    ? { cuerpo: { id: String(idEnlace), url, qr } }
    : null;
}

export const desactivarEnlace = (ficha: string, id: string): Promise<DeWompi<unknown>> =>
  pedirAWompi(`${entorno().ajustes.wompiApiUrl}/EnlacePago/${encodeURIComponent(id)}/desactivar`, {
    method: 'PUT',
    headers: conFicha(ficha),
  });

interface Transaccion {
  idTransaccion: string | number;
  esAprobada: boolean;
  esReal: boolean;
  monto: number;
  codigoAutorizacion: string | null;
  correo: string | null;
}

/** The approved payments of a link, as their notices tell them. */
export async function pagosDelEnlace(ficha: string, id: string): Promise<DeWompi<AvisoDeWompi[]>> {
  const leido = await pedirAWompi<{ transacciones: Partial<Transaccion>[] }>(
    `${entorno().ajustes.wompiApiUrl}/EnlacePago/${encodeURIComponent(id)}`,
    { headers: conFicha(ficha) },
  );
  if (!leido || leido === 'sinPermiso') return leido;
  const { transacciones } = leido.cuerpo;
  // Null means that the question failed. An empty list is an answer, and says that no payment was
  // approved.
  if (!Array.isArray(transacciones)) return null;
  return {
    cuerpo: transacciones
      .filter(({ esAprobada, idTransaccion }) => esAprobada === true && idTransaccion)
      .map(({ idTransaccion, monto, codigoAutorizacion, esReal, correo }) => ({
        IdTransaccion: idTransaccion,
        ResultadoTransaccion: APROBADA,
        Monto: monto,
        CodigoAutorizacion: codigoAutorizacion,
        EsProductiva: esReal,
        cliente: { Email: correo },
      })),
  };
}
