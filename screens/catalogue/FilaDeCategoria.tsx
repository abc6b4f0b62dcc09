/*
 * Draws one category as a row that is either a choice or a name being edited, with a delete button
 * in both cases. It keeps no state: `nombre` decides which of the two is drawn, and the owner
 * changes it in answer to the callbacks.
 */
import { StyleSheet, TextInput, View } from 'react-native';
import type { Categoria } from '@/lib/api/filas';
import { FilaRadio, Redondo } from '@/ui';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from '@/ui/controles/entrada';
import { FAMILIA } from '@/ui/familia';
import { app } from '@/ui/tokens';

interface Props {
  categoria: Categoria;
  /**
   * The number of products shown under the name; it isn't worked out here.
   */
  cuantos: number;
  activa: boolean;
  alElegir: () => void;
  /** The new name while it is typed. */
  nombre: string | null;
  /**
   * Called on each change of the text, and also by the pencil with the current name. That first
   * call is what starts the editing, since it makes `nombre` something other than null.
   */
  alRenombrar: (nombre: string) => void;
  /**
   * Reached from the keyboard's done key and from the check button. It carries no text, so the
   * owner saves the `nombre` it already holds.
   */
  alGuardar: () => void;
  alQuitar: () => void;
}

/**
 * 0 gives 'Vacía', 1 gives '1 producto' and 5 gives '5 productos'.
 */
const enPalabras = (n: number) => (n === 0 ? 'Vacía' : n === 1 ? '1 producto' : `${n} productos`);

export function FilaDeCategoria({
  categoria,
  cuantos,
  activa,
  alElegir,
  nombre,
  alRenombrar,
  alGuardar,
  alQuitar,
}: Props) {
  // The test is against null, not for empty text: erasing the last letter leaves '' and the field
  // must stay open.
  return (
    <View style={e.fila}>
      {nombre !== null ? (
        <>
          <TextInput
            autoFocus
            accessibilityLabel="Nuevo nombre"
            value={nombre}
            onChangeText={alRenombrar}
            onSubmitEditing={alGuardar}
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
            onPress={alGuardar}
          />
        </>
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
            onPress={() => alRenombrar(categoria.name)}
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
