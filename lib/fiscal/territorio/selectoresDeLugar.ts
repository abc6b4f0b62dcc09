import type { Opcion } from '../catalogos/opciones';
import { getDepartmentOptions, getDistritoOptions, getMunicipalityOptions } from './territorio';

/** A place as forms hold it: names, "" while unchosen. */
export interface LugarElegido {
  departamento: string;
  municipio: string;
  distrito: string;
}

export const SIN_LUGAR: LugarElegido = { departamento: '', municipio: '', distrito: '' };

export interface SelectorDeLugar {
  etiqueta: string;
  valor: string;
  placeholder: string;
  /** None while the one above is unchosen: it does not open. */
  opciones: readonly Opcion[];
  /** The place after a choice: another one empties those below it. */
  elegir: (valor: string) => LugarElegido;
}

/** The chain department → municipality → district, for whichever kit draws it. */
export function selectoresDeLugar(lugar: LugarElegido): SelectorDeLugar[] {
  const { departamento, municipio, distrito } = lugar;
  return [
    {
      etiqueta: 'Departamento',
      valor: departamento,
      placeholder: 'Elegir',
      opciones: getDepartmentOptions(),
      elegir: (valor) => (valor === departamento ? lugar : { ...SIN_LUGAR, departamento: valor }),
    },
    {
      etiqueta: 'Municipio',
      valor: municipio,
      placeholder: departamento ? 'Elegir' : 'Primero elige el departamento',
      opciones: getMunicipalityOptions(departamento),
      elegir: (valor) =>
        valor === municipio ? lugar : { departamento, municipio: valor, distrito: '' },
    },
    {
      etiqueta: 'Distrito',
      valor: distrito,
      placeholder: municipio ? 'Elegir' : 'Primero elige el municipio',
      opciones: getDistritoOptions(departamento, municipio),
      elegir: (valor) => ({ departamento, municipio, distrito: valor }),
    },
  ];
}
