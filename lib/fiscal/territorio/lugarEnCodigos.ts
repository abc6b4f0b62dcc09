import { codigosDelLugar } from './territorio';

type Texto = string | null | undefined;

interface Lugar {
  department?: Texto;
  municipality?: Texto;
  distrito?: Texto;
}

const esNombre = (valor: Texto): boolean => !!valor && valor.length > 2;

/**
 * Forms hold places as names, client rows as codes of two characters. An unknown name is left out
 * of the write; what lies below a written place is written too, so that no municipality of another
 * department stays behind.
 */
export function lugarEnCodigos<T extends Lugar>(datos: T): T {
  const { department, municipality, distrito } = datos;
  const halladas = codigosDelLugar(department, municipality, distrito);
  const lugar: Lugar = {
    department: esNombre(department) ? halladas.departamento : department,
    municipality: esNombre(municipality) ? halladas.municipio : municipality,
    distrito: esNombre(distrito) ? halladas.distrito : distrito,
  };
  if (lugar.department !== undefined) lugar.municipality ??= null;
  if (lugar.municipality !== undefined) lugar.distrito ??= null;
  return { ...datos, ...lugar };
}
