import { type Conteo, contarEfectivo, DENOMINACIONES } from '@/lib/caja/contarEfectivo';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Campo, Campos, Chico, Columna, Dos } from '@/ui';

const PARES = DENOMINACIONES.flatMap((_, i) => (i % 2 ? [] : [DENOMINACIONES.slice(i, i + 2)]));
const CIFRAS_DE_UN_CONTEO = 5;

interface Props {
  conteo: Conteo;
  alContar: (conteo: Conteo) => void;
}

export function ConteoPorPiezas({ conteo, alContar }: Props) {
  /** An empty field is not counted; a 0 is. */
  const escribir = (valor: number, texto: string) => {
    const { [valor]: _, ...otras } = conteo;
    alContar(texto ? { ...otras, [valor]: Number(texto) } : otras);
  };
  return (
    <Campos>
      {PARES.map((par) => (
        <Dos key={par[0]?.valor}>
          {par.map(({ valor, etiqueta, tipo }) => {
            const piezas = conteo[valor];
            return (
              <Columna key={valor}>
                <Campo
                  etiqueta={etiqueta}
                  accessibilityLabel={`${etiqueta}, ${tipo}s`}
                  keyboardType="number-pad"
                  placeholder="0"
                  selectTextOnFocus
                  maxLength={CIFRAS_DE_UN_CONTEO}
                  value={String(piezas ?? '')}
                  onChangeText={(texto) => escribir(valor, soloDigitos(texto))}
                  fin={
                    !!piezas && <Chico>{formatCurrency(contarEfectivo({ [valor]: piezas }))}</Chico>
                  }
                />
              </Columna>
            );
          })}
        </Dos>
      ))}
    </Campos>
  );
}
