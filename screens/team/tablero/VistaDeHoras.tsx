import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import { medianoche } from '@/lib/planilla/turnoEnCurso';
import { Boton, Cab, Cargando, Chico, Cuerpo, Medidor, NoCargo, Sec, Stats } from '@/ui';
import { letra } from '@/ui/tokens';
import { e } from './estilos';
import { asistenciaDe, horasPorPersona } from './reglas/equipo';
import { loadStaffAnalytics } from './servidor';
import { type EquipoEnVivo, useNombres } from './useEquipo';

const DIAS_ANTES_DE_HOY = 6;
const COLOR_DE_HORAS = '#3B82F6';

interface Props {
  empresaId: string;
  equipo: EquipoEnVivo;
  alVolver: () => void;
}

export function VistaDeHoras({ empresaId, equipo: { miembros }, alVolver }: Props) {
  const navigation = useNavigation();
  const { datos, error, recargar } = useCarga(
    () => loadStaffAnalytics(empresaId, medianoche(new Date(), DIAS_ANTES_DE_HOY)),
    [empresaId],
  );
  useCambios(['time_entries'], empresaId, recargar);
  const nombres = useNombres();
  const horas = datos && horasPorPersona(datos, nombres);
  const tope = Math.max(1, horas?.[0]?.hours ?? 0);
  const hoy = miembros && asistenciaDe(miembros);
  return (
    <Cuerpo>
      <Cab titulo="Horas de la semana" alVolver={alVolver} />
      <Sec chica titulo="Horas esta semana" />
      <View style={propios.filas}>
        {error && (
          <NoCargo titulo="No pudimos leer las horas" alReintentar={recargar}>
            {error}
          </NoCargo>
        )}
        {!horas && !error && <Cargando />}
        {horas?.length === 0 && !error && <Chico>Sin registros esta semana.</Chico>}
        {horas?.map(({ id, name, hours, entries }) => (
          <View key={id} style={e.fila}>
            <Text numberOfLines={1} style={[letra.filaTitulo, propios.nombre]}>
              {name.split(' ')[0]}
            </Text>
            <Medidor avance={hours / tope} color={COLOR_DE_HORAS} alto={8} style={e.todo} />
            <Text style={[letra.monto, propios.horas]}>{`${hours.toFixed(1)} h`}</Text>
            <Chico style={propios.veces}>{`${entries}×`}</Chico>
          </View>
        ))}
      </View>
      <Sec chica titulo="Asistencia hoy" />
      <Stats
        datos={[
          { etiqueta: 'Activos', valor: hoy ? String(hoy.enTurno) : '—' },
          { etiqueta: 'Fuera', valor: hoy ? String(hoy.miembros - hoy.enTurno) : '—' },
          { etiqueta: 'Asistencia', valor: hoy ? `${hoy.porcentaje}%` : '—' },
        ]}
      />
      <Boton variante="suave" onPress={() => navigation.navigate('Reportes')} style={e.bloque}>
        Ver los reportes completos
      </Boton>
    </Cuerpo>
  );
}

const propios = StyleSheet.create({
  filas: { gap: 14 },
  nombre: { width: 84 },
  horas: { minWidth: 58, textAlign: 'right' },
  veces: { minWidth: 24, textAlign: 'right' },
});
