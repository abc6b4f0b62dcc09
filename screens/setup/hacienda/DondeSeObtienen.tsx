/*
 * A help row that unfolds into the numbered steps for getting the credentials, and folds again on
 * the next tap. Opening it changes the layout, and that layout change is what tells the parent to
 * scroll.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PORTAL_DE_HACIENDA } from '@/lib/config';
import { toque } from '@/ui/controles/toque';
import { Icono } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';

/**
 * The text of a step is also its React key, so no two steps may read the same. The numbers come
 * from the order here.
 */
const PASOS = [
  `Entra al portal del MH: ${PORTAL_DE_HACIENDA}`,
  'Abre la «Consola de Administración de Facturación Electrónica»',
  'Genera tu contraseña de la API y descarga tu certificado (.crt)',
];

/** The steps stand below the fold: `alAbrir` brings them into sight. */
export function DondeSeObtienen({ alAbrir }: { alAbrir: () => void }) {
  const [abierto, setAbierto] = useState(false);
  // `onLayout` runs once the unfolded steps have been measured, so the parent scrolls to the new
  // end. Calling `alAbrir` from the press would come before the steps exist. Folding also fires a
  // layout, and the `abierto` check keeps that one from scrolling.
  return (
    <View onLayout={() => abierto && alAbrir()} style={e.todo}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={abierto}
        onPress={() => {
          toque();
          setAbierto(!abierto);
        }}
        style={e.fila}
      >
        <Text style={[tipo.cuerpo, e.texto]}>¿Dónde obtengo estas credenciales?</Text>
        <Icono nombre={abierto ? 'abajo' : 'adelante'} tamano={20} color={noche.texto2} />
      </Pressable>
      {abierto &&
        PASOS.map((paso, i) => (
          <View key={paso} style={e.paso}>
            <Text style={[tipo.cuerpo, e.numero]}>{i + 1}</Text>
            <Text style={[tipo.cuerpo, e.texto]}>{paso}</Text>
          </View>
        ))}
    </View>
  );
}

const e = StyleSheet.create({
  todo: { marginTop: 10 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  texto: { flex: 1, minWidth: 0 },
  paso: { flexDirection: 'row', gap: 12, paddingVertical: 6 },
  numero: { width: 18, color: noche.verde },
});
