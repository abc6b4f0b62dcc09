import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { Comision, ModoDeComision } from '@/lib/planilla/comisiones';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { primerasPalabras } from '@/lib/utils/texto/primerasPalabras';
import { Ayuda, Chip, Chips, Sec } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { letra } from '@/ui/tokens';

export const MODOS: Record<ModoDeComision, { etiqueta: string; ayuda: string }> = {
  percent_sales: { etiqueta: '% de ventas', ayuda: 'Se calcula sobre lo que vendió en el mes.' },
  percent_collected: {
    etiqueta: '% de lo cobrado',
    ayuda: 'Hoy se calcula igual que el % de ventas: sobre lo aceptado por Hacienda en el mes.',
  },
  flat_per_invoice: {
    etiqueta: 'Fija por documento',
    ayuda: 'Se suma por cada documento aceptado que emita en el mes.',
  },
};

interface Props {
  nombre: string;
  comision: Comision | null;
  alCambiar: (comision: Comision) => void;
  alQuitar: () => void;
}

function Tasa({ comision, alCambiar }: { comision: Comision; alCambiar: Props['alCambiar'] }) {
  const [texto, setTexto] = useState(comision.rate ? String(comision.rate) : '');
  const fija = comision.mode === 'flat_per_invoice';
  return (
    <CampoMonto
      etiqueta={fija ? 'Monto por documento' : 'Tasa'}
      prefijo={fija ? '$' : ''}
      fin={!fija && <Text style={letra.valor}>%</Text>}
      placeholder="0"
      selectTextOnFocus
      maxLength={9}
      value={texto}
      onChangeText={(nuevo) => {
        setTexto(nuevo);
        alCambiar({ ...comision, rate: leerMonto(nuevo) ?? 0 });
      }}
      style={e.tasa}
    />
  );
}

/** Mode and rate of one member. Give it the member's id as key: the field holds what was typed. */
export function ComisionDeAlguien({ nombre, comision, alCambiar, alQuitar }: Props) {
  return (
    <>
      <Sec titulo={`La comisión de ${primerasPalabras(nombre)}`} />
      <Chips libre etiqueta="Tipo de comisión">
        <Chip activo={!comision} onPress={alQuitar}>
          Sin comisión
        </Chip>
        {(Object.keys(MODOS) as ModoDeComision[]).map((mode) => (
          <Chip
            key={mode}
            activo={mode === comision?.mode}
            onPress={() => alCambiar({ mode, rate: comision?.rate ?? 0 })}
          >
            {MODOS[mode].etiqueta}
          </Chip>
        ))}
      </Chips>
      {comision && <Tasa comision={comision} alCambiar={alCambiar} />}
      <Ayuda>
        {comision
          ? MODOS[comision.mode].ayuda
          : 'Sin comisión activa: elige un tipo para empezar a calcularla.'}
      </Ayuda>
    </>
  );
}

const e = StyleSheet.create({ tasa: { marginTop: 16 } });
