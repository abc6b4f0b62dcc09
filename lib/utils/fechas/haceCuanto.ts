import { fechaCortaSV } from './fechaEnPalabras';

/** How long ago an instant was: "ahora", "hace 5 min", "hace 3 h", "ayer", "hace 4 días", "el 3 ene". */
export function haceCuanto(instante: string | number, ahora: number): string {
  const segundos = Math.max(0, Math.round((ahora - new Date(instante).getTime()) / 1000));
  if (segundos < 120) return 'ahora';
  const minutos = Math.floor(segundos / 60);
  if (minutos < 60) return `hace ${minutos} min`;
  const horas = Math.floor(minutos / 60);
  if (horas < 24) return `hace ${horas} h`;
  const dias = Math.floor(horas / 24);
  if (dias === 1) return 'ayer';
  if (dias < 30) return `hace ${dias} días`;
  return `el ${fechaCortaSV(instante).split(',')[0]}`;
}
