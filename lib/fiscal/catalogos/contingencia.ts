/** The authority's catalogue CAT-005: one numbering for events, rows and documents. */
export const CONTINGENCIA = { hacienda: 1, emisor: 2, internet: 3, energia: 4, otra: 5 } as const;

export type CodigoDeContingencia = (typeof CONTINGENCIA)[keyof typeof CONTINGENCIA];

export interface CausaDeContingencia {
  codigo: CodigoDeContingencia;
  /** What is declared when the person writes nothing of their own. */
  motivo: string;
  titulo: string;
  /** Why a document stays without its seal, inside a sentence. */
  porque: string;
  /** The authority wants it explained in words. */
  exigeDetalle: boolean;
}

/** In the order in which a person chooses among them. */
export const CAUSAS_DE_CONTINGENCIA: readonly CausaDeContingencia[] = [
  {
    codigo: CONTINGENCIA.emisor,
    motivo: 'No disponibilidad de sistema del emisor',
    titulo: 'Sistema del emisor',
    porque: 'nuestro servidor no está respondiendo',
    exigeDetalle: false,
  },
  {
    codigo: CONTINGENCIA.hacienda,
    motivo: 'No disponibilidad de sistema de MH',
    titulo: 'Sistema de Hacienda',
    porque: 'el sistema de Hacienda no está respondiendo',
    exigeDetalle: false,
  },
  {
    codigo: CONTINGENCIA.energia,
    motivo: 'Falla en suministro de energía eléctrica',
    titulo: 'Corte de energía',
    porque: 'no hay energía eléctrica',
    exigeDetalle: false,
  },
  {
    codigo: CONTINGENCIA.internet,
    motivo: 'Fallas en servicio de internet',
    titulo: 'Falla de internet',
    porque: 'no hay internet',
    exigeDetalle: false,
  },
  {
    codigo: CONTINGENCIA.otra,
    motivo: 'Otras',
    titulo: 'Otra causa',
    porque: 'hay una contingencia abierta',
    exigeDetalle: true,
  },
];

export const causaDeContingencia = (codigo: unknown): CausaDeContingencia | undefined =>
  CAUSAS_DE_CONTINGENCIA.find((causa) => causa.codigo === codigo);
