/*
 * Draws an employee's own day at work and keeps it fresh. The shift data is loaded into the staff
 * store and the pieces below read it from there, so the loader's result serves as a sign that the
 * store is ready. The cash figures wait for that sign, since they depend on which entry is open.
 * Two sheets can lie over either tab: one asks for a missing clock-out, the other confirms a cash
 * cut from the same `caja` that the card shows.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import { useHoy } from '@/lib/hooks/useHoy';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { exigir, useStaffStore } from '@/stores/useStaffStore';
import { BarraDeAbajo, Cargando, Cuerpo, NoCargo, Pantalla, Segmento, useSenalDeRed } from '@/ui';
import { CortesDelEquipo } from '../cortes/CortesDelEquipo';
import { HojaDeCorte } from './HojaDeCorte';
import { HojaDeSalida } from './HojaDeSalida';
import { MiCaja } from './MiCaja';
import { MiEquipo } from './MiEquipo';
import { MiTurno } from './MiTurno';
import { useMiCaja } from './useMiCaja';
import { useTurno } from './useTurno';

const PESTANAS = [
  { valor: 'turno', etiqueta: 'Mi turno' },
  { valor: 'equipo', etiqueta: 'Mi equipo' },
] as const;

async function cargarMiDia(empresaId: string, userId: string) {
  // Without both ids there is nothing to ask for. The false result keeps `leido` falsy, so the
  // loading block stays up instead of an empty day.
  if (!empresaId || !userId) return false;
  const tienda = useStaffStore.getState();
  return exigir(
    tienda.loadMyTimeEntries(userId, empresaId),
    tienda.loadMySchedule(userId, empresaId),
    tienda.loadAllActiveEntries(empresaId),
    tienda.loadSchedules(empresaId),
  );
}

/** The dashboard of a member: their time clock, their cash and who else is at work. */
export function EmployeeView() {
  const empresaId = useProfileStore((s) => s.company?.id ?? '');
  const userId = useProfileStore((s) => s.profile?.id ?? '');
  const { dirige } = useRol();
  const senal = useSenalDeRed();
  const [pestana, setPestana] = useState<'turno' | 'equipo'>('turno');
  const [cortando, setCortando] = useState(false);
  const hoy = useHoy();

  // `hoy` is among the dependencies so that a screen left open past midnight loads the new day's
  // entries.
  const {
    datos: leido,
    error,
    recargar,
  } = useCarga(() => cargarMiDia(empresaId, userId), [empresaId, userId, hoy]);
  useAlVolverAlFrente(recargar);
  // A change in the time entries touches the member's own list and the team's, so both are loaded
  // again; the schedules are left as they are.
  useCambios(['time_entries'], empresaId, () => {
    const { loadAllActiveEntries, loadMyTimeEntries } = useStaffStore.getState();
    return Promise.all([loadAllActiveEntries(empresaId), loadMyTimeEntries(userId, empresaId)]);
  });
  const turno = useTurno(empresaId, userId);
  const caja = useMiCaja(empresaId, userId, !!leido);
  // Refreshes the figures as the sheet opens, so that the member counts against recent sales and
  // not those of an hour ago.
  const abrirCorte = () => {
    setCortando(true);
    caja.recargar();
  };

  return (
    <Pantalla>
      <Cuerpo conBarra>
        <Segmento
          etiqueta="Tesmo del empleado"
          opciones={PESTANAS}
          valor={pestana}
          alCambiar={setPestana}
        />
        {error && (
          <NoCargo titulo="No pudimos leer tu turno" alReintentar={recargar} style={e.aviso}>
            {error}
          </NoCargo>
        )}
        {!leido && !error && <Cargando alto={320} />}
        {leido && pestana === 'turno' && (
          <MiTurno
            turno={turno}
            caja={caja.puedeCortar && <MiCaja caja={caja} alCortar={abrirCorte} />}
          />
        )}
        {leido && pestana === 'equipo' && <MiEquipo userId={userId} />}
        {leido && pestana === 'equipo' && dirige && <CortesDelEquipo empresaId={empresaId} />}
      </Cuerpo>
      <BarraDeAbajo activa="QuintavelaTesmo" senal={senal} />
      {turno.sinSalida && (
        <HojaDeSalida
          turno={turno.sinSalida}
          alSaber={turno.anotarSalida}
          alCerrar={turno.olvidarSalida}
        />
      )}
      {cortando && <HojaDeCorte caja={caja} alCerrar={() => setCortando(false)} />}
    </Pantalla>
  );
}

const e = StyleSheet.create({ aviso: { marginTop: 16 } });
