import { StyleSheet, View } from 'react-native';
import { Bajada, Boton, Carta, H2, Icono, Sec } from '@/ui';
import { app } from '@/ui/tokens';
import { Senal } from './piezas';

const TEXTOS = {
  ok: ['Todo en orden', 'Tus documentos salen a Hacienda y vuelven con sello.'],
  espera: ['Sin conexión', 'Cuando vuelva la señal, lo pendiente se envía solo.'],
};

const PUNTOS = [
  'Sigues vendiendo: cada documento se firma y se entrega sin sello.',
  'Al finalizar, se informa a Hacienda y todo se transmite junto.',
  'Tienes 72 horas para transmitir lo que emitiste.',
];

interface Props {
  senal: 'ok' | 'espera';
  /** Some still wait for their seal, and the screen says so above. */
  quedanPorSellar: boolean;
  ocupado: boolean;
  alActivar: () => void;
}

export function EnCalma({ senal, quedanPorSellar, ocupado, alActivar }: Props) {
  const [titulo, texto] = TEXTOS[senal];
  return (
    <>
      {!(quedanPorSellar && senal === 'ok') && (
        <>
          <Senal senal={senal} />
          <H2 style={e.centrado}>{titulo}</H2>
          <Bajada style={e.centrado}>{texto}</Bajada>
        </>
      )}
      <Sec chica titulo="Si Hacienda deja de responder" />
      <Carta style={e.puntos}>
        {PUNTOS.map((punto) => (
          <View key={punto} style={e.punto}>
            <Icono nombre="check" tamano={20} color={app.menta} />
            <Bajada style={e.texto}>{punto}</Bajada>
          </View>
        ))}
      </Carta>
      <Boton variante="contorno" cargando={ocupado} onPress={alActivar}>
        Activar contingencia
      </Boton>
    </>
  );
}

const e = StyleSheet.create({
  centrado: { textAlign: 'center', marginBottom: 4 },
  puntos: { gap: 12, marginBottom: 18 },
  punto: { flexDirection: 'row', gap: 12 },
  texto: { flex: 1 },
});
