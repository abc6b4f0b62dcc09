/*
 * Shows the chosen option in a labelled box and opens a sheet with the list when pressed. The
 * choice belongs to the parent: it arrives as `value` and goes back through `onChange`, while the
 * component itself keeps just whether the sheet is open. The box, its spoken label and the sheet's
 * title are worked out again from the props on each render.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { HojaConLista, type OpcionDeLista } from '../hojas/HojaConLista';
import { Icono } from '../iconos/Icono';
import { app, letra } from '../tokens';
import { caja } from './caja';

/**
 * The list's own option type without `detalle`, so the callers of this field have no such text to
 * give.
 */
type Opcion = Omit<OpcionDeLista, 'detalle'>;

interface Props {
  label?: string;
  /**
   * Null, undefined or a value that no option carries leaves the field unchosen, with the
   * placeholder showing.
   */
  value?: string | null;
  onChange: (value: string) => void;
  options: readonly Opcion[];
  placeholder?: string;
  error?: string;
  required?: boolean;
  searchable?: boolean;
}

/** Only the label, letter by letter: accents and blanks count. */
const hallar = (opciones: readonly Opcion[], consulta: string) =>
  opciones.filter(({ label }) => label.toLowerCase().includes(consulta.toLowerCase()));

/** A field whose list of options slides up. */
export function Select({
  label,
  value,
  onChange,
  options,
  placeholder = 'Seleccionar...',
  error,
  required = false,
  searchable = true,
}: Props) {
  const [abierta, setAbierta] = useState(false);
  // The first option with this value wins, so values should not repeat. Nothing is stored, so a
  // change of `options` or `value` shows on the next render.
  const elegida = options.find((opcion) => opcion.value === value);
  // `||` rather than `??`, so an empty label gets the general title too. It heads the sheet and
  // starts the spoken label, as in "Seleccionar: sin elegir".
  const titulo = label || 'Seleccionar';
  // With nothing to pick, the field fades and cannot be pressed, so an empty sheet is never opened
  // from here.
  const sinOpciones = options.length === 0;
  // An error outranks the open state: a field with an error stays red while its sheet is up. With
  // neither, `undefined` leaves the border of `caja.campo` as it is, 1 wide instead of 1.5.
  const acento = error ? app.rojo : abierta ? app.menta : undefined;
  return (
    <View style={caja.fuera}>
      <Pressable
        accessibilityRole="button"
        aria-disabled={sinOpciones}
        accessibilityLabel={`${titulo}: ${elegida?.label || 'sin elegir'}`}
        disabled={sinOpciones}
        onPress={() => {
          toque();
          setAbierta(true);
        }}
        style={({ pressed }) => [
          caja.campo,
          !!acento && { borderWidth: 1.5, borderColor: acento },
          sinOpciones && e.apagado,
          pressed && e.hundido,
        ]}
      >
        <View style={caja.columna}>
          {!!label && (
            <Text numberOfLines={2} style={[letra.etiqueta, !!error && e.rojo]}>
              {label}
              {required && <Text style={caja.obligatorio}> · obligatorio</Text>}
            </Text>
          )}
          <Text numberOfLines={1} style={[e.valor, !elegida && e.sinElegir]}>
            {elegida?.label || placeholder}
          </Text>
        </View>
        <Icono nombre="abajo" tamano={18} color={app.texto3} />
      </Pressable>
      {!!error && <Text style={[letra.ayuda, e.error]}>{error}</Text>}
      <HojaConLista
        visible={abierta}
        titulo={titulo}
        opciones={options}
        valor={value}
        alElegir={(elegido) => {
          // The parent hears of the choice first, then comes the `medio` touch, unlike the plain
          // one on opening. `abierta` is not changed here; that happens in `alCerrar`.
          onChange(elegido);
          toque('medio');
        }}
        alCerrar={() => setAbierta(false)}
        conBusca={searchable}
        buscaPrimero
        hallar={hallar}
        sinHallazgos={() => 'No se encontraron resultados'}
        vista={VISTA}
      />
    </View>
  );
}

/**
 * `rojo` colours the label and `error` the message under the box; both depend on the same `error`
 * prop.
 */
const e = StyleSheet.create({
  apagado: { opacity: 0.5 },
  hundido: { backgroundColor: app.s2 },
  rojo: { color: app.rojo },
  valor: { fontFamily: FAMILIA.sans, fontSize: 17, lineHeight: 24, color: app.texto },
  sinElegir: { color: app.texto3 },
  error: { marginTop: 6, marginLeft: 4, color: app.rojo },
});

/**
 * Look of the sheet, built once for the module instead of on each render. It may stand below
 * `Select` because it is read when the component renders, after the module has loaded. `as const`
 * keeps `grueso` a literal type, which would otherwise widen to `string`.
 */
const VISTA = {
  orillaDeAbajo: 12,
  cajaDeBuscar: { lado: 18, placeholder: 'Buscar...' },
  cerrar: { tamano: 18, color: app.texto },
  check: { tamano: 18, grosor: 'grueso' as const },
  tenue: app.texto3,
  estilos: StyleSheet.create({
    velo: { backgroundColor: 'rgba(2,4,3,0.6)' },
    caja: {
      maxHeight: '80%',
      borderTopLeftRadius: 34,
      borderTopRightRadius: 34,
      borderWidth: 1,
      borderColor: app.linea2,
      backgroundColor: app.s2,
    },
    asa: { width: 38, backgroundColor: 'rgba(255,255,255,0.22)' },
    cabeza: { paddingHorizontal: 20 },
    titulo: letra.h2,
    cerrar: {
      width: 36,
      height: 36,
      borderRadius: 18,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: app.s3,
    },
    busca: {
      height: 48,
      gap: 10,
      marginHorizontal: 20,
      marginBottom: 8,
      paddingHorizontal: 16,
      borderRadius: 24,
      backgroundColor: app.s3,
    },
    entrada: { fontFamily: FAMILIA.sans, fontSize: 16, color: app.texto },
    fila: { gap: 12, minHeight: 52, paddingVertical: 12, paddingHorizontal: 20 },
    filaHundida: { backgroundColor: app.s3 },
    filaActual: { backgroundColor: app.s3 },
    raya: { marginLeft: 20, backgroundColor: app.linea },
    texto: { fontFamily: FAMILIA.sans, fontSize: 16, lineHeight: 21, color: app.texto2 },
    textoActual: { fontFamily: FAMILIA.sansMedia, color: app.texto },
    vacio: { ...letra.chico, textAlign: 'center', paddingVertical: 36 },
  }),
};
