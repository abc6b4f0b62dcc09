import type { NombreDeIcono } from '@/ui/iconos/trazos';

export interface Plato {
  fondo: string;
  tinta: string;
  icono: NombreDeIcono;
}

const PLATOS = [
  { fondo: 'rgba(236,72,153,0.15)', tinta: '#FF8DC4', icono: 'pastel' },
  { fondo: 'rgba(34,197,94,0.14)', tinta: '#7FE9A6', icono: 'paquete' },
  { fondo: 'rgba(20,184,166,0.15)', tinta: '#6FE6D6', icono: 'taza' },
  { fondo: 'rgba(132,204,22,0.14)', tinta: '#D3F27E', icono: 'paquete' },
  { fondo: 'rgba(234,179,8,0.14)', tinta: '#F5C451', icono: 'pastel' },
  { fondo: 'rgba(249,115,22,0.15)', tinta: '#FFAE73', icono: 'paquete' },
] as const satisfies Plato[];

const [DULCE, , BEBIDA, , , SERVICIO] = PLATOS;

const BEBIDAS = /cafe|café|te |té |horchata|jugo/;
const DULCES = /pastel|torta|postre|budin|budín|semita|quesadilla/;

/** What stands for a product without a photo: a name always gets the same plate. */
export function platoDe(nombre: string, esServicio: boolean): Plato {
  if (esServicio) return { ...SERVICIO, icono: 'porcentaje' };
  const minusculas = nombre.toLowerCase();
  if (BEBIDAS.test(minusculas)) return BEBIDA;
  if (DULCES.test(minusculas)) return DULCE;
  const suma = Array.from(nombre).reduce((total, letra) => total + letra.charCodeAt(0), 0);
  return PLATOS[suma % PLATOS.length]!;
}
