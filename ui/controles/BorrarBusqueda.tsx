import { Redondo } from '../marco/Redondo';
import { app } from '../tokens';

/** The end of a search pill that holds something. */
export const BorrarBusqueda = ({ onPress }: { onPress: () => void }) => (
  <Redondo icono="cerrar" etiqueta="Borrar búsqueda" tamano={28} fondo={app.s4} onPress={onPress} />
);
