/*
 * Holds the building blocks of the seeds and tests: a general insert, accounts and sessions made
 * with it, and sample data for a company and its place. `crearPersona` answers what `abrirSesion`
 * takes, and that in turn answers the person in whose name requests are made.
 */
import { randomUUID } from 'node:crypto';
import type { Consultable, Fila, Persona } from '@/backend/server/base';

/** Inserts one row and answers it whole. Table and columns are ours, values are always bound. */
export async function insertar<F = Fila>(
  tx: Consultable,
  tabla: string,
  valores: Fila,
): Promise<F> {
  // Keys and values come in the same order, so `{ name, price }` becomes `(name, price) values
  // ($1, $2)`. At least one column is needed: an empty object gives invalid SQL.
  const columnas = Object.keys(valores);
  const [fila] = await tx.consulta<F>(
    `insert into ${tabla} (${columnas.join(', ')})
     values (${columnas.map((_, i) => `$${i + 1}`).join(', ')}) returning *`,
    Object.values(valores),
  );
  return fila!;
}

interface PersonaCreada {
  id: string;
  correo: string;
}

/** An account that has proven its address, with its profile. */
export async function crearPersona(
  tx: Consultable,
  { id = randomUUID(), correo, ...perfil }: { id?: string; correo: string } & Fila,
): Promise<PersonaCreada> {
  // Account and profile share one id.
  await insertar(tx, 'auth.users', { id, email: correo, email_confirmed_at: new Date() });
  await insertar(tx, 'public.profiles', { id, ...perfil });
  return { id, correo };
}

/** Signs an account in: the person of the requests that follow. */
export async function abrirSesion(
  tx: Consultable,
  { id, correo }: PersonaCreada,
  agente = 'Pruebas',
): Promise<Persona> {
  // The claims carry the id of this row, so the session has to be inserted before they can be put
  // together.
  const sesion = await insertar(tx, 'auth.sessions', { user_id: id, user_agent: agente });
  return { rol: 'authenticated', claims: { sub: id, session_id: sesion.id, email: correo } };
}

export const SAN_SALVADOR = {
  department: 'San Salvador',
  department_code: '06',
  municipality: 'San Salvador Centro',
  municipality_code: '23',
  distrito_name: 'San Salvador',
  distrito_code: '14',
};

export const EMPRESA = {
  ...SAN_SALVADOR,
  legal_name: 'Tienda Ejemplo, S.A. de C.V.',
  nit: '0614-010190-101-0',
  nrc: '123456-7',
  giro: 'Venta al por menor de otros productos en comercios no especializados',
  giro_code: '47190',
  phone: '22220000',
  address: 'Calle Arce 100',
};

export const LUGAR = {
  ...SAN_SALVADOR,
  name: 'Casa matriz',
  address: EMPRESA.address,
  tipo_establecimiento: '02',
  cod_establecimiento: 'M001',
  cod_punto_venta: 'P001',
};
