/*
 * Tells the person that a close already at Hacienda cannot be edited.
 */
import { Aviso } from '@/ui';
import { e } from './estilos';

export const AvisoDeBloqueo = () => (
  <Aviso tono="neutro" icono="candado" titulo="Cierre bloqueado" style={e.bloque}>
    Ya llegó a Hacienda: no se puede editar.
  </Aviso>
);
