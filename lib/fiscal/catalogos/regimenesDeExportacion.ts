import nombres from '../data/regimenesDeExportacion.json';

export const TIPO_REGIMEN_DEFINITIVA = 'EX-1';
export const TIPO_REGIMEN_TEMPORAL = 'EX-2';
export const TIPO_REGIMEN_REEXPORTACION = 'EX-3';
export const TIPO_REGIMEN_POR_DEFECTO = TIPO_REGIMEN_DEFINITIVA;
export const REGIMEN_POR_DEFECTO = '1000.000';

export const TIPOS_REGIMEN = {
  [TIPO_REGIMEN_DEFINITIVA]: {
    value: TIPO_REGIMEN_DEFINITIVA,
    label: 'Exportación Definitiva',
    hint: 'La mercancía sale del país para quedarse. Es el caso normal.',
  },
  [TIPO_REGIMEN_TEMPORAL]: {
    value: TIPO_REGIMEN_TEMPORAL,
    label: 'Exportación Temporal',
    hint: 'La mercancía sale y va a regresar (reparación, perfeccionamiento pasivo).',
  },
  [TIPO_REGIMEN_REEXPORTACION]: {
    value: TIPO_REGIMEN_REEXPORTACION,
    label: 'Re-Exportación',
    hint: 'Sale mercancía que antes había entrado bajo un régimen temporal o de zona franca.',
  },
} as const;

export type TipoRegimen = keyof typeof TIPOS_REGIMEN;

export interface Regimen {
  /** "EX-1.1048.033": type, regime and sub-regime. */
  codigo: string;
  tipoRegimen: TipoRegimen;
  regimen: string;
  descripcion: string;
}

/** The regimes an export declares (CAT-028); their first digit is the type's. */
export const REGIMENES: readonly Regimen[] = Object.entries(nombres).map(([regimen, nombre]) => {
  const tipoRegimen = `EX-${regimen[0]}` as TipoRegimen;
  return {
    codigo: `${tipoRegimen}.${regimen}`,
    tipoRegimen,
    regimen,
    // A name of a single phrase says it all.
    descripcion: nombre.includes(',') ? `${TIPOS_REGIMEN[tipoRegimen].label}, ${nombre}` : nombre,
  };
});

export const esTipoRegimenValido = (valor: unknown): valor is TipoRegimen =>
  typeof valor === 'string' && Object.keys(TIPOS_REGIMEN).includes(valor);

/** By its whole code, or by the regime alone. */
export function buscarRegimen(texto: string, tipo?: string | null): Regimen | undefined {
  const buscado = texto.trim();
  return REGIMENES.find(
    ({ codigo, regimen, tipoRegimen }) =>
      codigo === buscado || (regimen === buscado && (!tipo || tipoRegimen === tipo)),
  );
}

/** The pair a document declares. A known regime decides its type; an unknown one passes as typed. */
export function normalizarRegimen(
  tipoRegimen: unknown,
  regimen: unknown,
): { tipoRegimen: string; regimen: string } {
  const texto = (valor: unknown) => (typeof valor === 'string' ? valor.trim() : '');
  const tipo = texto(tipoRegimen);
  const conocido = buscarRegimen(texto(regimen));
  if (conocido) return { tipoRegimen: conocido.tipoRegimen, regimen: conocido.regimen };
  return {
    tipoRegimen: esTipoRegimenValido(tipo) ? tipo : TIPO_REGIMEN_POR_DEFECTO,
    regimen: texto(regimen) || REGIMEN_POR_DEFECTO,
  };
}
