import { Hono } from 'hono';
import { controlDeHacienda } from '@/backend/authority/control';
import { servicioDeHacienda } from '@/backend/authority/servicio';
import type { Contexto } from './contexto';

/** Mounted at `/simulador`: the authority's service at `/mh`, and beside it what steers it. */
export function rutasDeSimuladores(contexto: Contexto): Hono {
  const rutas = new Hono();
  rutas.route('/mh', servicioDeHacienda(contexto));
  rutas.route('/', controlDeHacienda(contexto));
  return rutas;
}
