/** The restaurant's rows as its screens read them, and the summaries that the rules work on. */
import type { Leida } from '@/lib/api/filas';
import type { Centavos } from '@/lib/utils/dinero/centavos';

export const COLUMNAS_MESA =
  'id, table_number, capacity, shape, status, section, position_x, position_y, width, height, is_active';
export type FilaDeMesa = Leida<'restaurant_tables', typeof COLUMNAS_MESA>;

export const COLUMNAS_CUENTA =
  'id, table_id, nombre, personas, propina_centavos, dte_id, cerrada_en';
export type FilaDeCuenta = Leida<'mesa_cuentas', typeof COLUMNAS_CUENTA>;

export const COLUMNAS_IMPORTE = 'id, table_id, cuenta_id, compartida_con, centavos, cerrada_en';
/** As much of a line as the floor needs: who pays how much. */
export type FilaDeImporte = Leida<'mesa_lineas', typeof COLUMNAS_IMPORTE>;

export const COLUMNAS_LINEA =
  'id, table_id, cuenta_id, compartida_con, centavos, descripcion, cantidad, product_id, precio_unitario_centavos, gravada, cerrada_en';
export type FilaDeLinea = Leida<'mesa_lineas', typeof COLUMNAS_LINEA>;

export const COLUMNAS_RESERVA =
  'id, table_id, client_name, party_size, booking_date, start_time, status';
export type FilaDeReserva = Leida<'bookings', typeof COLUMNAS_RESERVA>;

export interface Cuenta {
  id: string;
  nombre: string;
  personas: number;
  propinaCentavos: Centavos;
  dteId: string | null;
}

export interface Linea {
  id: string;
  centavos: Centavos;
  cuentaId: string | null;
  compartidaCon: string[];
  descripcion?: string;
}

/** A stored number: null reads 0, and whatever else is no number reads the default. */
export const numeroDe = (valor: unknown, porDefecto: number): number =>
  valor === null ? 0 : Number.isFinite(valor) ? (valor as number) : porDefecto;

export const cuentaDe = (fila: FilaDeCuenta): Cuenta => ({
  id: fila.id,
  nombre: fila.nombre ?? '',
  personas: Math.max(1, Math.trunc(numeroDe(fila.personas, 1))),
  propinaCentavos: Math.max(0, Math.round(numeroDe(fila.propina_centavos, 0))),
  dteId: fila.dte_id ?? null,
});

export const lineaDe = (fila: FilaDeImporte): Linea => ({
  id: fila.id,
  centavos: Math.round(numeroDe(fila.centavos, 0)),
  cuentaId: fila.cuenta_id ?? null,
  compartidaCon: fila.compartida_con ?? [],
});
