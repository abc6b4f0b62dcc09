/*
 * Chooses between the closing assistant and a locked notice, depending on whether the close that
 * came with the route has been declared.
 */
import { estaDeclarado } from '@/lib/caja/cierre';
import type { PropsDe } from '@/lib/navegacion';
import { Boton, Cab, Cuerpo, Pantalla } from '@/ui';
import { AvisoDeBloqueo } from './AvisoDeBloqueo';
import { Asistente } from './cierre/Asistente';
import { e } from './estilos';

/** Closes a day of one place, or edits a close that has not been declared. */
export function CierreDeCajaScreen({ navigation, route }: PropsDe<'CierreDeCaja'>) {
  const editCierre = route.params?.editCierre;
  const volver = () => navigation.goBack();
  // Without a close in the route this is a new one, so the assistant opens with nothing to edit.
  // Only a declared close reaches the notice below.
  if (!editCierre || !estaDeclarado(editCierre))
    return <Asistente editCierre={editCierre} alTerminar={volver} />;
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Cierre de caja" />
        <AvisoDeBloqueo />
        <Boton variante="suave" onPress={volver} style={e.bloque}>
          Volver
        </Boton>
      </Cuerpo>
    </Pantalla>
  );
}
