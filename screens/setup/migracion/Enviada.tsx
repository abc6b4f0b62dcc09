/*
 * Confirms that the migration request was sent, tells the user where the answer will arrive, and
 * offers ways to reach Hacienda meanwhile. The contact list is built once, when the module loads,
 * from settings, and an entry whose setting is empty is dropped. Going back, going on and sending
 * again are callbacks, so the parent decides what happens next.
 */
import { StyleSheet, Text } from 'react-native';
import {
  CORREO_DE_HACIENDA,
  SITIO_DE_HACIENDA,
  TELEFONO_DE_HACIENDA,
  WHATSAPP_DE_HACIENDA,
} from '@/lib/config';
import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { abrirFuera, enlaceDeWhatsApp } from '@/lib/device/abrirFuera';
import { showAlert } from '@/lib/device/showAlert';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import {
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Etapa,
  Etiqueta,
  Fuerte,
  Lista,
  Opcion,
  Pantalla,
  Pie,
} from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

/**
 * The message that the WhatsApp link carries, so the user does not have to write it.
 */
const SALUDO =
  'Buenas, necesito ayuda con la migración del Sistema de Facturación al Sistema de Transmisión para emisión de DTE.';

/**
 * `ajuste` does two jobs: it decides in the filter whether the entry exists, and it is the React
 * key of the row, so two contacts may not share a value. `as const` keeps the icon names as
 * literals, which a plain object would widen to `string`.
 */
const CONTACTOS = [
  {
    ajuste: WHATSAPP_DE_HACIENDA,
    icono: 'chat' as const,
    titulo: `WhatsApp · ${WHATSAPP_DE_HACIENDA}`,
    detalle: 'Opción «Facturación Electrónica»',
    // A rejection from `abrirEnlace` is caught here and becomes an alert, so the tap does not end
    // in silence.
    onPress: () =>
      abrirEnlace(enlaceDeWhatsApp(WHATSAPP_DE_HACIENDA, SALUDO)).catch(() =>
        showAlert('Error', 'No se pudo abrir WhatsApp.'),
      ),
  },
  {
    ajuste: TELEFONO_DE_HACIENDA,
    icono: 'telefono' as const,
    titulo: `Call Center · ${TELEFONO_DE_HACIENDA}`,
    detalle: 'Ministerio de Hacienda',
    // The title shows the number as it is configured, while the `tel:` link takes it through
    // `soloDigitos`.
    onPress: () => abrirFuera(`tel:${soloDigitos(TELEFONO_DE_HACIENDA)}`),
  },
  {
    ajuste: SITIO_DE_HACIENDA,
    icono: 'globo' as const,
    titulo: SITIO_DE_HACIENDA,
    detalle: 'El portal de facturación del MH',
    onPress: () => abrirFuera(`https://${SITIO_DE_HACIENDA}`),
  },
].filter(({ ajuste }) => ajuste);

interface Props {
  /**
   * Shown as the address where the answer will arrive; nothing is sent to it from here.
   */
  correo: string;
  alVolver: () => void;
  alSeguir: () => void;
  /**
   * Called at once on a tap, with no confirmation in between; any question or waiting state
   * belongs to the parent.
   */
  alReenviar: () => void;
}

export function Enviada({ correo, alVolver, alSeguir, alReenviar }: Props) {
  // `ajuste` is taken out before the spread because it is not meant for `Opcion`. `primera` goes
  // by the position after filtering: without a WhatsApp setting, the call center becomes the first
  // row.
  return (
    <Pantalla luz="plena">
      <Cuerpo>
        <Cabecera alVolver={alVolver} />
        <Etapa style={e.bajoLaLuz}>Enviada hoy a {CORREO_DE_HACIENDA}</Etapa>
        <Text accessibilityRole="header" style={[tipo.titularCierre, e.titular]}>
          Tu solicitud va camino a Hacienda.
        </Text>
        <Bajada>
          Suele responder en 3 a 5 días hábiles, a <Fuerte>{correo}</Fuerte>. Cuando lleguen tus
          credenciales, vuelve y seguimos donde quedaste.
        </Bajada>
        <Etiqueta style={e.lejos}>¿Hacienda no responde? Escríbele o llamá</Etiqueta>
        <Lista style={e.lista}>
          {CONTACTOS.map(({ ajuste, ...contacto }, i) => (
            <Opcion key={ajuste} primera={i === 0} {...contacto} />
          ))}
        </Lista>
      </Cuerpo>
      <Pie>
        <Boton onPress={alSeguir}>Ya tengo mis credenciales</Boton>
        <Boton variante="texto" onPress={alReenviar}>
          Enviar de nuevo
        </Boton>
      </Pie>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  bajoLaLuz: { marginTop: 130 },
  lejos: { marginTop: 36 },
  titular: { marginTop: 16 },
  lista: { marginTop: 4 },
});
