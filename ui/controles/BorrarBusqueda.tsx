import { Redondo } from '../marco/Redondo';
import { app } from '../tokens';

/** The end of a search pill that holds something. */
export const BorrarBusqueda = ({
  onPress,
  etiqueta = 'Borrar búsqueda',
}: {
  onPress: () => void;
  etiqueta?: string;
}) => <Redondo icono="cerrar" etiqueta={etiqueta} tamano={28} fondo={app.s4} onPress={onPress} />;
