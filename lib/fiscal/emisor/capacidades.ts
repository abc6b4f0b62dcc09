/*
 * Works out which document types a company may issue. A company row becomes a full set of
 * yes-or-no capabilities, and a document type is then looked up in a table of designations and
 * checked against that set. The answer is either open, or closed with a reason and a hint that can
 * be shown as they are. The company's own switches share one stored object with the text of its
 * donation resolution, which is read separately and plays no part in opening a type.
 */
import { esTipoDte, type TipoDte } from '../tiposDte';

/** What the authority lets a company do. */
export interface Capacidades {
  agenteRetencion: boolean;
  agentePercepcion: boolean;
  comisionista: boolean;
  donatario: boolean;
  exportador: boolean;
  trasladaBienes: boolean;
  facturaSimplificada: boolean;
  controlInterno: boolean;
}

export interface EmpresaConCapacidades {
  fiscal_classification?: string | null;
  fiscal_profile?: string | null;
  /** The owner's own switches; they win over what classification and profile say. */
  fiscal_capabilities?: Partial<
    Record<keyof Capacidades | typeof RESOLUCION_DE_DONATARIO, unknown>
  > | null;
}

/** Where the company keeps the resolution that makes its donations deductible. */
export const RESOLUCION_DE_DONATARIO = 'resolucionDonatario';

/** A donation's receipt has to name it; null when the business has not written it, or only begun. */
export function resolucionDeDonatario(
  empresa: Pick<EmpresaConCapacidades, 'fiscal_capabilities'> | null | undefined,
): string | null {
  // A missing company, object or key ends as blank text, and a value stored as a number is turned
  // into text before it is measured.
  const escrita = String(empresa?.fiscal_capabilities?.[RESOLUCION_DE_DONATARIO] ?? '').trim();
  // The length counts after trimming: "  12 " leaves two characters and gives null, while "123" is
  // returned.
  return escrita.length >= 3 ? escrita : null;
}

/**
 * Checking `habilitado` narrows the type, so the reason and the hint can be read only on the
 * closed branch.
 */
export type EstadoDeTipo =
  { habilitado: true } | { habilitado: false; motivo: string; comoHabilitar: string };

const CAPACIDADES_POR_DEFECTO: Readonly<Capacidades> = {
  agenteRetencion: false,
  agentePercepcion: false,
  comisionista: false,
  donatario: false,
  exportador: false,
  trasladaBienes: false,
  facturaSimplificada: false,
  controlInterno: false,
};

/**
 * Defaults come first, then classification and profile, then the owner's switches, so the order
 * decides who wins. A null company still gets a full result: everything false except
 * `trasladaBienes`.
 */
export function capacidadesDesdeEmpresa(
  empresa: EmpresaConCapacidades | null | undefined,
): Capacidades {
  const clasificacion = empresa?.fiscal_classification;
  const capacidades: Capacidades = {
    ...CAPACIDADES_POR_DEFECTO,
    agenteRetencion: clasificacion === 'gran_contribuyente' || clasificacion === 'agente_retencion',
    trasladaBienes: true,
    facturaSimplificada: empresa?.fiscal_profile === 'simplificada',
    controlInterno: empresa?.fiscal_profile === 'control_interno',
  };
  // Walks the known capabilities and not the stored keys, so `resolucionDonatario` or a stray key
  // never ends up in the result.
  for (const nombre of Object.keys(capacidades) as (keyof Capacidades)[]) {
    const propia = empresa?.fiscal_capabilities?.[nombre];
    // Only a real boolean counts. A stored false takes away what the classification gave, while
    // null or the text 'true' leaves the derived value alone.
    if (typeof propia === 'boolean') capacidades[nombre] = propia;
  }
  return capacidades;
}

/** The types that need a designation; every other one is open to all. */
const DESIGNACIONES: Partial<
  Record<TipoDte, { capacidad: keyof Capacidades; motivo: string; comoHabilitar: string }>
> = {
  '07': {
    capacidad: 'agenteRetencion',
    motivo:
      'El Comprobante de Retención sólo lo emite un Agente de Retención designado por Hacienda.',
    comoHabilitar:
      'Si Hacienda te designó Agente de Retención, activalo en Ajustes → Mi negocio → Clasificación fiscal.',
  },
  '08': {
    capacidad: 'comisionista',
    motivo:
      'El Comprobante de Liquidación lo emite un Comisionista (quien vende por cuenta de terceros).',
    comoHabilitar: 'Activa “Vendo por cuenta de terceros” en Ajustes → Mi negocio.',
  },
  '09': {
    capacidad: 'agentePercepcion',
    motivo: 'El Documento Contable de Liquidación lo emite un Agente de Percepción.',
    comoHabilitar: 'Si Hacienda te designó Agente de Percepción, activalo en Ajustes → Mi negocio.',
  },
  '15': {
    capacidad: 'donatario',
    motivo: 'El Comprobante de Donación lo emite un Donatario autorizado (resolución art. 6 LISR).',
    comoHabilitar:
      'Si tienes tu resolución de donataria, activa “Recibo donaciones deducibles” en Ajustes → Mi negocio.',
  },
};

export function estadoDeTipo(tipo: string, capacidades: Capacidades): EstadoDeTipo {
  // A code that `esTipoDte` rejects has no designation and comes out enabled: this function judges
  // permission, not whether the type exists.
  const designacion = esTipoDte(tipo) ? DESIGNACIONES[tipo] : undefined;
  if (!designacion || capacidades[designacion.capacidad]) return { habilitado: true };
  const { motivo, comoHabilitar } = designacion;
  return { habilitado: false, motivo, comoHabilitar };
}
