/**
 * Stands in a document where the schema demands an e-mail address and the receptor has none.
 * Nothing is ever mailed to it.
 */
export const CORREO_SIN_DESTINATARIO =
  process.env.EXPO_PUBLIC_CORREO_SIN_DESTINATARIO || 'sin-correo@ejemplo.test';
