/*
 * Gives the split payment its one main button, which has two roles. With a part open it collects
 * that part; otherwise it opens the next one that has an amount, and `setAbierta` then brings the
 * first role back on the next render.
 */
import { Boton } from '@/ui';
import { enDinero } from '../ticket/cuentasDelTicket';
import { abrirParte, sePuedeCobrar } from './ParteAbierta';
import { METODOS } from './piezas';
import { numeroDeLaParte, porCobrar, type Reparto } from './reparto';
import type { usePagoDividido } from './usePagoDividido';

interface Props {
  reparto: Reparto;
  dividido: ReturnType<typeof usePagoDividido>;
}

/** Notes the open part's money; with none open, opens the next one. */
export function BotonDeLaParte({ reparto, dividido }: Props) {
  const { abierta, resta, ocupado, setAbierta, cobrar } = dividido;
  // Blocked while the amount is zero, is above what remains, or the cash typed falls short of it.
  if (abierta)
    return (
      <Boton
        variante="verde"
        apagado={!sePuedeCobrar(abierta, resta)}
        cargando={ocupado}
        onPress={() => cobrar(abierta)}
      >
        {METODOS[abierta.metodo].confirmaParte}
      </Boton>
    );
  // Parts still at zero are passed over. When no other is left the button is disabled and asks for
  // the bill to be divided.
  const siguiente = porCobrar(reparto).find(({ centavos }) => centavos > 0);
  return (
    <Boton
      variante="verde"
      apagado={!siguiente}
      cifra={siguiente && enDinero(siguiente.centavos)}
      onPress={() => siguiente && setAbierta(abrirParte(siguiente, resta))}
    >
      {siguiente ? `Cobrar parte ${numeroDeLaParte(reparto, siguiente)}` : 'Divide la cuenta'}
    </Boton>
  );
}
