/*
 * Creates or edits a client in one form. The contents of the fields live together in datos, which
 * starts from formularioDe and becomes a row again through datosDelFormulario when saving. Saving
 * and deleting only record their outcome in state; effects then leave the screen, after a render
 * in which the question about unsaved changes is no longer armed. Errors of single fields show
 * beside them, and a failed save shows as a notice below the address.
 */
import { useEffect, useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import { pulsoDe } from '@/lib/device/haptica';
import { isGrandesContribuyente } from '@/lib/fiscal/catalogos/grandesContribuyentes';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { errorDelNit } from '@/lib/utils/texto/errorDelNit';
import { selectoresDelLugar, useSelectorDeActividad } from '@/screens/comunes/selectores';
import { usePreguntarAlSalir } from '@/screens/comunes/usePreguntarAlSalir';
import { useSelectores } from '@/screens/comunes/useSelectores';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Boton,
  Cab,
  Campo,
  Campos,
  Cuerpo,
  Fila,
  Grupo,
  Interruptor,
  Pantalla,
  Pie,
  Sec,
  Toast,
} from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { EliminarCliente } from './EliminarCliente';
import {
  conNit,
  datosDelFormulario,
  type FormularioDeCliente as Formulario,
  formularioDe,
  sePuedeGuardar,
} from './reglas/formularioDeCliente';

/** Time to read that it was saved. */
const TOAST_MS = 700;

/**
 * The switch and the list can disagree, since the person may turn it on for a NIT that is not
 * listed. The three texts tell apart off, on and listed, and on by hand only.
 */
function detalleDeGrande({ grande, nit }: Formulario): string {
  if (!grande) return 'Si lo es, te retiene el 1 % de IVA en sus Créditos Fiscales';
  return isGrandesContribuyente(nit)
    ? 'Está en la lista del MH: la retención del 1 % va en sus Créditos Fiscales'
    : 'Marcado a mano: la factura calcula la retención sólo si su NIT está en la lista del MH';
}

interface Props extends PropsDe<'ClienteForm'> {
  /** The client being edited; none for a new one. */
  original?: Cliente;
}

export function FormularioDeCliente({ navigation, route, original }: Props) {
  const companyId = useProfileStore((s) => s.company?.id);
  // Only the two actions are needed, so they are read without subscribing, and a change in the
  // client list does not by itself redraw the form.
  const { createClient, updateClient } = useClientStore.getState();
  // Worked out once and never set again, because it is the base against which unsaved changes are
  // measured. A name brought from the search is part of it, so a form opened that way and left
  // untouched asks nothing on leaving.
  const [inicial] = useState(() => formularioDe(original, route.params?.nombre));
  const [datos, setDatos] = useState(inicial);
  // Holds back the error of the missing name until the first attempt to save. The NIT's error does
  // not wait for it.
  const [intentado, setIntentado] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // The row as saved. Once set, it turns off the save button, so the client cannot be saved twice
  // while the toast is read, and it starts the effect that leaves.
  const [guardado, setGuardado] = useState<Cliente | null>(null);
  const [eliminado, setEliminado] = useState(false);
  // Merges into the latest state and not into the datos of this render, so two changes in a row do
  // not undo each other. The NIT field does not use it, because conNit also has to format the text
  // and look for it in the list.
  const cambiar = (cambios: Partial<Formulario>) => setDatos((antes) => ({ ...antes, ...cambios }));
  const { campos, hoja } = useSelectores([
    useSelectorDeActividad(datos.actividad, (actividad) => cambiar({ actividad })),
    ...selectoresDelLugar(datos.lugar, (lugar) => cambiar({ lugar })),
  ]);
  // The fields come back in the order in which their selectors were passed above: the activity
  // first, then those of the place. Changing that order would put the wrong field among the fiscal
  // data.
  const [campoDeActividad, ...camposDeLugar] = campos;

  // Comparing as JSON goes by content, so text typed and then undone counts as no change. It
  // relies on the keys keeping their order, which spreading the previous object does.
  usePreguntarAlSalir(!guardado && !eliminado && JSON.stringify(datos) !== JSON.stringify(inicial));
  // Only now that nothing is pending any more.
  useEffect(() => {
    // Goes to the list and not one step back, since the step before may be the page of the client
    // just deleted.
    if (eliminado) navigation.popTo('Clientes');
  }, [eliminado, navigation]);

  const { detectado } = datos;
  // Gives the pulse when a NIT turns the switch on by itself. This can also happen on opening,
  // because formularioDe passes the stored NIT through conNit.
  useEffect(() => {
    if (detectado) pulsoDe('exito');
  }, [detectado]);

  const guardar = useAccion(
    async () => {
      const fila = datosDelFormulario(datos);
      // The assertion on companyId holds because alGuardar, the only caller, does not start the
      // action without a company.
      const guardada = original
        ? await updateClient(original.id, fila)
        : await createClient(companyId!, fila);
      // An empty result means failure, with the reason left in the store; throwing takes it to
      // setError by way of useAccion.
      if (!guardada) throw new Error(useClientStore.getState().error ?? '');
      return guardada;
    },
    { alTerminar: setGuardado, alFallar: setError, siFalla: 'No se pudo guardar el cliente.' },
  );
  // The button is always in sight; what keeps it from saving has to come into sight too.
  const cuerpo = useRef<ScrollView>(null);
  // Marks the attempt before checking, so that a missing name shows its error even though nothing
  // is sent. Clearing the old error also matters for the scroll below: the same message twice in a
  // row passes through null, and the effect runs again.
  const alGuardar = () => {
    setIntentado(true);
    setError(null);
    // Only the name and the NIT can block saving, and both stand in the upper part of the form.
    if (!sePuedeGuardar(datos)) cuerpo.current?.scrollTo({ y: 0 });
    else if (companyId) guardar.hacer();
  };
  // The notice of a failed save is drawn after the last field, so it is reached from the other
  // end.
  useEffect(() => {
    if (error) cuerpo.current?.scrollToEnd();
  }, [error]);

  useEffect(() => {
    if (!guardado) return;
    pulsoDe('exito');
    // An edit returns to where it was opened from. A new client takes the form's place in the
    // navigation, so going back from its page does not lead to the form already saved.
    const espera = setTimeout(() => {
      if (original) navigation.goBack();
      else navigation.replace('Cliente', { clientId: guardado.id });
    }, TOAST_MS);
    // If the screen goes away before the 700 ms are over, the timer must not navigate from
    // wherever the person is by then.
    return () => clearTimeout(espera);
  }, [guardado, original, navigation]);

  return (
    <Pantalla>
      <SobreElTeclado style={{ flex: 1 }}>
        <Cuerpo ref={cuerpo} conPie>
          <Cab titulo={original ? 'Editar cliente' : 'Nuevo cliente'} />
          <Campos style={{ marginTop: 20 }}>
            <Campo
              etiqueta="Nombre o razón social"
              grande
              obligatorio
              value={datos.nombre}
              onChangeText={(nombre) => cambiar({ nombre })}
              error={intentado && !datos.nombre.trim() && 'Escribe el nombre del cliente'}
            />
            <Campo
              etiqueta="Nombre comercial"
              value={datos.comercial}
              onChangeText={(comercial) => cambiar({ comercial })}
            />
          </Campos>

          <Sec chica titulo="Datos fiscales" />
          <Campos>
            <Campo
              etiqueta="NIT"
              keyboardType="number-pad"
              value={datos.nit}
              onChangeText={(texto) => setDatos((antes) => conNit(antes, texto))}
              error={errorDelNit(datos.nit)}
            />
            {detectado && (
              <Aviso tono="ok" titulo="Gran Contribuyente detectado">
                Se aplicará retención del 1 % de IVA en sus Créditos Fiscales.
              </Aviso>
            )}
            <Campo
              etiqueta="NRC"
              keyboardType="number-pad"
              value={datos.nrc}
              onChangeText={(nrc) => cambiar({ nrc })}
            />
            {campoDeActividad}
            <Grupo>
              <Fila
                titulo="Gran contribuyente"
                detalle={detalleDeGrande(datos)}
                detalleLibre
                derecha={
                  <Interruptor
                    etiqueta="Gran contribuyente"
                    valor={datos.grande}
                    alCambiar={(grande) => cambiar({ grande })}
                  />
                }
              />
            </Grupo>
          </Campos>

          <Sec chica titulo="Contacto" />
          <Campos>
            <Campo
              etiqueta="Correo"
              keyboardType="email-address"
              autoCapitalize="none"
              autoCorrect={false}
              value={datos.correo}
              onChangeText={(correo) => cambiar({ correo })}
            />
            <Campo
              etiqueta="Teléfono"
              keyboardType="phone-pad"
              value={datos.telefono}
              onChangeText={(telefono) => cambiar({ telefono })}
            />
          </Campos>

          <Sec chica titulo="Dirección" />
          <Campos>
            {camposDeLugar}
            <Campo
              etiqueta="Dirección"
              value={datos.direccion}
              onChangeText={(direccion) => cambiar({ direccion })}
            />
            {!!error && <Aviso tono="error" titulo={error} />}
          </Campos>

          {original && (
            <EliminarCliente
              clientId={original.id}
              nombre={datos.nombre.trim()}
              alEliminar={() => setEliminado(true)}
            />
          )}
        </Cuerpo>
      </SobreElTeclado>
      <Pie>
        <Boton apagado={!!guardado} cargando={guardar.ocupado} onPress={alGuardar}>
          Guardar cliente
        </Boton>
      </Pie>
      {hoja}
      {guardado && <Toast flota>Cliente guardado</Toast>}
    </Pantalla>
  );
}
