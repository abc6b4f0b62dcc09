/*
 * Writes a letter to the tax authority out of the company's profile and whatever the person types
 * over it, then opens it in the mail app. The letter's data is derived again at each render, so
 * the preview, the missing-data hint, the sending and the copying all work from the same values.
 * If the mail link can't be opened, the letter goes to the clipboard instead. Once it has opened,
 * Enviada replaces the form, and the typed values stay here for a return to it.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { CORREO_DE_HACIENDA } from '@/lib/config';
import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { showAlert } from '@/lib/device/showAlert';
import type { PropsDe } from '@/lib/navegacion';
import { anchoDeColumna } from '@/screens/auth/reglas/anchoDeColumna';
import { useProfileStore } from '@/stores/useProfileStore';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import {
  Ayuda,
  Bajada,
  Boton,
  Cabecera,
  Campo,
  Cuerpo,
  Fuerte,
  Ilustracion,
  Pantalla,
  Pie,
  Titulo,
} from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { Enviada } from './migracion/Enviada';
import {
  buildEmailBody,
  buildEmailSubject,
  type DatosDeLaCarta,
  loQueFalta,
} from './migracion/reglas/carta';
import { VistaPrevia } from './migracion/VistaPrevia';

/**
 * How long the copy button keeps its "Copiado" label, in milliseconds.
 */
const COPIADO_MS = 3_000;
/**
 * Each text doubles as the React key of its row, so no two may be equal; the number shown is the
 * position plus one.
 */
const PASOS = [
  'Completa los datos de tu negocio',
  'Envía la solicitud: tu correo se abre con todo listo',
  'Hacienda te responde con tus credenciales',
];

/** Composes the request for the authority's transmission system and hands it to the mail app. */
export function MigrationEmailScreen({ navigation }: PropsDe<'MigrationEmail'>) {
  const empresa = useProfileStore((s) => s.company);
  const ancho = anchoDeColumna(useWindowDimensions().width);
  // Holds only the fields that were touched. After editing just the NIT it is { nit: '…' }, so the
  // other fields still pick up the company if it loads later.
  const [escritos, setEscritos] = useState<Partial<DatosDeLaCarta>>({});
  // Means that the mail app was opened: whether the message was then sent can't be known from
  // here.
  const [enviada, setEnviada] = useState(false);
  const [copiado, setCopiado] = useState(false);
  // The typed values are spread last and win over the profile. A field that the person empties
  // stays empty, because its key is present with '' and the profile's value doesn't come back. The
  // representative isn't taken from the profile and starts blank.
  const datos: DatosDeLaCarta = {
    nombre: empresa?.legal_name ?? '',
    nit: empresa?.nit ?? '',
    nrc: empresa?.nrc ?? '',
    actividad: empresa?.giro ?? '',
    representante: '',
    correo: empresa?.email ?? '',
    telefono: empresa?.phone ?? '',
    ...escritos,
  };
  // A text that says what is missing, or something falsy when the letter is complete. The same
  // value disables sending and takes the place of the copy button.
  const falta = loQueFalta(datos);
  const [asunto, cuerpo] = [buildEmailSubject(datos), buildEmailBody(datos, new Date())];

  // Serves both the copy button and a mail link that failed to open. Recipient and subject go into
  // the text because the clipboard has no separate fields for them.
  async function handleCopyToClipboard() {
    try {
      await copiarTexto(`Para: ${CORREO_DE_HACIENDA}\nAsunto: ${asunto}\n\n${cuerpo}`);
    } catch {
      // Returning here skips the "Copiado" label and message; the address in the alert still lets
      // the person write by hand.
      return showAlert(
        'Error',
        `No se pudo copiar. Envía manualmente tu solicitud a:\n\n${CORREO_DE_HACIENDA}`,
      );
    }
    setCopiado(true);
    setTimeout(() => setCopiado(false), COPIADO_MS);
    showAlert(
      'Copiado',
      `El correo completo quedó copiado. Pegalo en tu app de correo y mandalo a:\n\n${CORREO_DE_HACIENDA}`,
      [{ text: 'Entendido' }],
    );
  }
  // Subject and body are encoded because a raw "&" or line break would break the link: "A & B"
  // travels as "A%20%26%20B". The copy is the second argument of then, so it runs only when the
  // link is rejected, and the form stays in view.
  const handleSendEmail = () =>
    abrirEnlace(
      `mailto:${CORREO_DE_HACIENDA}?subject=${encodeURIComponent(asunto)}&body=${encodeURIComponent(cuerpo)}`,
    ).then(() => setEnviada(true), handleCopyToClipboard);

  // Stays below the hooks, which must run in the same order at each render.
  if (enviada)
    return (
      <Enviada
        correo={datos.correo}
        alVolver={() => setEnviada(false)}
        alReenviar={handleSendEmail}
        // Who came from the support centre has an account already, and enters them in the settings.
        alSeguir={() =>
          empresa
            ? navigation.navigate('Ajustes')
            : navigation.navigate('CorreoInput', { modo: 'crear' })
        }
      />
    );

  // A function that returns an element, not a component: a component type created at each render
  // would remount the input and lose the focus while typing. The extra props come last and
  // override the defaults.
  const campo = (
    clave: keyof DatosDeLaCarta,
    etiqueta: string,
    mas?: ComponentProps<typeof Campo>,
  ) => (
    <Campo
      etiqueta={etiqueta}
      value={datos[clave]}
      onChangeText={(texto) => setEscritos((antes) => ({ ...antes, [clave]: texto }))}
      style={e.campo}
      {...mas}
    />
  );
  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo>
          <Cabecera seccion="Pasar a transmisión" alVolver={navigation.goBack} />
          <Ilustracion
            nombre="solicitud"
            ancho={ancho}
            descripcion="Tu solicitud a Hacienda, lista en un sobre"
            style={e.aparte}
          />
          <Titulo style={e.aparte}>Pasa tu usuario a transmisión</Titulo>
          <Bajada>
            Hoy facturas en el <Fuerte>Sistema de Facturación</Fuerte> del MH. Para usar Quintavela,
            Hacienda te pasa al <Fuerte>Sistema de Transmisión</Fuerte>. Es gratis y suele responder
            en 3 a 5 días hábiles.
          </Bajada>
          {PASOS.map((texto, i) => (
            <View key={texto} style={[e.fila, e.aparte]}>
              <Text style={[tipo.fuerte, e.numero]}>{i + 1}</Text>
              <Text style={[tipo.cuerpo, e.llena]}>{texto}</Text>
            </View>
          ))}
          {campo('nombre', 'Nombre o razón social', { autoCapitalize: 'words' })}
          <View style={e.fila}>
            <View style={e.nit}>
              {campo('nit', 'NIT', { keyboardType: 'numbers-and-punctuation' })}
            </View>
            <View style={e.llena}>
              {campo('nrc', 'NRC', { keyboardType: 'numbers-and-punctuation' })}
            </View>
          </View>
          {campo('actividad', 'Actividad económica')}
          {campo('representante', 'Representante legal', { autoCapitalize: 'words' })}
          {campo('correo', 'Correo para la respuesta', {
            keyboardType: 'email-address',
            autoCapitalize: 'none',
            autoCorrect: false,
          })}
          {campo('telefono', 'Teléfono (opcional)', { keyboardType: 'phone-pad' })}
          <VistaPrevia datos={datos} />
        </Cuerpo>
        <Pie>
          <Boton apagado={!!falta} onPress={handleSendEmail}>
            Enviar la solicitud a Hacienda
          </Boton>
          {falta ? (
            <Ayuda style={e.falta}>{falta}</Ayuda>
          ) : (
            <Boton variante="texto" onPress={handleCopyToClipboard}>
              {copiado ? 'Copiado. Pegalo en tu correo.' : 'Copiar el correo'}
            </Boton>
          )}
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

/**
 * The NIT gets 1.6 parts against 1 for the NRC: in a row 312 wide, the gap takes 12 and the rest
 * splits into about 185 and 115.
 */
const e = StyleSheet.create({
  llena: { flex: 1, minWidth: 0 },
  nit: { flex: 1.6, minWidth: 0 },
  aparte: { marginTop: 14 },
  campo: { marginTop: 20 },
  fila: { flexDirection: 'row', gap: 12 },
  numero: { width: 14, color: noche.verde },
  falta: { marginTop: 0, textAlign: 'center' },
});
