/*
 * Gives the sign-up screens their icons as lists of strokes, looked up by name. Some entries point
 * straight at the app's own set, at times under another name, such as `chat` for `mensaje`; others
 * join a stroke of that set, or one of the shapes below, with strokes written here. A change to
 * the app's set therefore shows here too.
 */
import type { Trazo } from '../dibujo/DibujoDeTrazos';
import { TRAZOS as DE_LA_APP } from '../iconos/trazos';

/**
 * The ring behind five icons, from `checkCirculo` to `pregunta`, so a change here redraws them
 * all.
 */
const ARO = { c: [12, 12, 9] } as const;
/**
 * Just the first stroke of the app's shield, to which `escudoAviso` adds its own mark; `escudo`
 * below is the app's `escudoCheck` instead.
 */
const [ESCUDO] = DE_LA_APP.escudo;
/**
 * `ojoCerrado` spreads these strokes and adds a slash, so both eyes keep one shape.
 */
const OJO = [
  { p: 'M2.5 12C4.6 8.1 8 6 12 6s7.4 2.1 9.5 6c-2.1 3.9-5.5 6-9.5 6s-7.4-2.1-9.5-6z' },
  { c: [12, 12, 3] },
] as const;

/**
 * The sign-up screens' line icons. What means the same in the app's own set is drawn the same;
 * only some names differ.
 */
export const TRAZOS = {
  atras: DE_LA_APP.atras,
  adelante: DE_LA_APP.adelante,
  abajo: DE_LA_APP.abajo,
  check: DE_LA_APP.check,
  checkCirculo: [ARO, { p: 'M8 12.3l2.8 2.8 5.2-5.5' }],
  circulo: [ARO],
  brujula: [
    ARO,
    {
      p: 'M14.9 8.2a.7.7 0 0 1 .9.9l-1.6 4.4a1.2 1.2 0 0 1-.7.7l-4.4 1.6a.7.7 0 0 1-.9-.9l1.6-4.4a1.2 1.2 0 0 1 .7-.7z',
    },
  ],
  intercambio: [{ p: 'M4 8h15.6M15.8 4.2L19.6 8l-3.8 3.8M20 16H4.4M8.2 12.2L4.4 16l3.8 3.8' }],
  escudo: DE_LA_APP.escudoCheck,
  escudoAviso: [ESCUDO, { p: 'M12 8.2v4.6M12 16v.01' }],
  candado: DE_LA_APP.candado,
  ojo: OJO,
  ojoCerrado: [...OJO, { p: 'M4.5 4.5l15 15' }],
  recibo: [DE_LA_APP.recibo[0], { p: 'M9 7.8h6M9 11.3h6M9 14.8h3.5' }],
  bolsa: DE_LA_APP.bolsa,
  caja: [
    { r: [3, 14, 18, 6.5, 2] },
    {
      p: 'M5 14l1.7-5.9A1.8 1.8 0 0 1 8.4 6.8h7.2a1.8 1.8 0 0 1 1.7 1.3L19 14M9.5 3.5h5M12 3.5v3.3M10.5 17.2h3M9.7 10.5v.01M12 10.5v.01M14.3 10.5v.01',
    },
  ],
  documento: [DE_LA_APP.hoja[0], { p: 'M9 12.5h6M9 16h4' }],
  dui: DE_LA_APP.dui,
  ubicacion: DE_LA_APP.ubicacion,
  reloj: DE_LA_APP.reloj,
  chat: DE_LA_APP.mensaje,
  telefono: DE_LA_APP.llamar,
  globo: DE_LA_APP.globo,
  correo: DE_LA_APP.correo,
  copiar: DE_LA_APP.copiar,
  externo: DE_LA_APP.externo,
  campana: DE_LA_APP.campana,
  buscar: DE_LA_APP.buscar,
  info: [ARO, { p: 'M12 11.2v4.9M12 7.9v.01' }],
  pregunta: [ARO, { p: 'M9.5 9.6a2.5 2.5 0 1 1 3.8 2.2c-.8.5-1.3 1-1.3 1.8M12 16.5v.01' }],
  llave: DE_LA_APP.llave,
  tienda: DE_LA_APP.tienda,
  persona: DE_LA_APP.persona,
  borrar: DE_LA_APP.borrar,
  cerrar: DE_LA_APP.cerrar,
  lapiz: DE_LA_APP.lapiz,
  imagen: DE_LA_APP.imagen,
} as const satisfies Record<string, readonly Trazo[]>;
/**
 * `satisfies` checks the table without widening it, so this stays a union of the exact names; an
 * annotation of `Record<string, …>` would turn it into `string`.
 */
export type NombreDeIcono = keyof typeof TRAZOS;
