import { Hono } from 'hono';
import { consultaPublica } from '@/backend/authority/consultaPublica';
import { controlDeHacienda } from '@/backend/authority/control';
import { servicioDeHacienda } from '@/backend/authority/servicio';
import type { Contexto } from './contexto';

/** Mounted at `/simulador`: the authority at `/mh`, the gateway at `/pasarela`. */
export function rutasDeSimuladores(contexto: Contexto): Hono {
  const rutas = new Hono();
  rutas.get('/mh/consultaPublica', consultaPublica(contexto));
  rutas.route('/mh', servicioDeHacienda(contexto));
  rutas.route('/', controlDeHacienda(contexto));
  return rutas;
}
