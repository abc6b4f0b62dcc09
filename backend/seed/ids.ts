/** Ids of the demo, the same on every machine. */
const id = (numero: number) => `d0000000-0000-4000-8000-${String(numero).padStart(12, '0')}`;

export const DEMO = {
  duena: id(1),
  encargado: id(2),
  caja: id(3),
  vecino: id(4),
  panadero: id(5),
  repostera: id(6),
  despedido: id(7),

  panaderia: id(10),
  casaMatriz: id(11),
  sucursal: id(12),
  ferreteria: id(20),

  /** Team rows; the last one is invited and has not signed in yet. */
  miembroEncargado: id(31),
  miembroCaja: id(32),
  miembroNueva: id(33),

  rangoFSV: id(41),
  contingencia: id(42),

  cobroPendiente: id(51),
  cobroPagado: id(52),
  cobroPagadoAntes: id(53),
  cobroVencido: id(54),

  categoria: (numero: number) => id(100 + numero),
  producto: (numero: number) => id(200 + numero),
  cliente: (numero: number) => id(300 + numero),
  documento: (numero: number) => id(400 + numero),
  mesa: (numero: number) => id(1300 + numero),
  cuentaDeMesa: (numero: number) => id(1350 + numero),
} as const;
