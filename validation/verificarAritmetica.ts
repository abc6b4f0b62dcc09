/*
 * Checks that the figures in a document's summary agree with its lines and with one another. The
 * type code picks which line sums apply, and a type without an entry returns early as not covered.
 * Otherwise the line totals are re-added first, then subtotal, operation total, amount to pay and
 * payments, each step working from the stated figures before it. Mismatches collect in one list,
 * from which both the verdict and the readable messages are built.
 */
import { getTributo } from '@/lib/fiscal/precios/tributos';
import { round2 } from '@/lib/utils/dinero/round2';

export interface FallaDeCalculo {
  campo: string;
  emitido: number;
  esperado: number;
  porque: string;
}

/**
 * Read `valido` together with `cubierto`: an uncovered type comes back valid although nothing was
 * compared.
 */
export interface ResultadoAritmetico {
  valido: boolean;
  /** False for a type whose sums are not re-checked. */
  cubierto: boolean;
  fallas: FallaDeCalculo[];
  observaciones: string[];
}

type Registro = Record<string, unknown>;

const SUMAS: [delResumen: string, deLaLinea: string][] = [
  ['totalGravada', 'ventaGravada'],
  ['totalExenta', 'ventaExenta'],
  ['totalNoSuj', 'ventaNoSuj'],
  ['totalDescu', 'montoDescu'],
  ['totalNoGravado', 'noGravado'],
];
const SUMAS_DE_EXPORTACION = SUMAS.filter(
  ([total]) => total !== 'totalExenta' && total !== 'totalNoSuj',
);
const SUMAS_POR_TIPO = new Map([
  ['01', SUMAS],
  ['03', SUMAS],
  ['05', SUMAS],
  ['06', SUMAS],
  ['11', SUMAS_DE_EXPORTACION],
]);

/**
 * Differences up to this size pass, which absorbs floating-point noise: 10.004 against 10.00 is
 * accepted, 10.01 is not.
 */
const TOLERANCIA = 0.005;

const esRegistro = (v: unknown): v is Registro =>
  typeof v === 'object' && v !== null && !Array.isArray(v);
/**
 * Anything but a finite number counts as 0, including a missing member or a numeric string such as
 * "5.00", so sums never turn into NaN.
 */
const cifra = (registro: unknown, miembro: string): number => {
  const valor = esRegistro(registro) ? registro[miembro] : undefined;
  return typeof valor === 'number' && Number.isFinite(valor) ? valor : 0;
};
const sumar = (registros: unknown[], miembro: string) =>
  registros.reduce<number>((suma, uno) => suma + cifra(uno, miembro), 0);

/**
 * Re-adds a document's summary as the authority does on reception. Each figure is held to the
 * stated ones, so one wrong figure is reported once and not again in all that follow from it.
 */
export function verificarAritmetica(tipo: string, documento: unknown): ResultadoAritmetico {
  const sumas = SUMAS_POR_TIPO.get(tipo);
  if (!sumas) return { valido: true, cubierto: false, fallas: [], observaciones: [] };

  const { resumen, cuerpoDocumento: cuerpo } = esRegistro(documento) ? documento : ({} as Registro);
  if (!esRegistro(resumen) || !Array.isArray(cuerpo))
    return {
      valido: false,
      cubierto: true,
      fallas: [
        {
          campo: 'cuerpoDocumento/resumen',
          emitido: 0,
          esperado: 0,
          porque:
            'el documento no trae cuerpo (arreglo) y resumen (objeto), así que la aritmética no se puede verificar',
        },
      ],
      observaciones: [
        'Campo #/resumen no cumple el formato requerido — falta el cuerpo o el resumen',
      ],
    };

  const fallas: FallaDeCalculo[] = [];
  const comparar = (campo: string, emitido: number, esperado: number, porque: string) => {
    if (Math.abs(emitido - esperado) > TOLERANCIA)
      fallas.push({ campo: `resumen.${campo}`, emitido, esperado, porque });
  };
  // Only undefined counts as absent; a null member is present and then reads as 0.
  const tiene = (miembro: string) => resumen[miembro] !== undefined;
  const dicho = (miembro: string) => cifra(resumen, miembro);

  // These run even when the summary omits the total: it reads as 0 and fails if the lines add up
  // to 10.00.
  for (const [total, linea] of sumas)
    comparar(
      total,
      dicho(total),
      round2(sumar(cuerpo, linea)),
      `debe ser la suma de cuerpoDocumento[].${linea} (${cuerpo.length} línea(s))`,
    );

  if (tiene('subTotalVentas')) {
    comparar(
      'subTotalVentas',
      dicho('subTotalVentas'),
      round2(dicho('totalNoSuj') + dicho('totalExenta') + dicho('totalGravada')),
      'debe ser totalNoSuj + totalExenta + totalGravada',
    );
    // Starts from the stated subtotal, so it is skipped when that is absent. The type changes only
    // the explanation, not the formula.
    if (tiene('montoTotalOperacion'))
      comparar(
        'montoTotalOperacion',
        dicho('montoTotalOperacion'),
        round2(dicho('subTotalVentas') + tributosQueSeSuman(resumen.tributos)),
        tipo === '01'
          ? 'debe ser subTotalVentas + los tributos que van fuera de la base de IVA (el IVA ya está dentro del precio)'
          : 'debe ser subTotalVentas + IVA (tributo 20) + los tributos fuera de la base de IVA',
      );
  }

  // Absent retentions count as 0: 113.00 stated, 1.00 in `ivaRete1` and 5.00 in `totalNoGravado`
  // give 117.00.
  if (tiene('totalPagar') && tiene('montoTotalOperacion'))
    comparar(
      'totalPagar',
      dicho('totalPagar'),
      round2(
        dicho('montoTotalOperacion') -
          (dicho('ivaRete') + dicho('ivaRete1') + dicho('reteRenta')) +
          dicho('totalNoGravado'),
      ),
      'debe ser montoTotalOperacion − retenciones + totalNoGravado',
    );

  const { pagos } = resumen;
  // Here `emitido` is the sum of the payments and `esperado` the stated total. A missing or empty
  // list is not a failure.
  if (
    Array.isArray(pagos) &&
    pagos.length > 0 &&
    (tiene('totalPagar') || tiene('montoTotalOperacion'))
  )
    comparar(
      'pagos[].montoPago',
      round2(sumar(pagos, 'montoPago')),
      dicho(tiene('totalPagar') ? 'totalPagar' : 'montoTotalOperacion'),
      `la suma de los ${pagos.length} pago(s) debe igualar el total a pagar`,
    );

  return {
    valido: fallas.length === 0,
    cubierto: true,
    fallas,
    observaciones: fallas.map(
      ({ campo, emitido, esperado, porque }) =>
        `[${campo}] CALCULO INCORRECTO — se emitió ${emitido.toFixed(2)} y ${porque} (${esperado.toFixed(2)})`,
    ),
  };
}

/** VAT, and the specific taxes that are charged outside its base. */
function tributosQueSeSuman(tributos: unknown): number {
  if (!Array.isArray(tributos)) return 0;
  return sumar(
    tributos.filter((tributo) => {
      // Converting to a string lets a numeric code 20 match '20' too.
      const codigo = esRegistro(tributo) ? String(tributo.codigo ?? '') : '';
      return codigo === '20' || getTributo(codigo)?.exentoDeIva === true;
    }),
    'valor',
  );
}
