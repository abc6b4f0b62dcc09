import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { ChoqueDeNumero, RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';

/** What emission, resend and correction answer; none of them throws. */
export interface EmissionResult {
  success: boolean;
  /** A sentence for the user, on every failure. */
  error?: string;
  /** A failure of this try alone: an earlier one's document is out, and says something else. */
  yaSalio?: true;
  /** The row, as soon as there is one. */
  invoiceId?: string;
  controlNumber?: string;
  selloRecibido?: string;
  /** Handed over in contingency: valid, and transmitted later. */
  /** `sinFirma`: not even signed yet, so nothing to hand over. */
  estadoTransitorio?: { tipoContingencia: number; aviso: string; sinFirma: boolean };
  metadata?: { generationCode: string; submittedAt: string; respondedAt: string };
  /** The document was made for another environment than the company's present one, which this is. */
  otroAmbiente?: Ambiente;
  /** The authority answered, and refused. */
  rechazo?: {
    mhResponse: RespuestaDelMH;
    choque: ChoqueDeNumero | null;
    numeroControl: string | null;
  };
  /** Every number tried was taken: the business numbers elsewhere too. */
  numeracionAtrasada?: { ocupados: string[] };
  /** Issued, with a later number than expected. */
  numeracionAdelantada?: { ocupados: string[]; aviso: string };
}
