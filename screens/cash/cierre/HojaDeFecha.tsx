import { Fragment, useState } from 'react';
import { Boton, Chip, Chips, HojaEnPantalla, Sec } from '@/ui';
import { e } from '../estilos';
import {
  fechaElegida,
  nombreDelMes,
  opcionesDeFecha,
  partesDelDia,
} from '../reglas/fechasDelCierre';

const PARTES = [
  { parte: 'dia', titulo: 'Día', escribir: String },
  { parte: 'mes', titulo: 'Mes', escribir: nombreDelMes },
  { parte: 'anio', titulo: 'Año', escribir: String },
] as const;

interface Props {
  fecha: string;
  hoy: string;
  alElegir: (fecha: string) => void;
  alCerrar: () => void;
}

/** Mounted while it shows: each opening starts from the close's date. */
export function HojaDeFecha({ fecha, hoy, alElegir, alCerrar }: Props) {
  const [elegido, setElegido] = useState(() => partesDelDia(fecha));
  const opciones = opcionesDeFecha(elegido, hoy);
  const terminar = () => {
    alElegir(fechaElegida(elegido, hoy));
    alCerrar();
  };
  return (
    <HojaEnPantalla
      visible
      titulo="¿Qué día cierras?"
      icono="calendario"
      color="rosa"
      alCerrar={alCerrar}
      pie={
        <Boton onPress={terminar} style={e.junto}>
          Listo
        </Boton>
      }
    >
      {PARTES.map(({ parte, titulo, escribir }) => (
        <Fragment key={parte}>
          <Sec chica titulo={titulo} />
          <Chips libre etiqueta={titulo}>
            {opciones[parte].map((valor) => (
              <Chip
                key={valor}
                activo={valor === elegido[parte]}
                onPress={() => setElegido({ ...elegido, [parte]: valor })}
              >
                {escribir(valor)}
              </Chip>
            ))}
          </Chips>
        </Fragment>
      ))}
    </HojaEnPantalla>
  );
}
