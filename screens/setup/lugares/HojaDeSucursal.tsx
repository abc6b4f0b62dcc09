/*
 * Puts the place form in a full sheet with its save button and, for an existing place, the button
 * that retires it. `useEditarLugar` holds the form and the actions, `useSelectores` turns the
 * territory into fields and a picker, and `CamposDelLugar` draws the result.
 */
import { StyleSheet } from 'react-native';
import { TIPO_ESTABLECIMIENTO } from '@/lib/fiscal/catalogos/establecimientos';
import { selectoresDelLugar } from '@/screens/comunes/selectores';
import { useSelectores } from '@/screens/comunes/useSelectores';
import { Ayuda, Boton } from '@/ui';
import { HojaCompleta } from '@/ui/hojas/HojaCompleta';
import { CamposDelLugar } from './CamposDelLugar';
import { type LugarPorEditar, useEditarLugar } from './useEditarLugar';

interface Props extends LugarPorEditar {
  visible: boolean;
}

/** Registers, edits or retires a place. Each opening starts anew; it is the last child of `Pantalla`. */
export const HojaDeSucursal = ({ visible, ...resto }: Props) => visible && <Abierta {...resto} />;

/**
 * Mounted only while the sheet is visible. The hook fills its form in a state initialiser, so
 * staying mounted between openings would show the values of the previous place.
 */
function Abierta(props: LugarPorEditar) {
  const { editando, onClose } = props;
  const lugar = useEditarLugar(props);
  const { form, cambiar } = lugar;
  // Paired with the selectors by position, so the order must stay department, municipality,
  // district. With no department chosen the second reads "Primero el departamento"; once there is
  // one it reads "Elige el municipio".
  const pistas = [
    'Elige el departamento',
    form.departamento ? 'Elige el municipio' : 'Primero el departamento',
    form.municipio ? 'Elige el distrito' : 'Primero el municipio',
  ];
  // Gives two parts: `campos` goes inside the form, and `hoja` goes to `encima`, as a layer of the
  // sheet and not of its scrolling content.
  const territorio = useSelectores(
    selectoresDelLugar(form, cambiar).map((selector, i) => ({
      ...selector,
      placeholder: pistas[i],
    })),
  );
  // Follows the form and not the starting value, so the title of a new place changes as soon as
  // another kind is tapped. When editing, the title stays fixed.
  const esMatriz = form.tipo === TIPO_ESTABLECIMIENTO.CASA_MATRIZ;

  // Closing is ignored while a save is running, so the sheet stays until the outcome is known. One
  // stored authority code, of either sort, is enough for those fields to start open.
  return (
    <HojaCompleta
      visible
      titulo={editando ? 'Editar ubicación' : esMatriz ? 'Tu casa matriz' : 'Nueva ubicación'}
      alCerrar={() => !lugar.guardando && onClose()}
      encima={territorio.hoja}
      pie={
        <>
          {lugar.hayErrores && <Ayuda tono="mal">Revisa lo que está marcado en rojo.</Ayuda>}
          <Boton cargando={lugar.guardando} onPress={lugar.alGuardar}>
            Guardar
          </Boton>
        </>
      }
    >
      <CamposDelLugar
        form={form}
        cambiar={cambiar}
        errorDe={lugar.errorDe}
        otras={lugar.otras}
        teniaCodigosMH={!!(editando?.cod_establecimiento_mh || editando?.cod_punto_venta_mh)}
        territorio={territorio.campos}
      />
      {editando && (
        <Boton
          variante="peligro"
          tamano="m"
          icono="apagar"
          cargando={lugar.dandoDeBaja}
          onPress={() => lugar.preguntarPorLaBaja(editando)}
          style={e.aparte}
        >
          Dar de baja esta ubicación
        </Boton>
      )}
    </HojaCompleta>
  );
}

const e = StyleSheet.create({ aparte: { marginTop: 14 } });
