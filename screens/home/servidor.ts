/** What the home screen asks of the backend. Without an answer each throws. */
import type { Empresa, Leida } from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { CONTAR, cuantos, datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { TIPO_OE_CONTROL_INTERNO, TIPO_OE_FSV } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { SIN_TRANSMITIR } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { eoeDeadlineForPreviousMonth } from '@/lib/fiscal/plazos';
import { limitesDelMes, type Mes } from '@/lib/utils/fechas/mes';
import type { VentasDeHoy } from '@/lib/ventas/resumirVentas';
import { type ContingenciaAbierta, type EstadoDeCaja, mesPasado } from './reglas/alertas';

/** Figures of the business; for a member of its team, also the own ones. */
export interface NumerosDelNegocio {
  /**
   * Anything but 'employee' in the answer is read as 'owner'.
   */
  callerRole: 'owner' | 'employee';
  totalBilled: number;
  businessInvoicesThisMonth: number;
  /** This month, by the whole team. */
  invoicesCreated: number;
  personalInvoices: number;
  personalBilled: number;
  allTimeInvoices: number;
  allTimeBilled: number;
  /**
   * Null when the answer brings no breakdown, so that it isn't mistaken for four zeros.
   */
  allTimeByStatus: { accepted: number; draft: number; rejected: number; anulado: number } | null;
  allTimeRetornos: number;
}

/**
 * Accepts numbers that arrive as text ("12.5" gives 12.5) and turns null, undefined and whatever
 * does not parse into 0, so no NaN reaches the screen.
 */
const numero = (valor: unknown): number => Number(valor) || 0;

/**
 * The body is untyped, so each field is rebuilt by hand; one added to the interface has to be
 * added here as well, and a missing figure silently reads as 0.
 */
function leerNumeros(cuerpo: Record<string, unknown>): NumerosDelNegocio {
  const estados = cuerpo.allTimeByStatus as Record<string, unknown> | null | undefined;
  return {
    callerRole: cuerpo.callerRole === 'employee' ? 'employee' : 'owner',
    totalBilled: numero(cuerpo.totalBilled),
    businessInvoicesThisMonth: numero(cuerpo.businessInvoicesThisMonth),
    invoicesCreated: numero(cuerpo.invoicesCreated),
    personalInvoices: numero(cuerpo.personalInvoices),
    personalBilled: numero(cuerpo.personalBilled),
    allTimeInvoices: numero(cuerpo.allTimeInvoices),
    allTimeBilled: numero(cuerpo.allTimeBilled),
    allTimeByStatus: estados
      ? {
          accepted: numero(estados.accepted),
          draft: numero(estados.draft),
          rejected: numero(estados.rejected),
          anulado: numero(estados.anulado),
        }
      : null,
    allTimeRetornos: numero(cuerpo.allTimeRetornos),
  };
}

export async function loadNumeros(companyId: string): Promise<NumerosDelNegocio> {
  // Kept as a function because the same request may have to be sent a second time with the renewed
  // session.
  const pedir = () => llamar('numeros-del-negocio', { companyId });
  let respuesta = await pedir();
  // The function refuses a token that ran out while the app slept; a fresh one is asked for once.
  if (respuesta.estado) {
    // If the session can't be renewed, the first answer stays and its error is the one raised
    // below. The second answer is final, so there is no loop.
    const { error } = await supabase.auth.refreshSession();
    if (!error) respuesta = await pedir();
  }
  // Two layers can fail: the call itself, which datosDe handles, and a body that arrives without
  // success being exactly true, whose message becomes the error.
  const numeros = datosDe({ data: respuesta.cuerpo, error: respuesta.error });
  if (numeros.success !== true) throw new Error(String(numeros.message ?? ''));
  return leerNumeros(numeros);
}

/**
 * The database does the adding and sends back the result, so the number of sales in a day does not
 * matter to this read.
 */
export const loadToday = async ({ id }: Empresa, hoy: string): Promise<VentasDeHoy> =>
  datosDe(await supabase.rpc('ventas_del_dia', { p_company_id: id, p_fecha: hoy }));

/** A register's tickets are no payments: they stand in its Z cuts and in the closes that name them. */
async function hayTiquetes(empresa: Empresa, mes: Mes): Promise<boolean> {
  // The range is half open: desde belongs to it, hasta does not, which is why the queries pair gte
  // with lt.
  const { desde, hasta } = limitesDelMes(mes);
  const dias = await Promise.all([
    supabase
      .from('cortes_z')
      .select('id', CONTAR)
      .eq('company_id', empresa.id)
      .gte('fecha', desde)
      .lt('fecha', hasta),
    supabase
      .from('cierres_caja')
      .select('id', CONTAR)
      .match(suyos(empresa))
      .eq('tipo_documento', TIPO_OE_CONTROL_INTERNO)
      .gte('fecha', desde)
      .lt('fecha', hasta),
  ]);
  // One row in either table is enough.
  return dias.some((respuesta) => cuantos(respuesta) > 0);
}

/** They are declared whatever the environment was: the month before going live too. */
async function hayRecibos({ id }: Empresa, mes: Mes): Promise<boolean> {
  // Voided receipts are left out through anulado_at, so a month with nothing but voided ones has
  // nothing to declare.
  const { desde, hasta } = limitesDelMes(mes);
  const recibos = await supabase
    .from('fsv_documentos')
    .select('id', CONTAR)
    .eq('company_id', id)
    .is('anulado_at', null)
    .gte('fecha_sv', desde)
    .lt('fecha_sv', hasta);
  return cuantos(recibos) > 0;
}

/** Null for a business that keeps no ranges of its own. */
export async function loadCajaAlert(empresa: Empresa, ahora: Date): Promise<EstadoDeCaja | null> {
  if (!empresa.fiscal_profile || empresa.fiscal_profile === 'solo_dte') return null;
  const mes = mesPasado(ahora);
  // This one flag picks both the kind of declaration to look for and the place where the vouchers
  // are counted; the two must stay paired, or one kind of paper would be checked against the
  // other's declaration.
  const deRegistradora = empresa.fiscal_profile === 'control_interno';
  const porDeclarar = async () => {
    // Outside the declaration window nothing can be due, and the queries are spared.
    if (!eoeDeadlineForPreviousMonth(ahora).inWindow) return false;
    // Only an accepted declaration for that same month settles it; one that was sent and refused
    // does not pass the status filter.
    const [declaraciones, comprobantes] = await Promise.all([
      supabase
        .from('dte_events')
        .select('id', CONTAR)
        .match(suyos(empresa))
        .eq('event_type', '17')
        .eq('status', 'accepted')
        .eq('periodo', mes)
        .eq('tipo_documento', deRegistradora ? TIPO_OE_CONTROL_INTERNO : TIPO_OE_FSV),
      deRegistradora ? hayTiquetes(empresa, mes) : hayRecibos(empresa, mes),
    ]);
    // Three receipts and no accepted declaration give true. One accepted declaration gives false,
    // and so does a month without vouchers.
    return comprobantes && cuantos(declaraciones) === 0;
  };
  // The ranges do not depend on the declaration, so both are asked for at once.
  const [rangos, debe] = await Promise.all([
    supabase
      .from('correlative_authorizations')
      .select('id', CONTAR)
      .eq('company_id', empresa.id)
      .eq('is_active', true),
    porDeclarar(),
  ]);
  return { tieneRangos: cuantos(rangos) > 0, mes, porDeclarar: debe, deRegistradora };
}

export async function loadContingenciaAlert(empresa: Empresa): Promise<ContingenciaAbierta | null> {
  // Several events may match; the one that started last is the one shown.
  const { data: abierta, error } = await supabase
    .from('contingency_events')
    .select('id, start_time, end_time, status, sello_recibido_at')
    .eq('company_id', empresa.id)
    // One whose report was refused may have ended, and its documents wait for a person.
    .or('end_time.is.null,status.eq.error')
    .order('start_time', { ascending: false })
    .limit(1)
    .maybeSingle();
  // An empty result is a normal answer here, so the error is checked apart from the data.
  if (error) throw error;
  if (!abierta) return null;
  // The end is taken out of what is returned and serves only for the two decisions below.
  const { id, end_time, ...evento } = abierta;
  const pendientes = await supabase
    .from('dtes')
    .select('id', CONTAR)
    .match(suyos(empresa))
    .eq('contingency_event_id', id)
    .in('status', SIN_TRANSMITIR);
  const hayPendientes = cuantos(pendientes) > 0;
  // An event that has ended stays on screen while documents still wait: ended with 2 pending is
  // shown, ended with 0 is not. One still open is shown even with 0 pending.
  if (end_time && !hayPendientes) return null;
  // Without a sealed report the time counts from the end.
  return { ...evento, sello_recibido_at: evento.sello_recibido_at ?? end_time, hayPendientes };
}

/**
 * The literal also types DocumentoReciente, so a field the list wants to show has to be named here
 * first.
 */
const COLUMNAS_RECIENTE =
  'id, document_type, client_name, total, status, mh_responded_at, created_at';
export type DocumentoReciente = Leida<'dtes', typeof COLUMNAS_RECIENTE>;

/**
 * Newest first and four at most; a business without documents gets an empty list.
 */
export const loadRecientes = async (empresa: Empresa): Promise<DocumentoReciente[]> =>
  datosDe(
    await supabase
      .from('dtes')
      .select(COLUMNAS_RECIENTE)
      .match(suyos(empresa))
      .order('created_at', { ascending: false })
      .limit(4),
  );
