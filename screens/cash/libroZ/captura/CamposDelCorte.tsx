import { StyleSheet, View } from 'react-native';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Ayuda, Campo, Campos, Columna, Dos, Sec } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import type { Entero, Escrito, Examen, Monto } from '../reglas/formulario';

interface Props {
  escrito: Escrito;
  examen: Examen;
  llenar: (campos: Partial<Escrito>) => void;
}

export function CamposDelCorte({ escrito, examen: { errores, tamano }, llenar }: Props) {
  const de = (campo: keyof Escrito, filtro: (texto: string) => string = String) => ({
    value: escrito[campo],
    error: errores[campo],
    onChangeText: (texto: string) => llenar({ [campo]: filtro(texto) }),
  });
  const entero = (campo: Entero, etiqueta: string, ejemplo: string) => (
    <Campo
      etiqueta={etiqueta}
      placeholder={ejemplo}
      keyboardType="number-pad"
      {...de(campo, soloDigitos)}
    />
  );
  const monto = (campo: Monto, etiqueta: string) => (
    <CampoMonto etiqueta={etiqueta} placeholder="0" {...de(campo)} />
  );
  return (
    <>
      <Campo
        etiqueta="Número de caja"
        placeholder="02"
        keyboardType="number-pad"
        maxLength={14}
        {...de('caja')}
      />
      <Ayuda>
        El que imprime la cinta. La ley lo exige en cada tiquete, y es lo que separa la numeración
        de un cajón de la del otro.
      </Ayuda>

      <Sec titulo="El corte" />
      <Dos>
        <Columna>{entero('numeroZ', 'Corte Z N.º', '145')}</Columna>
        <Columna>
          <Campo etiqueta="Fecha" placeholder="2026-08-19" autoCapitalize="none" {...de('fecha')} />
        </Columna>
      </Dos>

      <Sec titulo="Los tiquetes" />
      <Campos>
        <Dos>
          <Columna>{entero('docDel', 'Del', '1240')}</Columna>
          <Columna>{entero('docAl', 'Al', '1389')}</Columna>
        </Dos>
        {entero('cantidad', '¿Cuántos emitió?', '150')}
      </Campos>
      <Ayuda>
        {tamano
          ? `El rango abarca ${tamano}. Si la caja imprime menos, la diferencia son anulados, y el MH pregunta por ellos.`
          : 'El número que imprime la caja. No se calcula del rango: si hubo anulados, son distintos.'}
      </Ayuda>

      <Sec titulo="Las ventas del día" />
      <Campos>
        <View style={e.conAyuda}>
          {monto('ventaGravada', 'Ventas gravadas')}
          <Ayuda>
            Tal como la imprime la cinta. Si trae el IVA adentro o no, lo deduce solo el chequeo de
            abajo.
          </Ayuda>
        </View>
        <Dos>
          <Columna>{monto('ventaExenta', 'Exentas')}</Columna>
          <Columna>{monto('ventaNoSujeta', 'No sujetas')}</Columna>
        </Dos>
        <Dos>
          <Columna>{monto('iva', 'IVA')}</Columna>
          <Columna>{monto('total', 'Total')}</Columna>
        </Dos>
      </Campos>
    </>
  );
}

const e = StyleSheet.create({ conAyuda: { marginBottom: 4 } });
