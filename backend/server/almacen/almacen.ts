import type { Almacen } from '@/backend/functions/_comun/entorno';
import type { Ajustes } from '../ajustes';
import type { Base } from '../base';

/** Storage as functions use it. Without a folder the files live as long as the process. */
export function crearAlmacen(_de: { base: Base; ajustes: Ajustes; carpeta?: string }): Almacen {
  const falta = () => Promise.reject(new Error('El almacén todavía no está listo.'));
  return { guardar: falta, leer: falta, borrar: falta, firmar: falta };
}
