import { useRef, useState } from 'react';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { uuid } from '@/lib/device/azar';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { useProfileStore } from '@/stores/useProfileStore';
import type { FinDelCobro } from '../../venta/iniciarCobro';
import { receptorDelCobroDe } from '../../venta/loQueFaltaParaCobrar';
import { useCobroEnCurso } from '../../venta/useCobroEnCurso';
import type { VentaLista } from '../lista/VentaLista';
import type { Modo } from '../reglas';
import type { VentaRapida } from '../useVenta';
import { documentoDelCobro } from './documentoDelCobro';
import { emitirFacturaCF, registrarVenta, solicitudRapida } from './emitir';

interface Opciones {
  modo: Modo;
  navigation: NavegacionApp;
  /** The range has moved on, or may have. */
  loadAuth: () => void;
  /** The sale needs nothing more from this screen: it was left for later, or paid meanwhile. */
  alOtraVenta: () => void;
}

/** A gateway payment that is in: its document is awaited, or the wait for it is over. */
export type Pagada = 'emitiendo' | 'atendida';

/** Takes a quick sale's money and gets its document; one way at a time. */
export function useCobroRapido({ modo, navigation, loadAuth, alOtraVenta }: Opciones) {
  const empresa = useProfileStore((s) => s.company);
  const pasarela = useCobroEnCurso();
  const [lista, setLista] = useState<VentaLista | null>(null);
  const [pagada, setPagada] = useState<Pagada | null>(null);
  const claves = useRef(new Map<string, string>());

  /** A repeat gets the receipt that was taken already; another amount or form is another receipt. */
  function claveDe({ dteId, centavos, metodo }: VentaRapida): string {
    const intento = `${dteId} ${centavos} ${metodo}`;
    // The first is the sale's own id, by which the backend knows that it has its document.
    const clave =
      claves.current.get(intento) ??
      ([...claves.current.values()].includes(dteId) ? uuid() : dteId);
    claves.current.set(intento, clave);
    return clave;
  }

  const terminar = (hecha: VentaLista | null) => {
    setLista(hecha);
    if (hecha && modo.simplificadas) loadAuth();
  };

  async function enCaja(venta: VentaRapida) {
    if (!empresa) return;
    const mostrador = { empresa, navigation };
    terminar(
      await (modo.simplificadas
        ? registrarVenta(venta, () => claveDe(venta), mostrador, {
            alQuedarSinRango: loadAuth,
            alOtraVenta,
          })
        : emitirFacturaCF(venta, { paymentMethod: venta.metodo }, mostrador)),
    );
  }

  async function cobrarConTarjeta(venta: VentaRapida, rail: Rail): Promise<FinDelCobro['clase']> {
    if (!empresa) return 'suelto';
    const solicitud = solicitudRapida(venta, { paymentMethod: '02' }, empresa);
    const fin = await pasarela.cobrar(
      {
        company_id: empresa.id,
        amount: aDolares(venta.centavos),
        descripcion: 'Venta',
        rail,
        canal: venta.canal,
        location_id: solicitud.locationId,
        solicitud,
        ...(!modo.simplificadas && {
          mode: 'cobro_only',
          receptor: receptorDelCobroDe(venta.comprador) ?? undefined,
        }),
      },
      'pi-',
    );
    switch (fin.clase) {
      case 'pagado':
        void pulsoDe('exito');
        setPagada('emitiendo');
        terminar(
          await documentoDelCobro(fin.cobro, venta, modo.simplificadas, { empresa, navigation }),
        );
        setPagada('atendida');
        break;
      case 'porCobrar':
        showAlert(
          'Quedó como cuenta por cobrar',
          'El cobro sigue activo: te avisamos apenas te paguen. Lo sigues en Inicio, en tus links de pago.',
        );
        alOtraVenta();
        break;
      case 'rechazado':
        showAlert('Pago rechazado', 'El cobro no se completó. Inténtalo de nuevo.');
        break;
      case 'fallo':
        showAlert('Error', fin.error);
    }
    return fin.clase;
  }

  // One guard for every way of paying: a second tap starts neither the same nor another.
  const { ocupado, hacer } = useAccion((cobrar: () => Promise<unknown>) => cobrar());

  return {
    pasarela,
    ocupado,
    lista,
    pagada,
    registrar: (venta: VentaRapida) => hacer(() => enCaja(venta)),
    conTarjeta: (venta: VentaRapida, rail: Rail, alNoReconocer: () => void) =>
      hacer(async () => (await cobrarConTarjeta(venta, rail)) === 'sinConectar' && alNoReconocer()),
    olvidar() {
      claves.current.clear();
      setLista(null);
      setPagada(null);
    },
  };
}

export type CobroRapido = ReturnType<typeof useCobroRapido>;
