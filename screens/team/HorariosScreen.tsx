import { useCallback, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { lugarDelAsueto } from '@/lib/planilla/asuetos';
import { contar } from '@/lib/utils/texto/contar';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { exigir, useStaffStore } from '@/stores/useStaffStore';
import { Aviso, Boton, Cab, Cargando, Cuerpo, NoCargo, Pantalla, Redondo, Vacio } from '@/ui';
import { HojaDeTurno, type TurnoNuevo } from './horarios/HojaDeTurno';
import { semanaDe } from './horarios/reglas/semana';
import { BarraDeSemana, DiasDeLaSemana } from './horarios/Semana';
import { SemanaDeAlguien } from './horarios/SemanaDeAlguien';

/** The shifts that repeat every week. Another week moves the dates and the holidays, never the shifts. */
export function HorariosScreen({ navigation }: PropsDe<'Horarios'>) {
  const empresa = useProfileStore((s) => s.company);
  const equipo = useStaffStore((s) => s.employees);
  const { esDueno, dirige } = useRol();
  const [semanas, setSemanas] = useState(0);
  const [nuevo, setNuevo] = useState<TurnoNuevo | null>(null);
  const {
    datos: leido,
    error,
    recargar,
  } = useCarga(async () => {
    const { loadEmployees, loadSchedules } = useStaffStore.getState();
    return !!empresa && exigir(loadEmployees(empresa.id), loadSchedules(empresa.id));
  }, [empresa?.id]);
  const agregar = useCallback(
    (userId: string | null, dia: number) => setNuevo({ userId, dias: [dia] }),
    [],
  );

  const ahora = new Date();
  const fechas = semanaDe(ahora, semanas);
  const hoy = semanas === 0 ? ahora.getDay() : null;
  return (
    <Pantalla>
      <Cuerpo>
        <Cab
          titulo="Horarios"
          detalle={leido ? contar(equipo.length, 'persona', 'personas') : undefined}
          derecha={
            dirige &&
            leido && (
              <Redondo
                icono="mas"
                etiqueta="Nuevo turno"
                onPress={() => setNuevo({ userId: null, dias: [] })}
              />
            )
          }
        />
        <BarraDeSemana fechas={fechas} semanas={semanas} alCambiar={setSemanas} />
        {error && (
          <NoCargo titulo="No pudimos leer los horarios" alReintentar={recargar} style={e.aviso}>
            {error}
          </NoCargo>
        )}
        {!leido && !error && <Cargando />}
        {leido && equipo.length === 0 && (
          <Vacio
            style={e.aviso}
            titulo="Todavía no hay nadie en tu equipo"
            texto="Agrega a alguien para armar su horario."
          >
            {esDueno && (
              <Boton onPress={() => navigation.navigate('CompanyUsers')}>Agregar a alguien</Boton>
            )}
          </Vacio>
        )}
        {leido && equipo.length > 0 && (
          <>
            <DiasDeLaSemana fechas={fechas} hoy={hoy} lugar={lugarDelAsueto(empresa)} />
            {equipo.map((miembro) => (
              <SemanaDeAlguien
                key={miembro.id}
                miembro={miembro}
                hoy={hoy}
                alAgregar={dirige ? agregar : undefined}
              />
            ))}
            {dirige && (
              <Aviso titulo="Toca un día para cambiarlo" style={e.aviso}>
                Un día libre agrega un turno; uno con turno lo quita. Los turnos se repiten cada
                semana hasta que los edites.
              </Aviso>
            )}
          </>
        )}
      </Cuerpo>
      {nuevo && empresa && (
        <HojaDeTurno empresaId={empresa.id} inicial={nuevo} alCerrar={() => setNuevo(null)} />
      )}
    </Pantalla>
  );
}

const e = StyleSheet.create({ aviso: { marginTop: 24 } });
