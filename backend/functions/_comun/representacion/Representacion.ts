/** A document as people read it: the same content for its PDF and for its page. */
export interface Representacion {
  titulo: string;
  /** The business by the name on its sign. */
  marca: string;
  /** What the reader must know first: a draft, no seal yet, withdrawn. */
  aviso: Aviso | null;
  /** Issued in the authority's test environment. */
  dePrueba: boolean;
  identificacion: Dato[];
  emisor: Parte;
  receptor: Parte;
  secciones: Seccion[];
  detalle: Tabla;
  sumas: Suma[];
  total: Suma;
  notas: Dato[];
  /** Where the authority tells what became of the document; null until it can know of it. */
  consulta: string | null;
}

export interface Dato {
  nombre: string;
  valor: string;
}

export interface Aviso {
  clase: 'borrador' | 'rechazado' | 'sinSello' | 'anulado';
  /** One word, printed across every page that must not pass for a valid one. */
  marca: string | null;
  titulo: string;
  texto: string;
}

export interface Parte {
  /** "Emisor", or what the type calls this side. */
  papel: string;
  nombre: string;
  datos: Dato[];
}

/** A part that a document may leave empty: its name is printed all the same, with a dash. */
export interface Seccion {
  titulo: string;
  renglones: Dato[][];
}

export interface Columna {
  titulo: string;
  /** Amounts stand to the right; the widest text takes what the others leave. */
  clase: 'cifra' | 'texto' | 'descripcion';
  /** For readers without room for columns: "3 × 4.50" below what the row is about. */
  que?: 'orden' | 'asunto' | 'cantidad' | 'unidad' | 'precio';
}

export interface Tabla {
  columnas: Columna[];
  filas: string[][];
  /** Sums below their own columns. */
  pie: string[] | null;
}

export interface Suma {
  nombre: string;
  valor: string;
  /** Printed, since the type has it, but of no weight. */
  esCero: boolean;
  /** What the sums above it come to, and no amount of its own. */
  esParcial?: boolean;
}
