/** Which act fixes a figure and when to verify it again: for whoever maintains them, read by no rule. */
export interface Procedencia {
  tipoDeActo: 'ley' | 'acto_administrativo' | 'disposicion_transitoria';
  cita: string;
  /** A document of the legal sources, or the page of the authority that publishes it. */
  fuente: string;
  vigenteDesde: string;
  reVerificarEn: string;
  /** The legal basis is incomplete; `notaPendiente` says what is missing. */
  pendienteDeFuente?: true;
  notaPendiente?: string;
}

export interface CifraLegal {
  readonly valor: number;
  readonly procedencia: Procedencia;
}

export const cifra = (valor: number, procedencia: Procedencia): CifraLegal => ({
  valor,
  procedencia,
});

export const documento = (nombre: string): string => `fuentes-legales/${nombre}`;

export const PORTAL_DE_LA_ASAMBLEA = 'https://www.asamblea.gob.sv';
export const PORTAL_DE_LA_CORTE = 'https://www.jurisprudencia.gob.sv';

export const delCodigoDeTrabajo = (articulos: string, cita: string): Procedencia => ({
  tipoDeActo: 'ley',
  cita,
  fuente: documento('_reparado_AD778A29.pdf'),
  vigenteDesde: 'Decreto N° 15 (Código de Trabajo)',
  reVerificarEn: `Arts. ${articulos} CT, en el texto que publica la Corte Suprema de Justicia`,
});

/** Figures that still lack a source. */
export const FUENTES_FALTANTES: readonly string[] = [];
