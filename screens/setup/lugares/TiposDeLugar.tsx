/*
 * Offers the kinds of place as a group of radio cards. The selection lives in the parent: a tap
 * reports the kind through `alElegir`, and the mark moves when `elegido` comes back changed.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { TIPO_ESTABLECIMIENTO, TIPOS_DE_LUGAR } from '@/lib/fiscal/catalogos/establecimientos';
import { Chico, Icono } from '@/ui';
import { app, letra, medidas, TINTE } from '@/ui/tokens';

/**
 * Read by `tipo` without a fallback, so a kind added to `TIPOS_DE_LUGAR` needs its icon here.
 */
const ICONOS = { '02': 'banco', '01': 'tienda', '04': 'paquete', '07': 'puesto' } as const;

interface Props {
  elegido: string;
  /** Another place is the main house already. */
  hayCasaMatriz: boolean;
  alElegir: (tipo: string) => void;
}

export function TiposDeLugar({ elegido, hayCasaMatriz, alElegir }: Props) {
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="¿Qué es este lugar?" style={e.rejilla}>
      {TIPOS_DE_LUGAR.map(({ tipo, nombre, descripcion }) => {
        const activo = tipo === elegido;
        // Blocks the main house when another place has that role. With a branch selected and a
        // main house among the others, its card is disabled and says so; if this place is itself
        // the main house, `!activo` keeps the card in normal style.
        const tomado = tipo === TIPO_ESTABLECIMIENTO.CASA_MATRIZ && hayCasaMatriz && !activo;
        // A tap on the selected card does nothing. Reporting it again would make `CamposDelLugar`
        // assign a fresh code over the one the place already has.
        return (
          <Pressable
            key={tipo}
            accessibilityRole="radio"
            aria-checked={activo}
            disabled={tomado}
            onPress={() => !activo && alElegir(tipo)}
            style={[e.carta, activo && e.activa, tomado && e.apagada]}
          >
            <Icono nombre={ICONOS[tipo]} tamano={22} color={activo ? app.menta : app.texto2} />
            <Text style={letra.filaTitulo}>{nombre}</Text>
            <Chico>{tomado ? 'Ya la registraste.' : descripcion}</Chico>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * A basis of 46% fits two cards in a row, since a third would need 138%, and `flexGrow` stretches
 * them over what is left.
 */
const e = StyleSheet.create({
  rejilla: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  carta: {
    flexGrow: 1,
    flexBasis: '46%',
    gap: 4,
    padding: 14,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  activa: { borderColor: app.menta, backgroundColor: TINTE.verde.fondo },
  apagada: { opacity: 0.45 },
});
