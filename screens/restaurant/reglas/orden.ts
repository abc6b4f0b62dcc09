/** Taking the order: who may still order, and which line a dish belongs to. */
import type { Producto } from '@/lib/api/filas';
import type { Cuenta, FilaDeLinea } from './filas';
import { CUENTA_QUE_NO_ESTA, yaTieneDocumento } from './textos';

export type Destino = { tipo: 'cuenta'; id: string } | { tipo: 'compartir' };

interface VeredictoDeOrden {
  puede: boolean;
  destino: string | null;
  /** The accounts without a document. */
  reciben: string[];
  abrirCuenta: boolean;
  porQueNo: string | null;
}

export function puedeTomarOrden(
  cuentas: readonly Cuenta[],
  elegido: Destino | null,
): VeredictoDeOrden {
  const reciben = cuentas.filter(({ dteId }) => !dteId).map(({ id }) => id);
  const no = (porQueNo: string, abrirCuenta = true) => ({
    puede: false,
    destino: null,
    reciben,
    abrirCuenta,
    porQueNo,
  });
  if (cuentas.length === 0)
    return no('Abre una cuenta primero: cada plato tiene que saber de quién es.');
  if (reciben.length === 0) {
    const porque =
      cuentas.length === 1
        ? yaTieneDocumento(cuentas[0]!.nombre)
        : 'Todas las cuentas de esta mesa ya tienen documento.';
    return no(`${porque} Lo que pidan ahora va en una cuenta nueva.`);
  }
  const destino = elegido?.tipo === 'cuenta' ? elegido.id : reciben[0]!;
  const cuenta = cuentas.find(({ id }) => id === destino);
  if (!cuenta) return no(CUENTA_QUE_NO_ESTA, false);
  if (cuenta.dteId)
    return no(
      `«${cuenta.nombre}» ya tiene su documento: no se le puede agregar nada. Lo que pida ahora va en una cuenta nueva.`,
    );
  return { puede: true, destino, reciben, abrirCuenta: false, porQueNo: null };
}

/** Where the next dish goes; null while none may be ordered. */
export function destinoDeLaOrden(
  { puede, destino, reciben }: VeredictoDeOrden,
  elegido: Destino | null,
): Destino | null {
  if (!puede || !destino) return null;
  return elegido?.tipo === 'compartir' && reciben.length > 1
    ? elegido
    : { tipo: 'cuenta', id: destino };
}

export type Asignacion = Pick<FilaDeLinea, 'cuenta_id' | 'compartida_con'>;

export function asignacionDeLinea(destino: Destino | null, ids: readonly string[]): Asignacion {
  const reciben = ids.filter(Boolean);
  if (destino?.tipo === 'cuenta' && destino.id)
    return { cuenta_id: destino.id, compartida_con: [] };
  if (destino?.tipo === 'compartir' && reciben.length === 1)
    return { cuenta_id: reciben[0]!, compartida_con: [] };
  return { cuenta_id: null, compartida_con: reciben };
}

/** Who pays a line, in one text: the same ones in any order. */
export const pagadores = ({ cuenta_id, compartida_con }: Asignacion) =>
  `${cuenta_id}/${[...compartida_con].sort()}`;

/** The line that one more of a dish is added to: same payers, in any order, and same price. */
export const lineaIgual = (
  lineas: readonly FilaDeLinea[],
  plato: Asignacion & Pick<FilaDeLinea, 'product_id' | 'precio_unitario_centavos'>,
) =>
  lineas.find(
    (linea) =>
      linea.product_id === plato.product_id &&
      linea.precio_unitario_centavos === plato.precio_unitario_centavos &&
      pagadores(linea) === pagadores(plato),
  );

/** The line that loses one of a dish: the newest of the present payers, else of all. */
export function lineaPorBajar(
  lineas: readonly FilaDeLinea[],
  productId: string,
  asignacion: Asignacion | null,
) {
  const suyas = lineas.filter(({ product_id }) => product_id === productId);
  const propia =
    asignacion && suyas.findLast((linea) => pagadores(linea) === pagadores(asignacion));
  return propia ?? suyas.at(-1);
}

/** Why a line may no longer change: a document already says what it costs. */
export function porQueNoSeToca(linea: Asignacion, cuentas: readonly Cuenta[]): string | null {
  const cobrada = cuentas.find(
    ({ id, dteId }) => dteId && (id === linea.cuenta_id || linea.compartida_con.includes(id)),
  );
  return cobrada ? yaTieneDocumento(cobrada.nombre) : null;
}

/** How many of each product the table has, over all its accounts. */
export function platosEnLaMesa(lineas: readonly FilaDeLinea[]): Map<string, number> {
  const platos = new Map<string, number>();
  for (const { product_id, cantidad } of lineas)
    if (product_id) platos.set(product_id, (platos.get(product_id) ?? 0) + cantidad);
  return platos;
}

export type Plato = Pick<
  Producto,
  'id' | 'name' | 'price' | 'discount_active' | 'discount_percent' | 'tax_type'
>;

const PLATOS_A_LA_VISTA = 60;

export function buscarEnLaCarta(carta: readonly Plato[], escrito: string): Plato[] {
  const buscado = escrito.trim().toLowerCase();
  return carta
    .filter(({ name }) => !buscado || name.toLowerCase().includes(buscado))
    .slice(0, PLATOS_A_LA_VISTA);
}
