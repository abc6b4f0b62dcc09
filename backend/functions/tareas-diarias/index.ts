import { hacerLasDiarias } from '@/backend/server/tareas';
import { entorno } from '../_comun/entorno';
import { paraElReloj } from '../_comun/paraElReloj';

/** The day's work, which may be asked for again at any time. */
export default paraElReloj(() =>
  hacerLasDiarias({ base: entorno(), ajustes: entorno().ajustes, entorno: entorno() }),
);
