/*
 * Draws one session as a row, with an icon and a colour for its kind and up to three lines of
 * detail. This device gets a tag instead of a button, so it cannot be closed from its own row; the
 * others call back to the parent, which asks first.
 */
import { sinCortarLaHora } from '@/lib/utils/texto/sinCortarLaHora';
import { Boton, Estado, Fila } from '@/ui';
import type { Cierres } from './useCierres';
import type { VistaDeSesion } from './vistas';

interface Props {
  sesion: VistaDeSesion;
  cierres: Cierres;
  alCerrar: () => void;
}

/**
 * Judged from the visible texts, so rewording the titles or the app's detail changes the icon.
 */
const esTelefono = ({ titulo, detalle }: VistaDeSesion) =>
  /\biPad\b|\bAndroid\b|\biPhone\b/.test(titulo) || detalle.startsWith('App de Quintavela');

/**
 * The order decides: an unidentified session is red even when it is this device, and this device
 * is green even when unused.
 */
function colorDe({ esEsta, identificado, sinUso }: VistaDeSesion) {
  if (!identificado) return 'rojo';
  if (esEsta) return 'verde';
  return sinUso ? 'gris' : 'azul';
}

export function TarjetaDeSesion({ sesion, cierres, alCerrar }: Props) {
  // An empty `ip` is filtered out before the join, so the row gets two lines and no blank third.
  const { id, titulo, detalle, actividad, entrada, ip, esEsta, identificado } = sesion;
  return (
    <Fila
      icono={!identificado ? 'pregunta' : esTelefono(sesion) ? 'aparato' : 'monitor'}
      color={colorDe(sesion)}
      titulo={titulo}
      tituloLibre
      detalle={[detalle, `${actividad} · ${sinCortarLaHora(entrada)}`, ip && `IP ${ip}`]
        .filter(Boolean)
        .join('\n')}
      detalleLibre
      derecha={
        esEsta ? (
          <Estado tono="ok" vivo>
            Este aparato
          </Estado>
        ) : (
          <Boton
            tamano="p"
            variante={identificado ? 'suave' : 'peligro'}
            accessibilityLabel={`Cerrar la sesión de ${titulo}`}
            {...cierres.estadoDe(id)}
            onPress={alCerrar}
          >
            Cerrar
          </Boton>
        )
      }
    />
  );
}
