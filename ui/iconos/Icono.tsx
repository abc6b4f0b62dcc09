/*
 * Draws an icon from the named set, or from primitives handed to it, through `DibujoDeTrazos`.
 */
import { DibujoDeTrazos, type Trazo } from '../dibujo/DibujoDeTrazos';
import { app } from '../tokens';
import { type NombreDeIcono, TRAZOS } from './trazos';

const GROSOR = { fino: 1.4, normal: 1.7, grueso: 2.1 };
/**
 * A name from the table or a width of one's own: 'grueso' gives 2.1, while 3 stays 3.
 */
export type GrosorDeIcono = keyof typeof GROSOR | number;

interface Props {
  nombre?: NombreDeIcono;
  /** Primitives to draw instead of a named icon. */
  trazos?: readonly Trazo[];
  tamano?: number;
  color?: string;
  grosor?: GrosorDeIcono;
  relleno?: string;
}

const NADA: readonly Trazo[] = [];

export function Icono({
  nombre,
  trazos,
  tamano = 22,
  color = app.texto,
  grosor = 'normal',
  relleno,
}: Props) {
  // Given primitives win over the name; with neither, the empty list is drawn.
  return (
    <DibujoDeTrazos
      trazos={trazos ?? (nombre && TRAZOS[nombre]) ?? NADA}
      tamano={tamano}
      color={color}
      grosor={typeof grosor === 'number' ? grosor : GROSOR[grosor]}
      relleno={relleno}
    />
  );
}
