import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import type { Categoria } from '@/lib/filas';
import { showAlert } from '@/lib/showAlert';
import { useAccion } from '@/lib/useAccion';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { FilaRadio, Redondo } from '@/ui';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from '@/ui/controles/entrada';
import { FAMILIA } from '@/ui/familia';
import { app } from '@/ui/tokens';

interface Props {
  categoria: Categoria;
  cuantos: number;
  activa: boolean;
  alElegir: () => void;
  renombrando: boolean;
  alRenombrar: (abierto: boolean) => void;
  alQuitar: () => void;
}

const enPalabras = (n: number) => (n === 0 ? 'Vacía' : n === 1 ? '1 producto' : `${n} productos`);

export function FilaDeCategoria({
  categoria,
  cuantos,
  activa,
  alElegir,
  renombrando,
  alRenombrar,
  alQuitar,
}: Props) {
  return (
    <View style={e.fila}>
      {renombrando ? (
        <Renombrar categoria={categoria} alTerminar={() => alRenombrar(false)} />
      ) : (
        <>
          <FilaRadio
            titulo={categoria.name}
            detalle={enPalabras(cuantos)}
            activa={activa}
            onPress={alElegir}
            style={e.radio}
          />
          <Redondo
            vacio
            icono="lapiz"
            tamano={40}
            tamanoIcono={18}
            color={app.texto2}
            etiqueta={`Renombrar ${categoria.name}`}
            onPress={() => alRenombrar(true)}
          />
        </>
      )}
      <Redondo
        vacio
        icono="basura"
        tamano={40}
        tamanoIcono={18}
        color={app.rojo}
        etiqueta={`Quitar ${categoria.name}`}
        onPress={alQuitar}
      />
    </View>
  );
}

function Renombrar({ categoria, alTerminar }: { categoria: Categoria; alTerminar: () => void }) {
  const [nombre, setNombre] = useState(categoria.name);
  const guardar = useAccion(async () => {
    const name = nombre.trim();
    if (!name) return;
    if (await useCategoryStore.getState().updateCategory(categoria.id, { name })) alTerminar();
    else showAlert('No se pudo renombrar', useCategoryStore.getState().error ?? '');
  });
  return (
    <>
      <TextInput
        autoFocus
        accessibilityLabel="Nuevo nombre"
        value={nombre}
        onChangeText={setNombre}
        onSubmitEditing={() => guardar.hacer()}
        returnKeyType="done"
        {...COLORES_DE_ENTRADA}
        style={[e.entrada, ENTRADA_EN_LA_WEB]}
      />
      <Redondo
        vacio
        icono="check"
        tamano={40}
        tamanoIcono={20}
        color={app.menta}
        etiqueta="Guardar nombre"
        onPress={() => guardar.hacer()}
      />
    </>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center' },
  radio: { flex: 1, minWidth: 0 },
  entrada: {
    flex: 1,
    minWidth: 0,
    height: 46,
    marginVertical: 4,
    paddingHorizontal: 14,
    borderRadius: 14,
    backgroundColor: app.s3,
    fontFamily: FAMILIA.sans,
    fontSize: 16,
    color: app.texto,
  },
});
