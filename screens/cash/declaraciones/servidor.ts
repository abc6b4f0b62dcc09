import type { Empresa } from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { datosDe, SIN_CONEXION } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { COLUMNAS_CIERRE } from '@/lib/caja/cierre';
import { DIAS_PARA_CORREGIR, type ItemEOE } from '@/lib/caja/declaracion';
import { LISTA_DE_MOVIMIENTOS } from '@/lib/caja/movimientos';
import { alrededorDelMes } from '@/lib/caja/proyectarLibro';
import { COLUMNAS_DEL_RECIBO, resumirEOE } from '@/lib/caja/resumirEOE';
import { AMBIENTE_PRUEBAS, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import {
  TIPO_OE_CONTROL_INTERNO,
  TIPO_OE_FSV,
  type TipoOperacionEspecial,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes, type Mes } from '@/lib/utils/fechas/mes';
import { leerCortes } from '../libroZ/servidor';

const DIA_MS = 86_400_000;
const RECIENTES = 24;

/** Those that can still be corrected, newest first. A correction names no month, and is none of them. */
const leerRecientes = (empresa: Empresa) =>
  supabase
    .from('dte_events')
    .select('event_code, created_at, periodo, tipo_documento')
    .match({ ...suyos(empresa), event_type: '17', status: 'accepted' })
    .not('periodo', 'is', null)
    .gte('created_at', new Date(Date.now() - DIAS_PARA_CORREGIR * DIA_MS).toISOString())
    .order('created_at', { ascending: false })
    .limit(RECIENTES)
    .then(datosDe);

/** A month's declarations of one kind, newest first, with the items that each one told. */
const leerDeclaraciones = (empresa: Empresa, periodo: Mes, tipo_documento: TipoOperacionEspecial) =>
  supabase
    .from('dte_events')
    .select('created_at, metadata')
    .match({ ...suyos(empresa), event_type: '17', status: 'accepted', periodo, tipo_documento })
    .order('created_at', { ascending: false })
    .then(datosDe);

export type MesDelLibro = Awaited<ReturnType<typeof leerMesDelLibro>>;

/** A month of simplified invoices, whole or not at all. Their numbers are real in any environment. */
export async function leerMesDelLibro(empresa: Empresa, mes: Mes) {
  const { desde, hasta } = limitesDelMes(mes);
  const [fsv, cobros, [declarada], recientes] = await Promise.all([
    todasLasFilas((primera, ultima) =>
      supabase
        .from('fsv_documentos')
        .select(COLUMNAS_DEL_RECIBO)
        .eq('company_id', empresa.id)
        .gte('fecha_sv', desde)
        .lt('fecha_sv', hasta)
        .order('created_at')
        .order('id')
        .range(primera, ultima),
    ),
    todasLasFilas((primera, ultima) =>
      supabase
        .from('payments')
        .select(
          'id, amount, payment_method, venta_id, fsv_documento_id, environment, fsv_documentos(anulado_at)',
        )
        .eq('company_id', empresa.id)
        .is('dte_id', null)
        .is('devuelto_en', null)
        .not('payment_method', 'in', LISTA_DE_MOVIMIENTOS)
        .gte('created_at', inicioDelDiaSV(desde).toISOString())
        .lt('created_at', inicioDelDiaSV(hasta).toISOString())
        .order('created_at')
        .order('id')
        .range(primera, ultima),
    ),
    leerDeclaraciones(empresa, mes, TIPO_OE_FSV),
    leerRecientes(empresa),
  ]);
  // What was taken in the other environment can't get a receipt any more, and a voided one declares nothing.
  const delLibro = cobros.filter(({ fsv_documentos: recibo, environment }) =>
    recibo ? !recibo.anulado_at : environment === empresa.mh_environment,
  );
  return { resumen: resumirEOE({ fsv, cobros: delLibro }), declarada, recientes };
}

/** A month of an authorised register: its Z cuts and the closes that name its tickets, with their neighbours. */
export async function leerMesDeLaCaja(empresa: Empresa, mes: Mes) {
  const { desde, hasta } = alrededorDelMes(mes);
  const ambiente = ambienteDeLaEmpresa(empresa) ?? AMBIENTE_PRUEBAS;
  const [cortes, todos, declaraciones] = await Promise.all([
    leerCortes(empresa.id, { desde, hasta }),
    todasLasFilas((primera, ultima) =>
      supabase
        .from('cierres_caja')
        .select(`${COLUMNAS_CIERRE}, environment`)
        .eq('company_id', empresa.id)
        .in('environment', [AMBIENTE_PRUEBAS, ambiente])
        .eq('tipo_documento', TIPO_OE_CONTROL_INTERNO)
        .gte('fecha', desde)
        .lt('fecha', hasta)
        .order('fecha')
        .order('id')
        .range(primera, ultima),
    ),
    leerDeclaraciones(empresa, mes, TIPO_OE_CONTROL_INTERNO),
  ]);
  const declarados = declaraciones.flatMap(
    ({ metadata }) => (metadata as { items?: ItemEOE[] } | null)?.items ?? [],
  );
  return {
    mes,
    cortes,
    cierres: todos.filter(({ environment }) => environment === ambiente),
    /** Made while the business still practised: they are declared no more. */
    dePrueba: todos.filter(({ environment }) => environment !== ambiente),
    declarados,
  };
}

export interface RespuestaDeLaDeclaracion {
  success?: boolean;
  seal?: string;
  codigoGeneracion?: string;
  errorCode?: string;
  error?: string;
}

/** Answers what the backend said, a refusal too; throws when it said nothing. */
export async function enviarItems(company_id: string, items: ItemEOE[], siFalla: string) {
  const { cuerpo, error, sinConexion } = await llamar<RespuestaDeLaDeclaracion>(
    'evento-operaciones-especiales',
    { company_id, items },
  );
  if (error || !cuerpo) throw new Error(sinConexion ? SIN_CONEXION : cuerpo?.error || siFalla);
  return cuerpo;
}
