import { useRef, useState } from 'react';
import { antesDeCobrar } from '@/emission/numeracionPendiente';
import { showAlert } from '@/lib/device/showAlert';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { completarElNegocio } from '@/screens/comunes/completarElNegocio';
import { ventaEnEspera } from '@/screens/pos/enEspera/ventasEnEspera';
import {
  type Desenlace,
  emitirBorrador,
  guardarComoBorrador,
  porOtroAmbiente,
} from '@/stores/factura/emitirBorrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { irAlPaso, salirConExito, salirSinEnviar } from '../irAlPaso';

export type DeLaCaja = ReactNavigation.RootParamList['InvoiceSuccess']['deCaja'];

const ambienteActual = () => ambienteDeLaEmpresa(useProfileStore.getState().company);

/** Sends the draft and tells how it ended. */
export function useEnvio(navigation: NavegacionApp, deCaja?: DeLaCaja) {
  /** Stays in sight after its alert was answered. */
  const [aviso, setAviso] = useState<string | null>(null);

  /** The environment that the document was looked at for. */
  const revisado = useRef(ambienteActual());
  /** A paid sale goes out by itself: nobody has looked at it. */
  const solo = useRef(false);

  const contar = (desenlace: Desenlace | null) => {
    if (!desenlace) return;
    if (desenlace.clase === 'lista')
      return salirConExito(navigation, { ...desenlace.exito, deCaja });
    if (desenlace.clase === 'otroAmbiente' && solo.current) return emitir();
    const { clase, titulo, mensaje, invoiceId } = desenlace;
    if (clase === 'numeracionAtrasada') setAviso(mensaje);
    // Whoever has a line of customers must know that this one's money is safe.
    const cobrada =
      clase === 'fallo' && ventaEnEspera(useInvoiceStore.getState().draft?.dte_id) !== undefined;
    showAlert(
      cobrada ? 'Cobrada, y falta su factura' : titulo,
      cobrada
        ? `${mensaje}\n\nNo la cobres otra vez: te espera en este aparato, y puedes seguir vendiendo.`
        : mensaje,
      {
        otroAmbiente: [
          { text: 'Ahora no', style: 'cancel' as const },
          { text: 'Emitir', onPress: () => emitir() },
        ],
        fallo: [{ text: 'OK' }],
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
        faltaDelNegocio: [
          {
            text: 'Completar mis datos',
            onPress: () => completarElNegocio(navigation),
          },
          { text: 'Ahora no', style: 'cancel' as const },
        ],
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

  const enviar = useAccion(emitirBorrador, { alTerminar: contar });
  const guardar = useAccion(guardarComoBorrador, { alTerminar: contar });
  const preguntar = useAccion(async () => {
    const { company, profile } = useProfileStore.getState();
    await antesDeCobrar({ empresa: company, usuarioId: profile?.id, contestar, seguir: emitir });
  });
  const emitir = () => {
    revisado.current = ambienteActual();
    setAviso(null);
    void enviar.hacer();
  };

  return {
    aviso,
    cerrarAviso: () => setAviso(null),
    /** At once, for a sale that is paid. */
    emitirSolo: () => {
      solo.current = true;
      emitir();
    },
    /** On a press: there may be a question to answer first. */
    alEmitir: () => {
      solo.current = false;
      if (ambienteActual() === revisado.current) preguntar.hacer();
      else contar(porOtroAmbiente(ambienteActual()));
    },
    preguntando: preguntar.ocupado,
    enviando: enviar.ocupado || guardar.ocupado,
  };
}
