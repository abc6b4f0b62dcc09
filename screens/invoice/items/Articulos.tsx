/*
 * Builds the items step for documents with priced lines. Lines reach the draft by two ways:
 * through the form, which the catalogue also fills, or straight from a sector's calculator. The
 * form's state lives in useFormulario and is spread to the catalogue, the form and its button, so
 * the three work on the same values. Before the step goes on, alRevisar checks what could still
 * hold it back.
 */
import { useCallback, useRef, useState } from 'react';
import { View } from 'react-native';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { useEstable } from '@/lib/hooks/useEstable';
import type { ArticuloDelBorrador, NuevoArticulo } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { errorDeLargo, LARGOS } from '@/validation/reglasDeEntrada';
import { faltasDelTercero } from '@/validation/validateDraft';
import { ITEMS } from '../porTipo';
import type { PropsDelRegistro } from '../registros/PropsDelRegistro';
import { AbrirFormulario } from './AbrirFormulario';
import { Agregado } from './Agregado';
import { Catalogo } from './Catalogo';
import { FuelPlugIn } from './calculadoras/FuelPlugIn';
import { HotelPlugIn } from './calculadoras/HotelPlugIn';
import { lineaDeCombustible } from './calculadoras/lineaDeCombustible';
import { lineaDeHospedaje } from './calculadoras/lineaDeHospedaje';
import { DetallesDelDocumento } from './DetallesDelDocumento';
import { BotonDelFormulario, FormularioDeArticulo } from './FormularioDeArticulo';
import { Lineas } from './Lineas';
import { MarcoDeItems } from './MarcoDeItems';
import { useALaVista } from './useALaVista';
import { useFormulario } from './useFormulario';

/** The priced lines of a document: picked, written or calculated. */
export function Articulos({ borrador }: PropsDelRegistro) {
  const { document_type: tipo, items } = borrador;
  // Actions are read from the store without subscribing; the lines to draw come in with the
  // borrador prop.
  const { addItem, removeItem } = useInvoiceStore.getState();
  const company = useProfileStore((s) => s.company);
  const [agregados, setAgregados] = useState(0);
  /** The step was to go on: what it lacks is told at its field. */
  const [pedido, setPedido] = useState(false);

  const { cuerpo, colocar, mostrar, subir } = useALaVista();
  const formulario = useFormulario(borrador, {
    alAbrir: mostrar,
    // Each save raises the count that Agregado watches, so a second save tells its toast again.
    alGuardar: () => {
      setAgregados((antes) => antes + 1);
      subir();
    },
  });

  const editar = useEstable(formulario.editar);
  const quitar = useEstable(({ id }: ArticuloDelBorrador) =>
    showAlert('Eliminar item', '¿Estás seguro de eliminar este item?', [
      { text: 'Cancelar', style: 'cancel' },
      { text: 'Eliminar', style: 'destructive', onPress: () => removeItem(id) },
    ]),
  );
  // A calculated line skips the form and its alGuardar, so it gives a haptic pulse instead of the
  // toast.
  const agregarCalculado = (articulo: NuevoArticulo) => {
    addItem(articulo);
    pulsoDe('exito');
  };
  // A ref, since only alRevisar reads it, at the moment of the press; a change need not draw the
  // step again.
  const porAgregar = useRef(false);
  // Keeps one identity for the life of the step, so a calculator may list it among an effect's
  // dependencies without running that effect on each render.
  const alCalcular = useCallback((hay: boolean) => {
    porAgregar.current = hay;
  }, []);
  // Worked out on each render, so after a first refused try the messages at the fields follow what
  // is typed.
  const faltaDelTercero = faltasDelTercero(borrador, company?.nit);
  // Returns true only when the step may go on. The checks stop at the first that fails, so the
  // user gets one message at a time: notes too long, then the third party's data, then a
  // calculation not yet added.
  const alRevisar = () => {
    const sobra = errorDeLargo(borrador.observaciones, LARGOS.observaciones);
    if (sobra) {
      showAlert('Las observaciones son muy largas', sobra, [{ text: 'Entendido' }]);
      return false;
    }
    // No alert here: pedido lets DetallesDelDocumento show the messages at the fields, and mostrar
    // brings that part into view.
    if (Object.keys(faltaDelTercero).length > 0) {
      setPedido(true);
      mostrar();
      return false;
    }
    if (porAgregar.current)
      showAlert(
        'Falta agregar tu cálculo',
        'Lo que calculaste todavía no está en el documento. Agrégalo, o apaga el modo si no va.',
        [{ text: 'Entendido' }],
      );
    return !porAgregar.current;
  };
  // The document type must allow calculators and the company must be of that sector. A company has
  // one sector, so at most one of the two calculators shows.
  const calcula = (sector: string) => ITEMS[tipo].calculadoras && company?.sector === sector;

  return (
    <MarcoDeItems
      ref={cuerpo}
      borrador={borrador}
      listo={items.length > 0}
      alRevisar={alRevisar}
      boton={formulario.abierto && <BotonDelFormulario tipo={tipo} {...formulario} />}
      encima={<Agregado vez={agregados} />}
    >
      {calcula('combustibles') && (
        <FuelPlugIn
          tipoFactura={tipo}
          alCalcular={alCalcular}
          onAddFuelItem={(despacho) => agregarCalculado(lineaDeCombustible(despacho, tipo))}
        />
      )}
      {calcula('turismo') && (
        <HotelPlugIn
          tipoFactura={tipo}
          alCalcular={alCalcular}
          onAddHotelItem={(estancia) => agregarCalculado(lineaDeHospedaje(estancia))}
        />
      )}
      <Catalogo tipo={tipo} {...formulario} />
      {items.length > 0 && <Lineas items={items} alEditar={editar} alQuitar={quitar} />}
      <View style={{ marginVertical: 16 }} onLayout={colocar}>
        {formulario.abierto ? (
          <FormularioDeArticulo
            tipo={tipo}
            seCancela={items.length > 0}
            alEscribir={mostrar}
            {...formulario}
          />
        ) : (
          <AbrirFormulario onPress={formulario.abrirVacio} />
        )}
      </View>
      {items.length > 0 && !formulario.abierto && (
        <DetallesDelDocumento
          borrador={borrador}
          alTercero={pedido ? faltaDelTercero : undefined}
        />
      )}
    </MarcoDeItems>
  );
}
