import { round2 } from './round2';

const HASTA_DIECINUEVE =
  'CERO UNO DOS TRES CUATRO CINCO SEIS SIETE OCHO NUEVE DIEZ ONCE DOCE TRECE CATORCE QUINCE DIECISEIS DIECISIETE DIECIOCHO DIECINUEVE'.split(
    ' ',
  );
const DECENAS = ' DIEZ VEINTE TREINTA CUARENTA CINCUENTA SESENTA SETENTA OCHENTA NOVENTA'.split(
  ' ',
);
const CENTENAS =
  ' CIENTO DOSCIENTOS TRESCIENTOS CUATROCIENTOS QUINIENTOS SEISCIENTOS SETECIENTOS OCHOCIENTOS NOVECIENTOS'.split(
    ' ',
  );

function enPalabras(entero: number): string {
  if (entero < 20) return HASTA_DIECINUEVE[entero]!;
  if (entero === 100) return 'CIEN';
  const [base, palabra, enlace] =
    entero < 100
      ? [10, DECENAS[Math.floor(entero / 10)], ' Y ']
      : [100, CENTENAS[Math.floor(entero / 100)], ' '];
  const resto = entero % base;
  if (resto === 0) return palabra!;
  return `${palabra}${enlace}${base === 100 && resto === 1 ? 'UN' : enPalabras(resto)}`;
}

/**
 * An amount in the words a document carries. From a thousand up it stays in digits, grouped by
 * hand: not every phone knows El Salvador's number format.
 */
export function numeroALetras(monto: number): string {
  const centavos = Math.round(round2(monto) * 100);
  const entero = Math.floor(centavos / 100);
  const palabras =
    entero < 1000 ? enPalabras(entero) : String(entero).replace(/\B(?=(\d{3})+$)/g, ',');
  const moneda = entero === 1 ? 'UN DÓLAR' : `${palabras} DÓLARES`;
  return `${moneda} CON ${String(centavos % 100).padStart(2, '0')}/100 USD`;
}
