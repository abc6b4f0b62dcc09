/** Days are "YYYY-MM-DD" in El Salvador, which has no summer time. */

export const HORA_MS = 3_600_000;
const DIA_MS = 24 * HORA_MS;

const escribir = (utc: number) => new Date(utc).toISOString().slice(0, 10);
const partes = (dia: string) => dia.split('-').map(Number) as [number, number, number];

export const diaDe = (instante: string | number | Date = Date.now()): string =>
  escribir(new Date(instante).getTime() - 6 * HORA_MS);

export const instanteDe = (dia: string, hora: string): number => Date.parse(`${dia}T${hora}-06:00`);

export const masDias = (dia: string, dias: number): string =>
  escribir(Date.parse(dia) + dias * DIA_MS);

/** A shorter month ends the term on its last day: 30 November and three months is 28 February. */
export function masMeses(dia: string, meses: number): string {
  const [anio, mes, deMes] = partes(dia);
  return escribir(Math.min(Date.UTC(anio, mes - 1 + meses, deMes), Date.UTC(anio, mes + meses, 0)));
}

/** Easter Sunday by the Gregorian computus, for the years 1900 to 2099. */
function pascua(anio: number): string {
  const luna = (19 * (anio % 19) + 24) % 30;
  const llena = luna === 29 || (luna === 28 && anio % 19 > 10) ? luna - 1 : luna;
  const plenilunio = new Date(Date.UTC(anio, 2, 21 + llena));
  return masDias(escribir(plenilunio.getTime()), 7 - plenilunio.getUTCDay());
}

/** When public offices close, besides Holy Week and the Monday after it: from, until. */
const ASUETOS = [
  ['01-01', '01-02'],
  ['05-01', '05-01'],
  ['05-10', '05-10'],
  ['06-17', '06-17'],
  ['08-01', '08-06'],
  ['09-15', '09-15'],
  ['11-02', '11-02'],
  ['12-24', '12-31'],
] as const;

function esHabil(dia: string): boolean {
  const domingo = pascua(partes(dia)[0]);
  const delAnio = dia.slice(5);
  return (
    new Date(dia).getUTCDay() % 6 !== 0 &&
    (dia < masDias(domingo, -6) || dia > masDias(domingo, 1)) &&
    !ASUETOS.some(([desde, hasta]) => delAnio >= desde && delAnio <= hasta)
  );
}

export function decimoHabilDelMesSiguiente(dia: string): string {
  const primero = masMeses(`${dia.slice(0, 8)}01`, 1);
  return Array.from({ length: 31 }, (_, i) => masDias(primero, i)).filter(esHabil)[9]!;
}
