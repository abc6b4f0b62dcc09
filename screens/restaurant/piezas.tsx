/** Small pieces that the floor and the table share. */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Boton, Campo, Chip, Dialogo, DosBotones, Mitad, Sobre } from '@/ui';
import { app, letra } from '@/ui/tokens';

export function PuntoDeColor({ color }: { color: string }) {
  return <View style={[e.punto, { backgroundColor: color }]} />;
}

/** A chip that stands out on a dialog or a card. */
export function ChipResaltado(props: ComponentProps<typeof Chip>) {
  // The style comes after the spread so that it replaces `props.style`, which is put back last and
  // therefore still wins. An active chip skips the highlight, which would otherwise set a
  // background on it too.
  return <Chip {...props} style={[!props.activo && e.resaltado, props.style]} />;
}

export function Rotulado({ rotulo, children }: { rotulo: string; children: ReactNode }) {
  return (
    <View style={e.rotulado}>
      <Sobre>{rotulo}</Sobre>
      {children}
    </View>
  );
}

interface PropsDeGente {
  rotulo: string;
  valor: string;
  alCambiar: (valor: string) => void;
}

/**
 * The value stays text, so the field can be empty while someone types. Anything but digits is
 * dropped on each change and two characters is the limit, which matches the 1 to 99 that
 * `cuantaGente` yields.
 */
export function CampoDeGente({ rotulo, valor, alCambiar }: PropsDeGente) {
  return (
    <Rotulado rotulo={rotulo}>
      <Campo
        accessibilityLabel={rotulo}
        value={valor}
        onChangeText={(texto) => alCambiar(soloDigitos(texto))}
        keyboardType="number-pad"
        maxLength={2}
        selectTextOnFocus
      />
    </Rotulado>
  );
}

interface PropsDeFormulario {
  titulo: string;
  /**
   * Null and the empty string both draw no alert.
   */
  problema: string | null;
  accion: string;
  /** What the button reads while the action runs. */
  mientras?: string;
  /**
   * Reaches the accept button alone, as `apagado` and as the switch from `accion` to `mientras`;
   * Cancelar keeps working during the action.
   */
  ocupado: boolean;
  alAceptar: () => void;
  /**
   * Runs both for the dialog's own close and for Cancelar, so it can't tell one from the other.
   */
  alCerrar: () => void;
  children: ReactNode;
}

/** A dialog with fields, there for as long as it is drawn. */
export function Formulario(props: PropsDeFormulario) {
  // `mientras` gets its default here, so a form that doesn't save anything has to pass its own
  // wording.
  const { titulo, problema, accion, mientras = 'Guardando…', ocupado, alCerrar } = props;
  return (
    <Dialogo
      visible
      conCampos
      titulo={titulo}
      alCerrar={alCerrar}
      botones={
        <>
          {!!problema && (
            <Text accessibilityRole="alert" style={[letra.ayuda, e.problema]}>
              {problema}
            </Text>
          )}
          <DosBotones>
            <Mitad>
              <Boton variante="suave" tamano="m" onPress={alCerrar}>
                Cancelar
              </Boton>
            </Mitad>
            <Mitad>
              <Boton tamano="m" apagado={ocupado} onPress={props.alAceptar}>
                {ocupado ? mientras : accion}
              </Boton>
            </Mitad>
          </DosBotones>
        </>
      }
    >
      <View style={e.campos}>{props.children}</View>
    </Dialogo>
  );
}

const e = StyleSheet.create({
  punto: { width: 8, height: 8, borderRadius: 4 },
  resaltado: { backgroundColor: app.s4 },
  rotulado: { gap: 8 },
  campos: { gap: 16, marginTop: 14 },
  problema: { color: app.rojo, marginBottom: 4 },
});
