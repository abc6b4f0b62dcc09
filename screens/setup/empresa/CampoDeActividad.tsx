/*
 * Searches the economic activity list and writes the picked entry into the form as a name and code
 * together. The query is local state and never reaches the form, so abandoned typing changes
 * nothing there. While there is a query, its results or a loading or no-match line show; without
 * one, the card of the stored choice, or a hint if there is none, takes their place. The note
 * about sector taxes follows the stored code, not the query.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { detectSectorFromGiroCode } from '@/lib/fiscal/catalogos/sectores';
import { useActividades } from '@/lib/hooks/useActividades';
import { Ayuda, Campo, Fuerte, Icono, Nota, Tarjeta } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { buscarActividad } from './reglas/buscarActividad';
import type { PropsDeGrupo } from './useFormulario';

/** Found by a word or by its code, in the authority's list. */
export function CampoDeActividad({ formulario }: PropsDeGrupo) {
  const { giro, giroCode } = formulario.datos;
  const [consulta, setConsulta] = useState('');
  const catalogo = useActividades();
  // Blank input counts as no query: three spaces become '', so the chosen card or the hint stays
  // in sight.
  const buscado = consulta.trim();
  // Two empty outcomes are told apart below: a falsy value means the list has not arrived yet, an
  // empty array means it was searched without a match. A blank query also gives an empty array,
  // which is why the no-match line asks for buscado too.
  const halladas = catalogo && buscarActividad(catalogo.ECONOMIC_ACTIVITIES, consulta);
  const sector = detectSectorFromGiroCode(giroCode);
  return (
    <View>
      <Campo
        etiqueta={giro ? 'Buscar otra actividad' : 'Buscar tu actividad'}
        value={consulta}
        onChangeText={setConsulta}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        fin={<Icono nombre="buscar" tamano={20} color={noche.texto3} />}
      />
      {!buscado && !giro && (
        <Ayuda>
          Buscala como la registraste en Hacienda: «ferretería», «restaurante», «consultoría».
        </Ayuda>
      )}
      {!buscado && !!giro && (
        <Tarjeta style={e.elegida}>
          <Icono nombre="checkCirculo" tamano={24} color={noche.verde} />
          <Actividad codigo={giroCode} nombre={giro} />
        </Tarjeta>
      )}
      {!!buscado && !halladas && <Ayuda>Abriendo la lista de Hacienda…</Ayuda>}
      {!!buscado && halladas?.length === 0 && (
        <Ayuda>Nada con «{buscado}». Prueba con otra palabra, como «tienda» o «comida».</Ayuda>
      )}
      {halladas?.map(({ code, label }) => {
        // Compared by code, the same value that serves as the row's key, not by label.
        const elegida = code === giroCode;
        return (
          <Pressable
            key={code}
            accessibilityRole="radio"
            aria-checked={elegida}
            onPress={() => {
              // Name and code go in one change, so the form does not hold the name of one activity
              // beside the code of another.
              formulario.cambiar({ giro: label, giroCode: code });
              // Emptying the query closes the results and brings back the card, which now shows
              // this choice.
              setConsulta('');
            }}
            style={({ pressed }) => [e.hallada, pressed && e.hundida]}
          >
            <Actividad codigo={code} nombre={label} />
            {elegida && <Icono nombre="check" tamano={20} color={noche.verde} />}
          </Pressable>
        );
      })}
      {!buscado && sector && (
        <Tarjeta>
          <Nota icono="info" style={e.nota}>
            <Fuerte>Tu actividad lleva impuestos específicos · {sector.nombre}</Fuerte>
            {'\n'}
            {sector.descripcionTributos}. Los configuras en Ajustes → Mi negocio → Sector.
          </Nota>
        </Tarjeta>
      )}
    </View>
  );
}

function Actividad({ codigo, nombre }: { codigo: string; nombre: string }) {
  return (
    <View style={e.textos}>
      <Text style={[tipo.ayuda, e.codigo]}>{codigo}</Text>
      <Text style={tipo.cuerpo}>{nombre}</Text>
    </View>
  );
}

const e = StyleSheet.create({
  elegida: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  hallada: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingVertical: 10,
    paddingHorizontal: 4,
    borderBottomWidth: 1,
    borderBottomColor: noche.linea,
  },
  hundida: { backgroundColor: 'rgba(242,246,243,0.04)' },
  textos: { flex: 1, minWidth: 0 },
  codigo: { fontVariant: ['tabular-nums'] },
  nota: { marginTop: 0 },
});
