import type { CobroDeMesa } from '@/lib/ventas/cobroDeMesa';
import { Aviso } from '@/ui';
import { enDinero } from './cuentasDelTicket';

interface Props {
  mesa: Pick<CobroDeMesa, 'etiqueta' | 'propinaCentavos'>;
  propinaIncluida: boolean;
  alSoltar: () => void;
}

/** Tells whose account the ticket is. */
export function BandaDeMesa({ mesa, propinaIncluida, alSoltar }: Props) {
  const donde = propinaIncluida ? 'ya incluida en la cuenta' : 'aparte de este total';
  return (
    <Aviso
      tono="ok"
      icono="cubiertos"
      titulo={`Cobrando · ${mesa.etiqueta}`}
      accion={{ texto: 'Soltar', etiqueta: 'Soltar la mesa', onPress: alSoltar }}
    >
      {mesa.propinaCentavos > 0 ? `+ ${enDinero(mesa.propinaCentavos)} de propina, ${donde}` : null}
    </Aviso>
  );
}
