/*
 * Draws the form for one line and the button that saves it, as two components because they stand
 * in different places of the step. Both get their values from the same useFormulario state, so
 * they agree on what is lacking. On each render the typed texts become an article, which runs
 * through the emission builder to give the discount and total shown. Saving belongs to guardar,
 * and nothing here writes to the draft.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { lineaSegunTipo } from '@/emission/builders/lineaSegunTipo';
import { DONACION } from '@/emission/builders/sumas';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Campo, Campos, Carta, Columna, Dos, Fuerte, H2, Icono, useAltoDelTeclado } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { FAMILIA } from '@/ui/familia';
import { Select } from '@/ui/older/Select';
import { app, letra, tabular } from '@/ui/tokens';
import { BotonQueDice } from '../BotonQueDice';
import { ITEMS } from '../porTipo';
import { Descuento } from './Descuento';
import { articuloDe, erroresAlEscribir, loQueLeFalta } from './formulario';
import type { FormularioAbierto } from './useFormulario';

/**
 * The whole state of useFormulario is spread in by the parent, with the document type beside it,
 * since it decides labels, checks and the total.
 */
interface Props extends FormularioAbierto {
  tipo: TipoDte;
  /** There is something else to do on this step. */
  seCancela: boolean;
  /** The keyboard has come up. */
  alEscribir: () => void;
}

/**
 * The donation classes come from the emission code, so the form and the document share one set of
 * numbers. Select works with strings, so they are turned into text for it and back with Number on
 * a choice.
 */
const { dinero: DINERO, bienes: BIENES, servicios: SERVICIOS } = DONACION;
const DONACIONES = [
  { value: String(DINERO), label: 'Dinero' },
  { value: String(BIENES), label: 'Bienes' },
  { value: String(SERVICIOS), label: 'Servicios' },
];

/**
 * Takes the place of DESCRIPCION when a donation is in money. Only label and placeholder change:
 * the text typed before stays.
 */
const EN_DINERO = {
  etiqueta: 'Breve detalle de donación en Dinero (obligatorio)',
  placeholder: 'Ej: Donación en efectivo para fondos comunes...',
};
const DESCRIPCION = {
  etiqueta: 'Descripción',
  placeholder: 'Ej: Laptop Dell, Consultoría técnica...',
};

export function FormularioDeArticulo({
  tipo,
  seCancela,
  alEscribir,
  formulario,
  errores,
  editando,
  cambiar,
  guardar,
  cerrar,
}: Props) {
  // Reduced to a yes or no, so the effect runs when the keyboard comes or goes, and not at each
  // change of its height.
  const escribiendo = useAltoDelTeclado() > 0;
  useEffect(() => {
    if (escribiendo) alEscribir();
  }, [escribiendo, alEscribir]);
  const { pista, precio: etiquetaDelPrecio, donacion } = ITEMS[tipo];
  // The fields hold text as typed; the numbers below come from this conversion and are not kept.
  const articulo = articuloDe(formulario, tipo);
  const { quantity, price } = articulo;
  // The builder expects the price as unitPrice, hence the renaming. Taking the amounts from it,
  // rather than reckoning them here, keeps the shown total in step with the document's own rules
  // for the type.
  const { montoDescu, venta } = lineaSegunTipo({ ...articulo, unitPrice: price }, tipo);
  // These errors are worked out anew from the present text at each render, while errores comes
  // from the form's state. Quantity can have both, and the one about the present text goes first.
  const aLaVista = erroresAlEscribir(formulario, tipo);
  // The amount before any discount. A quantity of 2 at 5 gives 10, which is struck through beside
  // the total once montoDescu is above 0. While it is 0, as with an empty price, the total row
  // stays hidden, and so it does if the sale would be negative.
  const bruto = quantity * price;
  return (
    <Carta>
      <View style={e.cabeza}>
        <H2>{editando ? 'Editar item' : 'Agregar nuevo item'}</H2>
        {seCancela && (
          <Pressable accessibilityRole="button" {...alrededor(12)} onPress={cerrar}>
            <Text style={e.cancelar}>Cancelar</Text>
          </Pressable>
        )}
      </View>
      {donacion && (
        <Select
          label="Tipo de donación (obligatorio)"
          placeholder="Seleccionar tipo..."
          value={String(formulario.donacion)}
          options={DONACIONES}
          searchable={false}
          onChange={(clase) => cambiar({ donacion: Number(clase) })}
        />
      )}
      <Campos>
        <Campo
          {...(donacion && formulario.donacion === DINERO ? EN_DINERO : DESCRIPCION)}
          multiline
          value={formulario.descripcion}
          error={errores.description}
          onChangeText={(descripcion) => cambiar({ descripcion }, 'description')}
        />
        {donacion && formulario.donacion === BIENES && (
          <CampoMonto
            etiqueta="Depreciación ($) (sólo para bienes usados)"
            placeholder="0.00"
            value={formulario.depreciacion}
            error={aLaVista.depreciacion}
            onChangeText={(depreciacion) => cambiar({ depreciacion })}
          />
        )}
        <Dos>
          <Columna>
            <Campo
              etiqueta="Cantidad"
              placeholder="Ej: 1"
              keyboardType="decimal-pad"
              autoComplete="off"
              selectTextOnFocus
              value={formulario.cantidad}
              error={aLaVista.cantidad ?? errores.quantity}
              onChangeText={(cantidad) => cambiar({ cantidad }, 'quantity')}
            />
          </Columna>
          <Columna>
            <CampoMonto
              etiqueta={etiquetaDelPrecio}
              placeholder="0.00"
              selectTextOnFocus
              returnKeyType="done"
              value={formulario.precio}
              error={errores.price}
              onChangeText={(precio) => cambiar({ precio }, 'price')}
              onSubmitEditing={() => !loQueLeFalta(formulario, tipo) && guardar()}
            />
          </Columna>
        </Dos>
      </Campos>
      {pista && (
        <View style={e.pista}>
          <Icono nombre="info" tamano={16} color={app.azul} />
          <Text style={[letra.ayuda, e.textoDePista]}>
            {pista[0]}
            <Fuerte>{pista[1]}</Fuerte>
            {pista[2]}
          </Text>
        </View>
      )}
      {/* A donation has no discount. */}
      {!donacion && (
        <Descuento
          puesto={formulario.conDescuento}
          porcentaje={formulario.descuento}
          monto={montoDescu}
          alCambiar={cambiar}
        />
      )}
      {bruto > 0 && venta >= 0 && (
        <View style={e.total}>
          <Text style={[letra.filaTitulo, e.etiqueta]}>Total item:</Text>
          {montoDescu > 0 && <Text style={e.antes}>{formatCurrency(bruto)}</Text>}
          <Text style={letra.monto}>{formatCurrency(venta)}</Text>
        </View>
      )}
    </Carta>
  );
}

/** Stands at the bottom of the step, over the keyboard too. */
export function BotonDelFormulario({
  tipo,
  formulario,
  editando,
  guardar,
}: Pick<Props, 'tipo' | 'formulario' | 'editando' | 'guardar'>) {
  // The same loQueLeFalta guards the keyboard's done key in the price field, so both ways to save
  // ask for the same things. A rule added to one alone would let the other pass.
  return (
    <BotonQueDice falta={loQueLeFalta(formulario, tipo)} onPress={guardar}>
      {editando ? 'Guardar cambios' : 'Agregar item'}
    </BotonQueDice>
  );
}

/**
 * The label takes the free width, which pushes the amounts to the right edge. Baseline alignment
 * keeps the struck amount level with the total despite their different type.
 */
const e = StyleSheet.create({
  cabeza: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: 14,
  },
  cancelar: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 20, color: app.texto2 },
  pista: { flexDirection: 'row', gap: 8, marginTop: 12, marginHorizontal: 2 },
  textoDePista: { flex: 1, color: app.texto2 },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 8, marginTop: 12 },
  etiqueta: { flex: 1 },
  antes: { ...letra.valor, ...tabular, textDecorationLine: 'line-through' },
});
