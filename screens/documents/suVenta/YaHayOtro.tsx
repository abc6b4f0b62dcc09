import { useAccion } from '@/lib/hooks/useAccion';
import { Aviso, Boton } from '@/ui';
import { apartar, type Documento } from '../detalle/servidor';

interface Props {
  documento: Documento;
  /** Somebody has said so. */
  sobra: boolean;
  releer: () => unknown;
}

/** For a refused document that brought no money, as one on credit: only a person knows whether it was made anew. */
export function YaHayOtro({ documento, sobra, releer }: Props) {
  const { ocupado, hacer } = useAccion(() => apartar(documento.id).finally(releer));
  if (sobra)
    return (
      <Aviso
        tono="neutro"
        icono="documento"
        titulo="Ya hay otro documento en su lugar"
        style={ARRIBA}
      >
        Éste no cuenta, y no hay que enviarlo.
      </Aviso>
    );
  return (
    <Aviso
      tono="neutro"
      icono="pregunta"
      titulo="¿Ya hiciste otro en su lugar?"
      botones={
        <Boton variante="suave" tamano="m" cargando={ocupado} onPress={hacer}>
          Sí, ya hay otro
        </Boton>
      }
      style={ARRIBA}
    >
      Entonces no envíes éste: tu cliente tendría los dos.
    </Aviso>
  );
}

const ARRIBA = { marginTop: 20 };
