/** A Z report as it is being typed. */
import { baseDelCorte } from '@/lib/caja/proyectarLibro';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { MONTO_SIN_ALCANZAR } from '@/lib/utils/dinero/reparoDelMonto';
import { esTextoDeDia } from '@/lib/utils/fechas/diaSV';
import { escribirFecha, leerFecha } from '@/lib/utils/fechas/fechaEscrita';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { type Corte, revisarContraElAnterior } from './cadena';
import type { LecturaZ } from './interpretarZ';
import { juzgarValores } from './juzgarValores';

/**
 * These two lists drive the types, the parsing and the check for unreadable figures, while
 * `enBlanco` and `filaDelCorte` name their fields one by one and must be kept in step.
 */
const ENTEROS = ['numeroZ', 'docDel', 'docAl', 'cantidad'] as const;
const MONTOS = ['ventaGravada', 'ventaExenta', 'ventaNoSujeta', 'iva', 'total'] as const;

export type Entero = (typeof ENTEROS)[number];
export type Monto = (typeof MONTOS)[number];
/**
 * Text throughout, as it was typed; `cifrasDe` turns the figures into numbers.
 */
export type Escrito = Record<Entero | Monto | 'caja' | 'fecha' | 'notas', string>;

export const enBlanco = (hoy: string): Escrito => ({
  caja: '',
  numeroZ: '',
  fecha: hoy,
  docDel: '',
  docAl: '',
  cantidad: '',
  ventaGravada: '',
  ventaExenta: '',
  ventaNoSujeta: '',
  iva: '',
  total: '',
  notas: '',
});

/** The fields that a reading has a value for. */
export function camposLeidos(lectura: LecturaZ): Partial<Escrito> {
  // Fields without a reading are left out rather than set to '', so spreading the result over a
  // form keeps what is already there.
  const campos: Partial<Escrito> = {};
  for (const campo of [...ENTEROS, 'fecha', 'caja'] as const)
    if (lectura[campo] !== null) campos[campo] = String(lectura[campo]);
  for (const campo of MONTOS)
    if (lectura[campo] !== null) campos[campo] = formatNumber(lectura[campo]);
  return campos;
}

function cifrasDe(escrito: Escrito) {
  const cifras = {} as Record<Entero | Monto, number | null>;
  // Digits only, without trimming; fifteen at most stays within what `Number` holds exactly.
  for (const campo of ENTEROS)
    cifras[campo] = /^\d{1,15}$/.test(escrito[campo]) ? Number(escrito[campo]) : null;
  for (const campo of MONTOS) {
    const monto = leerMonto(escrito[campo]);
    // Null stands both for empty and for unreadable; `examinar` tells them apart by the text.
    cifras[campo] = monto !== null && monto < MONTO_SIN_ALCANZAR ? monto : null;
  }
  return cifras;
}

export type Examen = ReturnType<typeof examinar>;

/** `anterior` is the register's last cut: null when it has none, undefined while that is not known. */
export function examinar(escrito: Escrito, anterior: Corte | null | undefined, hoy: string) {
  const cifras = cifrasDe(escrito);
  const { docDel, docAl, numeroZ, cantidad, ventaGravada } = cifras;
  const fecha = escrito.fecha.trim();
  const hayRango = docDel !== null && docAl !== null && docAl >= docDel;
  // Both ends count: 1 to 10 is 10 - 1 + 1 = 10 tickets.
  const tamano = hayRango ? docAl - docDel + 1 : null;

  const errores: Partial<Escrito> = {};
  // A figure that cannot be read must not be stored as if it were empty.
  for (const campo of [...ENTEROS, ...MONTOS])
    if (escrito[campo] && cifras[campo] === null) errores[campo] = 'Revisa este número.';
  // Between them the two tests reject another format, such as 19/08/2026, and a day that doesn't
  // exist, such as 2026-02-31.
  if (!esTextoDeDia(fecha) || !leerFecha(escribirFecha(fecha)))
    errores.fecha = 'Escribe la fecha como 2026-08-19.';
  if (tamano && cantidad && cantidad > tamano)
    errores.cantidad = 'Son más tiquetes de los que caben en el rango.';

  const juicio = juzgarValores(cifras, { fecha, hoy });
  // A null `anterior` is still judged and yields `sin_anterior`; undefined leaves the revision
  // null, so a first cut is not announced before the look-up has answered.
  const revision =
    hayRango && anterior !== undefined
      ? revisarContraElAnterior(anterior, { numeroZ, docDel, docAl, fecha })
      : null;
  // A count of 0 is incomplete, yet taxed sales of 0 are a valid answer, hence the test against
  // null.
  const incompleto =
    !hayRango || !cantidad || ventaGravada === null || Object.keys(errores).length > 0;
  /** The figures don't tell whether the taxed sales carry their VAT: the person has to. */
  const faltaElIva = !!ventaGravada && juicio.gravadaEsBruta === null;
  // The chain has no say here: a cut can be `verificado` and `bloqueado` at once.
  const verificado =
    !incompleto && !faltaElIva && juicio.comprobaciones.every(({ cuadra }) => cuadra);
  return {
    ...juicio,
    cifras,
    errores,
    tamano,
    revision,
    incompleto,
    bloqueado: revision?.continuidad === 'imposible',
    faltaElIva,
    veredicto: verificado ? ('verificado' as const) : ('revisar' as const),
  };
}

/** The columns of a complete cut. */
export function filaDelCorte(
  escrito: Escrito,
  { cifras, veredicto }: Examen,
  gravadaEsBruta: boolean | null,
) {
  // The `!` hold only for an exam that is not `incompleto`, so the caller has to check that first.
  // Exempt and non-subject sales without a figure become 0, while `iva` and `total` stay null,
  // which keeps an absent figure apart from a zero.
  return {
    caja: textoONull(escrito.caja),
    fecha: escrito.fecha.trim(),
    numero_z: cifras.numeroZ,
    doc_del: cifras.docDel!,
    doc_al: cifras.docAl!,
    cantidad: cifras.cantidad!,
    venta_gravada: cifras.ventaGravada!,
    venta_exenta: cifras.ventaExenta ?? 0,
    venta_no_sujeta: cifras.ventaNoSujeta ?? 0,
    iva: cifras.iva,
    total: cifras.total,
    base_gravada: baseDelCorte({ ventaGravada: cifras.ventaGravada!, gravadaEsBruta }),
    gravada_es_bruta: gravadaEsBruta,
    veredicto,
    notas: textoONull(escrito.notas),
  };
}
