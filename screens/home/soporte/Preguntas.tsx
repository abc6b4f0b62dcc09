import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Bajada, Fila, Grupo, Icono, Sec } from '@/ui';
import { app } from '@/ui/tokens';
import { buscarPreguntas, esBusqueda } from './reglas/preguntas';

const flecha = (abierta: boolean) => (
  <Icono nombre={abierta ? 'arriba' : 'abajo'} tamano={16} color={app.texto3} />
);

/** One group and one answer are open at a time, by their place in the list; a search opens every group. */
export function Preguntas({ busqueda }: { busqueda: string }) {
  const [grupoAbierto, setGrupoAbierto] = useState<number | null>(null);
  const [respuestaAbierta, setRespuestaAbierta] = useState<string | null>(null);
  const buscando = esBusqueda(busqueda);
  const grupos = buscarPreguntas(busqueda);
  return (
    <>
      <Sec chica titulo={buscando ? 'Lo que encontramos' : 'Preguntas frecuentes'} />
      {grupos.length === 0 && (
        <Bajada>{`No encontramos nada con «${busqueda.trim()}». Escríbenos abajo y te respondemos.`}</Bajada>
      )}
      <View style={e.grupos}>
        {grupos.map(({ title, icono, color, items }, g) => {
          const abierto = buscando || grupoAbierto === g;
          return (
            <Grupo key={title} sangria={16}>
              <Fila
                icono={icono}
                color={color}
                titulo={title}
                valor={String(items.length)}
                derecha={flecha(abierto)}
                flecha={false}
                accessibilityLabel={`${title}, ${items.length} preguntas`}
                onPress={buscando ? undefined : () => setGrupoAbierto(abierto ? null : g)}
              />
              {(abierto ? items : []).map(({ q, a }, p) => {
                const lugar = `${g}.${p}`;
                const abierta = respuestaAbierta === lugar;
                return (
                  <Fila
                    key={q}
                    titulo={q}
                    tituloLibre
                    detalle={abierta ? <Bajada style={e.respuesta}>{a}</Bajada> : undefined}
                    detalleLibre
                    derecha={flecha(abierta)}
                    flecha={false}
                    accessibilityLabel={q}
                    // The label hides the row's own texts from a screen reader.
                    accessibilityHint={abierta ? a : undefined}
                    onPress={() => setRespuestaAbierta(abierta ? null : lugar)}
                  />
                );
              })}
            </Grupo>
          );
        })}
      </View>
    </>
  );
}

const e = StyleSheet.create({ grupos: { gap: 10 }, respuesta: { marginTop: 6 } });
