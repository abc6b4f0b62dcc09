export type Fila = Record<string, unknown>;

export interface Consultable {
  /** One statement with its values bound as $1, $2, … */
  consulta<F = Fila>(texto: string, valores?: unknown[]): Promise<F[]>;
}

/** A PostgreSQL, wherever it runs. */
export interface Motor extends Consultable {
  transaccion<T>(hacer: (tx: Consultable) => Promise<T>): Promise<T>;
  /** Hears `pg_notify(canal, …)` of committed transactions, until it is closed. */
  escuchar(canal: string, alOir: (dato: string) => void): Promise<void>;
  cerrar(): Promise<void>;
}

/** The stored data can't be opened; the message says why, and `remedio` what keeps them. */
export class BaseInservible extends Error {
  constructor(
    motivo: string,
    readonly remedio: string,
    opciones?: ErrorOptions,
  ) {
    super(motivo, opciones);
  }
}

/** The code is PostgreSQL's own for it. */
export const sinEspacio = () =>
  Object.assign(
    new BaseInservible(
      'el disco está lleno',
      'Están intactos: libera espacio y vuelve a abrirlos.',
    ),
    { code: '53100' },
  );

export const datosDanados = (cause?: unknown) =>
  new BaseInservible('están dañados', 'Pon en su lugar tu última copia de respaldo.', { cause });
