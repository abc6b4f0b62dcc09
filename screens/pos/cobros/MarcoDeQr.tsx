import { type ReactNode, useState } from 'react';
import { Image, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import QRCode from 'react-native-qrcode-svg';
import { Giro } from '@/ui';
import { app, letra } from '@/ui/tokens';

interface Props {
  /** The address of a picture, or a text to draw; a spinner while there is none. */
  qr: string | null | undefined;
  /** Draws `qr` itself although it is an address. */
  dibujado?: boolean;
  lado?: number;
  etiqueta?: string;
  tinta?: string;
  style?: StyleProp<ViewStyle>;
}

/** A QR code on its light card, 16 points wider on each side than `lado`. */
export function MarcoDeQr({
  qr,
  dibujado,
  lado = 216,
  etiqueta = 'Código QR de pago',
  tinta = app.fondo,
  style,
}: Props) {
  const [roto, setRoto] = useState<string | null>(null);
  const cuadro = { width: lado, height: lado };
  let contenido: ReactNode;
  if (!qr) contenido = <Giro tamano={28} color={app.verde} />;
  else if (qr === roto)
    contenido = <Text style={[letra.chico, e.roto]}>No se pudo cargar el código QR.</Text>;
  else if (!dibujado && /^https?:\/\//i.test(qr))
    contenido = (
      <Image
        source={{ uri: qr }}
        resizeMode="contain"
        accessibilityLabel={etiqueta}
        onError={() => setRoto(qr)}
        style={cuadro}
      />
    );
  else
    contenido = (
      <View accessible accessibilityRole="image" accessibilityLabel={etiqueta}>
        <QRCode value={qr} size={lado} color={tinta} backgroundColor={app.texto} />
      </View>
    );
  return (
    <View style={[e.carta, style]}>
      <View style={[e.centro, cuadro]}>{contenido}</View>
    </View>
  );
}

const e = StyleSheet.create({
  carta: { alignSelf: 'center', padding: 16, borderRadius: 28, backgroundColor: app.texto },
  centro: { alignItems: 'center', justifyContent: 'center' },
  roto: { color: app.fondo, textAlign: 'center' },
});
