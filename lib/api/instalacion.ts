import { almacen } from '../device/almacen';
import { uuid } from '../device/azar';
import { FORMA_DE_INSTALACION } from './agente';

const CLAVE = 'quintavela.instalacion';

function idNuevo() {
  try {
    const id = uuid().replace(/-/g, '').toLowerCase();
    if (FORMA_DE_INSTALACION.test(id)) return id;
  } catch {
    // No random source of the platform's: plain chance serves, the id is no secret.
  }
  let id = '';
  while (id.length < 24) id += Math.random().toString(36).slice(2);
  return id.slice(0, 24);
}

async function leerOCrear() {
  try {
    const guardado = await almacen.getItem(CLAVE);
    if (guardado && FORMA_DE_INSTALACION.test(guardado)) return guardado;
    const id = idNuevo();
    await almacen.setItem(CLAVE, id);
    return id;
  } catch {
    return null;
  }
}

let pendiente: Promise<string | null> | undefined;

/** This installation's id, the same for as long as the app's storage lives; null without storage. */
export const idDeInstalacion = (): Promise<string | null> => (pendiente ??= leerOCrear());
