/*
 * Keeps the team, its weekly schedules and its clocked shifts, and writes changes to them straight
 * to the database. Each action goes through `correr`, which runs the work, publishes the lists it
 * answers and turns a thrown failure into a returned text. Every list has its own order of reads,
 * so a slow answer cannot overwrite a newer one. Lists are taken with `get()` after the server has
 * answered, so a change that landed during the wait is kept. Shifts are changed only while they
 * are open, which the update itself checks in the database.
 */
import type { Cambios, Fila, Nueva } from '@/lib/api/filas';
import { datosDe, filaDe, mensajeDe, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { esMarcaDeHoy, medianoche, turnosAbiertosDesde } from '@/lib/planilla/turnoEnCurso';
import { crearTienda } from './crearTienda';
import { ordenDeLecturas } from './ordenDeLecturas';
import { useProfileStore } from './useProfileStore';
import { publicadorDe } from './vaciarLaMemoria';

/** What colleagues may know of each other. Only on the owner's phone a member has the other columns. */
export type Companero = Pick<Fila<'company_users'>, keyof Fila<'companeros'>> &
  Partial<Fila<'company_users'>>;
export type Marcaje = Fila<'time_entries'>;
export type Horario = Fila<'staff_schedules'>;

const NOTA_DEL_DESCANSO = {
  descanso: 'Descanso 15min',
  almuerzo: 'Almuerzo 30min',
  salida_breve: 'Salida Breve',
} as const;
export type Descanso = keyof typeof NOTA_DEL_DESCANSO;

/** No action throws: it answers what went wrong, in words for the person. */
type Hecho = Promise<{ error: string | null }>;

interface Listas {
  /** The active members, by name. */
  employees: Companero[];
  schedules: Horario[];
  mySchedules: Horario[];
  /** The signed-in member's running shift and those that ended today, newest first. */
  timeEntries: Marcaje[];
  activeEmployees: { companyUser: Companero; activeEntry: Marcaje | null }[];
}

interface StaffState extends Listas {
  loading: boolean;
  error: string | null;

  loadEmployees(companyId: string): Hecho;
  loadSchedules(companyId: string): Hecho;
  loadMySchedule(userId: string, companyId: string): Hecho;
  loadMyTimeEntries(userId: string, companyId: string): Hecho;
  loadAllActiveEntries(companyId: string): Hecho;
  clockIn(companyId: string, userId: string, lugar?: string, lat?: number, lng?: number): Hecho;
  /** `salida` is now, or when somebody left who forgot to say so. */
  clockOut(entryId: string, companyId?: string, lat?: number, lng?: number, salida?: Date): Hecho;
  startBreak(entryId: string, descanso: Descanso): Hecho;
  endBreak(entryId: string): Hecho;
  saveSchedule(horario: Nueva<'staff_schedules'>): Hecho;
  deleteSchedule(id: string): Hecho;
}

/** For `useCarga` and `useAccion`, which tell what is thrown at them. */
export async function exigir(...hechos: Hecho[]): Promise<true> {
  // The actions are already running when they are passed in. All of them are awaited first, then
  // the first error in the order of the arguments is thrown, not the earliest in time.
  for (const { error } of await Promise.all(hechos)) if (error) throw new Error(error);
  return true;
}

async function leerEquipo(company_id: string) {
  const { profile, company } = useProfileStore.getState();
  // Without a loaded profile this is false, and the read falls back to `companeros`, the source
  // with fewer columns.
  const esDueno = !!profile && company?.owner_id === profile.id;
  const equipo = esDueno
    ? supabase.from('company_users').select('*')
    : supabase.from('companeros').select('*');
  // The id settles the order of members with the same name, so the list does not shuffle between
  // reads.
  return datosDe<unknown>(
    await equipo.match({ company_id, is_active: true }).order('full_name').order('id'),
  ) as Companero[];
}

/**
 * The rows come in pages, so they need an order without ties. Sorting by the unique id keeps a row
 * from appearing on two pages or on none.
 */
const leerHorarios = (de: { company_id: string; user_id?: string }) =>
  todasLasFilas((desde, hasta) =>
    supabase
      .from('staff_schedules')
      .select('*')
      .match({ ...de, is_active: true })
      .order('id')
      .range(desde, hasta),
  );

/**
 * Answers a query that has not been sent yet: callers add their own filter, such as the member or
 * the open shifts, and it runs when awaited.
 */
const marcajesDesde = (company_id: string, desde: Date) =>
  supabase
    .from('time_entries')
    .select('*')
    .eq('company_id', company_id)
    .gte('clock_in', desde.toISOString())
    .order('clock_in', { ascending: false });

async function leerMisMarcajes(userId: string, companyId: string) {
  const ahora = new Date();
  // The query cuts by start time alone; `esMarcaDeHoy` then decides row by row. Both use the same
  // `ahora`, so a midnight that passes during the read cannot make them disagree.
  const filas = datosDe(await marcajesDesde(companyId, medianoche(ahora, 1)).eq('user_id', userId));
  return filas.filter((fila) => esMarcaDeHoy(fila, ahora));
}

/** Null when the shift has ended meanwhile. */
const cambiarTurnoAbierto = (id: string, cambios: Cambios<'time_entries'>) =>
  filaDe(
    supabase
      .from('time_entries')
      .update(cambios)
      .eq('id', id)
      .is('clock_out', null)
      .select('*')
      .maybeSingle(),
  );

/**
 * Answers a new array. A known id is replaced where it stands, a new one goes first: [b, a] with a
 * changed a stays [b, a], and with c becomes [c, b, a]. That keeps shifts newest first.
 */
const conFila = <F extends { id: string }>(filas: F[], fila: F): F[] =>
  filas.some(({ id }) => id === fila.id)
    ? filas.map((una) => (una.id === fila.id ? fila : una))
    : [fila, ...filas];

export const useStaffStore = crearTienda<StaffState>((set, get) => {
  const ordenes = {
    employees: ordenDeLecturas(),
    schedules: ordenDeLecturas(),
    mySchedules: ordenDeLecturas(),
    timeEntries: ordenDeLecturas(),
    activeEmployees: ordenDeLecturas(),
  };

  /** Runs an action and keeps the lists it answers. An older read never replaces a newer answer. */
  async function correr(
    lista: keyof Listas,
    hacer: () => Promise<Partial<Listas>>,
    { progreso = false, escribe = false } = {},
  ): Hecho {
    const publicar = publicadorDe<StaffState>(set);
    const orden = ordenes[lista];
    // The turn is taken before the work starts, so it marks when a read began and not when its
    // answer came.
    const turno = orden.empezar();
    if (progreso) publicar({ loading: true, error: null });
    try {
      const listas = await hacer();
      // Comes after the work, so a write that failed does not outdate any read.
      if (escribe) orden.escribir();
      // A write is published whatever its turn; a read only if `mostrar` still accepts its turn. A
      // read that is dropped still answers `error: null` and still switches `loading` off.
      if (escribe || orden.mostrar(turno)) publicar(listas);
      if (progreso) publicar({ loading: false });
      return { error: null };
    } catch (fallo) {
      const error = mensajeDe(fallo, 'No se pudo completar. Inténtalo de nuevo.');
      console.warn(`[staffStore] ${lista} error:`, error);
      // Without `progreso` the failure stays out of the store: the caller learns of it from the
      // answer alone.
      if (progreso) publicar({ loading: false, error });
      return { error };
    }
  }
  const LECTURA = { progreso: true };
  const ESCRITURA = { progreso: true, escribe: true };

  const anotar = (id: string, note: string | null) =>
    correr(
      'timeEntries',
      async () => {
        const fila = await cambiarTurnoAbierto(id, { note });
        // No open shift had this id. The throw ends in the catch of `correr`, which hands this
        // text back as the error.
        if (!fila) throw new Error('Ese turno ya terminó.');
        return { timeEntries: conFila(get().timeEntries, fila) };
      },
      { escribe: true },
    );

  return {
    employees: [],
    schedules: [],
    mySchedules: [],
    timeEntries: [],
    activeEmployees: [],
    loading: false,
    error: null,

    loadEmployees: (companyId) =>
      correr('employees', async () => ({ employees: await leerEquipo(companyId) }), LECTURA),

    loadSchedules: (company_id) =>
      correr('schedules', async () => ({ schedules: await leerHorarios({ company_id }) }), LECTURA),

    // Runs without `progreso`, so it leaves `loading` and `error` as other actions set them.
    loadMySchedule: (user_id, company_id) =>
      correr('mySchedules', async () => ({
        mySchedules: await leerHorarios({ company_id, user_id }),
      })),

    loadMyTimeEntries: (userId, companyId) =>
      correr(
        'timeEntries',
        async () => ({ timeEntries: await leerMisMarcajes(userId, companyId) }),
        LECTURA,
      ),

    loadAllActiveEntries: (companyId) =>
      correr('activeEmployees', async () => {
        const [employees, abiertos] = await Promise.all([
          leerEquipo(companyId),
          marcajesDesde(companyId, turnosAbiertosDesde(new Date())).is('clock_out', null),
        ]);
        const turnos = datosDe(abiertos);
        // Shifts come newest first and `find` stops at the first match, so a member with two open
        // ones shows the later. Members without any stay in the list with null.
        return {
          employees,
          activeEmployees: employees.map((companyUser) => ({
            companyUser,
            activeEntry: turnos.find(({ user_id }) => user_id === companyUser.user_id) ?? null,
          })),
        };
      }),

    clockIn: (company_id, user_id, lugar, clock_in_lat, clock_in_lng) =>
      correr(
        'timeEntries',
        async () => {
          const respuesta = await supabase
            .from('time_entries')
            .insert({
              company_id,
              user_id,
              clock_in: new Date().toISOString(),
              location_id: lugar ?? null,
              clock_in_lat,
              clock_in_lng,
            })
            .select('*')
            .single();
          // Begun on another phone, or by a press whose answer was lost: that is the shift.
          if (yaExiste(respuesta.error)) {
            // The refused insert brought no row, so the list is read again. It is the answer only
            // if it holds a shift without an end; otherwise the original response goes on to
            // `datosDe` below.
            const timeEntries = await leerMisMarcajes(user_id, company_id);
            if (timeEntries.some(({ clock_out }) => !clock_out)) return { timeEntries };
          }
          return { timeEntries: conFila(get().timeEntries, datosDe(respuesta)) };
        },
        ESCRITURA,
      ),

    // The default for `salida` is evaluated at each call, so it is the moment of the press.
    clockOut: async (id, companyId, clock_out_lat, clock_out_lng, salida = new Date()) => {
      const hecho = await correr(
        'timeEntries',
        async () => {
          const clock_out = salida.toISOString();
          // One that has ended already keeps its time.
          const fila =
            (await cambiarTurnoAbierto(id, { clock_out, clock_out_lat, clock_out_lng })) ??
            (await filaDe<Marcaje>(
              supabase.from('time_entries').select('*').eq('id', id).maybeSingle(),
            ));
          // Catches both a shift that was not found and one that is still open after the attempt
          // to close it.
          if (!fila?.clock_out) throw new Error('No encontramos ese turno en tu negocio.');
          // Unlike `conFila`, this adds nothing: closing a colleague's shift does not put it among
          // one's own. A shift whose end no longer counts as today's drops out, and in the team's
          // list the member stays, without a shift.
          return {
            timeEntries: get()
              .timeEntries.map((una) => (una.id === id ? fila : una))
              .filter((una) => esMarcaDeHoy(una, new Date())),
            activeEmployees: get().activeEmployees.map((par) =>
              par.activeEntry?.id === id ? { ...par, activeEntry: null } : par,
            ),
          };
        },
        ESCRITURA,
      );
      // Runs only after a successful close. If this reading fails, the answer is still that of the
      // close.
      if (!hecho.error && companyId) await get().loadAllActiveEntries(companyId);
      return hecho;
    },

    // `toTimeString` gives the phone's local time, and its first five characters are hours and
    // minutes: 'almuerzo' at 14:05 becomes 'Almuerzo 30min — 14:05'.
    startBreak: (id, descanso) =>
      anotar(id, `${NOTA_DEL_DESCANSO[descanso]} — ${new Date().toTimeString().slice(0, 5)}`),

    // The break exists only as the note of the open shift, so clearing the note ends it, and
    // starting another overwrites it.
    endBreak: (id) => anotar(id, null),

    saveSchedule: (horario) =>
      correr(
        'schedules',
        async () => {
          // There is one row per company, member and weekday. Saving Monday twice changes the same
          // row, which keeps its id and so is replaced in the list and not added.
          const fila = datosDe(
            await supabase
              .from('staff_schedules')
              .upsert(horario, { onConflict: 'company_id,user_id,day_of_week' })
              .select('*')
              .single(),
          );
          return { schedules: conFila(get().schedules, fila) };
        },
        ESCRITURA,
      ),

    deleteSchedule: (id) =>
      correr(
        'schedules',
        async () => {
          // The row is kept and marked inactive. `leerHorarios` asks for active rows only, so
          // later reads leave it out as well.
          datosDe(
            await supabase
              .from('staff_schedules')
              .update({ is_active: false })
              .eq('id', id)
              .select('id')
              .maybeSingle(),
          );
          return { schedules: get().schedules.filter((fila) => fila.id !== id) };
        },
        { escribe: true },
      ),
  };
});
