/*
 * Turns the decision of useActualizacion into one of two modals, or into nothing. A suggestion is
 * a sheet that the person can put off; a demand fills the screen and offers only the download and
 * an address to write to. Both get the same release data and the same download action, and once
 * the download has been asked for they add the steps for installing it. The hook holds all the
 * state, so what is drawn here follows from its answer.
 */
import { Linking, Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { VersionPublicada } from '@/lib/actualizacion/reglas';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { colors } from '@/ui/older/tokens';
import { useActualizacion } from './useActualizacion';

/** Tells of a newer version: a sheet that can be put off, or a screen that nothing closes. */
export function Aviso() {
  // The rest holds bajando, descargar and posponer. Exigencia is given posponer by the spread too,
  // but its props do not name it, so it has no way to put the notice off.
  const { decision, ...acciones } = useActualizacion();
  if (decision.tipo === 'nada') return null;
  return decision.tipo === 'sugerir' ? (
    <Sugerencia ultima={decision.ultima} {...acciones} />
  ) : (
    <Exigencia ultima={decision.ultima} porque={decision.porque} {...acciones} />
  );
}

/**
 * What both forms need. The flag bajando says that the download was asked for, not that it is
 * under way or done: the system opens the link, and nothing reports back.
 */
interface Props {
  ultima: VersionPublicada;
  bajando: boolean;
  descargar: () => void;
}

/**
 * Shows at most the first three novelties: of five, the last two are left out. Asking for the
 * download does not close the sheet, because the steps appear in it; the second button then
 * changes from "Más tarde" to "Listo".
 */
function Sugerencia({
  ultima,
  bajando,
  descargar,
  posponer,
}: Props & { posponer: (version: string) => void }) {
  const orillas = useSafeAreaInsets();
  // Serves the second button under both its names and Android's back button. So "Listo" also
  // silences this version, which keeps the sheet from returning while the person installs it.
  const despues = () => posponer(ultima.version);
  return (
    <Modal visible transparent animationType="slide" statusBarTranslucent onRequestClose={despues}>
      <View style={e.velo}>
        <View style={[e.hoja, { paddingBottom: Math.max(orillas.bottom, 16) + 8 }]}>
          <View style={e.asa} />
          <Text style={e.titulo}>Hay una versión nueva de Quintavela</Text>
          <Detalle {...ultima} />
          {ultima.novedades.slice(0, 3).map((novedad) => (
            <Text key={novedad} style={e.texto}>
              {`•  ${novedad}`}
            </Text>
          ))}
          <Boton texto="Descargar" onPress={descargar} />
          {bajando && <Pasos />}
          <Boton texto={bajando ? 'Listo' : 'Más tarde'} secundario onPress={despues} />
        </View>
      </View>
    </Modal>
  );
}

/**
 * As onRequestClose it makes the back button do nothing, which is what keeps the demand on screen.
 * It also swallows the error when no mail app can be opened.
 */
const nada = () => {};

/**
 * Unlike the sheet, this modal is opaque and has no button that closes it; it goes only when the
 * decision changes. Its content scrolls, so the button can be reached on a small screen or with
 * large letters.
 */
function Exigencia({ ultima, porque, bajando, descargar }: Props & { porque: 'rota' | 'entrar' }) {
  // "entrar" means that only signing in is barred, and "rota" that this version cannot go on; the
  // title and the first sentence change with it.
  const paraEntrar = porque === 'entrar';
  const escribir = () => Linking.openURL(`mailto:${CORREO_DE_SOPORTE}`).catch(nada);
  return (
    <Modal visible animationType="fade" statusBarTranslucent onRequestClose={nada}>
      <ScrollView style={e.pantalla} contentContainerStyle={e.centro}>
        <View style={e.sello}>
          <Text style={e.letraDelSello}>Q</Text>
        </View>
        <Text style={[e.titulo, e.centrado]}>
          {paraEntrar ? 'Para entrar, actualiza Quintavela' : 'Actualiza Quintavela para seguir'}
        </Text>
        <Text style={[e.texto, e.centrado]}>
          {paraEntrar
            ? 'Esta versión de la app ya no puede pedir tu código de acceso.'
            : 'Esta versión de la app ya no puede seguir funcionando.'}
          {' La nueva se instala encima de ésta: tus facturas y tu sesión se quedan.'}
        </Text>
        <Detalle {...ultima} centrado />
        <Boton texto="Descargar la versión nueva" onPress={descargar} />
        {bajando && <Pasos />}
        <Text accessibilityRole="link" style={[e.chico, e.centrado]} onPress={escribir}>
          ¿No puedes ahora? Escríbenos a {CORREO_DE_SOPORTE}
        </Text>
      </ScrollView>
    </Modal>
  );
}

/**
 * Callers spread the whole release into it, and it reads only the version and the size. Version
 * 2.4.0 with 48 megas gives "Versión 2.4.0 · 48 MB — mejor con Wi-Fi". Without centrado the style
 * entry is undefined, which React Native skips.
 */
const Detalle = ({ version, megas, centrado }: VersionPublicada & { centrado?: boolean }) => (
  <Text
    style={[e.chico, centrado && e.centrado]}
  >{`Versión ${version} · ${megas} MB — mejor con Wi-Fi`}</Text>
);

/**
 * The installation happens outside the app, so its steps are told beforehand, while the app is
 * still in front.
 */
const Pasos = () => (
  <View style={e.pasos}>
    <Text style={e.tituloDePasos}>Cuando termine de bajar</Text>
    <Text style={e.texto}>1. Toca «Abrir» (o abre el archivo desde las notificaciones).</Text>
    <Text style={e.texto}>
      2. Toca «Instalar». Si Android pregunta, permite instalar desde el navegador.
    </Text>
    <Text style={e.nota}>Se instala encima: tus facturas y tu sesión se quedan.</Text>
  </View>
);

/**
 * Later styles win in the array, so a secondary button keeps the shape but trades the filled
 * background for none and the padding of 16 for 12.
 */
const Boton = (props: { texto: string; secundario?: boolean; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    onPress={props.onPress}
    style={[e.boton, props.secundario && e.secundario]}
  >
    <Text style={[e.enElBoton, props.secundario && e.enElSecundario]}>{props.texto}</Text>
  </Pressable>
);

/**
 * Must come before the style sheet, which reads these colours as the module loads.
 */
const { neutral, primary, text } = colors;

const e = StyleSheet.create({
  velo: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.6)' },
  hoja: {
    gap: 12,
    paddingTop: 12,
    paddingHorizontal: 24,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderColor: neutral[700],
    backgroundColor: neutral[800],
  },
  asa: {
    alignSelf: 'center',
    width: 40,
    height: 4,
    marginBottom: 8,
    borderRadius: 2,
    backgroundColor: neutral[700],
  },
  pantalla: { flex: 1, backgroundColor: neutral[900] },
  centro: {
    flexGrow: 1,
    justifyContent: 'center',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 480,
    gap: 16,
    padding: 32,
  },
  centrado: { textAlign: 'center' },
  sello: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderRadius: 16,
    backgroundColor: primary[500],
  },
  letraDelSello: { fontSize: 32, fontWeight: '800', color: neutral[950] },
  titulo: { fontSize: 22, fontWeight: '700', color: text.primary },
  texto: { fontSize: 15, lineHeight: 22, color: text.secondary },
  chico: { fontSize: 13, lineHeight: 19, color: text.tertiary },
  pasos: {
    gap: 8,
    padding: 16,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: neutral[700],
    backgroundColor: neutral[900],
  },
  tituloDePasos: { fontSize: 15, fontWeight: '600', color: text.primary },
  nota: { fontSize: 13, color: primary[400] },
  boton: {
    alignItems: 'center',
    paddingVertical: 16,
    borderRadius: 16,
    backgroundColor: primary[500],
  },
  enElBoton: { fontSize: 16, fontWeight: '700', color: neutral[950] },
  secundario: { paddingVertical: 12, backgroundColor: 'transparent' },
  enElSecundario: { fontWeight: '500', color: text.secondary },
});
