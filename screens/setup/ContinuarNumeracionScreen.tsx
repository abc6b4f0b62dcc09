/*
 * Walks the owner from a question through documents and their review to one of two closing
 * messages. `paso` says which step is drawn, while the single `declaracion` object carries the
 * data, the error and the running job across all of them. Steps that need a request move forward
 * only when it answers true. A member who does not decide this gets an explanation instead of the
 * steps.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { useRol } from '@/stores/useRol';
import { Ayuda, Boton, Cab, Cuerpo, Pantalla, Pie } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { Apunte, Documentos, Encabezado, Pregunta, Revision } from './numeracion/EnAjustes';
import { useDeclararNumeracion } from './numeracion/useDeclararNumeracion';

/** The last two are the closing step, by how it ended. */
type Paso = 'pregunta' | 'documentos' | 'revision' | 'heredada' | 'desde_cero';
/**
 * Steps missing here have nothing to go back to, so going back leaves the screen. That includes
 * both closing steps: once the declaration is made, its review cannot be reopened from them.
 */
const ANTERIOR: Partial<Record<Paso, Paso>> = { documentos: 'pregunta', revision: 'documentos' };

/** The numbering question outside the sign-up journey: from settings, Home and the warnings. */
export function ContinuarNumeracionScreen({ navigation }: PropsDe<'ContinuarNumeracion'>) {
  const { esMiembro } = useRol();
  // Called once here and passed down, so the steps work on the same declaration and nothing
  // entered depends on a step staying mounted.
  const declaracion = useDeclararNumeracion();
  const { trabajando, error, utiles, revision } = declaracion;
  const [paso, setPaso] = useState<Paso>('pregunta');
  useCederElPaso(paso);

  // Stays below the hooks: React needs the same hooks in every render, and the role may change
  // while the screen is open.
  if (esMiembro)
    return (
      <Pantalla>
        <Cuerpo>
          <Cab titulo="Numeración" />
          <Encabezado
            icono="candado"
            titulo="Lo decide el dueño"
            bajada="La numeración de las facturas es parte de la identidad fiscal del negocio. Pídeselo a quien administra la cuenta."
          />
        </Cuerpo>
      </Pantalla>
    );

  const volver = () => {
    const anterior = ANTERIOR[paso];
    if (!anterior) return navigation.goBack();
    // Clears the message so that a failure in one step is not shown under the previous one.
    declaracion.setError(null);
    setPaso(anterior);
  };
  // Builds a press handler. When `pedir` answers false the step stays as it is, and the footer
  // shows the error if `declaracion` holds one.
  const siSale = (pedir: () => Promise<boolean>, otro: Paso) => async () =>
    (await pedir()) && setPaso(otro);

  const boton = () => {
    // `Pregunta` receives its two answers as callbacks, so the footer has no button there and
    // appears only for an error.
    if (paso === 'pregunta') return null;
    if (paso === 'documentos')
      return utiles.length ? (
        <Boton
          variante="verde"
          cargando={trabajando === 'revisar'}
          onPress={siSale(declaracion.verificar, 'revision')}
        >
          Verificar con Hacienda
        </Boton>
      ) : (
        <Boton apagado>Agrega tu última factura</Boton>
      );
    // Catches both closing steps, which leaves the code below with 'revision' alone.
    if (paso !== 'revision') return <Boton onPress={navigation.goBack}>Listo</Boton>;
    // With nothing confirmed there is nothing to apply, so the button leads back to the documents.
    // Otherwise a `salto` of 153 reads "Continuar desde el N.º 153", and without one it reads
    // "Guardar".
    return revision.confirmados.length ? (
      <Boton cargando={trabajando === 'aplicar'} onPress={siSale(declaracion.aplicar, 'heredada')}>
        {revision.salto ? `Continuar desde el N.º ${revision.salto}` : 'Guardar'}
      </Boton>
    ) : (
      <Boton onPress={() => setPaso('documentos')}>Revisar los documentos</Boton>
    );
  };

  // `key={paso}` mounts a new body for each step, so local state inside a step is lost on leaving
  // it; whatever must last belongs in `declaracion`.
  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo key={paso}>
          <Cab titulo="Numeración de facturas" detalle="Ministerio de Hacienda" alVolver={volver} />
          {paso === 'pregunta' && (
            <Pregunta
              declaracion={declaracion}
              alDecirQueSi={() => setPaso('documentos')}
              alDecirQueNo={siSale(declaracion.desdeCero, 'desde_cero')}
            />
          )}
          {paso === 'documentos' && <Documentos declaracion={declaracion} />}
          {paso === 'revision' && <Revision declaracion={declaracion} />}
          {paso === 'desde_cero' && (
            <Encabezado
              icono="check"
              titulo="Listo"
              bajada="Anotado: no venías de otro sistema, y tu numeración sigue en QUINTAVELA. Si recuerdas que sí habías emitido este año, vuelve aquí desde Ajustes."
            />
          )}
          {paso === 'heredada' && (
            <>
              <Encabezado
                icono="check"
                titulo="Listo"
                bajada={
                  revision.salto
                    ? `Tu próxima factura saldrá con el N.º ${revision.salto}, justo después de la última de tu sistema anterior.`
                    : revision.sinSalto
                }
              />
              <Apunte
                icono="estrella"
                texto="Guardamos el sello de Hacienda de tu documento anterior en tu empresa: es la prueba de por qué tu numeración empezó donde empezó."
              />
            </>
          )}
        </Cuerpo>
        {(!!error || paso !== 'pregunta') && (
          <Pie enFlujo>
            {!!error && <Ayuda tono="mal">{error}</Ayuda>}
            {boton()}
          </Pie>
        )}
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 } });
