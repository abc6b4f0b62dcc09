/*
 * Settles from which number a business goes on issuing, in case it already issued this year. A
 * look-up on arrival either leaves at once, when there is nothing to ask, or picks the first step.
 * From there the person moves through documents, check and result, while useDeclararNumeracion
 * holds the data, the errors and the work in progress. Its desdeCero, verificar and aplicar must
 * each resolve to something truthy before the screen moves on. During sign-up, the way out tells
 * ModoNegocio whether this was settled or left pending.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, type ScrollView, StyleSheet } from 'react-native';
import { estadoDeLaNumeracion, hayQuePreguntarLaNumeracion } from '@/emission/numeracionPendiente';
import type { PropsDe } from '@/lib/navegacion';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import {
  Ayuda,
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Lista,
  Nota,
  Opcion,
  Pantalla,
  Pie,
  Reconoce,
  Titulo,
} from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { DocumentosEnElAlta, RevisionEnElAlta } from './numeracion/EnElAlta';
import { useDeclararNumeracion } from './numeracion/useDeclararNumeracion';

/**
 * Progress inside the third stage of the sign-up, shown only there. 'recordada' and 'pregunta'
 * share 0.8 because they are alternatives for the same place in the journey.
 */
const AVANCE = {
  cargando: 0.78,
  recordada: 0.8,
  pregunta: 0.8,
  documentos: 0.88,
  revision: 0.94,
  listo: 1,
};
/**
 * Taken from the table, so a new step can't be added without giving it a progress value.
 */
type Paso = keyof typeof AVANCE;

/** The sign-up journey asks whether the business issued documents this year with another system. */
export function TuNumeracionScreen({ navigation, route }: PropsDe<'TuNumeracion'>) {
  const enElAlta = route.params?.fromOnboarding === true;
  const declaracion = useDeclararNumeracion();
  const { company, textos, trabajando, error, revision } = declaracion;
  const [paso, setPaso] = useState<Paso>('cargando');
  useCederElPaso(paso);
  // Which of the two opening views this business got, so that going back from the documents
  // returns to that one.
  const [primero, setPrimero] = useState<Paso>('pregunta');
  const cuerpo = useRef<ScrollView>(null);

  // Clears the error first, or a message from the step left behind would show under the next one.
  // The body stays mounted between steps, so without the scroll a step opened from the end of a
  // long list would start halfway down.
  const ir = (otro: Paso) => {
    declaracion.setError(null);
    setPaso(otro);
    cuerpo.current?.scrollTo({ y: 0, animated: false });
  };
  // In sign-up the screen is replaced, so going back from ModoNegocio doesn't land here again.
  // Outside sign-up the argument has no effect.
  const salir = (numeracion: 'lista' | 'pendiente') =>
    enElAlta
      ? navigation.replace('ModoNegocio', { fromOnboarding: true, numeracion })
      : navigation.goBack();
  const continuar = () => salir('lista');

  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each business.
  useEffect(() => {
    // Until a company is there the spinner stays; the effect runs again when its id arrives.
    if (!company) return;
    // Turned off by the clean-up, so an answer that arrives after leaving, or for the previous
    // company, neither moves the screen nor navigates.
    let sigue = true;
    estadoDeLaNumeracion(company.id).then((estado) => {
      if (!sigue) return;
      // True only for numbering that is remembered while the question is still open. With
      // recordada true and the other two false, the person sees that the numbering goes on by
      // itself; if respondida is true, hayQuePreguntarLaNumeracion decides between asking and
      // leaving.
      const recordada =
        estado?.recordada === true && estado.respondida !== true && estado.ya_emitio !== true;
      // A look-up that failed is no answer: the question is asked.
      if (estado && !recordada && !hayQuePreguntarLaNumeracion(estado)) return continuar();
      // A missing estado makes recordada false, so it ends in the question.
      setPrimero(recordada ? 'recordada' : 'pregunta');
      setPaso(recordada ? 'recordada' : 'pregunta');
    });
    return () => {
      sigue = false;
    };
  }, [company?.id]);

  // Leaves the matter pending. It is blocked while work is under way, except for 'archivo': with
  // 'revisar' running the button is disabled, with 'archivo' or nothing running it can be pressed.
  const despues = (texto: string) => (
    <Boton
      variante="texto"
      apagado={!!trabajando && trabajando !== 'archivo'}
      onPress={() => salir('pendiente')}
    >
      {texto}
    </Boton>
  );
  // Built once for two places: inside the body on the question step, beside the buttons on the
  // others. Without an error it is false, which draws nothing.
  const lineaDeError = !!error && <Ayuda tono="mal">{error}</Ayuda>;
  // Only the documents and the review have a step before them. For the rest this is undefined,
  // which removes both the back arrow and "Lo hago después"; so once the numbering has been
  // applied there is no way back into the review.
  const anterior = { documentos: primero, revision: 'documentos' as const }[paso as string];

  // In the review the main button depends on what was confirmed. With no confirmed documents it
  // only leads back to them, so nothing can be applied. With some, a salto of 58 reads "Continuar
  // desde el N.º 58", and without one the button just saves and goes on.
  return (
    <Pantalla luz={paso === 'listo' ? 'plena' : 'paso'}>
      <SobreElTeclado style={e.llena}>
        <Cuerpo ref={cuerpo}>
          <Cabecera
            seccion="Hacienda"
            alVolver={anterior && (() => ir(anterior))}
            progreso={enElAlta ? { paso: 3, avance: AVANCE[paso] } : undefined}
          />
          {paso === 'cargando' && <ActivityIndicator color={noche.verde} style={e.llena} />}
          {paso === 'recordada' && (
            <>
              <Titulo>Tu numeración sigue donde iba</Titulo>
              <Bajada>
                Hacienda lleva la cuenta de los números de control de cada NIT y no acepta uno
                repetido en el año.
              </Bajada>
              <Reconoce titulo="Este NIT ya facturó con Quintavela este año">
                Tu próxima factura continúa esa numeración. No tienes que hacer nada.
              </Reconoce>
              <Nota icono="info">
                ¿También emitiste con otro sistema este año? Entonces dinos cuál fue tu última
                factura, para seguir desde ahí.
              </Nota>
            </>
          )}
          {paso === 'pregunta' && (
            <>
              <Titulo>{textos.titulo}</Titulo>
              <Bajada>{textos.bajada}</Bajada>
              <Lista>
                <Opcion
                  primera
                  resaltada
                  icono="intercambio"
                  {...textos.si}
                  onPress={() => ir('documentos')}
                />
                <Opcion
                  icono="recibo"
                  {...textos.no}
                  onPress={async () => (await declaracion.desdeCero()) && continuar()}
                />
              </Lista>
              {trabajando === 'desde_cero' && <Ayuda>Guardando tu respuesta…</Ayuda>}
              {lineaDeError}
              <Nota icono="info">{textos.ayuda}</Nota>
            </>
          )}
          {paso === 'documentos' && <DocumentosEnElAlta declaracion={declaracion} />}
          {paso === 'revision' && <RevisionEnElAlta declaracion={declaracion} />}
          {paso === 'listo' && (
            <>
              <Titulo style={e.bajoLaLuz}>Tu numeración quedó lista</Titulo>
              <Bajada>
                {revision.salto
                  ? `Tu próxima factura saldrá con el N.º ${revision.salto}, justo después de la última que ya habías emitido.`
                  : revision.sinSalto}
              </Bajada>
              <Reconoce titulo="Hacienda lo confirmó">
                Guardamos el sello de tu documento anterior: es la prueba de por qué tu numeración
                sigue desde ahí.
              </Reconoce>
            </>
          )}
        </Cuerpo>
        <Pie>
          {/* Beside the button: at the foot of a long list it would be out of sight. */}
          {paso !== 'pregunta' && lineaDeError}
          {(paso === 'recordada' || paso === 'listo') && (
            <Boton onPress={continuar}>Continuar</Boton>
          )}
          {paso === 'recordada' && (
            <Boton variante="texto" onPress={() => ir('documentos')}>
              Emite con otro sistema
            </Boton>
          )}
          {paso === 'pregunta' && despues('Lo contesto después')}
          {paso === 'documentos' && (
            <Boton
              apagado={declaracion.utiles.length === 0}
              cargando={trabajando === 'revisar'}
              onPress={async () => (await declaracion.verificar()) && ir('revision')}
            >
              Verificar con Hacienda
            </Boton>
          )}
          {paso === 'revision' &&
            (revision.confirmados.length ? (
              <Boton
                cargando={trabajando === 'aplicar'}
                onPress={async () => (await declaracion.aplicar()) && ir('listo')}
              >
                {revision.salto
                  ? `Continuar desde el N.º ${revision.salto}`
                  : 'Guardar y continuar'}
              </Boton>
            ) : (
              <Boton onPress={() => ir('documentos')}>Revisar los documentos</Boton>
            ))}
          {!!anterior && despues('Lo hago después')}
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

/**
 * The large top margin is used only on 'listo', the step that also switches the screen to its
 * 'plena' light.
 */
const e = StyleSheet.create({ llena: { flex: 1 }, bajoLaLuz: { marginTop: 130 } });
