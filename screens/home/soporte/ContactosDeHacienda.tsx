/*
 * Lists the ministry's contact channels, each row opening an app outside this one through
 * abrirFuera. The numbers and the mail address come from the build's configuration; the mail row
 * is shown unconditionally.
 */
import { CORREO_DE_HACIENDA, TELEFONO_DE_HACIENDA, WHATSAPP_DE_HACIENDA } from '@/lib/config';
import { abrirFuera, enlaceDeWhatsApp } from '@/lib/device/abrirFuera';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Fila, Grupo, MarcaWhatsApp, Sec } from '@/ui';

const SALUDO = 'Buenas, necesito ayuda con la migración al Sistema de Transmisión para DTE.';

/**
 * Keeps the last eight digits, which drops a country code, and puts a hyphen after the fourth:
 * "+503 1234 5678" gives "1234-5678".
 */
const conGuion = (numero: string) =>
  soloDigitos(numero)
    .slice(-8)
    .replace(/^\d{4}/, '$&-');

/** A channel that the build names no number for is left out. */
export function ContactosDeHacienda() {
  // The double negation matters in React Native, where an empty string left as a child outside a
  // Text raises an error.
  return (
    <>
      <Sec chica titulo="Ministerio de Hacienda" />
      <Grupo>
        {!!WHATSAPP_DE_HACIENDA && (
          <Fila
            izquierda={<MarcaWhatsApp tamano={40} />}
            titulo="WhatsApp del MH"
            detalle={conGuion(WHATSAPP_DE_HACIENDA)}
            onPress={() => abrirFuera(enlaceDeWhatsApp(WHATSAPP_DE_HACIENDA, SALUDO))}
          />
        )}
        {!!TELEFONO_DE_HACIENDA && (
          <Fila
            icono="telefono"
            color="azul"
            titulo="Call Center del MH"
            detalle={`${conGuion(TELEFONO_DE_HACIENDA)}, opción 4`}
            onPress={() => abrirFuera(`tel:${soloDigitos(TELEFONO_DE_HACIENDA)}`)}
          />
        )}
        <Fila
          icono="correo"
          color="violeta"
          titulo="Correo del MH"
          detalle={CORREO_DE_HACIENDA}
          onPress={() => abrirFuera(`mailto:${CORREO_DE_HACIENDA}`)}
        />
      </Grupo>
    </>
  );
}
