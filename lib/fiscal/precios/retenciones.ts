export interface CodigoDeRetencion {
  code: string;
  description: string;
  /** Fraction of the amount; 0 where each case has its own. */
  rate: number;
}

export const RETENTION_CODES: readonly CodigoDeRetencion[] = [
  { code: '22', description: 'IVA Retenido 1%', rate: 0.01 },
  { code: 'C4', description: 'Retención Renta 10%', rate: 0.1 },
  { code: 'C9', description: 'Retención Renta Específica', rate: 0 },
];
