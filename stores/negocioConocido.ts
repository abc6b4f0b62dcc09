import { almacen } from '@/lib/device/almacen';

const CLAVE = 'quintavela.con-negocio';

/**
 * Notes on the phone whether a person has a business, and answers whether they lost it since the last
 * time: who was let go while the app was closed is told so, instead of being asked to register one.
 */
export async function perdioSuNegocio(usuario: string, tiene: boolean): Promise<boolean> {
  try {
    if (tiene) {
      await almacen.setItem(CLAVE, usuario);
      return false;
    }
    const tenia = (await almacen.getItem(CLAVE)) === usuario;
    if (tenia) await almacen.removeItem(CLAVE);
    return tenia;
  } catch {
    return false;
  }
}
