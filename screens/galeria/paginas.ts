import type { ComponentType } from 'react';

/** One file a page; the address names it: `?galeria=botones`. */
export const PAGINAS: Record<string, () => Promise<{ default: ComponentType }>> = {
  textos: () => import('./paginas/textos'),
  marcas: () => import('./paginas/marcas'),
  listas: () => import('./paginas/listas'),
  dibujos: () => import('./paginas/dibujos'),
  acciones: () => import('./paginas/acciones'),
  tarjetas: () => import('./paginas/tarjetas'),
  papel: () => import('./paginas/papel'),
  graficas: () => import('./paginas/graficas'),
  progreso: () => import('./paginas/progreso'),
  larga: () => import('./paginas/larga'),
  botones: () => import('./paginas/botones'),
  campos: () => import('./paginas/campos'),
  avisos: () => import('./paginas/avisos'),
  eleccion: () => import('./paginas/eleccion'),
  hojas: () => import('./paginas/hojas'),
  alta: () => import('./paginas/alta'),
  altaContenido: () => import('./paginas/altaContenido'),
  altaDibujos: () => import('./paginas/altaDibujos'),
  altaCrawl: () => import('./paginas/altaCrawl'),
  anteriores: () => import('./paginas/anteriores'),
};
