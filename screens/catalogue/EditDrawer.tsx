import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';
import { PistaDeIVA } from '@/screens/comunes/PistaDeIVA';
import { preguntarSiDescarta } from '@/screens/comunes/preguntarSiDescarta';
import { usePreguntarAlSalir } from '@/screens/comunes/usePreguntarAlSalir';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Campo, Campos, Columna, Dos, Fila, Grupo, Interruptor, Sec, Segmento } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { HojaCompleta } from '@/ui/hojas/HojaCompleta';
import { Existencias } from './Existencias';
import { FotoEditable } from './FotoEditable';
import { HojaDeCategorias } from './HojaDeCategorias';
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
import { TributosDelProducto } from './TributosDelProducto';

const TRATAMIENTOS = [
  { valor: 'GRAVADO', etiqueta: 'Gravado' },
  { valor: 'EXENTO', etiqueta: 'Exento' },
] as const;

const TIPOS = [
  { valor: 'B', etiqueta: 'Bien' },
  { valor: 'S', etiqueta: 'Servicio' },
] as const;

interface Props {
  /** The product being edited; null for a new one. */
  producto: Producto | null;
  /** A scanned code that the new one begins with. */
  codigo?: CodigoNuevo;
  alCerrar: () => void;
  /** Something was saved or deleted. */
  alCambiar: () => void;
}

/** Creates, changes and deletes one product. It is drawn only while it is open. */
export function EditDrawer({ producto, codigo, alCerrar, alCambiar }: Props) {
  const companyId = useProfileStore((s) => s.company?.id);
  const categorias = useCategoryStore((s) => s.categories);
  const [inicial] = useState(() => {
    if (producto) return formularioDe(producto);
    return codigo ? formularioDeCodigo(codigo, categorias) : PRODUCTO_NUEVO;
  });
  const [datos, setDatos] = useState(inicial);
  const [eligeCategoria, setEligeCategoria] = useState(false);
  const cambiar = (cambios: Partial<FormularioDeProducto>) =>
    setDatos((antes) => ({ ...antes, ...cambios }));
  const terminar = () => {
    alCambiar();
    alCerrar();
  };
  const sinGuardar = Object.keys(cambiosDelFormulario(inicial, datos)).length > 0;
  usePreguntarAlSalir(sinGuardar);

  const guardar = useAccion(
    async () => {
      let foto: string;
      try {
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
        return false;
      }
      // Uploaded once: a second try of the row does not send it again.
      const ahora = { ...datos, foto };
      cambiar({ foto });
      const { createProduct, updateProduct } = useProductStore.getState();
      const cambios = cambiosDelFormulario(inicial, ahora);
      if (producto && Object.keys(cambios).length === 0) return true;
      const guardado = producto
        ? await updateProduct(producto.id, cambios)
        : await createProduct(companyId!, filaDelFormulario(ahora));
      if (!guardado)
        showAlert(
          'No se pudo guardar',
          'Tus cambios siguen aquí. Revisa tu conexión e inténtalo de nuevo.',
        );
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
    const falta = queFalta(datos, !producto);
    if (falta) showAlert(falta.titulo, falta.texto);
    else guardar.hacer();
  };

  const eliminar = () =>
    producto &&
    showAlert('Eliminar producto', `¿Eliminar "${datos.nombre}"?`, [
      { text: 'Cancelar', style: 'cancel' },
      {
        text: 'Eliminar',
        style: 'destructive',
        onPress: async () => {
          const { deleteProduct } = useProductStore.getState();
          if (await deleteProduct(producto.id)) terminar();
          else showAlert('No se pudo eliminar', useProductStore.getState().error ?? '');
        },
      },
    ]);

  return (
    <HojaCompleta
      visible
      alCerrar={() => (sinGuardar ? preguntarSiDescarta(alCerrar) : alCerrar())}
      titulo={producto ? 'Editar producto' : 'Nuevo producto'}
      derecha={
        <Boton tamano="p" cargando={guardar.ocupado} onPress={alGuardar} style={e.guardar}>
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
      <FotoEditable datos={datos} nombreGuardado={producto?.name} alCambiar={cambiar} />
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
          onPress={() => setEligeCategoria(true)}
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
  campos: { marginTop: 16 },
  grupo: { marginTop: 26 },
  porcentaje: { marginTop: 10 },
  eliminar: { marginTop: 24 },
});
