/*
 * Draws the title of an entry form and, at the other end of the row, a "Cancelar" button. It keeps
 * no state: closing the form is up to the parent that passes `alCancelar`.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { H2, toque } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { FAMILIA } from '@/ui/familia';
import { app } from '@/ui/tokens';

interface Props {
  titulo: string;
  /** Left out where there is nothing else to do on the step. */
  alCancelar?: () => void;
}

/**
 * Without `alCancelar` the title stands alone, so a form that has to stay open, such as the first
 * retention of an empty list, offers no way to close it.
 */
export function CabezaDelFormulario({ titulo, alCancelar }: Props) {
  return (
    <View style={e.cabeza}>
      <H2>{titulo}</H2>
      {alCancelar && (
        <Pressable
          accessibilityRole="button"
          {...alrededor(12)}
          onPress={() => {
            toque();
            alCancelar();
          }}
        >
          <Text style={e.cancelar}>Cancelar</Text>
        </Pressable>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  cabeza: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: 14,
  },
  cancelar: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 20, color: app.texto2 },
});
