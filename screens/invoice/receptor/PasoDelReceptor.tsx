/*
 * Draws the second step of an invoice, where the receptor is typed, taken from a saved client or
 * filled from a referenced document. `useReceptor` holds what is written and `useContinuar`
 * handles the button, handing back the errors that stop it. A client named in the route is applied
 * once, as soon as the client store has it. Both ways back run through `volver`, which asks before
 * a started invoice is dropped. The name is in sight from the start; the other fields wait in an
 * optional section that opens by itself when data is filled in.
 */
import { useEffect, useRef } from 'react';
import { Keyboard, type TextInput } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import { impacto, pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import type { PropsDe } from '@/lib/navegacion';
import { Input } from '@/screens/comunes/Input';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Boton, Em, Titular, useAltoDelTeclado } from '@/ui';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { BotonQueDice } from '../BotonQueDice';
import { MarcoDelPaso } from '../MarcoDelPaso';
import { RECEPTOR } from '../porTipo';
import { conReferencias } from '../referencias/conReferencias';
import { DocumentReferencePicker } from '../referencias/DocumentReferencePicker';
import { soltarVenta } from '../soltarVenta';
import { usePreguntarPorLaFactura } from '../usePreguntarPorLaFactura';
import { ClientesGuardados } from './ClientesGuardados';
import { DatosDelDocumento } from './DatosDelDocumento';
import { DatosDelReceptor } from './DatosDelReceptor';
import {
  datosDeCliente,
  datosReferidos,
  hayAlgoEscrito,
  type Receptor,
  type ReceptorReferido,
} from './receptor';
import { type ErroresDelReceptor, loQueFaltaDelReceptor } from './reglaDeContinuar';
import { SeAbre } from './SeAbre';
import { soltarLoAjeno, useContinuar } from './useContinuar';
import { useReceptor } from './useReceptor';
import { useSeccionOpcional } from './useSeccionOpcional';

interface Props extends PropsDe<'ClientInfo'> {
  borrador: Borrador;
}

export function PasoDelReceptor({ navigation, route, borrador }: Props) {
  const tipo = borrador.document_type;
  const { pregunta, nombre, anonimo, referencia, continuar, aviso } = RECEPTOR[tipo];
  const companyId = useProfileStore((s) => s.company?.id);
  const { receptor, errores, cambiar, setErrores } = useReceptor(borrador);
  const seccion = useSeccionOpcional(borrador, receptor.client_name);
  // The heading shrinks while the keyboard takes up part of the screen.
  const escribiendo = useAltoDelTeclado() > 0;

  // Kept in a ref since registering an input must not cause another render. Only text inputs are
  // registered here, under the receptor field that they edit.
  const entradas = useRef<Partial<Record<keyof Receptor, TextInput | null>>>({});
  // Returns a callback ref for one field. React calls it with null when the input goes away, so no
  // unmounted input is left to be focused.
  const entrada = (campo: keyof Receptor) => (input: TextInput | null) => {
    entradas.current[campo] = input;
  };
  // What keeps the step from going on has to come into sight.
  const alHallarErrores = (hallados: ErroresDelReceptor) => {
    setErrores(hallados);
    // Key order decides which field counts as first. The DUI and the NIT share one input,
    // registered as `client_nit`, so an error in `client_dui` goes there. A field edited by a
    // Select, such as the activity, has no entry, and the cursor then stays where it is.
    const [primero] = Object.keys(hallados) as (keyof Receptor)[];
    if (primero) entradas.current[primero === 'client_dui' ? 'client_nit' : primero]?.focus();
  };
  const { handleContinue, guardando } = useContinuar({
    borrador,
    receptor,
    navigation,
    alHallarErrores,
  });

  // Shared by both ways of filling the step at once. The optional section is opened too, so that
  // the user sees what was filled in and can correct it.
  const llenar = (datos: Partial<Receptor>) => {
    cambiar(datos);
    seccion.abrir();
    pulsoDe('exito');
  };
  const usarCliente = (cliente: Cliente) => {
    llenar(datosDeCliente(tipo, cliente));
    // Goes with the new client's NIT, or an empty text if it has none, for the draft may hold
    // documents chosen for somebody else.
    soltarLoAjeno(cliente.nit ?? '');
    Keyboard.dismiss();
  };
  const handleClientAutoFill = (referido: ReceptorReferido) => {
    const datos = datosReferidos(tipo, referido);
    llenar(datos);
    // The document is in the draft already: it never stands there beside another client.
    useInvoiceStore.getState().updateClient(datos);
  };

  // Loads the saved clients once the company is known, and again if it changes.
  useEffect(() => {
    if (companyId) useClientStore.getState().fetchClients(companyId);
  }, [companyId]);

  // A client's own page may have begun this document.
  const clientId = route.params?.clientId;
  // Undefined until the list has arrived, and for good if the route names no client. The
  // subscription renders the step again when the client turns up.
  const pedido = useClientStore((s) => s.clients.find(({ id }) => id === clientId));
  // The id of the client that was last applied from the route.
  const aplicado = useRef<string>(undefined);
  // Without a dependency list this runs after every render, so the guard is what makes it happen
  // once. If it were missing, each render would fill in the client again over the user's
  // corrections. The id is noted before `usarCliente` changes any state; another client in the
  // route would still be applied.
  useEffect(() => {
    if (!pedido || aplicado.current === pedido.id) return;
    aplicado.current = pedido.id;
    usarCliente(pedido);
  });

  const hayAlgo = hayAlgoEscrito(receptor, borrador);
  // A submitted invoice has nothing left to lose, so leaving it raises no question.
  usePreguntarPorLaFactura(hayAlgo && borrador.status !== 'submitted');
  const descartar = () => {
    // Whatever it was begun from, the next document begins anew.
    const salir = () =>
      navigation.navigate('InvoiceType', { rehace: undefined }, { pop: true, merge: true });
    // Only a draft that was already tried, or that remakes another sale, has to pass through
    // `soltarVenta` before it is dropped.
    if (!borrador.intentado && !borrador.rehace) return salir();
    void soltarVenta(navigation, borrador, {
      texto: 'Dejarla rechazada',
      soltar: salir,
      sinRechazo: salir,
      // When the outcome can't be found out the user decides: cancelling stays on this step,
      // discarding leaves all the same.
      sinSaber: () =>
        showAlert(
          'No pudimos revisar esta venta',
          'Si Hacienda rechazó su documento, puede que su dinero ya cuente en tu día. Revisa tu conexión e inténtalo de nuevo, o búscala después en Mis facturas.',
          [
            { text: 'Cancelar', style: 'cancel' },
            { text: 'Descartar', style: 'destructive', onPress: salir },
          ],
        ),
    });
  };
  const volver = () => {
    const { routes } = navigation.getState();
    // The route just below this one in the stack. If this is the first, the index is -1 and
    // `anterior` is undefined, which leads to a plain `goBack`.
    const anterior = routes[routes.findIndex(({ key }) => key === route.key) - 1];
    // Only the first step begins anew; the others keep what is in the draft.
    if (!hayAlgo || anterior?.name !== 'InvoiceType') return navigation.goBack();
    showAlert('¿Descartar factura?', 'Si regresas, perderás el progreso de esta factura.', [
      { text: 'Cancelar', style: 'cancel' },
      {
        text: 'Sí, descartar',
        style: 'destructive',
        onPress: () => {
          impacto('medio');
          descartar();
        },
      },
    ]);
  };
  // The same function as the frame's own back control, so neither way out skips the question.
  useBotonAtras(true, volver);

  return (
    <MarcoDelPaso
      paso={2}
      titulo={tiposDte[tipo].nombres.corto}
      detalle={`Documento ${tipo}`}
      alVolver={volver}
      pie={
        <BotonQueDice
          falta={loQueFaltaDelReceptor(receptor, borrador)}
          cargando={guardando}
          onPress={handleContinue}
        >
          {continuar}
        </BotonQueDice>
      }
    >
      <Titular style={escribiendo ? LETRA_CHICA : LETRA}>
        {pregunta[0]}
        <Em>{pregunta[1]}</Em>
        {pregunta[2]}
      </Titular>

      {referencia && companyId && (
        <>
          <Aviso icono="documento" titulo={referencia.titulo} style={{ marginBottom: 16 }}>
            Los datos del receptor se llenan solos.
          </Aviso>
          <DocumentReferencePicker
            companyId={companyId}
            dteType={tipo}
            selectedDocuments={borrador.documentos_relacionados}
            onDocumentsSelected={(referencias) =>
              useInvoiceStore.getState().updateDraftDetails(conReferencias(borrador, referencias))
            }
            onClientAutoFill={handleClientAutoFill}
          />
        </>
      )}

      <Input
        ref={entrada('client_name')}
        label={nombre ?? 'Nombre del cliente'}
        placeholder="Ej: Ana Martínez o Ferretería El Progreso"
        hint={anonimo && 'Puedes dejarlo vacío en una venta pequeña.'}
        autoFocus={!clientId && !referencia}
        autoCorrect={false}
        value={receptor.client_name}
        error={errores.client_name}
        onChange={(client_name) => cambiar({ client_name })}
      />
      <ClientesGuardados
        nombre={receptor.client_name}
        // A refused sale that is made anew brings its buyer's name alone.
        faltaSuNumero={!!borrador.rehace && !receptor.client_nit && !receptor.client_dui}
        alUsar={usarCliente}
        alGestionar={() => navigation.navigate('Clientes')}
      />

      {seccion.seOfrece && (
        <Boton variante="texto" tamano="m" icono="mas" onPress={seccion.abrir}>
          Agregar más datos (opcional)
        </Boton>
      )}
      {seccion.abierta && (
        <SeAbre>
          <DatosDelReceptor
            borrador={borrador}
            receptor={receptor}
            errores={errores}
            alCambiar={cambiar}
            entrada={entrada}
          />
          <DatosDelDocumento borrador={borrador} />
        </SeAbre>
      )}

      {aviso && !(aviso.pide && receptor[aviso.pide]) && (
        <Aviso titulo={aviso.titulo} style={{ marginTop: 12 }}>
          {aviso.texto}
        </Aviso>
      )}
    </MarcoDelPaso>
  );
}

/**
 * A line with its margin takes 60 points here and 44 in LETRA_CHICA, which leaves 16 more to the
 * fields while the keyboard is up.
 */
const LETRA = { fontSize: 38, lineHeight: 40, marginBottom: 20 };
const LETRA_CHICA = { fontSize: 30, lineHeight: 32, marginBottom: 12 };
