/*
 * Sums up the establishment in one line and, on request, opens a card to change its type and its
 * four codes. The summary reads the same form data as the fields, so it follows the typing. Two
 * local flags are kept apart: one for the card, one for the sheet of types. A code with a problem
 * forces the card open, whatever its flag says.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { nombreDelTipo } from '@/lib/fiscal/catalogos/establecimientos';
import { Ayuda, Campo, Enlace, HojaDeOpciones, Icono, Tarjeta } from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';
import { CampoDeTexto } from './CampoDeTexto';
import { conTipo } from './reglas/formulario';
import type { PropsDeGrupo } from './useFormulario';

/**
 * Values are strings with their leading zero and are matched strictly, so '01' is found and '1' is
 * not. For a type outside this list the selector gets no label.
 */
const TIPOS = [
  { value: '01', label: '01 · Sucursal / Agencia' },
  { value: '02', label: '02 · Casa Matriz' },
  { value: '04', label: '04 · Bodega' },
  { value: '07', label: '07 · Patio' },
];

/**
 * Each inner array is one row of two fields, and the first key of the row serves as its React key.
 * The const assertion keeps the keys literal, so they fit the form's keys. A code added here is
 * drawn and also takes part in the check that keeps the card open.
 */
const CODIGOS = [
  [
    ['codEstablecimiento', 'Código interno'],
    ['codEstablecimientoMh', 'Código del MH'],
  ],
  [
    ['codPuntoVenta', 'Punto de venta'],
    ['codPuntoVentaMh', 'Punto de venta MH'],
  ],
] as const;

/** How the authority knows the place: a line will do for most; who has branches opens the card. */
export function Establecimiento({ formulario }: PropsDeGrupo) {
  // Picking a type goes through conTipo with the whole form data instead of setting the one field,
  // so whatever it returns is applied as a single change.
  const { datos, cambiar, problemas } = formulario;
  const [abierto, setAbierto] = useState(false);
  const [eligiendo, setEligiendo] = useState(false);
  // A wrong code keeps the form from being saved, so it stays in sight.
  const conProblema = CODIGOS.flat().some(([clave]) => problemas[clave]);
  // While a code is wrong the link is hidden too, since tapping it could not close the card. Once
  // the code is right, abierto decides again.
  const aLaVista = abierto || conProblema;
  // In the summary the MH code comes first and the internal one stands in when it is empty: with
  // '' and 'M001' the line shows M001.
  const { tipoEstablecimiento: tipo, codEstablecimientoMh, codPuntoVentaMh } = datos;
  return (
    <View>
      <Ayuda style={e.resumen}>
        {[
          `Establecimiento del MH: ${nombreDelTipo(tipo).toLowerCase()}`,
          codEstablecimientoMh || datos.codEstablecimiento,
          codPuntoVentaMh || datos.codPuntoVenta,
        ].join(' · ')}
        {'  '}
        {!conProblema && (
          <Enlace onPress={() => setAbierto(!abierto)}>{abierto ? 'Listo' : 'Cambiar'}</Enlace>
        )}
      </Ayuda>
      {aLaVista && (
        <Tarjeta style={e.tarjeta}>
          <Ayuda style={e.resumen}>
            Vienen con los valores del MH para un negocio de una sola sede. Cambialos sólo si tienes
            sucursales o varios puntos de venta.
          </Ayuda>
          <Campo
            etiqueta="Tipo de establecimiento"
            valorDeSelector={TIPOS.find(({ value }) => value === tipo)?.label}
            alTocar={() => setEligiendo(true)}
            fin={<Icono nombre="abajo" tamano={18} color={noche.texto3} />}
          />
          {CODIGOS.map((par) => (
            <View key={par[0][0]} style={e.dos}>
              {par.map(([clave, etiqueta]) => (
                <View key={clave} style={e.mitad}>
                  <CampoDeTexto
                    formulario={formulario}
                    clave={clave}
                    etiqueta={etiqueta}
                    leer={(texto) => texto.trim().toUpperCase()}
                    autoCapitalize="characters"
                    autoCorrect={false}
                  />
                </View>
              ))}
            </View>
          ))}
        </Tarjeta>
      )}
      <HojaDeOpciones
        visible={eligiendo}
        titulo="Tipo de establecimiento"
        opciones={TIPOS}
        valor={tipo}
        alElegir={(elegido) => cambiar(conTipo(datos, elegido))}
        alCerrar={() => setEligiendo(false)}
      />
    </View>
  );
}

const e = StyleSheet.create({
  resumen: { marginTop: 0 },
  // The ground on which labels stand over a field's edge.
  tarjeta: { marginTop: 12, gap: 18, backgroundColor: noche.fondo },
  dos: { flexDirection: 'row', gap: 12 },
  mitad: { flex: 1, minWidth: 0 },
});
