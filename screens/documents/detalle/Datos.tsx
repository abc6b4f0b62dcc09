import { StyleSheet } from 'react-native';
import { Dato, Grupo, Sec } from '@/ui';

interface Props {
  titulo: string;
  datos: [etiqueta: string, valor: string | null | undefined][];
  /** A longer value stands under its label. */
  enLineaHasta?: number;
}

/** A section of labelled values to be copied; without a filled one there is none. */
export function Datos({ titulo, datos, enLineaHasta = Number.POSITIVE_INFINITY }: Props) {
  const llenos = datos.flatMap(([etiqueta, valor]) => (valor?.trim() ? [{ etiqueta, valor }] : []));
  if (!llenos.length) return null;
  return (
    <>
      <Sec chica titulo={titulo} />
      <Grupo sinRayas style={e.grupo}>
        {llenos.map(({ etiqueta, valor }, i) => (
          <Dato
            key={etiqueta}
            etiqueta={etiqueta}
            primero={i === 0}
            enLinea={valor.length <= enLineaHasta}
            copiable
          >
            {valor}
          </Dato>
        ))}
      </Grupo>
    </>
  );
}

const e = StyleSheet.create({ grupo: { paddingHorizontal: 16 } });
