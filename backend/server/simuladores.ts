import { Hono } from 'hono';
import { controlDeHacienda } from '@/backend/authority/control';
import { servicioDeHacienda } from '@/backend/authority/servicio';
import { servicioDeWompi } from '@/backend/gateway/servicio';
import type { Contexto } from './contexto';

/** Mounted at `/simulador`: the authority's service at `/mh`, the gateway's at `/wompi`, and what steers them. */
export function rutasDeSimuladores(contexto: Contexto): Hono {
  const rutas = new Hono();
  rutas.route('/mh', servicioDeHacienda(contexto));
  rutas.route('/wompi', servicioDeWompi(contexto));
  rutas.route('/', controlDeHacienda(contexto));
  return rutas;
}
