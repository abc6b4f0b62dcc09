import type { DTERequest } from '../fiscal/documentos/solicitud';

/** What the app and `wompi-merchant-charge` say to each other. */

/** A card link with its QR, or the bank's QR. */
export type Rail = 'enlace' | 'quickpay';

export interface PedidoDeCobro {
  company_id: string;
  /** Dollars in whole cents: the total of `solicitud`, or a part of a split. */
  amount: number;
  /** Absent: a simplified invoice. */
  mode?: 'cobro_only' | 'porcion_dividida';
  descripcion: string;
  rail: Rail;
  receptor?: {
    tipoDocumento: string;
    numDocumento: string;
    nombre: string;
    correo?: string | null;
  } | null;
  canal?: string | null;
  location_id?: string | null;
  /**
   * The whole sale with its `dteId`; only a part of a split has none. The backend sets its company,
   * its payment form and what `cierre` says of the money.
   */
  solicitud?: DTERequest;
  /** Of a part: the `dteId` of its sale. */
  venta_id?: string;
}

export interface CobroCreado {
  intentId: string;
  urlQr: string;
  /** Null on the bank's rail. */
  urlEnlace: string | null;
  rail: Rail;
  /** Only on the bank's rail. */
  venceEn?: string;
  receptorGuardado: boolean;
}
