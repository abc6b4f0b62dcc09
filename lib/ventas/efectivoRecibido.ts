/** Cash with change to hand back, in dollars. */
export interface EfectivoRecibido {
  billete: number;
  vuelto: number;
}
