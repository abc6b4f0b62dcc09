/*
 * Two controlled form fields, one for a document's generation code and one for a date. The caller
 * owns the text; each keystroke goes through a formatter before it reaches onChangeText. Each
 * field withholds its own error until the text is worth judging: the code waits for blur, the date
 * for its full length.
 */
import { useState } from 'react';
import { FORMA_CODIGO } from '@/lib/fiscal/documentos/codigosDelDte';
import { formatoDeFecha, leerFecha, leerFechaPasada } from '@/lib/utils/fechas/fechaEscrita';
import { formatoDeCodigoDeGeneracion } from '@/lib/utils/texto/mascaras';
import { Campo } from '@/ui';

interface Props {
  value: string;
  onChangeText: (texto: string) => void;
}

const LARGO_DEL_CODIGO = 36;

/** An unfinished code is told once the field is left. */
export function CampoCodigo({ value, onChangeText }: Props) {
  const [escribiendo, setEscribiendo] = useState(false);
  // Empty is not an error here, and a broken code that was there from the start is told at once,
  // since no focus has happened yet.
  const incompleto = !escribiendo && value !== '' && !FORMA_CODIGO.test(value);
  return (
    <Campo
      etiqueta="Código de Generación (UUID)"
      placeholder="A1B2C3D4-E5F6-..."
      // Whoever copies it from paper compares it to its last digit.
      multiline
      value={value}
      error={
        incompleto
          ? `Está incompleto: lleva ${LARGO_DEL_CODIGO} caracteres con sus guiones, y van ${value.length}.`
          : null
      }
      onFocus={() => setEscribiendo(true)}
      onBlur={() => setEscribiendo(false)}
      onChangeText={(texto) => onChangeText(formatoDeCodigoDeGeneracion(texto))}
      autoCapitalize="characters"
      autoCorrect={false}
      autoComplete="off"
    />
  );
}

const LARGO = 'DD/MM/AAAA'.length;

interface PropsDeFecha extends Props {
  etiqueta: string;
  /** Of a document, which exists already. */
  pasada?: boolean;
  error?: string | false;
}

export function CampoFecha({ etiqueta, value, pasada, error = false, onChangeText }: PropsDeFecha) {
  // Shorter text gets no complaint about the day: "05/03/26" has 8 characters, not 10.
  const escrita = value.length === LARGO;
  // The order matters: "31/02/2026" fails both readers, and should be told as a day that doesn't
  // exist.
  return (
    <Campo
      etiqueta={etiqueta}
      placeholder="DD/MM/AAAA"
      value={value}
      error={
        (escrita && !leerFecha(value) && 'Ese día no existe') ||
        (escrita && pasada && !leerFechaPasada(value) && 'Ese día todavía no llega') ||
        error
      }
      onChangeText={(texto) => onChangeText(formatoDeFecha(texto))}
      keyboardType="number-pad"
      autoComplete="off"
    />
  );
}
