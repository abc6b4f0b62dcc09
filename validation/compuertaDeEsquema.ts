import { ESQUEMAS_OFICIALES } from './esquemasOficiales';
import { type Observacion, redactar, verificar } from './interpreteDeEsquemas';
import { verificarAritmetica } from './verificarAritmetica';

/** What a check found: the schema's name and one sentence for each fault. */
export interface Hallazgos {
  esquema: string;
  observaciones: string[];
}

/** Shaped like the authority's own rejection, so that both are shown the same way. */
export interface RechazoLocal {
  estado: 'RECHAZADO';
  codigoMsg: '096';
  descripcionMsg: string;
  observaciones: string[];
  origen: 'local';
}

export function comoRespuestaDelMH({ esquema, observaciones }: Hallazgos): RechazoLocal {
  return {
    estado: 'RECHAZADO',
    codigoMsg: '096',
    descripcionMsg: `El documento no cumple el esquema oficial ${esquema} del Ministerio de Hacienda`,
    observaciones,
    origen: 'local',
  };
}

export class ErrorDeEsquema extends Error {
  override readonly name = 'ErrorDeEsquema';
  readonly esquema: string;
  readonly observaciones: string[];
  readonly mhResponse: RechazoLocal;

  constructor(
    resultado: Hallazgos,
    etiqueta: string,
    readonly clase: 'esquema' | 'calculo' = 'esquema',
  ) {
    const { esquema, observaciones } = resultado;
    const falla =
      clase === 'calculo'
        ? `las cuentas no cuadran con lo que el MH recalcula (${esquema})`
        : `el documento no cumple ${esquema}`;
    const otras = observaciones.length > 1 ? ` (+${observaciones.length - 1} más)` : '';
    super(`${etiqueta}: ${falla} — ${observaciones[0] ?? 'sin detalle'}${otras}`);
    this.esquema = esquema;
    this.observaciones = observaciones;
    this.mhResponse = comoRespuestaDelMH(resultado);
  }
}

export function validarContraEsquemaOficial(
  clave: string,
  documento: unknown,
): Hallazgos & { valido: boolean } {
  const entrada = ESQUEMAS_OFICIALES.get(clave);
  if (!entrada)
    return {
      valido: false,
      esquema: '(desconocido)',
      observaciones: [
        `No hay esquema oficial registrado para "${clave}" — sin esquema no se puede afirmar que el documento cumple.`,
      ],
    };
  const faltas: Observacion[] = [];
  verificar(documento, entrada.esquema, '', faltas);
  return {
    valido: faltas.length === 0,
    esquema: entrada.nombre,
    observaciones: faltas.map(redactar),
  };
}

/**
 * The last check before a document takes a number, is stored or signed: the authority's schema
 * and then its sums. Throws an `ErrorDeEsquema` or lets the document through.
 */
export function compuertaDeEsquema(clave: string, documento: unknown, etiqueta = 'DTE'): void {
  const forma = validarContraEsquemaOficial(clave, documento);
  if (!forma.valido) throw new ErrorDeEsquema(forma, etiqueta);
  const cuentas = verificarAritmetica(clave, documento);
  if (!cuentas.valido)
    throw new ErrorDeEsquema(
      { esquema: forma.esquema, observaciones: cuentas.observaciones },
      etiqueta,
      'calculo',
    );
}
