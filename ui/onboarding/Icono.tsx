/*
 * Draws the strokes that TRAZOS holds under a name, with defaults for size, colour and thickness;
 * punteado becomes a dash pattern, and without it none is passed.
 */
import { DibujoDeTrazos } from '../dibujo/DibujoDeTrazos';
import { noche } from './tokens';
import { type NombreDeIcono, TRAZOS } from './trazos';

interface Props {
  nombre: NombreDeIcono;
  tamano?: number;
  color?: string;
  grosor?: number;
  punteado?: boolean;
}

export function Icono({
  nombre,
  tamano = 22,
  color = noche.texto,
  grosor = 1.6,
  punteado = false,
}: Props) {
  return (
    <DibujoDeTrazos
      trazos={TRAZOS[nombre]}
      tamano={tamano}
      color={color}
      grosor={grosor}
      punteado={punteado ? '3 3.2' : undefined}
    />
  );
}
