/*
 * Displays the controls kept under `ui/older` in their variants: selects, buttons, cards, spinners
 * and the loading overlay. Pressing Emitir raises the count in the section heading and covers the
 * page with the overlay for a few seconds. The selects draw on one generated list of countries,
 * apart from one that gets an empty list to show that case.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { Button } from '@/ui/older/Button';
import { Card } from '@/ui/older/Card';
import { LoadingOverlay } from '@/ui/older/LoadingOverlay';
import { Select } from '@/ui/older/Select';
import { Spinner } from '@/ui/older/Spinner';
import { letra } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

/**
 * Long enough to make a select scroll. Values are the index as text, '0' to '239', and '0' is the
 * one labelled 'El Salvador'.
 */
const PAISES = Array.from({ length: 240 }, (_, i) => ({
  value: String(i),
  label: i === 0 ? 'El Salvador' : `País número ${i}`,
}));

export default function Anteriores() {
  // Holds an option's value, not its label: '0' opens the first select on 'El Salvador'. The other
  // selects report here too, but do not read it back.
  const [pais, setPais] = useState<string | null>('0');
  const [veces, setVeces] = useState(0);
  const [emitiendo, setEmitiendo] = useState(false);
  // Counts the press, shows the overlay and schedules its end, all in one handler; the count goes
  // up at the press, not when the overlay leaves.
  const emitir = () => {
    setVeces((n) => n + 1);
    setEmitiendo(true);
    // The overlay gets no close callback on this page, so this timer, 3,000 ms after the press, is
    // what takes it away.
    setTimeout(() => setEmitiendo(false), 3_000);
  };
  // The fragment keeps the overlay beside the sheet instead of among its samples.
  return (
    <>
      <Hoja titulo="Controles anteriores">
        <Muestra de="Select">
          <Select label="País" required value={pais} onChange={setPais} options={PAISES} />
          <Select label="Incoterm" required value="" onChange={setPais} options={PAISES} />
          <Select label="Municipio" onChange={setPais} options={[]} />
          <Select
            label="Actividad económica"
            onChange={setPais}
            options={PAISES}
            error="Elige una actividad"
          />
        </Muestra>
        <Muestra de={`Button · ${veces} emisiones`}>
          <Button onPress={emitir}>Emitir</Button>
          <Button variant="outline">Agregar otra línea</Button>
          <Button variant="ghost" size="sm">
            Ahora no
          </Button>
          <Button variant="destructive" size="lg">
            Quitar
          </Button>
          <Button disabled>Apagado</Button>
          <Button loading variant="outline">
            Cargando
          </Button>
        </Muestra>
        <Muestra de="Card y Spinner" enFila>
          <Card variant="outlined">
            <Text style={letra.cuerpo}>Resumen</Text>
          </Card>
          <Spinner />
          <Spinner size="small" />
        </Muestra>
      </Hoja>
      <LoadingOverlay visible={emitiendo} message="Emitiendo tu factura..." />
    </>
  );
}
