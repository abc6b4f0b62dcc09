/*
 * Keeps the state of the form that adds or edits one line of the draft, and checks the line before
 * the draft changes. Every way of opening runs through `abrir`, which fills the form, drops old
 * errors and tells the caller. Saving builds the line, holds it against the stock and the entry
 * rules, and only then writes it to the invoice store, closes the form and tells the caller. A
 * refusal on the way leaves the form as it was written.
 */
import { useState } from 'react';
import type { Producto } from '@/lib/api/filas';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import { seAcaba } from '@/lib/utils/existencias';
import type { ArticuloDelBorrador, Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProductStore } from '@/stores/useProductStore';
import { validateItem } from '@/validation/reglasDeEntrada';
import {
  articuloDe,
  conPlantilla,
  conProducto,
  FORMULARIO_VACIO,
  type Formulario,
  formularioDe,
  type PLANTILLAS,
} from './formulario';

type Errores = Partial<Record<'description' | 'quantity' | 'price', string>>;

const ENTENDIDO = [{ text: 'Entendido' }];

/** The form of a line: closed, or with a new line or one of the draft's in it. */
export function useFormulario(
  { document_type: tipo, items }: Borrador,
  { alAbrir, alGuardar }: { alAbrir: () => void; alGuardar: () => void },
) {
  const [formulario, setFormulario] = useState(FORMULARIO_VACIO);
  const [pedido, setPedido] = useState(false);
  const [errores, setErrores] = useState<Errores>({});
  // Read without subscribing: the draft comes in as an argument, and only the two actions are
  // needed from the store.
  const { addItem, updateItem } = useInvoiceStore.getState();
  // Goods of a Nota de Remisión may have been sold before, and left the stock then.
  const { cobra: vende } = tiposDte[tipo];
  // The line may have been removed meanwhile: what is written in the form becomes a new one.
  const editando = items.some(({ id }) => id === formulario.id);

  const abrir = (con: Formulario) => {
    setFormulario(con);
    setErrores({});
    setPedido(true);
    alAbrir();
  };
  const cerrar = () => {
    setFormulario(FORMULARIO_VACIO);
    setErrores({});
    setPedido(false);
  };

  const elegirProducto = (producto: Producto) => {
    const { name, stock, type } = producto;
    // An unknown stock counts as 0, so a product of type 'B' without one is turned down too,
    // before the form is touched.
    if (vende && type === 'B' && (stock ?? 0) <= 0)
      return showAlert(
        'Sin stock',
        `"${name}" no tiene unidades disponibles. Actualiza el inventario primero.`,
        ENTENDIDO,
      );
    // Warns and goes on: the form opens behind it all the same.
    if (vende && seAcaba(producto))
      showAlert('Inventario bajo', `Quedan ${stock} unidades de "${name}".`, ENTENDIDO);
    abrir(conProducto(formulario, producto, tipo));
  };

  const guardar = () => {
    const articulo = articuloDe(formulario, tipo);
    // Looked up again because only now is the quantity known. With 5 in stock, 5 pass and 6 are
    // refused; a line that matches no product skips the check.
    const producto = useProductStore
      .getState()
      .products.find(({ id }) => id === articulo.product_id);
    if (vende && producto?.type === 'B' && articulo.quantity > (producto.stock ?? 0))
      return showAlert(
        'Stock insuficiente',
        `Solo hay ${producto.stock ?? 0} unidades de "${producto.name}" disponibles. Ajusta la cantidad.`,
        ENTENDIDO,
      );
    const revision = validateItem(articulo);
    // Messages are filed under the first part of their path; if a field has several, the last one
    // stays.
    if (!revision.success)
      return setErrores(
        Object.fromEntries(
          revision.error.errors.map(({ path: [campo], message }) => [campo, message]),
        ),
      );
    if (editando && formulario.id) updateItem(formulario.id, articulo);
    else addItem(articulo);
    pulsoDe('exito');
    cerrar();
    alGuardar();
  };

  return {
    formulario,
    errores,
    editando,
    /** A document without lines has nothing else to do here. */
    abierto: pedido || items.length === 0,
    // Keeps what the form holds already: while the draft has no lines it is open without this
    // call, and may have been written in.
    abrirVacio: () => abrir(formulario),
    elegirProducto,
    elegirPlantilla: (plantilla: (typeof PLANTILLAS)[number]) =>
      abrir(conPlantilla(formulario, plantilla)),
    editar: (articulo: ArticuloDelBorrador) => abrir(formularioDe(articulo)),
    // Naming the field takes away its message until the next attempt to save.
    cambiar: (cambios: Partial<Formulario>, campo?: keyof Errores) => {
      setFormulario((antes) => ({ ...antes, ...cambios }));
      if (campo) setErrores((antes) => ({ ...antes, [campo]: undefined }));
    },
    guardar,
    cerrar,
  };
}

export type FormularioAbierto = ReturnType<typeof useFormulario>;
