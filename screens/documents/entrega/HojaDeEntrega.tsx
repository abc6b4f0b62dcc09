/*
 * Lets the person choose between WhatsApp and mail, type or tap a destination, and send an issued
 * document there; a separate row shares it as a file. The outer component mounts the inner one
 * only while the sheet is visible and has a document, so the channel and the typed texts are
 * dropped on closing. The inner one derives from the document which channels and buttons are
 * usable, and leaves the sending to `useEnvios`. The sheet refuses to close while a mail is being
 * sent.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  correoValido,
  type DocumentoDeEntrega,
  encabezadoDeEntrega,
  hayEnlace,
  numeroDeWhatsApp,
  sePuedeMandarPorCorreo,
} from '@/lib/entrega/documentoDeEntrega';
import {
  Ayuda,
  Boton,
  Campo,
  Chico,
  Chip,
  Chips,
  Em,
  Fila,
  Giro,
  HojaEnPantalla,
  Lista,
  MarcaWhatsApp,
  Segmento,
  Titular,
  useAltoDelTeclado,
  useAltoLibre,
} from '@/ui';
import { type PorEntregar, useEnvios } from './useEnvios';

/**
 * Both contact fields may be missing. A client without a usable one for the chosen channel is left
 * out of the suggestions for that channel.
 */
interface ClienteReciente {
  id: string;
  name?: string | null;
  phone?: string | null;
  email?: string | null;
}

/**
 * Replaces the hook's required `documento` with one that may be null, so a screen can render the
 * sheet before it has a document to deliver.
 */
interface Props extends Omit<PorEntregar, 'documento'> {
  visible: boolean;
  documento: DocumentoDeEntrega | null;
  clientes?: readonly ClienteReciente[];
}

type Canal = 'whatsapp' | 'correo';

/**
 * WhatsApp has to stay first: when the document can't go by mail, `slice(0, 1)` keeps just this
 * first entry.
 */
const CANALES = [
  { valor: 'whatsapp', etiqueta: 'WhatsApp' },
  { valor: 'correo', etiqueta: 'Correo' },
] as const;

/**
 * Keyed by the document's `tipo`, so a new kind of document needs its entry here for the file row
 * to have a title.
 */
const ARCHIVO = {
  dte: { titulo: 'Compartir el PDF', detalle: 'Para adjuntarlo en cualquier app' },
  fsv: { titulo: 'Compartir el comprobante', detalle: 'El PDF, o la imagen del tiquete sin señal' },
};

/**
 * Applied after the clients that can't be reached by the channel are dropped, so those never take
 * up one of the six places.
 */
const CLIENTES_A_LA_VISTA = 6;
/**
 * With less free height than this, the help text and the file row are left out so that the field
 * and the suggestions fit.
 */
const ALTO_PARA_TODO = 560;

/** What a tap on a client puts into the channel's field; empty when they can't be reached that way. */
const destinoDe = (canal: Canal, { phone, email }: ClienteReciente): string =>
  canal === 'whatsapp'
    ? numeroDeWhatsApp(phone).slice(3)
    : correoValido(email)
      ? (email ?? '').trim().toLowerCase()
      : '';

/** Hands an issued document to the buyer. Drawn last in its `Pantalla`; every opening starts empty. */
export function HojaDeEntrega({ visible, documento, ...resto }: Props) {
  // Returning null unmounts `Abierta` and its state with it. Keeping it mounted and merely hidden
  // would bring back the previous buyer's number at the next opening.
  return visible && documento ? <Abierta documento={documento} {...resto} /> : null;
}

function Abierta({ clientes = [], ...porEntregar }: PorEntregar & Pick<Props, 'clientes'>) {
  const { documento, alCerrar } = porEntregar;
  const { whatsapp, correo, archivo } = useEnvios(porEntregar);
  const [canal, setCanal] = useState<Canal>('whatsapp');
  // One text per channel, so switching from WhatsApp to mail and back keeps what was typed in
  // each.
  const [escrito, setEscrito] = useState({ whatsapp: '', correo: '' });
  const teclado = useAltoDelTeclado();
  // An open keyboard makes the sheet compact whatever the free height is.
  const compacta = useAltoLibre() < ALTO_PARA_TODO || teclado > 0;

  const { titulo, enfasis, detalle } = encabezadoDeEntrega(documento);
  const conEnlace = hayEnlace(documento);
  const conCorreo = sePuedeMandarPorCorreo(documento);
  // Carries the 503 prefix when the text is a usable number and is empty otherwise: "7123-4567"
  // gives "50371234567". The suggestions cut those first three characters off because the field
  // already shows +503.
  const numero = numeroDeWhatsApp(escrito.whatsapp);
  const porWhatsApp = canal === 'whatsapp';
  // WhatsApp needs a valid number and also the document's link, since the message carries it. Mail
  // needs a document that can be mailed and a valid address, but not the link.
  const listo = porWhatsApp ? !!numero && conEnlace : conCorreo && correoValido(escrito.correo);
  // An empty destination is falsy, so the filter drops clients without one. It depends on `canal`,
  // so the list changes with the channel: a client with only a phone disappears under mail.
  const recientes = clientes.filter((c) => destinoDe(canal, c)).slice(0, CLIENTES_A_LA_VISTA);

  // Writes only the current channel's text. The chips use it too, so tapping a client replaces
  // what was typed but sends nothing.
  const escribir = (texto: string) => setEscrito((antes) => ({ ...antes, [canal]: texto }));
  const enviar = () => {
    // The button is off while not ready, but the keyboard's submit key calls this as well and
    // would otherwise send an incomplete destination.
    if (!listo) return;
    if (porWhatsApp) whatsapp.hacer(numero);
    else if (documento.id) correo.hacer(documento.id, escrito.correo);
  };
  // What both fields share. `as const` keeps values such as 'send' as literal types, which the
  // field's props need; a plain object would widen them to string.
  const campo = {
    grande: true,
    value: escrito[canal],
    onChangeText: escribir,
    onSubmitEditing: enviar,
    returnKeyType: 'send',
    autoComplete: 'off',
    style: e.bloque,
  } as const;

  return (
    <HojaEnPantalla
      visible
      alta
      alCerrar={() => correo.ocupado || alCerrar()}
      pie={
        porWhatsApp ? (
          <Boton
            variante="verde"
            marca={<MarcaWhatsApp tamano={20} clara />}
            apagado={!listo}
            accessibilityHint={
              conEnlace ? undefined : 'El enlace de su comprobante se está preparando'
            }
            onPress={enviar}
          >
            {conEnlace ? 'Enviar por WhatsApp' : 'Preparando el enlace…'}
          </Boton>
        ) : (
          <Boton icono="enviar" apagado={!listo} cargando={correo.ocupado} onPress={enviar}>
            Enviar al correo
          </Boton>
        )
      }
    >
      <Titular style={e.titular}>
        {titulo} <Em>{enfasis}</Em>
      </Titular>
      <Chico>{detalle}</Chico>
      <Segmento
        etiqueta="Por dónde se lo mandas"
        opciones={conCorreo ? CANALES : CANALES.slice(0, 1)}
        valor={canal}
        alCambiar={setCanal}
        style={e.bloque}
      />
      {porWhatsApp ? (
        <Campo
          key="whatsapp"
          {...campo}
          etiqueta="Su WhatsApp"
          prefijo="+503"
          placeholder="0000 0000"
          keyboardType="phone-pad"
          maxLength={14}
          fin={!conEnlace && <Giro tamano={18} />}
        />
      ) : (
        <Campo
          key="correo"
          {...campo}
          etiqueta="Su correo"
          placeholder="cliente@ejemplo.com"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
        />
      )}
      {recientes.length > 0 && (
        <Chips libre etiqueta="Clientes recientes" style={e.bloque}>
          {recientes.map((cliente) => (
            <Chip
              key={cliente.id}
              icono={canal}
              style={e.chip}
              onPress={() => escribir(destinoDe(canal, cliente))}
            >
              {cliente.name || (porWhatsApp ? cliente.phone : cliente.email)}
            </Chip>
          ))}
        </Chips>
      )}
      {porWhatsApp && !compacta && (
        <Ayuda>Le llega un mensaje con el enlace a su comprobante, para verlo y descargarlo.</Ayuda>
      )}
      {!compacta && (
        <Lista style={e.bloque}>
          <Fila
            icono="pdf"
            color="rojo"
            {...ARCHIVO[documento.tipo]}
            detalleLibre
            derecha={archivo.ocupado && <Giro tamano={18} />}
            onPress={archivo.hacer}
          />
        </Lista>
      )}
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  titular: { fontSize: 32, lineHeight: 38 },
  bloque: { marginTop: 14 },
  chip: { maxWidth: '100%' },
});
