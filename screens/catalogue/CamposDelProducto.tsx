/*
 * Draws the fields of the product form: photo, name, price, code, tax treatment, kind, stock,
 * discount and category. It holds no form state of its own: each control shows a value from
 * `datos` and reports a change through `cambiar`, and the owner passes the new `datos` back down.
 * Some answers decide which other fields appear. The category is picked elsewhere; here its row
 * just asks for the picker to open.
 */
import { StyleSheet, View } from 'react-native';
import { PistaDeIVA } from '@/screens/comunes/PistaDeIVA';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { Campo, Campos, Columna, Dos, Fila, Grupo, Interruptor, Sec, Segmento } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { Existencias } from './Existencias';
import { FotoEditable } from './FotoEditable';
import type { FormularioDeProducto } from './reglas/formularioDeProducto';
import { TributosDelProducto } from './TributosDelProducto';

/**
 * The values are the ones `datos.iva` holds; `as const` keeps them as literal types rather than
 * plain strings. 'GRAVADO' also brings up the price hint and is passed on to the taxes as
 * `gravado`.
 */
const TRATAMIENTOS = [
  { valor: 'GRAVADO', etiqueta: 'Gravado' },
  { valor: 'EXENTO', etiqueta: 'Exento' },
] as const;

/**
 * 'B' shows the stock block, 'S' hides it.
 */
const TIPOS = [
  { valor: 'B', etiqueta: 'Bien' },
  { valor: 'S', etiqueta: 'Servicio' },
] as const;

interface Props {
  datos: FormularioDeProducto;
  /**
   * Gets just the fields that changed, so the owner has to merge them into the rest of the form.
   */
  cambiar: (cambios: Partial<FormularioDeProducto>) => void;
  nombreGuardado?: string;
  /**
   * Carries no value: the chosen category comes back later through `datos.categoria`.
   */
  alElegirCategoria: () => void;
}

/**
 * Hiding a block doesn't clear its value. Switching to 'S' or turning the discount off sends that
 * one change, so `existencias` and `descuento` stay in `datos` and reappear when switched back.
 * Amounts are held as text: a price picked from the hint arrives as a number and is written with
 * two decimals, so 12.5 becomes '12.50'.
 */
export function CamposDelProducto({ datos, cambiar, nombreGuardado, alElegirCategoria }: Props) {
  // Needed to turn the stored category id into a name. An id that is no longer in the list, or
  // none at all, reads 'Sin categoría'.
  const categorias = useCategoryStore((s) => s.categories);
  return (
    <>
      <FotoEditable datos={datos} nombreGuardado={nombreGuardado} alCambiar={cambiar} />
      <Campos style={e.campos}>
        <Campo
          etiqueta="Nombre"
          value={datos.nombre}
          onChangeText={(nombre) => cambiar({ nombre })}
        />
        <Dos>
          <Columna>
            <CampoMonto
              etiqueta="Precio con IVA"
              value={datos.precio}
              onChangeText={(precio) => cambiar({ precio })}
            />
          </Columna>
          <Columna>
            <Campo
              etiqueta="SKU / código"
              placeholder="Código"
              autoCapitalize="characters"
              autoCorrect={false}
              value={datos.sku}
              onChangeText={(sku) => cambiar({ sku })}
            />
          </Columna>
        </Dos>
        {datos.iva === 'GRAVADO' && (
          <PistaDeIVA
            precio={datos.precio}
            onElegirPrecio={(precio) => cambiar({ precio: precio.toFixed(2) })}
          />
        )}
      </Campos>

      <Sec chica titulo="Tratamiento del IVA" />
      <Segmento
        etiqueta="Tratamiento del IVA"
        opciones={TRATAMIENTOS}
        valor={datos.iva}
        alCambiar={(iva) => cambiar({ iva })}
      />
      <TributosDelProducto
        gravado={datos.iva === 'GRAVADO'}
        elegidos={datos.tributos}
        alCambiar={(tributos) => cambiar({ tributos })}
      />

      <Sec chica titulo="Qué vendes" />
      <Segmento
        etiqueta="Qué vendes"
        opciones={TIPOS}
        valor={datos.tipo}
        alCambiar={(tipo) => cambiar({ tipo })}
      />
      {datos.tipo === 'B' && (
        <Existencias
          nombre={datos.nombre || 'producto'}
          existencias={datos.existencias}
          alCambiar={(existencias) => cambiar({ existencias })}
        />
      )}

      <Grupo style={e.grupo}>
        <Fila
          icono="porcentaje"
          color="lima"
          titulo="Descuento"
          detalle="Aplica en cada venta automáticamente"
          detalleLibre
          derecha={
            <Interruptor
              etiqueta="Descuento automático"
              valor={datos.conDescuento}
              alCambiar={(conDescuento) => cambiar({ conDescuento })}
            />
          }
        />
        <Fila
          icono="ajustes"
          color="turquesa"
          titulo="Categoría"
          detalle="Dónde aparece en Punto de Venta"
          detalleLibre
          valor={categorias.find(({ id }) => id === datos.categoria)?.name ?? 'Sin categoría'}
          flecha
          onPress={alElegirCategoria}
        />
      </Grupo>
      {datos.conDescuento && (
        <View style={e.porcentaje}>
          <CampoMonto
            etiqueta="Porcentaje"
            prefijo="%"
            value={datos.descuento}
            onChangeText={(descuento) => cambiar({ descuento })}
          />
        </View>
      )}
    </>
  );
}

const e = StyleSheet.create({
  campos: { marginTop: 16 },
  grupo: { marginTop: 26 },
  porcentaje: { marginTop: 10 },
});
