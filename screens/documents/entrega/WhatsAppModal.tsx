/*
 * Asks for a Salvadoran number in a sheet and passes it to `onSend` with 503 in front. The outer
 * component owns the sheet and its closing, while the inner one holds the text and the error and
 * exists only while the sheet is visible. Formatting and checking come from `numeroEscrito`, so
 * the state holds the text as shown, dash included, and it is reduced to digits on sending.
 */
import { useState } from 'react';
import { pulsoDe } from '@/lib/device/haptica';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Ayuda, Boton, Campo, Hoja, MarcaWhatsApp, toque } from '@/ui';
import { BotonesDeHoja } from './BotonesDeHoja';
import { errorDelNumero, numeroEscrito, numeroGuardado } from './numeroEscrito';

interface Props {
  visible: boolean;
  onClose: () => void;
  /** Gets "503" and the number's 8 digits. */
  onSend: (numero: string) => void;
  initialPhoneNumber?: string;
  loading?: boolean;
}

/** Asks where a document goes by WhatsApp. */
export function WhatsAppModal({ visible, onClose, ...resto }: Props) {
  // Handles the sheet's own way of closing and ignores it while a send is running. The cancel
  // button calls `onClose` directly and is switched off during that time instead.
  const cerrar = () => {
    if (resto.loading) return;
    toque();
    onClose();
  };
  return (
    <Hoja
      visible={visible}
      alCerrar={cerrar}
      conCampos
      marca={<MarcaWhatsApp tamano={52} />}
      titulo="Enviar por WhatsApp"
      detalle="Se abre WhatsApp con el mensaje y el enlace de la factura listos."
    >
      {/* Lives as long as the sheet is open: every opening starts from the client's number. */}
      {visible && <Numero onClose={onClose} {...resto} />}
    </Hoja>
  );
}

function Numero({
  onClose,
  onSend,
  initialPhoneNumber = '',
  loading = false,
}: Omit<Props, 'visible'>) {
  // The initializer runs once per mount, so a changed `initialPhoneNumber` shows at the next
  // opening. "+503 7123-4567" starts as "7123-4567", and a foreign number starts as an empty
  // field.
  const [numero, setNumero] = useState(() => numeroGuardado(initialPhoneNumber));
  const [error, setError] = useState<string | null>(null);

  // "7123-4567" passes the check and leaves as "50371234567". With any error `onSend` is not
  // called, and the message takes the place of the help text.
  const enviar = () => {
    const falta = errorDelNumero(numero);
    setError(falta);
    if (falta) void pulsoDe('error');
    else onSend(`503${soloDigitos(numero)}`);
  };
  return (
    <>
      <Campo
        etiqueta="Número de WhatsApp de tu cliente"
        prefijo="+503"
        placeholder="0000-0000"
        value={numero}
        onChangeText={(texto) => {
          // Needs the previous text as well as the new one to notice a deleted dash: from "7123-"
          // to "7123" no digit changed, so the 3 goes too and the field shows "712".
          setNumero(numeroEscrito(numero, texto));
          setError(null);
        }}
        error={error}
        keyboardType="phone-pad"
        maxLength={9}
        autoFocus
        editable={!loading}
        onSubmitEditing={enviar}
        style={{ marginTop: 14 }}
      />
      {!error && <Ayuda>Los números de El Salvador empiezan con 2, 6 o 7.</Ayuda>}
      <BotonesDeHoja>
        <Boton
          variante="verde"
          marca={<MarcaWhatsApp tamano={20} clara />}
          apagado={!numero}
          cargando={loading}
          onPress={enviar}
        >
          Enviar
        </Boton>
        <Boton variante="texto" apagado={loading} onPress={onClose}>
          Cancelar
        </Boton>
      </BotonesDeHoja>
    </>
  );
}
