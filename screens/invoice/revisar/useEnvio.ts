import { useRef, useState } from 'react';
import { antesDeCobrar } from '@/emission/numeracionPendiente';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { showAlert } from '@/lib/device/showAlert';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { sonDeUnaVenta } from '@/lib/ventas/idReal';
import { ofrecerCompletarlo } from '@/screens/comunes/completarElNegocio';
import { cobradaSinFactura } from '@/screens/pos/enEspera/loQueEspera';
import '@/screens/pos/enEspera/seguirElBorrador';
import { quitarDeEspera, ventaEnEspera } from '@/screens/pos/enEspera/ventasEnEspera';
import type { Borrador } from '@/stores/factura/borrador';
import {
  type Desenlace,
  emitirBorrador,
  guardarComoBorrador,
  porOtroAmbiente,
} from '@/stores/factura/emitirBorrador';
import { leerLaVentaDe } from '@/stores/factura/leerLaVentaDe';
import { ambienteActual, useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { irAlPaso, salirALaSiguienteVenta, salirConExito, salirSinEnviar } from '../irAlPaso';
import { preguntarPorLaDevuelta } from '../preguntarPorLaDevuelta';

/** For a draft whose sale went out with another document, made on another phone. */
function enOtroDocumento(
  { venta, documento }: EstadoDeVenta,
  { dte_id }: Borrador,
): Desenlace | null {
  // One that is only on its way may be refused in its turn.
  if (!documento?.salio || sonDeUnaVenta(documento.id, dte_id)) return null;
  quitarDeEspera(venta);
  return {
    clase: 'yaSalio',
    titulo: 'Esta venta ya tiene su factura',
    mensaje: 'La hicieron en otro aparato. No la cobres otra vez.',
    invoiceId: fichaDte(documento.tipo) && documento.id,
  };
}

export type DeLaCaja = ReactNavigation.RootParamList['InvoiceSuccess']['deCaja'];

/** Sends the draft and tells how it ended. */
export function useEnvio(navigation: NavegacionApp, deCaja?: DeLaCaja) {
  /** Stays in sight after its alert was answered. */
  const [aviso, setAviso] = useState<string | null>(null);

  /** A sale that was paid just now goes out by itself, though it was made for the other environment: once. */
  const sinPreguntar = useRef(false);

  const contar = (desenlace: Desenlace | null) => {
    if (!desenlace) return;
    if (desenlace.clase === 'lista')
      return salirConExito(navigation, { ...desenlace.exito, deCaja });
    if (desenlace.clase === 'otroAmbiente' && sinPreguntar.current) {
      sinPreguntar.current = false;
      return emitir();
    }
    const { clase, invoiceId } = desenlace;
    if (clase === 'numeracionAtrasada') setAviso(desenlace.mensaje);
    const cobrada = clase === 'fallo' && ventaEnEspera(useInvoiceStore.getState().draft?.dte_id);
    const { titulo, mensaje, sigueVendiendo } = cobrada
      ? cobradaSinFactura(desenlace.mensaje)
      : { ...desenlace, sigueVendiendo: false };
    showAlert(
      titulo,
      mensaje,
      {
        otroAmbiente: [
          { text: 'Ahora no', style: 'cancel' as const },
          { text: 'Emitir', onPress: () => emitir() },
        ],
        fallo: [
          ...(sigueVendiendo && deCaja?.recienCobrada
            ? [{ text: 'Siguiente venta', onPress: () => salirALaSiguienteVenta(navigation) }]
            : []),
          { text: 'OK' },
        ],
        yaSalio: [
          // A simplified invoice stands in the list alone.
          ...(invoiceId
            ? [{ text: 'Ver el documento', onPress: () => salirSinEnviar(navigation, invoiceId) }]
            : []),
          { text: 'Entendido', onPress: () => salirSinEnviar(navigation) },
        ],
        excedeSaldo: [
          { text: 'Entendido', style: 'cancel' as const },
          { text: 'Editar items', onPress: () => irAlPaso(navigation, 'AddItems') },
        ],
        sinCredenciales: comoBorrador(false),
        sinCertificado: comoBorrador(true),
        faltaDelNegocio: ofrecerCompletarlo(navigation),
        numeracionAtrasada: [
          { text: 'Ir a Numeración', onPress: contestar },
          { text: 'Ahora no', style: 'cancel' as const },
        ],
      }[clase],
    );
  };
  const comoBorrador = (faltaLaFirma: boolean) => [
    { text: 'Cancelar', style: 'cancel' as const },
    { text: 'Guardar como Borrador', onPress: () => guardar.hacer(faltaLaFirma) },
  ];
  const contestar = () => navigation.navigate('ContinuarNumeracion');

  const mirarYEnviar = async (): Promise<Desenlace | null> => {
    const { draft, correctionOfDteId } = useInvoiceStore.getState();
    const tieneHistoria = draft?.intentado || draft?.rehace || correctionOfDteId;
    if (!draft || !tieneHistoria) return emitirBorrador();
    const venta = await leerLaVentaDe(draft).catch(() => null);
    const enOtro = venta && enOtroDocumento(venta, draft);
    if (enOtro) return enOtro;
    const pregunta =
      venta &&
      preguntarPorLaDevuelta(venta, {
        soltar: () => {
          quitarDeEspera(venta.venta);
          salirSinEnviar(navigation);
        },
        emitir: () => emitir(),
      });
    if (pregunta) return null;
    const desenlace = await emitirBorrador();
    if (desenlace?.clase !== 'fallo') return desenlace;
    // Somebody else may have sent theirs in the same moment.
    const despues = await leerLaVentaDe(draft).catch(() => null);
    return (despues && enOtroDocumento(despues, draft)) ?? desenlace;
  };
  const enviar = useAccion(mirarYEnviar, { alTerminar: contar });
  const guardar = useAccion(guardarComoBorrador, { alTerminar: contar });
  const preguntar = useAccion(async () => {
    const { company, profile } = useProfileStore.getState();
    await antesDeCobrar({ empresa: company, usuarioId: profile?.id, contestar, seguir: emitir });
  });
  const emitir = () => {
    useInvoiceStore.setState({ paraAmbiente: ambienteActual() });
    setAviso(null);
    void enviar.hacer();
  };

  return {
    aviso,
    cerrarAviso: () => setAviso(null),
    /** At once, for a sale that is paid. */
    emitirSolo: () => {
      sinPreguntar.current = !!deCaja?.recienCobrada;
      emitir();
    },
    /** On a press: there may be a question to answer first. */
    alEmitir: () => {
      sinPreguntar.current = false;
      if (ambienteActual() === useInvoiceStore.getState().paraAmbiente) preguntar.hacer();
      else contar(porOtroAmbiente(ambienteActual()));
    },
    preguntando: preguntar.ocupado,
    enviando: enviar.ocupado || guardar.ocupado,
  };
}
