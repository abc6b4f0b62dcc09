import type { Leida, Nueva } from '@/lib/api/filas';
import type { Forma } from '@/lib/api/formasDeLaBase';
import { leerPartesCobradas } from '@/lib/api/leerPartesCobradas';
import { datosDe, filaDe, mensajeDe, noHayFila, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { AMBIENTE_PRODUCCION, AMBIENTE_PRUEBAS, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useProfileStore } from '@/stores/useProfileStore';
import { cierresDeLiberacion, type MotivoDeCierre } from './reglas/cierres';
import { sugerenciasDePropina } from './reglas/detalle';
import {
  COLUMNAS_CUENTA,
  COLUMNAS_IMPORTE,
  COLUMNAS_LINEA,
  COLUMNAS_MESA,
  COLUMNAS_RESERVA,
  type Cuenta,
  type FilaDeCuenta,
  type FilaDeLinea,
  type FilaDeReserva,
} from './reglas/filas';
import type { Punto } from './reglas/geometria';
import type { Asignacion } from './reglas/orden';
import { CUENTA_QUE_NO_ESTA } from './reglas/textos';

const PLATO_QUE_NO_ESTA = 'Ese plato ya no está en la mesa: lo quitaron desde otro aparato.';

type Respuesta<T> = { data: T | null; error: { message: string; code?: string } | null };

/** The row that a change answers; `siNoEsta` is thrown when there was none to change. */
function cambiada<T>(respuesta: Respuesta<T>, siNoEsta: string) {
  if (noHayFila(respuesta.error)) throw new Error(siNoEsta);
  return datosDe(respuesta);
}

/** For a new row with its id; `siSeRepite` is thrown when another row is in its way. */
function creada({ data, error }: Respuesta<unknown>, siSeRepite?: string): void {
  if (yaExiste(error)) {
    if (error?.message.includes('_pkey')) return;
    if (siSeRepite) throw new Error(siSeRepite);
  }
  datosDe({ data, error });
}

const abiertas = <T extends 'mesa_cuentas' | 'mesa_lineas', C extends string>(
  tabla: T,
  columnas: C,
  de: Record<string, string>,
) =>
  supabase
    .from(tabla)
    .select(columnas)
    .match(de)
    .filter('cerrada_en', 'is', null)
    .order('created_at')
    .order('id');

export async function leerSalon(company_id: string, hoy: string) {
  const [mesas, cuentas, lineas, reservas] = await Promise.all([
    // Oldest first: of two tables on one spot, the later one is moved.
    supabase
      .from('restaurant_tables')
      .select(COLUMNAS_MESA)
      .match({ company_id, is_active: true })
      .order('created_at')
      .order('id')
      .then(datosDe),
    todasLasFilas((desde, hasta) =>
      abiertas('mesa_cuentas', COLUMNAS_CUENTA, { company_id }).range(desde, hasta),
    ),
    todasLasFilas((desde, hasta) =>
      abiertas('mesa_lineas', COLUMNAS_IMPORTE, { company_id }).range(desde, hasta),
    ),
    supabase
      .from('bookings')
      .select(COLUMNAS_RESERVA)
      .match({ company_id, booking_date: hoy })
      .not('table_id', 'is', null)
      .order('created_at')
      .then(datosDe),
  ]);
  return { mesas, cuentas, lineas, reservas };
}

export const crearMesa = async (mesa: Nueva<'restaurant_tables'>) =>
  creada(
    await supabase.from('restaurant_tables').insert(mesa).select('id').single(),
    `Ya hay una mesa «${mesa.table_number}» — alguien la creó desde otro aparato.`,
  );

export const ponerMesaEn = async (id: string, { x, y }: Punto) =>
  cambiada(
    await supabase
      .from('restaurant_tables')
      .update({ position_x: x, position_y: y })
      .eq('id', id)
      .select('id')
      .single(),
    'Esa mesa ya no está en el salón.',
  );

export const reservar = async (reserva: Nueva<'bookings'>) =>
  creada(await supabase.from('bookings').insert(reserva).select('id').single());

export const marcarReserva = async (id: string, status: FilaDeReserva['status']) =>
  cambiada(
    await supabase.from('bookings').update({ status }).eq('id', id).select('id').single(),
    'Esa reserva ya no está.',
  );

/** All or nothing, in the caller's name. A refusal or a failure is answered, never thrown. */
export async function liberarMesa(pedido: {
  tableId: string;
  cuentas: readonly Cuenta[];
  motivo: MotivoDeCierre | null;
}): Promise<Forma<'liberar_mesa'>> {
  const plan = cierresDeLiberacion(pedido.cuentas, pedido.motivo);
  if (!plan.puede) return { ok: false, error: plan.porQueNo };
  const { data, error } = await supabase.rpc('liberar_mesa', {
    p_table_id: pedido.tableId,
    p_cuentas: [...plan.conDocumento, ...plan.sinDocumento],
    p_motivo: plan.motivoSinDocumento,
  });
  return data ?? { ok: false, error: mensajeDe(error, '') || null };
}

export async function leerMesa(table_id: string) {
  const [cuentas, lineas] = await Promise.all([
    abiertas('mesa_cuentas', COLUMNAS_CUENTA, { table_id }).then(datosDe),
    abiertas('mesa_lineas', COLUMNAS_LINEA, { table_id }).then(datosDe),
  ]);
  return { cuentas, lineas };
}

export async function leerPropinas(empresaId: string): Promise<number[]> {
  const empresa = await filaDe<Leida<'companies', 'propina_habilitada, propina_porcentajes'>>(
    supabase
      .from('companies')
      .select('propina_habilitada, propina_porcentajes')
      .eq('id', empresaId)
      .maybeSingle(),
  );
  return sugerenciasDePropina(empresa?.propina_habilitada, empresa?.propina_porcentajes);
}

export const crearCuenta = async (cuenta: Nueva<'mesa_cuentas'>) =>
  creada(
    await supabase.from('mesa_cuentas').insert(cuenta).select('id').single(),
    `Ya hay una cuenta «${cuenta.nombre}» — alguien la abrió desde otro aparato.`,
  );

export const cambiarCuenta = async (
  id: string,
  cambios: { propina_centavos: number } | { dte_id: string },
) =>
  cambiada<FilaDeCuenta>(
    await supabase
      .from('mesa_cuentas')
      .update(cambios)
      .eq('id', id)
      .select(COLUMNAS_CUENTA)
      .single(),
    CUENTA_QUE_NO_ESTA,
  );

export async function cerrarCuenta(id: string): Promise<void> {
  const { ok, error } = datosDe(await supabase.rpc('cerrar_cuenta_de_mesa', { p_cuenta_id: id }));
  if (!ok) throw new Error(error ?? '');
}

const estaAMedias = ({ status }: { status: string }) => status === 'draft' || status === 'rejected';

/**
 * Marks an account as at this person's register, and reads what tells how much is left to charge of it.
 * Throws while it is at somebody else's.
 */
export async function llevarCuentaACaja(tableId: string, cuentaId: string) {
  const { error } = await supabase.rpc('llevar_cuenta_a_caja', { p_cuenta_id: cuentaId });
  if (error) throw error;
  const [mesa, documento, partes] = await Promise.all([
    leerMesa(tableId),
    leerDocumentoDe(cuentaId),
    leerPartesCobradas(cuentaId),
  ]);
  const aMedias = documento && estaAMedias(documento);
  return {
    mesa,
    partes,
    /** Its document, begun and not out. */
    empezado: aMedias ? documento : null,
    /** Its document, in the customer's hands. */
    salido: aMedias ? null : documento,
  };
}

/** The account is at no register any more; `p_ajena` also when it was at somebody else's. */
export async function soltarCuentaDeMesa(p_cuenta_id: string, p_ajena = false): Promise<void> {
  const { error } = await supabase.rpc('soltar_cuenta_de_mesa', { p_cuenta_id, p_ajena });
  if (error) throw error;
}

/** An account is a sale: of its documents, the one that is out, or the last that was begun. A test is none of a live business. */
async function leerDocumentoDe(cuentaId: string) {
  const { company } = useProfileStore.getState();
  const suyos = datosDe(
    await supabase
      .from('dtes')
      .select('id, document_type, status, environment, solicitud')
      .match({ company_id: company?.id, venta_id: cuentaId })
      .order('created_at'),
  );
  const enVivo = ambienteDeLaEmpresa(company) === AMBIENTE_PRODUCCION;
  const valen = suyos.filter(({ environment }) => !enVivo || environment !== AMBIENTE_PRUEBAS);
  return valen.find((uno) => !estaAMedias(uno)) ?? valen.at(-1) ?? null;
}

export const crearLinea = async (linea: Nueva<'mesa_lineas'>) =>
  datosDe<FilaDeLinea>(
    await supabase.from('mesa_lineas').insert(linea).select(COLUMNAS_LINEA).single(),
  );

/**
 * Changes a line's quantity, and deletes it at 0, only while it is as it was read. Answers the row
 * that was changed or deleted, or null when somebody else came first.
 */
export function cambiarCantidad(leida: FilaDeLinea, cantidad: number) {
  const tabla = supabase.from('mesa_lineas');
  return filaDe<FilaDeLinea>(
    (cantidad > 0 ? tabla.update({ cantidad }) : tabla.delete())
      .match({ id: leida.id, cantidad: leida.cantidad })
      .filter('cuenta_id', leida.cuenta_id ? 'eq' : 'is', leida.cuenta_id)
      .filter('compartida_con', 'eq', `{${leida.compartida_con}}`)
      .is('cerrada_en', null)
      .select(COLUMNAS_LINEA)
      .maybeSingle(),
  );
}

export const asignarLinea = async (id: string, asignacion: Asignacion) =>
  cambiada<FilaDeLinea>(
    await supabase
      .from('mesa_lineas')
      .update(asignacion)
      .eq('id', id)
      .select(COLUMNAS_LINEA)
      .single(),
    PLATO_QUE_NO_ESTA,
  );

export const borrarLinea = async (id: string) =>
  cambiada(
    await supabase.from('mesa_lineas').delete().eq('id', id).select('id').single(),
    PLATO_QUE_NO_ESTA,
  );
