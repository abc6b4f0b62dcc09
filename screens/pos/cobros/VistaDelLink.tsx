/*
 * Draws a payment link from the moment it is asked for until it is shared. It holds no state: the
 * caller owns the address and the copied and shared flags, and gets each press back through a
 * callback. A null url is the waiting phase, in which the status line, the link box and the
 * actions change while the layout stays in place.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Accion, Acciones, Anillo, Boton, Chico, Cifra, Giro, Vivo } from '@/ui';
import { app, DISCO, letra, medidas } from '@/ui/tokens';

interface PropsDeEnlace {
  url: string;
  copiado: boolean;
  alCopiar: () => void;
}

/**
 * The scheme is cut from what is shown to leave more room on the single line. alCopiar receives no
 * text, so the caller must copy the full address it holds.
 */
export function EnlaceConCopiar({ url, copiado, alCopiar }: PropsDeEnlace) {
  return (
    <View style={e.caja}>
      <Text numberOfLines={1} style={[letra.valor, e.direccion]}>
        {url.replace(/^https?:\/\//i, '')}
      </Text>
      <Boton variante="suave" tamano="p" onPress={alCopiar} style={e.copiar}>
        {copiado ? 'Copiado' : 'Copiar'}
      </Boton>
    </View>
  );
}

interface Props extends Omit<PropsDeEnlace, 'url'> {
  /**
   * In dollars or cents as Cifra expects it; it is passed on without conversion.
   */
  monto: number;
  /** Null while the charge is being made. */
  url: string | null;
  /**
   * Changes the status to waiting for payment and the first action from "Mandar" to "Reenviar". It
   * does not tell whether the link was paid.
   */
  compartido: boolean;
  alMandar: () => void;
  /** Only when the charge has a QR. */
  alMostrarQr?: () => void;
  aviso?: ReactNode;
  pie?: ReactNode;
}

/** A link that was just made. It fills the height that its screen leaves it. */
export function VistaDelLink(props: Props) {
  const { monto, url, compartido, copiado, alMandar, alCopiar, alMostrarQr, aviso, pie } = props;
  // Used once there is an address; before that the status line says the link is being made,
  // whatever compartido holds.
  const estado = compartido ? 'Esperando que te pague' : 'Listo para mandar';
  // The ring is always full and its 24 h is fixed text, not a countdown. While url is null,
  // sending and copying are off and the spinner sits in a box of the same height, so nothing jumps
  // when the link arrives. The QR action depends on its own callback instead.
  return (
    <View style={e.vista}>
      <Anillo
        avance={1}
        tamano={156}
        grosor={9}
        color={DISCO.violeta.claro}
        fondo={app.linea2}
        etiqueta="Le quedan 24 horas para pagar"
        style={e.anillo}
      >
        <Text style={letra.cifraL}>24 h</Text>
        <Chico>para que te pague</Chico>
      </Anillo>
      <Cifra monto={monto} tam="l" style={e.monto} />
      <View style={e.estado}>
        <Vivo color={DISCO.violeta.claro} />
        <Text accessibilityLiveRegion="polite" style={letra.valor}>
          {url ? estado : 'Armando el link…'}
        </Text>
      </View>
      {url ? (
        <EnlaceConCopiar url={url} copiado={copiado} alCopiar={alCopiar} />
      ) : (
        <View style={[e.caja, e.centrado]}>
          <Giro tamano={18} />
        </View>
      )}
      <Acciones style={e.acciones}>
        <Accion
          icono="whatsapp"
          texto={compartido ? 'Reenviar' : 'Mandar'}
          apagada={!url}
          onPress={alMandar}
        />
        <Accion
          icono={copiado ? 'check' : 'copiar'}
          texto={copiado ? 'Copiado' : 'Copiar link'}
          apagada={!url}
          onPress={alCopiar}
        />
        <Accion icono="qr" texto="Mostrar QR" apagada={!alMostrarQr} onPress={alMostrarQr} />
      </Acciones>
      {!!aviso && <View style={e.aviso}>{aviso}</View>}
      <View style={e.aire} />
      {pie}
    </View>
  );
}

/**
 * aire takes the spare height and so pushes pie to the bottom, keeping at least 20 points between
 * them when there is none to spare.
 */
const e = StyleSheet.create({
  vista: { flexGrow: 1 },
  anillo: { alignSelf: 'center', marginTop: 22 },
  monto: { marginTop: 18 },
  estado: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    marginTop: 8,
  },
  caja: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 58,
    marginTop: 18,
    paddingLeft: 16,
    paddingRight: 9,
    borderRadius: medidas.radioCampo,
    backgroundColor: app.s1,
  },
  direccion: { flex: 1, minWidth: 0 },
  copiar: { alignSelf: 'center' },
  centrado: { justifyContent: 'center' },
  acciones: { justifyContent: 'space-evenly', marginTop: 20 },
  aviso: { marginTop: 20 },
  aire: { flexGrow: 1, minHeight: 20 },
});
