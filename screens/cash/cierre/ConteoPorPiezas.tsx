import { type Conteo, contarEfectivo, DENOMINACIONES } from '@/lib/caja/contarEfectivo';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Campo, Campos, Chico, Columna, Dos } from '@/ui';

const PARES = DENOMINACIONES.flatMap((_, i) => (i % 2 ? [] : [DENOMINACIONES.slice(i, i + 2)]));
const CIFRAS_DE_UN_CONTEO = 5;

interface Props {
  conteo: Conteo;
  alContar: (valor: number, piezas: number) => void;
}

export function ConteoPorPiezas({ conteo, alContar }: Props) {
  return (
    <Campos>
      {PARES.map((par) => (
        <Dos key={par[0]?.valor}>
          {par.map(({ valor, etiqueta, tipo }) => {
            const piezas = conteo[valor] ?? 0;
            return (
              <Columna key={valor}>
                <Campo
                  etiqueta={etiqueta}
                  accessibilityLabel={`${etiqueta}, ${tipo}s`}
                  keyboardType="number-pad"
                  placeholder="0"
                  selectTextOnFocus
                  maxLength={CIFRAS_DE_UN_CONTEO}
                  value={piezas > 0 ? String(piezas) : ''}
                  onChangeText={(texto) => alContar(valor, Number(soloDigitos(texto)))}
                  fin={
                    piezas > 0 && (
                      <Chico>{formatCurrency(contarEfectivo({ [valor]: piezas }))}</Chico>
                    )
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
