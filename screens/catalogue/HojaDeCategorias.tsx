/*
 * Shows the sheet where a product's category is chosen, and where categories are created, renamed
 * and removed. The list and the counts come from the category and product stores, while the choice
 * itself belongs to the parent and travels back through `alElegir` at the moment of the tap. Local
 * state holds only what is being typed: one rename and one new name. Both are saved from their own
 * controls through `guardar`, or together by the Listo button through `terminar`, which closes the
 * sheet only when both succeed. Removing asks first, then empties the category on the server
 * before deleting it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Categoria } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Campo, FilaRadio, HojaEnPantalla } from '@/ui';
import { FilaDeCategoria } from './FilaDeCategoria';
import { vaciarCategoria } from './servidor';

interface Props {
  visible: boolean;
  /**
   * Null means "Sin categoría", which is a valid choice with its own radio row.
   */
  elegida: string | null;
  alElegir: (categoriaId: string | null) => void;
  alCerrar: () => void;
}

/**
 * Mounting the inner component only while visible gives each opening fresh state: a half-typed
 * name from the last time is gone.
 */
export function HojaDeCategorias({ visible, ...resto }: Props) {
  return visible ? <Abierta {...resto} /> : null;
}

function Abierta({ elegida, alElegir, alCerrar }: Omit<Props, 'visible'>) {
  const companyId = useProfileStore((s) => s.company?.id);
  const categorias = useCategoryStore((s) => s.categories);
  const productos = useProductStore((s) => s.products);
  // Only one row is renamed at a time. The row whose id matches receives this text and the others
  // receive null, so typing in another row replaces the pending rename.
  const [renombre, setRenombre] = useState<{ id: string; texto: string } | null>(null);
  const [nueva, setNueva] = useState('');
  // Counts the products held in the store, so it serves the row and the question;
  // `vaciarCategoria` does not depend on it.
  const cuantosEn = (id: string) => productos.filter((uno) => uno.category_id === id).length;

  /** Like `crear`, answers false when what was typed could not be saved. */
  const renombrar = async () => {
    const name = renombre?.texto.trim();
    // No rename open, or a name of blanks only, counts as nothing to save and answers true, so
    // that Listo can go on to `crear`.
    if (!renombre || !name) return true;
    const { updateCategory } = useCategoryStore.getState();
    if (!(await updateCategory(renombre.id, { name }))) {
      // The error is read again from the store after the await, because the update has only just
      // set it.
      showAlert('No se pudo renombrar', useCategoryStore.getState().error ?? '');
      return false;
    }
    // Cleared on success only; after a failure the typed text stays in the row for another try.
    setRenombre(null);
    return true;
  };
  const crear = async () => {
    const name = nueva.trim();
    // An empty field is not a failure: Listo is also pressed just to leave.
    if (!name || !companyId) return true;
    const categoria = await useCategoryStore.getState().createCategory(companyId, { name });
    if (!categoria) {
      showAlert('No se pudo crear', 'Revisa el nombre e inténtalo de nuevo.');
      return false;
    }
    // A category just created becomes the chosen one. Clearing the field afterwards keeps a later
    // press of Listo from creating it a second time.
    alElegir(categoria.id);
    setNueva('');
    return true;
  };
  // Takes the function to run, so the row, the keyboard and the Agregar button share one busy
  // state.
  const guardar = useAccion(async (hacer: () => Promise<boolean>) => hacer());
  // Whoever types a name and presses the big button means that name.
  const terminar = useAccion(async () => (await renombrar()) && (await crear()), {
    // With `&&` a failed rename skips `crear`, and the sheet stays open with the typed text in
    // place.
    alTerminar: (listo) => listo && alCerrar(),
  });

  const quitar = async ({ id }: Categoria) => {
    if (!companyId) return;
    // The products leave the category first, and the deletion is tried only if that worked. Both
    // outcomes become a boolean, so a rejected update reaches the same alert as a failed deletion.
    const vacia = await vaciarCategoria(companyId, id).then(
      () => true,
      () => false,
    );
    if (!vacia || !(await useCategoryStore.getState().deleteCategory(id)))
      return showAlert('No se pudo quitar', 'Sigue en uso. Inténtalo de nuevo.');
    // Without this the parent would keep the id of a category that no longer exists.
    if (elegida === id) alElegir(null);
    // `vaciarCategoria` writes straight to the server, so the store's products still carry the old
    // `category_id` until they are read again.
    useProductStore.getState().fetchProducts(companyId);
  };
  const preguntar = (categoria: Categoria) => {
    // With n = 1 the text reads "1 producto queda sin categoría", with 3 "3 productos quedan sin
    // categoría"; with 0 the question names the category instead.
    const n = cuantosEn(categoria.id);
    const quedan = n === 1 ? '1 producto queda' : `${n} productos quedan`;
    showAlert(
      'Quitar categoría',
      n > 0
        ? `${quedan} sin categoría. No se borra lo que vendes.`
        : `Se quita «${categoria.name}».`,
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Quitar', style: 'destructive', onPress: () => quitar(categoria) },
      ],
    );
  };

  return (
    <HojaEnPantalla
      visible
      alta
      alCerrar={alCerrar}
      titulo="Categoría"
      detalle="Dónde aparece en Punto de Venta"
      icono="ajustes"
      color="turquesa"
      pie={
        <Boton cargando={terminar.ocupado} onPress={terminar.hacer}>
          Listo
        </Boton>
      }
    >
      <View accessibilityRole="radiogroup" accessibilityLabel="Categoría" style={e.lista}>
        <FilaRadio
          titulo="Sin categoría"
          detalle="No sale en un grupo del punto de venta"
          activa={elegida === null}
          onPress={() => alElegir(null)}
        />
        {categorias.map((categoria) => (
          <FilaDeCategoria
            key={categoria.id}
            categoria={categoria}
            cuantos={cuantosEn(categoria.id)}
            activa={elegida === categoria.id}
            alElegir={() => alElegir(categoria.id)}
            nombre={renombre?.id === categoria.id ? renombre.texto : null}
            alRenombrar={(texto) => setRenombre({ id: categoria.id, texto })}
            alGuardar={() => guardar.hacer(renombrar)}
            alQuitar={() => preguntar(categoria)}
          />
        ))}
      </View>
      <View style={e.nueva}>
        <Campo
          etiqueta="Nueva categoría"
          placeholder="Pasteles"
          value={nueva}
          onChangeText={setNueva}
          onSubmitEditing={() => guardar.hacer(crear)}
          returnKeyType="done"
          style={e.campo}
        />
        <Boton
          tamano="m"
          variante="suave"
          ancho="auto"
          apagado={!nueva.trim()}
          cargando={guardar.ocupado}
          onPress={() => guardar.hacer(crear)}
          style={e.agregar}
        >
          Agregar
        </Boton>
      </View>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  lista: { marginTop: 8, gap: 2 },
  nueva: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 14, marginBottom: 8 },
  campo: { flex: 1 },
  agregar: { alignSelf: 'center' },
});
