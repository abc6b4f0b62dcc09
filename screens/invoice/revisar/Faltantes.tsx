import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { Aviso, Boton, Fila, Grupo, Hoja } from '@/ui';
import type { DraftIssue } from '@/validation/validateDraft';

interface Props {
  faltan: readonly DraftIssue[];
  alCompletar: (falta: DraftIssue) => void;
}

/** What a draft lacks, one thing at least: told in a line, and one by one in a sheet that opens by itself. */
export function Faltantes({ faltan, alCompletar }: Props) {
  const cuantos = faltan.length;
  /** How many there were when the sheet was closed: other ones open it again. */
  const [vistas, setVistas] = useState(0);
  // Further steps may lie over this one, and change the draft.
  const enFrente = useIsFocused();
  const ir = (falta: DraftIssue) => {
    setVistas(cuantos);
    alCompletar(falta);
  };
  return (
    <>
      <Aviso
        tono="warn"
        titulo={cuantos === 1 ? 'Falta 1 dato' : `Faltan ${cuantos} datos`}
        onPress={() => setVistas(0)}
      >
        El documento no sale hasta completarlos. Toca para ver cuáles.
      </Aviso>
      <Hoja
        visible={enFrente && cuantos !== vistas}
        alCerrar={() => setVistas(cuantos)}
        titulo="Antes de enviar a Hacienda"
        detalle={cuantos === 1 ? '1 por completar' : `${cuantos} por completar`}
        icono="alerta"
        color="amarillo"
        desliza
      >
        <Grupo sangria={16} style={{ marginVertical: 12 }}>
          {faltan.map((falta) => (
            <Fila
              key={falta.message}
              titulo={falta.message}
              tituloLibre
              detalle={falta.campoRef}
              detalleLibre
              onPress={() => ir(falta)}
            />
          ))}
        </Grupo>
        <Boton onPress={() => ir(faltan[0]!)}>Completar datos</Boton>
      </Hoja>
    </>
  );
}
