/*
 * Lays out the full-height sheet around the form state and actions that `useEditarProducto`
 * returns. The fields and the category sheet write through the same `cambiar`, so a chosen
 * category is one more change to the form. A null `producto` means a new one: the title changes
 * and there is no delete button.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { preguntarSiDescarta } from '@/screens/comunes/preguntarSiDescarta';
import { Boton } from '@/ui';
import { HojaCompleta } from '@/ui/hojas/HojaCompleta';
import { CamposDelProducto } from './CamposDelProducto';
import { HojaDeCategorias } from './HojaDeCategorias';
import { type ProductoPorEditar, useEditarProducto } from './useEditarProducto';

/** Creates, changes and deletes one product. It is drawn only while it is open. */
export function EditDrawer(props: ProductoPorEditar) {
  const { producto, alCerrar } = props;
  const { datos, cambiar, sinGuardar, alGuardar, guardando, eliminar } = useEditarProducto(props);
  // Kept apart from `datos`: whether the category sheet is open is no part of the product.
  const [eligeCategoria, setEligeCategoria] = useState(false);

  // Closing with unsaved changes asks first and hands `alCerrar` to the question; without changes
  // it closes at once.
  return (
    <HojaCompleta
      visible
      alCerrar={() => (sinGuardar ? preguntarSiDescarta(alCerrar) : alCerrar())}
      titulo={producto ? 'Editar producto' : 'Nuevo producto'}
      derecha={
        <Boton tamano="p" cargando={guardando} onPress={alGuardar} style={e.guardar}>
          Guardar
        </Boton>
      }
      encima={
        <HojaDeCategorias
          visible={eligeCategoria}
          elegida={datos.categoria}
          alElegir={(categoria) => cambiar({ categoria })}
          alCerrar={() => setEligeCategoria(false)}
        />
      }
    >
      <CamposDelProducto
        datos={datos}
        cambiar={cambiar}
        nombreGuardado={producto?.name}
        alElegirCategoria={() => setEligeCategoria(true)}
      />
      {producto && (
        <Boton variante="peligro" onPress={eliminar} style={e.eliminar}>
          Eliminar producto
        </Boton>
      )}
    </HojaCompleta>
  );
}

const e = StyleSheet.create({
  guardar: { alignSelf: 'center' },
  eliminar: { marginTop: 24 },
});
