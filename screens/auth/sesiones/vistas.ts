/*
 * Turns the backend's session rows into the texts and flags that the security screen shows.
 * vistaDeLasSesiones sorts the rows and words each one with the help of describirDispositivo;
 * vistaDelEquipo groups the team's rows by person, sends each group through that same path and
 * then derives an alert from the result. The present instant is a parameter throughout, so one
 * reading of the clock serves a whole list and tests can fix it.
 */
import { fechaCortaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { haceCuanto } from '@/lib/utils/fechas/haceCuanto';
import { describirDispositivo } from './describirDispositivo';

/** An open session as the backend tells it. */
export interface FilaDeSesion {
  id: string;
  /** The User-Agent text it was opened with. */
  agente: string | null;
  ip: string | null;
  creada: string;
  ultima_vez: string;
  es_esta: boolean;
}

/** One open session of a member; empty session fields when there is none. */
export interface FilaDelEquipo {
  empleado: string;
  nombre: string | null;
  rol: string | null;
  activo: boolean;
  sesion: string | null;
  agente: string | null;
  creada: string | null;
  ultima_vez: string | null;
}

export interface VistaDeSesion {
  id: string;
  titulo: string;
  detalle: string;
  actividad: string;
  entrada: string;
  ip: string | null;
  esEsta: boolean;
  identificado: boolean;
  /** Opened and never used again. */
  sinUso: boolean;
}

export interface VistaDeMiembro {
  empleado: string;
  nombre: string;
  rol: string;
  activo: boolean;
  sesiones: VistaDeSesion[];
  /**
   * The reason this member needs a look, or null. Anything but null also moves the member to the
   * top of the team.
   */
  alerta: string | null;
}

const UN_MINUTO = 60_000;
const DOS_HORAS = 7_200_000;
const ROLES: Record<string, string> = { employee: 'Empleado', supervisor: 'Supervisor' };

function vistaDeUna(fila: FilaDeSesion, ahora: number): VistaDeSesion {
  const { titulo, detalle, identificado } = describirDispositivo(fila.agente);
  const creada = Date.parse(fila.creada);
  // Last use within a minute of opening counts as no use, but only once the session is over two
  // hours old, so a fresh one is not marked. Opened three hours ago and last used 30 seconds
  // later: unused. Opened an hour and a half ago: not yet. The current session is exempt.
  const sinUso =
    !fila.es_esta &&
    Math.abs(Date.parse(fila.ultima_vez) - creada) < UN_MINUTO &&
    ahora - creada > DOS_HORAS;
  const cuanto = haceCuanto(fila.ultima_vez, ahora);
  return {
    id: fila.id,
    titulo,
    detalle,
    actividad: fila.es_esta
      ? 'Estás aquí'
      : sinUso
        ? 'Sin usar desde que entró'
        : cuanto === 'ahora'
          ? 'Activa ahora'
          : `Activa ${cuanto}`,
    entrada: `Entró el ${fechaCortaSV(fila.creada)}`,
    ip: fila.ip,
    esEsta: fila.es_esta,
    identificado,
    sinUso,
  };
}

/** This device's session first, then the latest used. */
export const vistaDeLasSesiones = (
  filas: readonly FilaDeSesion[],
  ahora: number,
): VistaDeSesion[] =>
  [...filas]
    .sort(
      (a, b) =>
        Number(b.es_esta) - Number(a.es_esta) ||
        Date.parse(b.ultima_vez) - Date.parse(a.ultima_vez),
    )
    .map((fila) => vistaDeUna(fila, ahora));

function alertaDe(activo: boolean, sesiones: readonly VistaDeSesion[]): string | null {
  // Comes first because an open session of someone who has left outweighs an unidentified device.
  // With no sessions left, an inactive member gets no alert.
  if (!activo && sesiones.length) return 'Está de baja y todavía tiene la sesión abierta';
  return sesiones.some(({ identificado }) => !identificado)
    ? 'Hay un aparato que no se identificó'
    : null;
}

/** The team by person; who needs a look comes first. */
export function vistaDelEquipo(filas: readonly FilaDelEquipo[], ahora: number): VistaDeMiembro[] {
  const porPersona = new Map<string, { base: FilaDelEquipo; sesiones: FilaDeSesion[] }>();
  for (const fila of filas) {
    const { empleado, sesion, agente, creada, ultima_vez } = fila;
    // The first row of a person supplies the name, role and active state; later rows only add
    // sessions.
    const persona = porPersona.get(empleado) ?? { base: fila, sesiones: [] };
    porPersona.set(empleado, persona);
    // A row without a session still registers its person above, so a member with nothing open
    // appears with an empty list. es_esta is fixed to false, so none of these can read "Estás
    // aquí".
    if (sesion && creada && ultima_vez)
      persona.sesiones.push({ id: sesion, agente, ip: null, creada, ultima_vez, es_esta: false });
  }
  return [...porPersona.values()]
    .map(({ base, sesiones: suyas }) => {
      // Worded before the alert is worked out, because alertaDe needs the identificado flag of
      // each view.
      const sesiones = vistaDeLasSesiones(suyas, ahora);
      return {
        empleado: base.empleado,
        nombre: base.nombre?.trim() || 'Sin nombre',
        rol: base.activo ? (ROLES[base.rol ?? ''] ?? 'Equipo') : 'De baja',
        activo: base.activo,
        sesiones,
        alerta: alertaDe(base.activo, sesiones),
      };
    })
    .sort(
      (a, b) => Number(!!b.alerta) - Number(!!a.alerta) || a.nombre.localeCompare(b.nombre, 'es'),
    );
}
