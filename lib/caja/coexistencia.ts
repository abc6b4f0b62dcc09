import { TIPO_OE_FSV } from '../fiscal/catalogos/operacionesEspeciales';
import { esTextoDeDia } from '../utils/fechas/diaSV';

/** A register that was authorised before this day may not be used beside electronic documents. */
export const VIGENCIA_NORMATIVA_2 = '2026-05-25';

export interface SistemaDeRegistro {
  /** Anything but simplified invoices is a system of internal control. */
  tipo: string;
  emiteDte: boolean;
  /** The day of its resolution, "YYYY-MM-DD". */
  vigenciaDesde?: string | null;
}

interface Coexistencia {
  veredicto: 'no_aplica' | 'convive' | 'sin_fecha' | 'no_convive';
  dice: string;
}

export function coexistenciaDelSistema({
  tipo,
  emiteDte,
  vigenciaDesde,
}: SistemaDeRegistro): Coexistencia {
  if (!emiteDte) return { veredicto: 'no_aplica', dice: '' };
  if (tipo === TIPO_OE_FSV) return { veredicto: 'convive', dice: '' };
  const fecha = vigenciaDesde?.trim();
  if (!esTextoDeDia(fecha))
    return {
      veredicto: 'sin_fecha',
      dice: 'Falta la fecha de tu resolución de Control Interno. Si es anterior al 25 de mayo de 2026, la Normativa 2.0 no permite usarla junto con la emisión de DTE. Cargala para saber en cuál de los dos casos estás.',
    };
  if (fecha >= VIGENCIA_NORMATIVA_2) return { veredicto: 'convive', dice: '' };
  return {
    veredicto: 'no_convive',
    dice: `Tu resolución de Control Interno es del ${fecha}, anterior a la Normativa 2.0 (25 de mayo de 2026). El texto es tajante: «en ningún caso podrán coexistir con la emisión de DTE los sistemas autorizados previamente a la vigencia de esta Normativa». Necesitas una resolución nueva, o esas operaciones van con DTE.`,
  };
}

export const avisosDeCoexistencia = (sistemas: readonly SistemaDeRegistro[] = []): string[] => [
  ...new Set(sistemas.map((sistema) => coexistenciaDelSistema(sistema).dice).filter(Boolean)),
];
