/** The authority's answer to a document, as it is relayed and stored in `dtes.mh_response`. */
export interface RespuestaDelMH {
  estado?: string | null;
  codigoMsg?: string | null;
  descripcionMsg?: string | null;
  observaciones?: string[] | null;
  selloRecibido?: string | null;
  [otro: string]: unknown;
}

/** The authority already holds a document with that control number or generation code. */
export const YA_REGISTRADO = '004';

/** Which document the authority holds under a control number that it reported as taken. */
export interface ChoqueDeNumero {
  campo?: string | null;
  consulta?: string | null;
  [otro: string]: unknown;
}
