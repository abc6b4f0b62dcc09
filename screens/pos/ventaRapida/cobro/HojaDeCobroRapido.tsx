/*
 * Runs the payment of a quick sale by picking one view at a time: the waiting charge, the
 * activation panel, the confirmation of outside money, or the choice of method. The sale belongs
 * to the parent and is changed through alCambiar; local state holds just the pressed option, the
 * open panel and whether the address is being asked for. Cash and outside money go through
 * `cobrar`, which may stop for the address before cobro.registrar. Gateway options go through
 * `conTarjeta`, and the charge then shows up in `pasarela.enCurso`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Boton, HojaEnPantalla } from '@/ui';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import type { CobrosConTarjeta } from '../../cobros/useCobrosConTarjeta';
import { HojaDeCorreo } from '../../venta/HojaDeCorreo';
import { Panel } from '../../venta/Panel';
import { PanelDeActivacion } from '../../venta/PanelDeActivacion';
import type { DeLaAgenda } from '../../venta/sugerenciaDeCorreo';
import { type Modo, nombreDelDocumento } from '../reglas';
import type { VentaRapida } from '../VentaRapida';
import { CobroEnEspera } from './CobroEnEspera';
import { Eleccion, TARJETAS, type Tarjeta } from './Eleccion';
import type { CobroRapido } from './useCobroRapido';

/** Money that came in outside the app, by its form of payment. */
const POR_FUERA: Partial<
  Record<string, { icono: 'terminal' | 'transferencia'; como: string; texto: string }>
> = {
  '02': {
    icono: 'terminal',
    como: 'con tarjeta',
    texto:
      'Ya pasaste la tarjeta en el datáfono de tu banco. Aquí sólo se registra la venta y sale su documento: ese dinero lo buscas en el lote de tu banco.',
  },
  '05': {
    icono: 'transferencia',
    como: 'por transferencia',
    texto:
      'Ya viste llegar la transferencia a tu cuenta. Aquí sólo se registra la venta y sale su documento.',
  },
};

interface Props {
  venta: VentaRapida;
  modo: Modo;
  cobro: CobroRapido;
  cobros: CobrosConTarjeta;
  clientes: readonly DeLaAgenda[];
  /**
   * Updates the parent's sale; the new value arrives with a later render, not in the `venta`
   * already at hand.
   */
  alCambiar: (cambios: Partial<VentaRapida>) => void;
  alCerrar: () => void;
}

/** From the choice of how a quick sale is paid until its money is in. */
export function HojaDeCobroRapido({
  venta,
  modo,
  cobro,
  cobros,
  clientes,
  alCambiar,
  alCerrar,
}: Props) {
  const { ocupado, pasarela } = cobro;
  // Outlives the press because it is needed twice later: to mark the tile that spins while the
  // charge is made, and to tell the waiting view whether to present it as a link.
  const [elegida, setElegida] = useState<Tarjeta>('qr');
  const [pideCorreo, setPideCorreo] = useState(false);
  const [panel, setPanel] = useState<'activar' | 'reconectar' | null>(null);
  useCederElPaso(`${venta.metodo} ${panel}`);
  const listo = cobros.paso === 'listo';
  // `panel` stays at 'activar' once activation finishes, and that leftover value is what brings up
  // the notice. No effect is needed to close the panel: `enPanel` turns false in the same render.
  const recienActivado = panel === 'activar' && listo;
  const enPanel = panel !== null && !recienActivado;
  // Undefined for cash, '01', which has no entry; going back from the outside panel sets '01' and
  // so returns to the choice.
  const porFuera = POR_FUERA[venta.metodo];

  // Whoever paid at the terminal has gone by now.
  const faltaElCorreo = !modo.simplificadas && venta.correo === null && venta.metodo !== '02';
  // A null address means not asked yet, while an empty one is an answer, so whoever skipped is not
  // asked again. Simplified invoices never ask.
  const cobrar = () => (faltaElCorreo ? setPideCorreo(true) : cobro.registrar(venta));
  const conCorreo = (correo: string) => {
    setPideCorreo(false);
    alCambiar({ correo, escrito: correo });
    // The address is merged by hand because `venta` in this closure is still the one from before
    // alCambiar; passing it as it is would register the sale without the address.
    void cobro.registrar({ ...venta, correo });
  };
  // Without active card charges a press opens the activation panel and creates nothing; the option
  // has to be pressed again afterwards. When ready, it clears any earlier panel, and with it the
  // activation notice.
  const conTarjeta = (cual: Tarjeta) => {
    setPanel(listo ? null : 'activar');
    setElegida(cual);
    if (listo) void cobro.conTarjeta(venta, TARJETAS[cual].rail, () => setPanel('reconectar'));
  };

  // Replaces both sheets once the charge exists. While it is still being made `creado` is null,
  // and the choice stays up with its tile spinning. Every hook has to stay above this early
  // return.
  if (pasarela.enCurso?.creado)
    return (
      <CobroEnEspera
        cobro={pasarela.enCurso}
        creado={pasarela.enCurso.creado}
        pasarela={pasarela}
        comoLink={elegida === 'link'}
      />
    );

  const contenido = () => {
    // Checked before the outside methods, so an open panel covers whatever method the sale holds.
    if (enPanel)
      return (
        <PanelDeActivacion
          conVentajas
          cobros={cobros}
          reconectar={panel === 'reconectar' && listo}
          alVolver={() => setPanel(null)}
        />
      );
    if (porFuera)
      return (
        <Panel
          icono={porFuera.icono}
          color="azul"
          titulo={`Registrar ${formatCurrency(aDolares(venta.centavos))} ${porFuera.como}`}
          texto={porFuera.texto}
        >
          <Boton variante="verde" cargando={ocupado} onPress={cobrar}>
            Registrar la venta
          </Boton>
          <Boton variante="texto" apagado={ocupado} onPress={() => alCambiar({ metodo: '01' })}>
            Elegir otra forma
          </Boton>
        </Panel>
      );
    return (
      <Eleccion
        venta={venta}
        documento={nombreDelDocumento(modo)}
        ocupado={ocupado}
        creando={pasarela.enCurso ? elegida : null}
        recienActivado={recienActivado}
        alCambiar={alCambiar}
        alEfectivo={cobrar}
        alTarjeta={conTarjeta}
      />
    );
  };

  // Closing is ignored while something is being registered or charged. The address sheet sits on
  // top, so the content below is hidden from screen readers meanwhile; skipping it registers the
  // sale with an empty address, whereas closing it registers nothing.
  return (
    <>
      <HojaEnPantalla visible alCerrar={() => ocupado || alCerrar()}>
        <View aria-hidden={pideCorreo}>{contenido()}</View>
      </HojaEnPantalla>
      <HojaDeCorreo
        visible={pideCorreo}
        valor={venta.escrito}
        clientes={clientes}
        ctaTexto="Emitir la factura"
        ayuda="Sin correo no pasa nada: la factura queda en Mis facturas y se la mandas cuando quieras."
        onCambiar={(escrito) => alCambiar({ escrito })}
        onContinuar={conCorreo}
        onSaltar={() => conCorreo('')}
        alCerrar={() => setPideCorreo(false)}
      />
    </>
  );
}
