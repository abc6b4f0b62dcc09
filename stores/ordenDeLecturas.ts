/**
 * Which of several answers about one list is the newest. A read counts from when it began, a write
 * from when it ended: a read that began before may not hold it.
 */
export function ordenDeLecturas() {
  let reloj = 0;
  let mostrada = 0;
  let escrita = 0;
  return {
    /** Before a read: the turn that it has. */
    empezar: () => ++reloj,
    /** After a write. */
    escribir() {
      escrita = ++reloj;
    },
    haEscrito: (turno: number) => escrita > turno,
    /** Whether the answer to that read is news, and is now what is shown. */
    mostrar(turno: number): boolean {
      if (turno < mostrada || turno < escrita) return false;
      mostrada = turno;
      return true;
    },
  };
}
