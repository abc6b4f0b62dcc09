/** Cash with change to hand back, in dollars. */
export interface EfectivoRecibido {
  billete: number;
  vuelto: number;
  /** What the seller keeps of it beside the document's total. */
  propina?: number;
}
