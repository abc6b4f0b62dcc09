/*
 * Opens the detail of the close carried by the route, or an empty notice when none came.
 */
import type { PropsDe } from '@/lib/navegacion';
import { Cab, Cuerpo, Pantalla, Vacio } from '@/ui';
import { Detalle } from './detalle/Detalle';

/** One stored close, rebuilt from the rows of its day. */
export function CierreDetalleScreen({ navigation, route }: PropsDe<'CierreDetalle'>) {
  const cierre = route.params?.cierre;
  // The key remounts Detalle for another close, so no local state carries over.
  if (cierre) return <Detalle key={cierre.id} recibido={cierre} navigation={navigation} />;
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Cierre" />
        <Vacio titulo="No encontramos ese cierre" />
      </Cuerpo>
    </Pantalla>
  );
}
