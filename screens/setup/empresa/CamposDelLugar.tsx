/*
 * Takes the department, municipality and district from three dependent lists, then the address and
 * the establishment codes. One options sheet serves the three selectors: a tap sets which list it
 * shows and opens it, and the choice is written back as a whole place. The selectors are worked
 * out anew from the form on each render, so a choice in one list shapes the next.
 */
import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { selectoresDeLugar } from '@/lib/fiscal/territorio/selectoresDeLugar';
import { Campo, HojaDeOpciones, Icono } from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';
import { CampoDeTexto } from './CampoDeTexto';
import { Establecimiento } from './Establecimiento';
import type { PropsDeGrupo } from './useFormulario';

/**
 * Same order as the selectors and as ANTES, since one index reads all three; a change of order has
 * to be made in each.
 */
const CLAVES = ['department', 'municipality', 'distrito'] as const;
/** Said when a list is touched before the one above it has been answered. */
const ANTES = [
  undefined,
  ['Primero el departamento', 'Elige el departamento y después el municipio.'],
  ['Primero el municipio', 'Elige el municipio y después el distrito.'],
] as const;

export function CamposDelLugar({ formulario }: PropsDeGrupo) {
  const { datos, cambiar, errorDe } = formulario;
  // Which list, also while its sheet slides away.
  const [cual, setCual] = useState(0);
  const [abierta, setAbierta] = useState(false);
  const selectores = selectoresDeLugar({
    departamento: datos.department,
    municipio: datos.municipality,
    distrito: datos.distrito,
  });
  // The index starts at 0 and is set just from the map below, so it points at an existing
  // selector.
  const actual = selectores[cual]!;

  // One below the other: side by side «San Salvador Centro» and «San Salvador Este» would be cut alike.
  const campos = selectores.map(({ etiqueta, valor, opciones }, i) => {
    const antes = ANTES[i];
    return (
      <Campo
        key={etiqueta}
        etiqueta={etiqueta}
        valorDeSelector={valor}
        error={!!errorDe(CLAVES[i]!)}
        alTocar={() => {
          // A list without options waits for the one above it: touching the municipality (index 1)
          // too early gives ANTES[1] as an alert and leaves the sheet closed. The department has
          // no such entry and opens regardless.
          if (antes && !opciones.length) return showAlert(antes[0], antes[1]);
          setCual(i);
          setAbierta(true);
        }}
        fin={<Icono nombre="abajo" tamano={18} color={noche.texto3} />}
      />
    );
  });
  return (
    <>
      {campos}
      <CampoDeTexto
        formulario={formulario}
        clave="address"
        etiqueta="Dirección"
        ayuda="Calle, número, colonia y una referencia."
        autoCapitalize="sentences"
      />
      <Establecimiento formulario={formulario} />
      <HojaDeOpciones
        visible={abierta}
        titulo={actual.etiqueta}
        opciones={actual.opciones}
        valor={actual.valor}
        alElegir={(valor) => {
          // The selector answers with all three parts, and all three are stored, so the levels
          // below the chosen one are replaced along with it.
          const lugar = actual.elegir(valor);
          cambiar({
            department: lugar.departamento,
            municipality: lugar.municipio,
            distrito: lugar.distrito,
          });
        }}
        alCerrar={() => setAbierta(false)}
      />
    </>
  );
}
