/*
 * Holds the form of one product from opening to saving or deleting. The form as first opened is
 * kept beside the current one, and the difference between the two decides both whether there is
 * something unsaved and which columns an update writes. Saving goes in order: check the fields,
 * upload the photo, write the row, then tell the parent and close. A failure at any of these steps
 * shows an alert and leaves the form open with what was typed.
 */
import { useState } from 'react';
import type { Producto } from '@/lib/api/filas';
import { SIN_CONEXION } from '@/lib/api/respuestas';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';
import { usePreguntarAlSalir } from '@/screens/comunes/usePreguntarAlSalir';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  cambiosDelFormulario,
  type FormularioDeProducto,
  filaDelFormulario,
  formularioDe,
  formularioDeCodigo,
  PRODUCTO_NUEVO,
  queFalta,
} from './reglas/formularioDeProducto';
import { subirFoto } from './servidor';

export interface ProductoPorEditar {
  /** The product being edited; null for a new one. */
  producto: Producto | null;
  /** A scanned code that the new one begins with. */
  codigo?: CodigoNuevo;
  alCerrar: () => void;
  /** Something was saved or deleted. */
  alCambiar: () => void;
}

/** One product while it is edited; saving and deleting it end the edit. */
export function useEditarProducto({ producto, codigo, alCerrar, alCambiar }: ProductoPorEditar) {
  const companyId = useProfileStore((s) => s.company?.id);
  // Computed once and never replaced, so a new read of the store during the edit does not move the
  // base of the comparison. A new product starts from the scanned code, if there is one.
  const [inicial] = useState(() => {
    if (producto) return formularioDe(producto);
    return codigo
      ? formularioDeCodigo(codigo, useCategoryStore.getState().categories)
      : PRODUCTO_NUEVO;
  });
  const [datos, setDatos] = useState(inicial);
  // Merges into the latest state, so two calls before the next render both count.
  const cambiar = (cambios: Partial<FormularioDeProducto>) =>
    setDatos((antes) => ({ ...antes, ...cambios }));
  // The parent hears of the change before the edit closes.
  const terminar = () => {
    alCambiar();
    alCerrar();
  };
  // Compares rows, not texts: typing a price in another notation with the same value leaves
  // nothing unsaved.
  const sinGuardar = Object.keys(cambiosDelFormulario(inicial, datos)).length > 0;
  usePreguntarAlSalir(sinGuardar);

  const guardar = useAccion(
    async () => {
      let foto: string;
      try {
        // The photo goes first because the row stores its public address. An address that already
        // starts with "http" comes back untouched, without an upload.
        foto = await subirFoto(companyId!, datos.foto);
      } catch (fallo) {
        console.warn('No se subió la foto:', fallo);
        // With a status it is the backend's refusal, which says why.
        const { statusCode, message } = fallo as { statusCode?: string; message: string };
        showAlert(
          'No pudimos subir la foto',
          statusCode
            ? message
            : 'Revisa tu conexión e inténtalo de nuevo, o guarda sin cambiar la foto.',
        );
        // False keeps the edit open, since `alTerminar` closes only on true.
        return false;
      }
      // Uploaded once: a second try of the row does not send it again.
      const ahora = { ...datos, foto };
      // `datos` in this run still holds the old photo, so the row is built from `ahora`; the state
      // is updated for the next try.
      cambiar({ foto });
      const { createProduct, updateProduct } = useProductStore.getState();
      const cambios = cambiosDelFormulario(inicial, ahora);
      // An existing product with no changes ends as saved, without a request. A new one is written
      // even if it equals the initial form, as one filled from a scanned code may.
      if (producto && Object.keys(cambios).length === 0) return true;
      // An update sends only the changed columns, while a new product needs its whole row.
      const guardado = producto
        ? await updateProduct(producto.id, cambios)
        : await createProduct(companyId!, filaDelFormulario(ahora));
      if (!guardado) {
        const { error } = useProductStore.getState();
        // A lost connection, or a failure without a message, gets the advice about the connection;
        // any other error is shown in the store's words.
        const porQue =
          !error || error === SIN_CONEXION ? 'Revisa tu conexión e inténtalo de nuevo.' : error;
        showAlert('No se pudo guardar', `Tus cambios siguen aquí. ${porQue}`);
      }
      return !!guardado;
    },
    {
      alTerminar: (listo) => {
        if (!listo) return;
        pulsoDe('exito');
        terminar();
      },
    },
  );
  const alGuardar = () => {
    // A price is required only for a new product, hence `!producto`.
    const falta = queFalta(datos, !producto);
    if (falta) showAlert(falta.titulo, falta.texto);
    else guardar.hacer();
  };

  // Does nothing for a new product, which has no row to delete. The question shows the name as it
  // stands in the form, even if it is not saved yet.
  const eliminar = () =>
    producto &&
    showAlert('Eliminar producto', `¿Eliminar "${datos.nombre}"?`, [
      { text: 'Cancelar', style: 'cancel' },
      {
        text: 'Eliminar',
        style: 'destructive',
        onPress: async () => {
          const { deleteProduct } = useProductStore.getState();
          // A deletion ends the edit the same way as a save; a failure leaves it open.
          if (await deleteProduct(producto.id)) terminar();
          else showAlert('No se pudo eliminar', useProductStore.getState().error ?? '');
        },
      },
    ]);

  return { datos, cambiar, sinGuardar, alGuardar, guardando: guardar.ocupado, eliminar };
}
