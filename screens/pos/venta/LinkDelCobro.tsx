import { useEffect } from 'react';
import type { puedeQuedarPorCobrar } from '@/lib/cobros/puedeMandarLink';
import { Aviso, Boton, Fila, Grupo } from '@/ui';
import type { useCompartirLink } from '../cobros/useCompartirLink';
import { VistaDelLink } from '../cobros/VistaDelLink';
import type { CobroEnCurso, Pasarela } from './useCobroEnCurso';

interface Props {
  cobro: CobroEnCurso;
  pasarela: Pasarela;
  /** Held above the choice between link and QR, so that a link is offered for sending once. */
  link: ReturnType<typeof useCompartirLink>;
  despues: ReturnType<typeof puedeQuedarPorCobrar>;
  /** What is promised of the document when the seller does not wait. */
  promesa: string;
  alMostrarQr: () => void;
}

/** The charge that is up, as a link to send. */
export function LinkDelCobro({ cobro, pasarela, link, despues, promesa, alMostrarQr }: Props) {
  const { pedido, creado, pidiendo } = cobro;
  const url = creado?.urlEnlace ?? null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as soon as there is a link.
  useEffect(() => {
    if (url && !link.compartido) link.mandar();
  }, [url]);
  return (
    <VistaDelLink
      monto={pedido.amount}
      url={url}
      compartido={link.compartido}
      copiado={link.copiado}
      alMandar={link.mandar}
      alCopiar={link.copiar}
      alMostrarQr={creado?.urlQr ? alMostrarQr : undefined}
      aviso={
        despues.si ? (
          <Aviso tono="neutro" icono="inicio" titulo="Puedes seguir vendiendo">
            {`Lo sigues en Inicio, en tus links de pago. Te avisamos al instante cuando pague, y ${promesa}.`}
          </Aviso>
        ) : (
          <Aviso tono="warn" titulo="Espera aquí a que te pague">
            {despues.porque}
          </Aviso>
        )
      }
      pie={
        <>
          {despues.si && (
            <Boton apagado={!url} cargando={pidiendo === 'dejar'} onPress={pasarela.dejarPorCobrar}>
              Seguir vendiendo
            </Boton>
          )}
          <Boton variante="texto" cargando={pidiendo === 'cancelar'} onPress={pasarela.cancelar}>
            Cancelar el link
          </Boton>
        </>
      }
    />
  );
}

/** Leads from the QR to the link. */
export const MandaleElLink = ({ onPress }: { onPress: () => void }) => (
  <Grupo>
    <Fila
      icono="enlace"
      color="violeta"
      titulo="Mándale el link"
      detalle="¿No está aquí? Paga desde donde esté"
      onPress={onPress}
    />
  </Grupo>
);
