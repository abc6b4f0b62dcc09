import type { Centavos } from '@/lib/utils/dinero/centavos';
import type { Comprador } from '../venta/borradorDeLaVenta';

/** One amount on the keypad, from its first digit until it is cleared or sold. */
export interface VentaRapida {
  dteId: string;
  canal: string;
  centavos: Centavos;
  /** Cash, or money that came in outside the app. */
  metodo: string;
  /** The bill that was handed over, in dollars; null is exact money. */
  billete: number | null;
  comprador: Comprador | null;
  /** Null until the question is answered; empty when there is none. */
  correo: string | null;
  /** What the address field holds, confirmed or not. */
  escrito: string;
}
