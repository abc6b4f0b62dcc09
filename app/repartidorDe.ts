import type { navegacionRaiz } from '@/lib/navegacion';
import type { Rutas } from './routes';

/** What a notice or a link from outside may open. */
const PERMITIDOS = ['Sesiones', 'Horarios', 'Avisos', 'Home'] as const;
type Destino = (typeof PERMITIDOS)[number];

/** Before "Home" nobody is led away: start-up, sign-in and onboarding come first. */
const DE_ENTRADA: ReadonlySet<string> = new Set<keyof Rutas>([
  'Splash',
  'Welcome',
  'APICheck',
  'MHSupport',
  'PhoneInput',
  'CorreoInput',
  'OTPVerify',
  'Invitacion',
  'CompanyInfo',
  'MHCredentials',
]);

export type Navegacion = Pick<typeof navegacionRaiz, 'isReady' | 'getCurrentRoute'> & {
  navigate(destino: Destino, parametros: undefined, opciones: { pop: true }): void;
};

/** Opens what is asked for from outside, or keeps the latest wish until "Home" shows. */
export function repartidorDe(navegacion: Navegacion, hayAlguien: () => boolean) {
  let pendiente: Destino | null = null;
  const actual = () => (navegacion.isReady() ? navegacion.getCurrentRoute()?.name : undefined);
  // A screen that is open already is gone back to, not opened twice.
  const ir = (destino: Destino) => navegacion.navigate(destino, undefined, { pop: true });
  return {
    abrir(pedido: unknown) {
      const destino = PERMITIDOS.find((nombre) => nombre === pedido);
      if (!destino) return;
      const ruta = actual();
      if (ruta && !DE_ENTRADA.has(ruta) && hayAlguien()) ir(destino);
      else pendiente = destino;
    },
    /** To be called whenever another route shows. */
    entregar() {
      if (!pendiente || actual() !== 'Home') return;
      const destino = pendiente;
      pendiente = null;
      ir(destino);
    },
  };
}
