import { comoNumero } from '../utils/comoNumero';
import { diaSV } from '../utils/fechas/diaSV';
import { contar } from '../utils/texto/contar';
import { comprimirRangos, faltantes } from './correlativos';
import type { Senal } from './senal';

export const UMBRAL_POR_ACABARSE = 50;
export const UMBRAL_CRITICO = 10;
export const DIAS_PARA_AVISAR_VENCIMIENTO = 30;

const UN_DIA_MS = 86_400_000;

interface Autorizacion {
  rangoDesde: number;
  rangoHasta: number;
  /** The number that the backend gives next. */
  siguiente: number;
  /** Its last valid day, "YYYY-MM-DD". */
  vigenciaHasta?: string | null;
  resolucion?: string | null;
}

interface Entrada {
  autorizacion: Autorizacion | null;
  emitidosCorrelativos: readonly (number | string)[];
  hoy?: Date;
}

export interface PosicionFiscal {
  autorizada: boolean;
  resolucion: string | null;
  rangoDesde: number;
  rangoHasta: number;
  restantes: number;
  /** Numbers that were consumed and have no receipt. */
  huecos: number[];
  huecosDice: string | null;
  vigenciaHasta: string | null;
  diasParaVencer: number | null;
  salud:
    | 'sin_autorizacion'
    | 'vencido'
    | 'agotado'
    | 'critico'
    | 'por_acabarse'
    | 'por_vencer'
    | 'sana';
  senal: Senal;
  dice: string;
  avisos: string[];
}

const SIN_AUTORIZACION: PosicionFiscal = {
  autorizada: false,
  resolucion: null,
  rangoDesde: 0,
  rangoHasta: 0,
  restantes: 0,
  huecos: [],
  huecosDice: null,
  vigenciaHasta: null,
  diasParaVencer: null,
  salud: 'sin_autorizacion',
  senal: 'gris',
  dice: 'No tienes un rango de correlativos autorizado',
  avisos: [
    'Sin autorización del MH no se puede emitir una Factura Simplificada. Carga la resolución con su rango en «Modo de negocio».',
  ],
};

const PIDE_OTRO =
  'Pide el rango nuevo ahora: la autorización del MH tarda, y quedarte sin números deja al cliente sin comprobante.';

const AVISOS: Partial<Record<PosicionFiscal['salud'], string>> = {
  vencido: 'Un rango vencido no se puede usar. Pide la renovación al MH antes de seguir emitiendo.',
  agotado: 'Pide un rango nuevo al MH: sin correlativos no se puede emitir una Simplificada.',
  critico: PIDE_OTRO,
  por_acabarse: PIDE_OTRO,
  por_vencer:
    'El rango está por vencer. Tramitá la renovación aunque te sobren números: vence por fecha, no por uso.',
};

/** By El Salvador's calendar, as the backend judges a range when it draws a number. */
function diasHasta(ultimoDia: string | null, hoy: Date): number | null {
  const [anio, mes, dia] = (ultimoDia ?? '').split('-').map(Number);
  if (!anio || !mes || !dia) return null;
  return Math.round((Date.UTC(anio, mes - 1, dia) - Date.parse(diaSV(hoy))) / UN_DIA_MS);
}

function juzgar(
  restantes: number,
  dias: number | null,
): Pick<PosicionFiscal, 'salud' | 'senal' | 'dice'> {
  const quedan = `Te quedan ${contar(restantes, 'correlativo', 'correlativos')}`;
  const plazo = contar(Math.abs(dias ?? 0), 'día', 'días');
  if (dias !== null && dias < 0)
    return { salud: 'vencido', senal: 'rojo', dice: `El rango venció hace ${plazo}` };
  if (restantes === 0)
    return { salud: 'agotado', senal: 'rojo', dice: 'Se acabaron los correlativos autorizados' };
  if (restantes <= UMBRAL_CRITICO) return { salud: 'critico', senal: 'rojo', dice: quedan };
  if (restantes <= UMBRAL_POR_ACABARSE)
    return { salud: 'por_acabarse', senal: 'ambar', dice: quedan };
  if (dias !== null && dias <= DIAS_PARA_AVISAR_VENCIMIENTO)
    return { salud: 'por_vencer', senal: 'ambar', dice: `El rango vence en ${plazo}` };
  return { salud: 'sana', senal: 'verde', dice: quedan };
}

const entero = (valor: unknown): number => Math.floor(comoNumero(valor));

/** Where the business stands in its authorised range of simplified invoices. */
export function posicionFiscal({
  autorizacion,
  emitidosCorrelativos,
  hoy = new Date(),
}: Entrada): PosicionFiscal {
  if (!autorizacion) return SIN_AUTORIZACION;
  const { resolucion = null, vigenciaHasta = null } = autorizacion;
  const rangoDesde = entero(autorizacion.rangoDesde);
  const rangoHasta = entero(autorizacion.rangoHasta);
  const siguiente = entero(autorizacion.siguiente);
  const restantes = Math.max(0, rangoHasta - siguiente + 1);
  const usados = emitidosCorrelativos.map((numero) => Math.floor(Number(numero)));
  const huecos = faltantes(usados, rangoDesde, siguiente - 1);
  const huecosDice = comprimirRangos(huecos) || null;
  const diasParaVencer = diasHasta(vigenciaHasta, hoy);
  const veredicto = juzgar(restantes, diasParaVencer);
  const avisos = [
    AVISOS[veredicto.salud],
    huecosDice &&
      `Hay ${contar(huecos.length, 'correlativo consumido', 'correlativos consumidos')} sin documento detrás (${huecosDice}). El EOE se declara por rango, así que el MH puede pedirlos.`,
  ];
  return {
    autorizada: true,
    resolucion,
    rangoDesde,
    rangoHasta,
    restantes,
    huecos,
    huecosDice,
    vigenciaHasta,
    diasParaVencer,
    ...veredicto,
    avisos: avisos.filter((aviso) => typeof aviso === 'string'),
  };
}
