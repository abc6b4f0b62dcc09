export { correctRejectedInvoice } from './correctRejectedInvoice';
export { createAndSubmitInvoice } from './createAndSubmitInvoice';
export type { EmissionResult } from './EmissionResult';
export { submitDraftInvoiceToMH } from './submitDraftInvoiceToMH';
