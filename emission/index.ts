/*
 * Issuing a document from a phone, one file a step:
 *
 *   1. asentada (transmitir.ts)   what its row says once nobody else is sending it
 *   2. prepararDocumento          the request as a document, through every check, without a number
 *   3. numerar                    the next number of its series, only now
 *   4. guardarNuevo | corregir    the row, written before anything leaves the phone
 *   5. firmar, 6. transmitir      the backend signs, then sends; `entregar` falls back on a contingency
 *   7. entregarConNumeroLibre     round 3 to 6 again while the number belongs to another document
 *   8. concluir                   is what went out what was asked for?
 *
 * Its sale is settled by the database, in the step that says that the document is out.
 */
export { correctRejectedInvoice } from './correctRejectedInvoice';
export { createAndSubmitInvoice } from './createAndSubmitInvoice';
export type { EmissionResult } from './EmissionResult';
export { submitDraftInvoiceToMH } from './submitDraftInvoiceToMH';
