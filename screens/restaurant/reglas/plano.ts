/** The floor's tables with their state and their money. */
import type { Centavos } from '@/lib/utils/dinero/centavos';
import {
  cuentaDe,
  type FilaDeCuenta,
  type FilaDeImporte,
  type FilaDeMesa,
  type FilaDeReserva,
  lineaDe,
  numeroDe,
} from './filas';
import type { Rectangulo } from './geometria';
import { type Reserva, reservaDeLaMesa } from './reservas';
import { type EstadoDeMesa, estadoDeMesa, sumar, totalesPorCuenta } from './totales';

/**
 * One table as the plan draws it. The place and sides come from Rectangulo, and the money is in
 * whole cents.
 */
export interface MesaDelPlano extends Rectangulo {
  id: string;
  numero: string;
  capacidad: number;
  seccion: string | null;
  forma: FilaDeMesa['shape'];
  estado: EstadoDeMesa;
  reserva: Reserva | null;
  cuentasAbiertas: number;
  cuentasConDocumento: number;
  personas: number;
  consumoCentavos: Centavos;
  propinaCentavos: Centavos;
  huerfanosCentavos: Centavos;
  /**
   * True when the accounts' shares plus the orphan cents add up to the table's total, so orphan
   * cents alone do not make it false.
   */
  cuadra: boolean;
}

/**
 * Groups the rows by table and drops those with a closing date. A table with no open row has no
 * key at all, so the reader must supply its own empty list.
 */
function abiertasPorMesa<F extends Pick<FilaDeCuenta, 'table_id' | 'cerrada_en'>>(
  filas: readonly F[],
) {
  const porMesa = new Map<string, F[]>();
  for (const fila of filas) {
    if (fila.cerrada_en) continue;
    if (!porMesa.has(fila.table_id)) porMesa.set(fila.table_id, []);
    porMesa.get(fila.table_id)!.push(fila);
  }
  return porMesa;
}

/**
 * A side is at least 48. The test pins both edge cases: a null width gives 48, while a missing
 * height gives 80.
 */
const ladoDe = (guardado: unknown) => Math.max(48, numeroDe(guardado, 80));

export function armarPlano(
  mesas: readonly FilaDeMesa[],
  filasDeCuentas: readonly FilaDeCuenta[],
  filasDeLineas: readonly FilaDeImporte[],
  reservas: readonly FilaDeReserva[],
  ahora: Date,
): MesaDelPlano[] {
  // Both groupings are made once, before the map, so a table looks its rows up instead of scanning
  // the whole floor's.
  const cuentasPorMesa = abiertasPorMesa(filasDeCuentas);
  const lineasPorMesa = abiertasPorMesa(filasDeLineas);
  return mesas
    .filter(({ is_active }) => is_active !== false)
    .map((mesa) => {
      const cuentas = (cuentasPorMesa.get(mesa.id) ?? []).map(cuentaDe);
      const lineas = (lineasPorMesa.get(mesa.id) ?? []).map(lineaDe);
      // Only open accounts are passed, so an open line that names just a closed account counts as
      // orphan cents.
      const totales = totalesPorCuenta(lineas, cuentas);
      const reserva = reservaDeLaMesa(reservas, mesa.id, ahora);
      // This is 'libre' with no accounts and no lines, but also once every account has its
      // document. Below, only 'libre' gives way to a booking that holds the table; an occupied
      // table keeps its state.
      const estado = estadoDeMesa(cuentas, lineas.length > 0, mesa.status);
      return {
        id: mesa.id,
        numero: mesa.table_number,
        capacidad: Math.max(1, Math.trunc(numeroDe(mesa.capacity, 4))),
        seccion: mesa.section ?? null,
        x: numeroDe(mesa.position_x, 0),
        y: numeroDe(mesa.position_y, 0),
        ancho: ladoDe(mesa.width),
        alto: ladoDe(mesa.height),
        forma: mesa.shape ?? 'square',
        estado: estado === 'libre' && reserva?.retiene ? 'reservada' : estado,
        reserva,
        cuentasAbiertas: cuentas.length,
        cuentasConDocumento: cuentas.filter(({ dteId }) => dteId).length,
        personas: sumar(cuentas.map(({ personas }) => personas)),
        consumoCentavos: totales.totalMesa,
        propinaCentavos: totales.propinaTotal,
        huerfanosCentavos: totales.centavosHuerfanos,
        cuadra: totales.cuadra,
      };
    });
}

/**
 * The counts overlap and need not add up to the number of tables: one whose accounts all have
 * documents can be both free and with accounts.
 */
export function resumenDelSalon(mesas: readonly MesaDelPlano[]) {
  const cuantas = (cumple: (mesa: MesaDelPlano) => boolean) => mesas.filter(cumple).length;
  return {
    mesas: mesas.length,
    libres: cuantas(({ estado }) => estado === 'libre'),
    conCuenta: cuantas(({ cuentasAbiertas }) => cuentasAbiertas > 0),
    cobrando: cuantas(({ estado }) => estado === 'cobrando'),
    consumoAbiertoCentavos: sumar(mesas.map(({ consumoCentavos }) => consumoCentavos)),
    descuadradas: cuantas(({ cuadra }) => !cuadra),
  };
}
