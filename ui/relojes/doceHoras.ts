const dos = (n: number) => String(n).padStart(2, '0');

/** A time of the device as a twelve-hour clock shows and says it. */
export function doceHoras(hora: Date) {
  const h = hora.getHours();
  const manana = h < 12;
  const reloj = `${h % 12 || 12}:${dos(hora.getMinutes())}`;
  return {
    reloj,
    segundos: dos(hora.getSeconds()),
    mitad: manana ? 'a. m.' : 'p. m.',
    dicho: `Son las ${reloj} ${manana ? 'de la mañana' : 'de la tarde'}`,
  };
}
