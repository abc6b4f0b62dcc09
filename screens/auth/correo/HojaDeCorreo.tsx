/*
 * Runs the change of the sign-in address in a modal with two steps, told apart by `pendiente`:
 * null while the new address is typed, then the address that the codes were requested for. The
 * button and the done key both lead to `seguir`, which starts `guardar` in the first step and
 * `confirmar` in the second. `confirmar` works in a fixed order: the present address, the new one,
 * the company's contact, the caller's reload. Both actions write their failures to one `error`,
 * shown by the step on screen.
 */
import { useRef, useState } from 'react';
import { Keyboard, Modal, StyleSheet, type TextInput } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { Boton, Cab, Cuerpo, Pantalla, Pie } from '@/ui';
import { codigoCompleto } from '@/ui/codigo/entradaDeCodigo';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { SinRebote } from '@/ui/rebote/SinRebote';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { DireccionNueva } from './DireccionNueva';
import { DosCodigos } from './DosCodigos';
import { arrastraElCorreoDeLaEmpresa, revisarCorreoNuevo } from './elCorreo';
import { comprobarCodigo, llevarALaEmpresa, pedirElCambio } from './servidor';

export interface PropsDeCambiarCorreo {
  /**
   * Without it the company's contact address is left as it was, even for an owner.
   */
  companyId?: string | null;
  /** The address that the person signs in with now. */
  correo?: string | null;
  esDueno: boolean;
  /** Awaited once the address has changed. */
  alCambiar: () => Promise<unknown>;
}

/** First the new address, then the codes from both. It forgets everything when it closes. */
export function HojaDeCorreo({
  companyId,
  correo,
  esDueno,
  alCambiar,
  alCerrar,
}: PropsDeCambiarCorreo & { alCerrar: () => void }) {
  const campo = useRef<TextInput>(null);
  const [texto, setTexto] = useState('');
  // Holds the normalised address that `guardar` returned, not the raw text. Nothing sets it back
  // to null, so correcting the address at this point means closing the sheet and starting over.
  const [pendiente, setPendiente] = useState<string | null>(null);
  const [codigos, setCodigos] = useState({ actual: '', nuevo: '' });
  /** The present address has proven itself: only the new one is left. */
  const [autorizado, setAutorizado] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // Worked out on each render, so the check mark, the button and `guardar` all judge the same
  // text.
  const revision = revisarCorreoNuevo(texto, correo);

  const guardar = useAccion(
    async () => {
      // The button is off in this case already, but the check also narrows the type: `correo`
      // exists only on an accepted revision.
      if (!revision.ok) throw new Error(revision.porQue);
      await pedirElCambio(revision.correo);
      return revision.correo;
    },
    {
      alTerminar: setPendiente,
      alFallar: setError,
      siFalla: 'No se pudo guardar. Intenta de nuevo.',
    },
  );
  const confirmar = useAccion(
    async (nuevo: string) => {
      if (!correo) throw new Error('Tu cuenta no tiene un correo que autorice el cambio.');
      // A retry skips this once the present address is proven. If the first code passes and the
      // second fails, the next press sends only the second.
      if (!autorizado) await comprobarCodigo('anterior', correo, codigos.actual);
      // Set before the second check, so that a failure there does not lose what the first one
      // achieved.
      setAutorizado(true);
      await comprobarCodigo('nuevo', nuevo, codigos.nuevo);
      // The sign-in address has changed by now. `llevarALaEmpresa` logs its own failure instead of
      // throwing, so the person is not told that the change failed.
      if (arrastraElCorreoDeLaEmpresa(esDueno) && companyId)
        await llevarALaEmpresa(companyId, nuevo);
      // A failed reload is only logged, for the same reason: throwing here would report a finished
      // change as an error.
      await alCambiar().catch((fallo) => console.warn('No se releyó la empresa:', fallo));
      return nuevo;
    },
    {
      alTerminar: (nuevo) => {
        alCerrar();
        showAlert(
          'Listo',
          `Desde ahora entras con ${nuevo}${esDueno ? ', y es el contacto que van a ver tus clientes' : ''}.`,
        );
      },
      alFallar: setError,
      siFalla: 'No se pudo confirmar el cambio.',
    },
  );
  const ocupada = guardar.ocupado || confirmar.ocupado;
  // Serves the header button and the system's back request. Closing during a request would drop
  // the state that shows its outcome and which address is already proven.
  const cerrar = () => {
    if (!ocupada) alCerrar();
  };
  const seguir = () => {
    // What went wrong shows where the keyboard was.
    Keyboard.dismiss();
    setError(null);
    if (pendiente) confirmar.hacer(pendiente);
    else guardar.hacer();
  };
  // In the second step a complete new code is always needed, while the present one counts as ready
  // when it is complete or already accepted. In the first step the revision decides.
  const listo = pendiente
    ? (autorizado || codigoCompleto(codigos.actual)) && codigoCompleto(codigos.nuevo)
    : revision.ok;
  // The done key is not held back by the disabled button, so it needs the same condition.
  const siEstaListo = () => listo && seguir();
  useCederElPaso();
  return (
    <Modal
      visible
      animationType="slide"
      statusBarTranslucent
      onRequestClose={cerrar}
      // While the sheet still moves, a browser would scroll to where the field is then.
      onShow={() => campo.current?.focus()}
    >
      <Pantalla>
        <SobreElTeclado style={e.llena}>
          <Cuerpo>
            <Cab cierra etiqueta="Cancelar" titulo="Tu correo" alVolver={cerrar} />
            {pendiente ? (
              <DosCodigos
                actual={correo ?? ''}
                nuevo={pendiente}
                codigos={codigos}
                autorizado={autorizado}
                error={error}
                alEscribir={(cambio) => {
                  // Merges into the latest state, because the change brings only one of the two
                  // codes.
                  setCodigos((antes) => ({ ...antes, ...cambio }));
                  setError(null);
                }}
                alTerminar={siEstaListo}
              />
            ) : (
              <DireccionNueva
                campo={campo}
                esDueno={esDueno}
                actual={correo}
                texto={texto}
                vale={revision.ok}
                error={error}
                alEscribir={(nuevo) => {
                  setTexto(nuevo);
                  setError(null);
                }}
                alTerminar={siEstaListo}
              />
            )}
          </Cuerpo>
          <Pie enFlujo>
            <Boton apagado={!listo} cargando={ocupada} onPress={seguir}>
              {pendiente ? 'Confirmar el cambio' : 'Cambiar correo'}
            </Boton>
          </Pie>
        </SobreElTeclado>
        <SinRebote />
      </Pantalla>
    </Modal>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 } });
