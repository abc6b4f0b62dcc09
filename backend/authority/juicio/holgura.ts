import { type Json, type Objecion, objecion } from './Revision';

/** XXI: a figure may miss by one cent. The rest is the noise of binary fractions. */
export const HOLGURA = 0.010_001;

export const IVA = 0.13;

const alCentavo = (monto: number) => Math.round(monto * 100 + 1e-6) / 100;

/** What a type doesn't have counts as nothing. */
export const suma = (registro: Json, ...campos: string[]): number =>
  campos.reduce((total, campo) => total + (registro?.[campo] ?? 0), 0);

export const sumaDe = (registros: Json[] | null | undefined, ...campos: string[]): number =>
  (registros ?? []).reduce((total, registro) => total + suma(registro, ...campos), 0);

export function* cuadra(campo: string, dicho: number, calculado: number): Iterable<Objecion> {
  if (Math.abs(dicho - calculado) > HOLGURA) yield objecion(campo, 'CALCULO INCORRECTO');
}

/** Holds each named figure of a section to what it should be, rounded to the cent. */
export function* cuadran(seccion: string, dichos: Json, calculados: Record<string, number>) {
  for (const [campo, calculado] of Object.entries(calculados))
    if (campo in dichos)
      yield* cuadra(`${seccion}.${campo}`, suma(dichos, campo), alCentavo(calculado));
}

/** The same for what the summary states under a tribute's code. */
export const cuadraElTributo = ({ tributos }: Json, codigo: string, calculado: number) =>
  cuadra(`resumen.tributos.${codigo}`, valorDeTributos(tributos, [codigo]), alCentavo(calculado));

export const valorDeTributos = (tributos: Json[] | null, codigos: string[]): number =>
  sumaDe(
    tributos?.filter(({ codigo }) => codigos.includes(codigo)),
    'valor',
  );
