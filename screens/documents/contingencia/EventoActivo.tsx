import { StyleSheet, Text, View } from 'react-native';
import { Aviso, Boton, Chico, H1, Medidor, Pastilla, Sobre, useAhora } from '@/ui';
import { ESTADO, letra } from '@/ui/tokens';
import { cuentaRegresiva, desdeCuando } from './enPalabras';
import { Cifras } from './piezas';
import type { Cuenta, Evento } from './servidor';

const TIC_MS = 30_000;

interface Props {
  evento: Evento;
  cuenta: Cuenta | null;
  ocupado: boolean;
  alFinalizar: () => void;
}

/** The open contingency, against its 72 hours. */
export function EventoActivo({ evento, cuenta, ocupado, alFinalizar }: Props) {
  const ahora = useAhora(TIC_MS);
  const { vencido, horas, minutos, avance } = cuentaRegresiva(evento.start_time, ahora);
  const fallo = evento.status === 'error';
  const { texto: color, fondo } = ESTADO[vencido ? 'mal' : 'espera'];
  return (
    <>
      <View style={e.cabeza}>
        <H1>Contingencia</H1>
        <Pastilla vivo tono={vencido || fallo ? 'mal' : 'espera'} style={e.activa}>
          Activa
        </Pastilla>
      </View>
      <View style={e.reloj}>
        <Sobre>{vencido ? 'El plazo venció hace' : 'Te quedan para transmitir'}</Sobre>
        <Text
          accessibilityLabel={`${vencido ? 'El plazo venció hace' : 'Te quedan'} ${horas} horas y ${minutos} minutos`}
          style={[letra.cifraXL, { color }]}
        >
          {horas}
          <Text style={e.unidad}>{' h  '}</Text>
          {minutos}
          <Text style={e.unidad}> min</Text>
        </Text>
        <Medidor avance={avance} alto={8} color={color} fondo={fondo} />
        <Chico>{desdeCuando(evento, ahora)}</Chico>
      </View>
      {cuenta && <Cifras {...cuenta} />}
      <View style={e.avisos}>
        {fallo && (
          <Aviso tono="error" titulo="El último intento falló">
            Hacienda no aceptó el informe. Puedes volver a intentarlo.
          </Aviso>
        )}
        {vencido ? (
          <Aviso tono="error" icono="reloj" titulo="Transmite cuanto antes">
            El plazo de 72 horas ya pasó y Hacienda puede observarlo.
          </Aviso>
        ) : (
          <Aviso tono="warn" icono="sinSenal" titulo="Sigue vendiendo">
            Nada se pierde: cada documento queda guardado y se transmite al finalizar.
          </Aviso>
        )}
      </View>
      <Boton variante="verde" cargando={ocupado} onPress={alFinalizar}>
        {fallo ? 'Reintentar transmisión' : 'Finalizar y transmitir'}
      </Boton>
    </>
  );
}

const e = StyleSheet.create({
  cabeza: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  activa: { alignSelf: 'center' },
  reloj: { gap: 12, marginTop: 32 },
  unidad: { fontSize: 22, letterSpacing: 0 },
  avisos: { gap: 10, marginVertical: 24 },
});
