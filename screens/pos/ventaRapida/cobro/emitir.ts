/** The two documents of a quick sale. Neither notes money here: each takes its payment along. */

import { emitirFSV } from '@/emission/emitirFSV';
import { avisarPaginaVieja } from '@/lib/actualizacion/avisarPaginaVieja';
import { getCertificateStatus } from '@/lib/api/certificado';
import type { Empresa } from '@/lib/api/filas';
import { leerVenta } from '@/lib/api/leerVentas';
import { mensajeDe, SIN_CONEXION } from '@/lib/api/respuestas';
import type { BotonDeAlerta } from '@/lib/device/alertService';
import { hayRed } from '@/lib/device/red';
import { showAlert } from '@/lib/device/showAlert';
import { entregarPorCorreo } from '@/lib/entrega/entregarPorCorreo';
import { ErrorFSV } from '@/lib/fiscal/documentos/ErrorFSV';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { NavegacionApp } from '@/lib/navegacion';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { cambioElAmbiente, SIN_ACCESO, SIN_INTERNET } from '@/stores/factura/emitirBorrador';
import { lugarDelBorrador } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { cobradaSinFactura } from '../../enEspera/loQueEspera';
import { leerSalida } from '../../enEspera/servidor';
import { siEsReal } from '../../enEspera/siEsReal';
import { eraDePrueba } from '../../enEspera/ventasEnEspera';
import { type PagoDeLaVenta, solicitudDeLaVenta } from '../../venta/borradorDeLaVenta';
import type { VentaLista } from '../lista/VentaLista';
import { leerFactura } from '../servidor';
import { comoVenta } from '../useVenta';
import type { VentaRapida } from '../VentaRapida';

export interface Mostrador {
  empresa: Empresa;
  navigation: NavegacionApp;
  /** For a sale whose money waits on this phone: the next customer's turn. */
  siguiente?: () => void;
  /** For one that is taken up again: its next try. */
  repetir?: () => void;
}

const ENTENDIDO: BotonDeAlerta[] = [{ text: 'Entendido', style: 'cancel' }];

function noSalio(titulo: string, mensaje: string, botones = ENTENDIDO): null {
  showAlert(titulo, mensaje, botones);
  return null;
}

/** Nothing went out. Money that waits on this phone holds up nobody. */
function sigueSinFactura(porQue: string, { siguiente }: Mostrador): null {
  if (!siguiente) return noSalio('No se pudo emitir', porQue);
  const { titulo, mensaje, sigueVendiendo } = cobradaSinFactura(
    porQue === SIN_CONEXION ? SIN_INTERNET : porQue,
  );
  return noSalio(
    titulo,
    mensaje,
    sigueVendiendo
      ? [
          { text: 'Seguir con esta venta', style: 'cancel' },
          { text: 'Siguiente venta', onPress: siguiente },
        ]
      : ENTENDIDO,
  );
}

/**
 * Every try of a sale asks under its one id, so a repeat gets the receipt that was taken already,
 * whatever it would say itself. Null when it failed, and said so.
 */
export async function registrarVenta(
  { dteId, centavos, metodo, canal }: VentaRapida,
  mostrador: Mostrador,
  { alQuedarSinRango, alOtraVenta }: Record<'alQuedarSinRango' | 'alOtraVenta', () => void>,
): Promise<VentaLista | null> {
  const { empresa, navigation } = mostrador;
  if (!(await hayRed(true))) return sigueSinFactura(SIN_CONEXION, mostrador);
  try {
    const { id, token, correlativo, total, restantes, documento, fechaEmision } = await emitirFSV({
      companyId: empresa.id,
      locationId: lugarDelBorrador({ location_id: null }),
      total: aDolares(centavos),
      metodoPago: metodo,
      solicitud: dteId,
      canal,
    });
    const suyo = documento.metodoPago ?? metodo;
    const esLaPedida = aCentavos(total) === centavos && suyo === metodo;
    return {
      id,
      token,
      correlativo,
      restantes,
      amount: total,
      metodo: suyo,
      fecha: new Date(fechaEmision),
      avisoDeAntes: esLaPedida
        ? null
        : `Esta venta ya había salido por ${formatCurrency(total)}, N° ${correlativo}, y así quedó. Si no es lo que vendiste, anúlala en Mis facturas y cobra otra venta.`,
    };
  } catch (error) {
    if (!(error instanceof ErrorFSV))
      return noSalio('Error', mensajeDe(error, 'No se pudo registrar la venta.'));
    // Not after a lost answer: its repeat must ask for the same kind of document.
    if (error.codigo.includes('rango')) alQuedarSinRango();
    if (['ya_pagada', 'ya_facturada'].includes(error.codigo)) alOtraVenta();
    if (error.codigo !== 'sin_rango_autorizado') return noSalio(error.titulo, error.detalle);
    return noSalio(error.titulo, error.detalle, [
      { text: 'Configurar', onPress: () => navigation.navigate('ModoNegocio') },
      { text: 'Cancelar', style: 'cancel' },
    ]);
  }
}

export function solicitudRapida(
  venta: VentaRapida,
  pago: PagoDeLaVenta,
  empresa: Empresa,
): DTERequest {
  const solicitud = solicitudDeLaVenta(comoVenta(venta), pago, empresa);
  return { ...solicitud, clientName: solicitud.clientName || 'Consumidor Final' };
}

/** The backend mails what it issues itself, and may have been first. */
async function mandarUnaVez(id: string, correo: string, nombreCliente: string | null) {
  const fila = await leerFactura(id).catch(() => null);
  if (!fila?.email_sent_at) await entregarPorCorreo({ tipo: 'dte', id, nombreCliente }, correo);
}

async function emitir(venta: VentaRapida, pago: PagoDeLaVenta, mostrador: Mostrador) {
  const { empresa, navigation, repetir } = mostrador;
  if (!(await hayRed(true))) return sigueSinFactura(SIN_CONEXION, mostrador);
  const [{ certificate, isValid, sinLeer, message }, { createAndSubmitInvoice }] =
    await Promise.all([getCertificateStatus(empresa.id), import('@/emission')]);
  if (sinLeer) return sigueSinFactura(message, mostrador);
  if (!certificate || !isValid) {
    // Who was let go reads nothing of the business any more.
    if (!(await useProfileStore.getState().loadCompany()))
      return sigueSinFactura(SIN_ACCESO, mostrador);
    return noSalio(
      'Falta tu certificado',
      'Para emitir facturas necesitas subir tu certificado (.crt) de Hacienda desde la web de Quintavela.',
    );
  }

  const para = (quien: Empresa) => ({
    ...solicitudRapida(venta, pago, quien),
    certificateId: certificate.id,
  });
  let solicitud = para(empresa);
  let resultado = await createAndSubmitInvoice(solicitud);
  if (resultado.otroAmbiente && (await cambioElAmbiente(resultado.otroAmbiente))) {
    if (repetir && eraDePrueba(venta.dteId)) {
      siEsReal(venta.dteId, repetir);
      return null;
    }
    solicitud = para(useProfileStore.getState().company ?? empresa);
    resultado = await createAndSubmitInvoice(solicitud);
  }
  if (resultado.numeracionAtrasada)
    return noSalio('Tu numeración va más adelante', resultado.error ?? '', [
      { text: 'Ir a Numeración', onPress: () => navigation.navigate('ContinuarNumeracion') },
      { text: 'Ahora no', style: 'cancel' },
    ]);
  if (resultado.yaSalio) {
    const lista = await leerVenta(empresa.id, venta.dteId)
      .then(({ documento }) => (documento?.salio ? leerSalida(documento) : null))
      .catch(() => null);
    if (lista) return { ...lista, avisoDeAntes: resultado.error };
  }
  if (!resultado.success) {
    const { invoiceId, error = 'Inténtalo de nuevo.' } = resultado;
    // After a lost answer its document may be out: the next try tells.
    return invoiceId && error.includes(SIN_CONEXION)
      ? noSalio('No se pudo emitir', error)
      : sigueSinFactura(error, mostrador);
  }

  const cliente = venta.comprador?.nombre ?? null;
  const dteId = resultado.invoiceId ?? venta.dteId;
  if (solicitud.clientEmail) void mandarUnaVez(dteId, solicitud.clientEmail, cliente);
  return {
    dteId,
    correlativo: 0,
    numeroControl: resultado.controlNumber ?? null,
    cliente,
    amount: aDolares(venta.centavos),
    metodo: pago.paymentMethod,
    // As its document says it: this phone's date may be wrong.
    fecha: new Date(resultado.metadata?.submittedAt || Date.now()),
    sellada: !!resultado.selloRecibido,
    avisoTransitorio: resultado.estadoTransitorio?.aviso ?? null,
    sinFirma: resultado.estadoTransitorio?.sinFirma,
    avisoDeNumeracion: resultado.numeracionAdelantada?.aviso ?? null,
  };
}

/** Null when it failed, and said so. Every try of a sale goes on in the same row. */
export const emitirFacturaCF = (
  venta: VentaRapida,
  pago: PagoDeLaVenta,
  mostrador: Mostrador,
): Promise<VentaLista | null> =>
  emitir(venta, pago, mostrador).catch((error) =>
    avisarPaginaVieja(error)
      ? null
      : noSalio('Error', mensajeDe(error, 'No se pudo emitir la factura.')),
  );
