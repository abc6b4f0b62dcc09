/*
 * Collects an address and an optional name in a sheet and hands them to the parent through
 * `onSend`. The text lives in local state seeded from the initial props, and it goes back to those
 * values when they change or when the person cancels. Sending checks the address first and stops
 * with a message under the field if it fails. Nothing here closes the sheet after a send: the
 * parent does that through `visible`, and `loading` locks the fields and the closing meanwhile.
 */
import { useEffect, useState } from 'react';
import { pulsoDe } from '@/lib/device/haptica';
import { getEmailProvider } from '@/lib/entrega/getEmailProvider';
import { validateEmail } from '@/lib/entrega/sendInvoiceEmail';
import { Boton, Campo, Campos, Estado, Hoja, toque } from '@/ui';
import { BotonesDeHoja } from './BotonesDeHoja';

interface Props {
  visible: boolean;
  onClose: () => void;
  /** Gets the address, and the name when there is one. */
  onSend: (correo: string, nombre?: string) => void;
  initialEmail?: string;
  initialName?: string;
  loading?: boolean;
}

/** Asks where a document goes by mail. What was typed is still there after a send. */
export function EmailModal({
  visible,
  onClose,
  onSend,
  initialEmail = '',
  initialName = '',
  loading = false,
}: Props) {
  const [correo, setCorreo] = useState(initialEmail);
  const [nombre, setNombre] = useState(initialName);
  const [error, setError] = useState<string | null>(null);

  const reponer = () => {
    setCorreo(initialEmail);
    setNombre(initialName);
    setError(null);
  };
  // Runs after mount and again whenever either initial value changes, so another client's data
  // replaces whatever was typed. Opening or closing the sheet does not trigger it, because this
  // component stays mounted while `visible` changes.
  useEffect(reponer, [initialEmail, initialName]);

  const cancelar = () => {
    reponer();
    onClose();
  };
  const enviar = () => {
    // The field trims as the person types, but `initialEmail` enters the state untouched, so the
    // address is trimmed again here.
    const limpio = correo.trim();
    const falta = !limpio
      ? 'Escribe el correo de tu cliente'
      : validateEmail(limpio)
        ? null
        : 'Ese correo no parece válido';
    // Set on every attempt: a null `falta` also wipes the message of an earlier failed one.
    setError(falta);
    if (falta) void pulsoDe('error');
    else onSend(limpio, nombre.trim() || undefined);
  };
  // The badge waits until the address validates and hides while an error is showing. A provider of
  // 'Email' names no particular service, so it is shown as 'Válido'.
  const proveedor = !error && validateEmail(correo) && getEmailProvider(correo);
  return (
    <Hoja
      visible={visible}
      alCerrar={() => {
        // A mail on its way is not called back by closing the sheet.
        if (loading) return;
        toque();
        cancelar();
      }}
      conCampos
      icono="correo"
      color="azul"
      titulo="Enviar por correo"
      detalle="Le llega con el PDF de la factura adjunto."
    >
      <Campos style={{ marginTop: 14 }}>
        <Campo
          etiqueta="Correo de tu cliente"
          placeholder="cliente@ejemplo.com"
          value={correo}
          onChangeText={(texto) => {
            setCorreo(texto.trim().toLowerCase());
            setError(null);
          }}
          error={error}
          fin={
            proveedor && <Estado tono="ok">{proveedor === 'Email' ? 'Válido' : proveedor}</Estado>
          }
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="email"
          autoFocus
          editable={!loading}
        />
        <Campo
          etiqueta="Nombre (opcional)"
          placeholder="Nombre completo"
          value={nombre}
          onChangeText={setNombre}
          autoCapitalize="words"
          autoCorrect={false}
          autoComplete="name"
          editable={!loading}
          onSubmitEditing={enviar}
        />
      </Campos>
      <BotonesDeHoja>
        <Boton
          variante="verde"
          icono="enviar"
          apagado={!correo}
          cargando={loading}
          onPress={enviar}
        >
          Enviar
        </Boton>
        <Boton variante="texto" apagado={loading} onPress={cancelar}>
          Cancelar
        </Boton>
      </BotonesDeHoja>
    </Hoja>
  );
}
