type Dato = string | number | null | undefined;

const comoTexto = (dato: Dato): string | null => String(dato ?? '') || null;

/** The gateway's references as a payment row holds them. */
export function comoSeAnotaElCobro(
  resultado: { txId?: Dato; authCode?: Dato } | null | undefined,
  referencia: Dato,
) {
  const reference = comoTexto(referencia);
  const wompi_authorization_code = comoTexto(resultado?.authCode);
  return {
    wompi_transaction_id: comoTexto(resultado?.txId) ?? reference ?? wompi_authorization_code,
    wompi_authorization_code,
    reference,
  };
}
