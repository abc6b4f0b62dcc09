import { CODIGOS_DTE, tiposDte } from '../tiposDte';

/** The authority's name of each document type and event, by its code. */
export const TIPO_DTE_LABELS: Readonly<Partial<Record<string, string>>> = {
  ...Object.fromEntries(CODIGOS_DTE.map((codigo) => [codigo, tiposDte[codigo].nombres.oficial])),
  '16': 'Evento de Gestión',
  '17': 'Evento de Operaciones Especiales',
  '18': 'Evento de Retorno',
};
