import { View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { Bajada, Carta, Chico, Estado, H2, RelojDigital, Stats, useAhora } from '@/ui';
import { diaDelAparato } from '../../enPalabras';
import { e } from '../estilos';
import { asistenciaDe, type EnElEquipo } from '../reglas/equipo';

const saludoDe = (hora: number) =>
  hora < 12 ? 'Buenos días' : hora < 18 ? 'Buenas tardes' : 'Buenas noches';

interface Props {
  empresa: Empresa;
  miembros: readonly EnElEquipo[] | null;
}

export function TarjetaEnVivo({ empresa, miembros }: Props) {
  const ahora = useAhora(15_000);
  const hoy = miembros && asistenciaDe(miembros);
  return (
    <Carta>
      <View style={e.fila}>
        <View style={e.todo}>
          <Chico>{saludoDe(ahora.getHours())}</Chico>
          <H2 numberOfLines={1}>{empresa.commercial_name || empresa.legal_name || 'Quintavela'}</H2>
        </View>
        <Estado tono="ok" vivo>
          En vivo
        </Estado>
      </View>
      <RelojDigital style={e.junto} />
      <Bajada>{diaDelAparato(ahora)}</Bajada>
      <Stats
        style={e.bloque}
        datos={[
          { etiqueta: 'Activos', valor: String(hoy?.enTurno ?? '—') },
          { etiqueta: 'Empleados', valor: String(hoy?.miembros ?? '—') },
          { etiqueta: 'Asistencia', valor: hoy ? `${hoy.porcentaje}%` : '—' },
        ]}
      />
    </Carta>
  );
}
