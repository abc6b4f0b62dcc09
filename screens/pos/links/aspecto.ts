import type { Link } from '@/lib/cobros/links';
import { app, DISCO } from '@/ui/tokens';

const SIN_PAGAR = {
  vencido: { icono: 'reloj', texto: 'Venció', tono: 'nulo' },
  cancelado: { icono: 'cerrar', texto: 'Cancelado', tono: 'nulo' },
  rechazado: { icono: 'tarjeta', texto: 'Rechazado', tono: 'mal' },
} as const;

/** How a link looks once it has ended. */
export const FINALES = {
  pagado: { icono: 'check', texto: 'Pagado', tono: 'ok' },
  ...SIN_PAGAR,
} as const;

export const VIOLETA = DISCO.violeta.claro;

const COLOR_DEL_TONO = { ok: app.menta, mal: app.rojo, nulo: app.texto3 };

export function colorDelLink({ estado, vencePronto }: Link): string {
  if (estado !== 'vivo') return COLOR_DEL_TONO[FINALES[estado].tono];
  return vencePronto ? app.ambar : VIOLETA;
}
