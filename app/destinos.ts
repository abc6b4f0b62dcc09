import { navegacionRaiz } from '@/lib/navegacion';
import { type Navegacion, repartidorDe } from './repartidorDe';

export const destinos = repartidorDe(navegacionRaiz as Navegacion);
