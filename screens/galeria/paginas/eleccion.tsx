/*
 * Shows the controls for choosing: filter chips, a segment, a switch, a counter, marks and radio
 * rows. Each group that responds keeps its selection in one state and compares every option with
 * it, so picking one releases the one before. Samples with no handler or an empty one are there
 * for their look and do not change.
 */
import { useState } from 'react';
import {
  Casilla,
  Chip,
  Chips,
  Contador,
  Disco,
  Fila,
  FilaRadio,
  Grupo,
  Interruptor,
  Radio,
  Segmento,
} from '@/ui';
import { app } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

/**
 * Gives a control a handler without an effect, so it can be seen as pressable or as disabled.
 */
const nada = () => {};
/**
 * `valor` is what the state stores and `etiqueta` what is read on screen; the initial 'dia' has to
 * be one of these values.
 */
const PERIODOS = [
  { valor: 'dia', etiqueta: 'Hoy' },
  { valor: 'semana', etiqueta: 'Semana' },
  { valor: 'mes', etiqueta: 'Mes' },
];

export default function Eleccion() {
  const [filtro, setFiltro] = useState('Todos');
  const [periodo, setPeriodo] = useState('dia');
  const [encendido, setEncendido] = useState(true);
  // Starts at the counter's minimum, so the lower limit is visible at once; two steps up, from 1
  // to 3, reach the maximum.
  const [cuantos, setCuantos] = useState(1);
  // Position of the chosen row. The two mapped rows take 0 and 1, and the card row written after
  // them uses 2 by hand. A third title in that array would also get 2, and both rows would light
  // up together, so the number must move with it.
  const [motivo, setMotivo] = useState(0);
  return (
    <Hoja titulo="Elección">
      <Muestra de="Filtros">
        <Chips etiqueta="Filtros">
          {['Todos', 'Aceptados', 'En espera', 'Rechazados', 'Anulados'].map((texto, i) => (
            <Chip key={texto} activo={filtro === texto} n={i} onPress={() => setFiltro(texto)}>
              {texto}
            </Chip>
          ))}
        </Chips>
        <Chips libre>
          <Chip punto={app.menta}>En línea</Chip>
          <Chip icono="ubicacion" onPress={nada}>
            Sucursal Centro
          </Chip>
          <Chip apagado onPress={nada}>
            Apagado
          </Chip>
          <Chip activo>Elegido</Chip>
        </Chips>
      </Muestra>
      <Muestra de="Segmento">
        <Segmento etiqueta="Periodo" opciones={PERIODOS} valor={periodo} alCambiar={setPeriodo} />
      </Muestra>
      <Muestra de="Interruptor, contador y marcas">
        <Grupo sangria={16}>
          <Fila
            titulo="Enviar por correo"
            derecha={
              <Interruptor
                valor={encendido}
                alCambiar={setEncendido}
                etiqueta="Enviar por correo"
              />
            }
          />
          <Fila titulo="Apagado" derecha={<Interruptor valor alCambiar={nada} apagado />} />
          <Fila
            titulo="Pupusa revuelta"
            detalle="$0.75"
            derecha={
              <Contador valor={cuantos} min={1} max={3} alCambiar={setCuantos} fondo={app.s3} />
            }
          />
          <Fila titulo="Radio" derecha={<Radio activo />} />
          <Fila titulo="Casilla" derecha={<Casilla activa />} />
        </Grupo>
      </Muestra>
      <Muestra de="Filas de elección">
        {['No hay internet', 'Hacienda no responde'].map((titulo, i) => (
          <FilaRadio
            key={titulo}
            titulo={titulo}
            detalle="Los documentos se firman y se envían después"
            activa={motivo === i}
            onPress={() => setMotivo(i)}
          />
        ))}
        <FilaRadio
          izquierda={<Disco icono="tarjeta" color="azul" />}
          titulo="Tarjeta"
          detalle="Comisión 3.5 %"
          activa={motivo === 2}
          onPress={() => setMotivo(2)}
        />
      </Muestra>
    </Hoja>
  );
}
