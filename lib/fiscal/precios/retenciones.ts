export interface CodigoDeRetencion {
  code: string;
  description: string;
  /** Fraction of the amount; 0 where each case has its own. */
  rate: number;
}

/** CAT-006. All three withhold VAT: the document has no place for income tax. */
export const RETENTION_CODES: readonly CodigoDeRetencion[] = [
  { code: '22', description: 'IVA Retenido 1%', rate: 0.01 },
  { code: 'C4', description: 'Retención IVA 13%', rate: 0.13 },
  { code: 'C9', description: 'Otras retenciones IVA casos especiales', rate: 0 },
];
