/** A row of a picker: what it shows and what it gives back. */
export interface Opcion {
  label: string;
  value: string;
}

/** Options of a picker whose rows are chosen by name. */
export const opcionesPorNombre = (filas: readonly { name: string }[] = []): Opcion[] =>
  filas.map(({ name }) => ({ label: name, value: name }));
