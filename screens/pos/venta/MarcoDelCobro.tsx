import { type ReactNode, useState } from 'react';
import { puedeMandarLink, puedeQuedarPorCobrar } from '@/lib/cobros/puedeMandarLink';
import { Cab, Cuerpo } from '@/ui';
import { useCompartirLink } from '../cobros/useCompartirLink';
import { Cubierta } from './Cubierta';
import { LinkDelCobro, MandaleElLink } from './LinkDelCobro';
import type { CobroEnCurso, Pasarela } from './useCobroEnCurso';

interface Props {
  cobro: CobroEnCurso;
  pasarela: Pasarela;
  venta: Parameters<typeof puedeMandarLink>[0];
  /** Begins as a link to send. */
  comoLink: boolean;
  /** Over the QR. */
  titulo: string;
  detalle: string;
  /** What happens once it is paid, below a link. */
  promesa: string;
  /** The QR's side. `mandale` leads to the link, where there may be one. */
  children: (lado: { mandale: ReactNode; puedeQuedar: boolean }) => ReactNode;
}

/** A gateway charge that waits for its money: its QR, or the link to send. */
export function MarcoDelCobro({
  cobro,
  pasarela,
  venta,
  comoLink,
  titulo,
  detalle,
  promesa,
  children,
}: Props) {
  const { pedido, creado } = cobro;
  const [pideLink, setPideLink] = useState(comoLink);
  const link = useCompartirLink(pedido.amount, creado?.urlEnlace ?? null, creado?.intentId);
  const rail = creado?.rail ?? pedido.rail;
  const seManda = rail === 'enlace' && puedeMandarLink(venta).si;
  const esLink = pideLink && seManda;
  const despues = puedeQuedarPorCobrar({
    ...venta,
    total: pedido.amount,
    rail,
    // Until the backend has answered, the buyer that it was sent.
    identificado: !!pedido.receptor && creado?.receptorGuardado !== false,
  });
  const mandale = seManda && !!creado?.urlEnlace && (
    <MandaleElLink onPress={() => setPideLink(true)} />
  );
  return (
    <Cubierta alVolver={pasarela.cancelar}>
      <Cuerpo>
        <Cab
          cierra
          titulo={esLink ? 'Link de pago' : titulo}
          detalle={detalle}
          etiqueta={esLink ? 'Cancelar el link' : 'Cancelar el cobro'}
          alVolver={pasarela.cancelar}
        />
        {esLink ? (
          <LinkDelCobro
            cobro={cobro}
            pasarela={pasarela}
            link={link}
            despues={despues}
            promesa={promesa}
            alMostrarQr={() => setPideLink(false)}
          />
        ) : (
          children({ mandale, puedeQuedar: despues.si })
        )}
      </Cuerpo>
    </Cubierta>
  );
}
