/*
 * Draws the switch that opens a discount, the percentage field and the amount it takes off. It
 * keeps no state: the open flag, the text and the amount come from the form, and each change goes
 * back through alCambiar as a partial update.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Campo, Columna, Dos, toque } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { FAMILIA } from '@/ui/familia';
import { app, letra } from '@/ui/tokens';
import { type Formulario, filtrarPorcentaje } from './formulario';

interface Props {
  puesto: boolean;
  /** As typed. */
  porcentaje: string;
  /** What it takes off the line. */
  monto: number;
  /**
   * Gets only the fields that change; the owner merges them into the form.
   */
  alCambiar: (cambios: Partial<Formulario>) => void;
}

/** A percentage off the line, once it is asked for. */
export function Descuento({ puesto, porcentaje, monto, alCambiar }: Props) {
  return (
    <>
      <Pressable
        accessibilityRole="button"
        aria-expanded={puesto}
        {...alrededor(6)}
        onPress={() => {
          toque();
          // Opening and closing both empty the percentage. After typing 10 and closing, no hidden
          // discount stays on the line, and opening again starts from an empty field. The field's
          // own handler passes the text before the change along with the new one, so the filter
          // can weigh one against the other.
          alCambiar({ conDescuento: !puesto, descuento: '' });
        }}
        style={e.boton}
      >
        <Text style={e.enlace}>{puesto ? 'Descuento aplicado ▲' : 'Aplicar descuento ▼'}</Text>
      </Pressable>
      {puesto && (
        <Dos style={e.campos}>
          <Columna>
            <Campo
              etiqueta="Porcentaje (%)"
              placeholder="0"
              keyboardType="decimal-pad"
              autoComplete="off"
              selectTextOnFocus
              maxLength={5}
              value={porcentaje}
              onChangeText={(texto) =>
                alCambiar({ descuento: filtrarPorcentaje(texto, porcentaje) })
              }
            />
          </Columna>
          <Columna style={e.monto}>
            {monto > 0 && (
              <>
                <Text style={letra.etiqueta}>Descuento</Text>
                <Text style={[letra.monto, { color: app.ambar }]}>-{formatCurrency(monto)}</Text>
              </>
            )}
          </Columna>
        </Dos>
      )}
    </>
  );
}

/**
 * The amount's column stays in place while it is empty, so the field keeps its width when the
 * amount appears.
 */
const e = StyleSheet.create({
  boton: { alignSelf: 'flex-start', marginTop: 14 },
  enlace: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 20, color: app.ambar },
  campos: { marginTop: 10 },
  monto: { alignItems: 'flex-end', justifyContent: 'center' },
});
