import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CORREO_DE_HACIENDA } from '@/lib/config';
import { degradado } from '@/ui/dibujo/degradado';
import { Ayuda, Boton, Fuerte, Tarjeta } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { buildEmailSubject, type DatosDeLaCarta, lineasDeLaCarta } from './reglas/carta';

const VELO = degradado({ colores: ['rgba(11,17,14,0)', noche.fondo2] });

export function VistaPrevia({ datos }: { datos: DatosDeLaCarta }) {
  const [entera, setEntera] = useState(false);
  return (
    <Tarjeta style={e.carta}>
      <View accessibilityLabel="Vista previa del correo" style={!entera && e.recortada}>
        <View style={e.cabeza}>
          <Text style={tipo.ayuda}>
            Para <Fuerte>{CORREO_DE_HACIENDA}</Fuerte>
          </Text>
          <Text style={tipo.ayuda}>
            Asunto <Fuerte>{buildEmailSubject(datos)}</Fuerte>
          </Text>
        </View>
        {lineasDeLaCarta(datos, new Date()).map(([fijo, dato = ''], i) => (
          <Text key={i} style={[tipo.ayuda, e.linea]}>
            {fijo}
            <Text style={/^\[.*\]$/.test(dato) ? e.hueco : e.dato}>{dato}</Text>
          </Text>
        ))}
        {!entera && <View style={[e.velo, VELO]} />}
      </View>
      <Ayuda style={e.pie}>
        {entera ? 'Así le llega a Hacienda.' : 'Incluye razones y un plan de trabajo de 16 días.'}
      </Ayuda>
      <Boton variante="texto" onPress={() => setEntera(!entera)}>
        {entera ? 'Ver menos' : 'Ver el correo completo'}
      </Boton>
    </Tarjeta>
  );
}

const e = StyleSheet.create({
  carta: { backgroundColor: noche.fondo2, paddingBottom: 6 },
  recortada: { maxHeight: 236, overflow: 'hidden' },
  cabeza: {
    gap: 4,
    paddingBottom: 12,
    marginBottom: 12,
    borderBottomWidth: 1,
    borderColor: noche.linea,
  },
  linea: { minHeight: 19, color: noche.texto2 },
  dato: { color: noche.verde },
  hueco: { color: noche.texto3 },
  velo: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 70 },
  pie: { textAlign: 'center' },
});
