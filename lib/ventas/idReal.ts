/**
 * The id under which a sale that was begun as a test goes on as a real one, since its first document stays
 * a test. Every phone comes to the same one, and no other sale has it: random ids are of version 4.
 */
export const idReal = (id: string): string => `${id.slice(0, 14)}5${id.slice(15)}`;

/** Whether both are ids of one sale: as a test, and as a real one. */
export const sonDeUnaVenta = (uno: string, otro: string): boolean => idReal(uno) === idReal(otro);
