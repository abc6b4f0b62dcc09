/*
 * Draws one step of the tax authority's guide out of the shared list of steps, and keeps no state:
 * the caller owns the step number and the way back. The header shows the position and the
 * progress, and the number, the texts and the numbered details follow. The tip and the portal
 * button appear just for the steps that carry them.
 */
import { StyleSheet, Text, View } from 'react-native';
import { PORTAL_DE_HACIENDA } from '@/lib/config';
import { abrirFuera } from '@/lib/device/abrirFuera';
import { FAMILIA } from '@/ui/familia';
import { Bajada, Boton, Cabecera, Icono, Nota, Tarjeta, Titulo } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { PASOS_DE_LA_GUIA } from '../reglas/guiaDeHacienda';

/** One step of the way, from 1. */
export function PasoAbierto({ numero, alVolver }: { numero: number; alVolver: () => void }) {
  // Read from the list, so adding a step updates both the "3 de 6" in the header and the progress
  // without an edit here.
  const total = PASOS_DE_LA_GUIA.length;
  // Steps count from 1 and the array from 0, so step 6 reads index 5. The `!` only satisfies the
  // type checker: with 0 or 7 the lookup gives undefined and the destructuring throws, so the
  // caller must keep to 1 through the list's length.
  const { titulo, bajada, detalles, consejo, portal } = PASOS_DE_LA_GUIA[numero - 1]!;
  // Each detail's text doubles as its React key, so no two details of one step may be equal.
  return (
    <>
      <Cabecera
        seccion="Guía de Hacienda"
        derecha={`${numero} de ${total}`}
        alVolver={alVolver}
        progreso={{ paso: numero, avance: 1, total }}
      />
      <View aria-hidden style={e.ficha}>
        <Text style={e.cifra}>{numero}</Text>
      </View>
      <Titulo style={e.titulo}>{titulo}</Titulo>
      <Bajada>{bajada}</Bajada>
      <View role="list" style={e.lista}>
        {detalles.map((detalle, i) => (
          <View key={detalle} role="listitem" style={e.detalle}>
            <Text style={e.orden}>{i + 1}</Text>
            <Text style={[tipo.bajada, e.texto]}>{detalle}</Text>
          </View>
        ))}
      </View>
      {consejo && (
        <Tarjeta>
          <Nota icono="escudoAviso" style={e.nota}>
            {consejo}
          </Nota>
        </Tarjeta>
      )}
      {portal && (
        <Boton
          chico
          variante="secundario"
          icono={<Icono nombre="externo" tamano={18} />}
          onPress={() => abrirFuera(`https://${PORTAL_DE_HACIENDA}/login`)}
          style={e.boton}
        >
          Abrir el portal del MH
        </Boton>
      )}
    </>
  );
}

/**
 * `orden` has a fixed width and `texto` takes the rest with minWidth 0, so a long detail wraps
 * beside its number instead of running under it.
 */
const e = StyleSheet.create({
  ficha: {
    width: 64,
    height: 64,
    marginTop: 28,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: 'rgba(75,227,138,0.35)',
    backgroundColor: 'rgba(75,227,138,0.10)',
    alignItems: 'center',
    justifyContent: 'center',
  },
  cifra: { fontFamily: FAMILIA.sansFuerte, fontSize: 30, lineHeight: 38, color: noche.verde },
  titulo: { marginTop: 18 },
  lista: { marginTop: 22, gap: 14 },
  detalle: { flexDirection: 'row', gap: 14 },
  orden: {
    width: 18,
    textAlign: 'right',
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 15,
    lineHeight: 24,
    color: noche.verde,
  },
  texto: { flex: 1, minWidth: 0, color: noche.texto },
  nota: { marginTop: 0 },
  boton: { marginTop: 20 },
});
