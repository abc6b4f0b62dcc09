import { useState } from 'react';
import { leerVenta } from '@/lib/api/leerVentas';
import { mensajeDe, SIN_CONEXION } from '@/lib/api/respuestas';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { preguntarPorLaDevuelta } from '@/screens/invoice/preguntarPorLaDevuelta';
import { useProfileStore } from '@/stores/useProfileStore';
import { leerSalida } from '../../enEspera/servidor';
import { siEsReal } from '../../enEspera/siEsReal';
import { ponerEnEspera, quitarDeEspera, ventaEnEspera } from '../../enEspera/ventasEnEspera';
import type { FinDelCobro } from '../../venta/iniciarCobro';
import { receptorDelCobroDe } from '../../venta/loQueFaltaParaCobrar';
import type { Cobro } from '../../venta/servidor';
import { useCobroEnCurso } from '../../venta/useCobroEnCurso';
import type { VentaLista } from '../lista/VentaLista';
import type { Modo } from '../reglas';
import { fueRechazada } from '../servidor';
import type { VentaRapida } from '../VentaRapida';
import { documentoDelCobro } from './documentoDelCobro';
import { emitirFacturaCF, type Mostrador, registrarVenta, solicitudRapida } from './emitir';

interface Opciones {
  modo: Modo;
  navigation: NavegacionApp;
  /** The range has moved on, or may have. */
  loadAuth: () => void;
  /** The sale needs nothing more from this screen: it was left for later, or paid meanwhile. */
  alOtraVenta: () => void;
}

/** A gateway payment that is in: its document is awaited, was refused, or the wait for it is over. */
export type Pagada = 'emitiendo' | 'rechazada' | 'atendida';

/** Takes a quick sale's money and gets its document; one way at a time. */
export function useCobroRapido({ modo, navigation, loadAuth, alOtraVenta }: Opciones) {
  const empresa = useProfileStore((s) => s.company);
  const pasarela = useCobroEnCurso();
  const [lista, setLista] = useState<VentaLista | null>(null);
  const [pagada, setPagada] = useState<Pagada | null>(null);

  const terminar = (venta: VentaRapida, hecha: VentaLista | null) => {
    setLista(hecha);
    if (!hecha) return;
    quitarDeEspera(venta.dteId);
    if (modo.simplificadas) loadAuth();
  };
  const terminada = (venta: VentaRapida) => {
    quitarDeEspera(venta.dteId);
    alOtraVenta();
  };

  async function enCaja(venta: VentaRapida) {
    if (!empresa) return;
    const { dteId, centavos } = venta;
    const mostrador: Mostrador = {
      empresa,
      navigation,
      siguiente: alOtraVenta,
      repetir: ventaEnEspera(dteId) && (() => hacer(() => enCaja(venta))),
    };
    // Its money is in: from here on it waits on this phone until its document is known to be out.
    await ponerEnEspera({ clase: 'rapida', dteId, venta, total: centavos, cobrado: centavos });
    terminar(
      venta,
      await (modo.simplificadas
        ? registrarVenta(venta, mostrador, {
            alQuedarSinRango: loadAuth,
            alOtraVenta: () => terminada(venta),
          })
        : emitirFacturaCF(venta, { paymentMethod: venta.metodo }, mostrador)),
    );
  }

  /** Shows the document of a sale that turns out to have one, else answers what became of it. A failure throws. */
  async function siNoSalio(venta: VentaRapida) {
    const suya = await leerVenta(empresa?.id ?? '', venta.dteId);
    if (!suya.documento?.salio) return suya;
    terminar(venta, await leerSalida(suya.documento));
    return null;
  }

  async function retomar(venta: VentaRapida) {
    try {
      const suya = await siNoSalio(venta);
      if (!suya) return;
      const pregunta = preguntarPorLaDevuelta(suya, {
        soltar: () => terminada(venta),
        emitir: () => hacer(() => enCaja(venta)),
      });
      if (!pregunta) await enCaja(venta);
    } catch (error) {
      showAlert('No se pudo emitir', mensajeDe(error, SIN_CONEXION));
    }
  }

  async function soltar(venta: VentaRapida, alSoltar: () => void) {
    try {
      if (await siNoSalio(venta)) alSoltar();
    } catch {
      showAlert(
        'No sabemos si su factura salió',
        `No pudimos revisar tu venta de ${formatCurrency(aDolares(venta.centavos))}. Si la dejas en espera, la terminas después: no se cobra ni se emite dos veces.`,
        [
          { text: 'Seguir con esta venta', style: 'cancel' },
          { text: 'Dejarla en espera', onPress: alSoltar },
        ],
      );
    }
  }

  async function alPagar(venta: VentaRapida, cobro: Cobro) {
    if (!empresa) return;
    void pulsoDe('exito');
    setPagada('emitiendo');
    quitarDeEspera(venta.dteId);
    terminar(
      venta,
      await documentoDelCobro(cobro, venta, modo.simplificadas, { empresa, navigation }),
    );
    setPagada((await fueRechazada(venta.dteId)) ? 'rechazada' : 'atendida');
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
        await alPagar(venta, fin.cobro);
        break;
      case 'porCobrar':
        showAlert(
          'Quedó como cuenta por cobrar',
          'El cobro sigue activo: te avisamos apenas te paguen. Lo sigues en Inicio, en tus links de pago.',
        );
        terminada(venta);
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
    registrar: (venta: VentaRapida) =>
      siEsReal(venta.dteId, () =>
        hacer(() =>
          pasarela.siNoSePago(
            venta.dteId,
            () => enCaja(venta),
            (cobro) => hacer(() => alPagar(venta, cobro)),
          ),
        ),
      ),
    conTarjeta: (venta: VentaRapida, rail: Rail, alNoReconocer: () => void) =>
      hacer(async () => (await cobrarConTarjeta(venta, rail)) === 'sinConectar' && alNoReconocer()),
    /** One more try at the document of a sale whose money is in. */
    retomar: (venta: VentaRapida) => siEsReal(venta.dteId, () => hacer(() => retomar(venta))),
    /** Leaves such a sale for another one, unless its document is out: that shows first. */
    soltar: (venta: VentaRapida, alSoltar: () => void) => hacer(() => soltar(venta, alSoltar)),
    olvidar() {
      setLista(null);
      setPagada(null);
    },
  };
}

export type CobroRapido = ReturnType<typeof useCobroRapido>;
