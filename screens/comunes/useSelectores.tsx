import { type ReactElement, useState } from 'react';
import type { Opcion } from '@/lib/fiscal/catalogos/opciones';
import { Campo, HojaParaElegir } from '@/ui';

export interface Selector {
  etiqueta: string;
  /** The chosen option's value. */
  valor: string;
  /** What the field shows, when it isn't the value. */
  texto?: string;
  placeholder?: string;
  /** Without options the field does not open. */
  opciones: readonly Opcion[];
  alElegir: (valor: string) => void;
}

/**
 * Fields that are filled from a list. `campos` holds one for each selector, for their places in the
 * form; `hoja` is the list itself and stands after the screen's `Cuerpo`.
 */
export function useSelectores(selectores: readonly Selector[]): {
  campos: ReactElement[];
  hoja: ReactElement | null;
} {
  const [abierto, setAbierto] = useState<string | null>(null);
  const actual = selectores.find(({ etiqueta }) => etiqueta === abierto);
  return {
    campos: selectores.map(({ etiqueta, valor, texto = valor, placeholder, opciones }) => (
      <Campo
        key={etiqueta}
        etiqueta={etiqueta}
        valorDeSelector={texto}
        placeholder={placeholder}
        alTocar={() => opciones.length > 0 && setAbierto(etiqueta)}
      />
    )),
    hoja: actual ? (
      <HojaParaElegir
        visible
        titulo={actual.etiqueta}
        opciones={actual.opciones.map(({ label, value }) => ({ texto: label, valor: value }))}
        valor={actual.valor}
        alElegir={actual.alElegir}
        alCerrar={() => setAbierto(null)}
      />
    ) : null,
  };
}
