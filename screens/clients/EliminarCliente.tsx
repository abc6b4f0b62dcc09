/*
 * Offers to delete a client behind a confirmation dialog. Confirming runs the store's deletion
 * through useAccion: success closes the dialog and tells the parent, which takes care of leaving
 * the screen. A failure keeps the dialog open, with the error in place of the explanation.
 */
import { useState } from 'react';
import { useAccion } from '@/lib/hooks/useAccion';
import { useClientStore } from '@/stores/useClientStore';
import { Boton, Dialogo } from '@/ui';

interface Props {
  clientId: string;
  nombre: string;
  alEliminar: () => void;
}

const QUE_PASA =
  'Sus facturas se quedan en tu historial y en Hacienda. Sólo sale de tu lista de clientes.';

export function EliminarCliente({ clientId, nombre, alEliminar }: Props) {
  const [preguntando, setPreguntando] = useState(false);
  const [fallo, setFallo] = useState<string | null>(null);
  const eliminar = useAccion(
    async () => {
      const { deleteClient } = useClientStore.getState();
      // The store reports a failure by its result, so it is turned into an exception for useAccion
      // to handle. The state is read again after the wait, because the one taken before it would
      // still hold the earlier error.
      if (!(await deleteClient(clientId))) throw new Error(useClientStore.getState().error ?? '');
    },
    {
      alTerminar: () => {
        setPreguntando(false);
        alEliminar();
      },
      alFallar: setFallo,
      siFalla: 'No se pudo eliminar. Inténtalo de nuevo.',
    },
  );
  const preguntar = () => {
    // Clears the message of a former attempt, so the dialog opens with the explanation again.
    setFallo(null);
    setPreguntando(true);
  };
  const cerrar = () => setPreguntando(false);
  return (
    <>
      <Boton variante="peligro" icono="basura" onPress={preguntar} style={{ marginTop: 34 }}>
        Eliminar cliente
      </Boton>
      <Dialogo
        visible={preguntando}
        alCerrar={cerrar}
        titulo={`¿Eliminar a ${nombre || 'este cliente'}?`}
        botones={
          <>
            <Boton variante="peligro" cargando={eliminar.ocupado} onPress={() => eliminar.hacer()}>
              Eliminar
            </Boton>
            <Boton variante="suave" onPress={cerrar}>
              Mejor no
            </Boton>
          </>
        }
      >
        {fallo ?? QUE_PASA}
      </Dialogo>
    </>
  );
}
