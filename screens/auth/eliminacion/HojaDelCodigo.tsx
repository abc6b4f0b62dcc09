/*
 * Takes the mailed code and deletes the account with it. The parent decides through `visible`
 * whether the sheet shows, while the typed code and the error live here. A successful deletion
 * passes its instant to `alEliminar` and leaves the sheet as it is, so the parent decides what
 * comes next.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import { Bajada, Boton, Em, HojaEnPantalla, Titular } from '@/ui';
import { CampoDeCodigo } from '@/ui/codigo/CampoDeCodigo';
import { codigoCompleto } from '@/ui/codigo/entradaDeCodigo';
import { eliminarMiCuenta } from './servidor';

interface Props {
  visible: boolean;
  correo: string;
  /** A code is on its way. */
  pidiendo: boolean;
  alPedirOtro: () => Promise<void>;
  alCerrar: () => void;
  /** Called with the instant of the deletion. */
  alEliminar: (seBorraEl: string) => void;
}

/** Confirms the deletion with the code from the mail. */
export function HojaDelCodigo({
  visible,
  correo,
  pidiendo,
  alPedirOtro,
  alCerrar,
  alEliminar,
}: Props) {
  const [codigo, setCodigo] = useState('');
  const [error, setError] = useState<string | null>(null);
  // Hiding the sheet through `visible` does not reset this state by itself. Without this, an old
  // code and its message could still be there when the sheet opens again.
  const limpiar = () => {
    setCodigo('');
    setError(null);
  };
  const eliminar = useAccion(() => eliminarMiCuenta(codigo), {
    alTerminar: alEliminar,
    alFallar: setError,
  });
  const confirmar = () => {
    // What went wrong shows where the keyboard was.
    Keyboard.dismiss();
    // Removes the message of the last attempt, so it does not stand there while the new one runs.
    setError(null);
    eliminar.hacer();
  };
  const cerrar = () => {
    // The server may already be deleting the account, so the sheet stays until the answer arrives.
    if (eliminar.ocupado) return;
    limpiar();
    alCerrar();
  };
  return (
    <HojaEnPantalla
      visible={visible}
      alta
      alCerrar={cerrar}
      pie={
        <>
          <Boton
            variante="peligro"
            apagado={!codigoCompleto(codigo)}
            cargando={eliminar.ocupado}
            onPress={confirmar}
          >
            Eliminar mi cuenta
          </Boton>
          <Boton
            variante="texto"
            apagado={pidiendo || eliminar.ocupado}
            onPress={() => {
              // The person is about to get a different code, so the field is emptied before the
              // request goes out. The button stays off while `pidiendo` is true, which prevents
              // asking twice.
              limpiar();
              alPedirOtro();
            }}
          >
            No me llegó: mandar otro
          </Boton>
        </>
      }
    >
      <Titular>
        Confirma con tu <Em>código</Em>
      </Titular>
      <Bajada
        style={e.texto}
      >{`Te lo mandamos a ${correo || 'tu correo'}. Vence en 10 minutos.`}</Bajada>
      <CampoDeCodigo
        autoFocus
        value={codigo}
        onChangeText={(nuevo) => {
          setCodigo(nuevo);
          setError(null);
        }}
        error={error}
        alTerminar={confirmar}
        style={e.campo}
      />
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({ texto: { marginTop: 10 }, campo: { marginTop: 22 } });
