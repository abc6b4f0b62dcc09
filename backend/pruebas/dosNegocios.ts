import { abrirSesion, crearPersona, EMPRESA, insertar, LUGAR } from '@/backend/seed/crear';
import { abrirBase, type Base, type Fila, type Persona } from '@/backend/server/base';

/**
 * Two businesses side by side, with everybody signed in, for tests of rules in the database. Tests
 * that share a base ask for one pair each, by number.
 */
export async function dosNegocios(base?: Base, numero = 0) {
  base ??= await abrirBase();
  const entrar = async (nombre: string) =>
    abrirSesion(
      base,
      await crearPersona(base, { correo: `${nombre}${numero || ''}@ejemplo.test` }),
    );
  const id = (persona: Persona) => persona.claims.sub as string;

  const gente = {
    duena: await entrar('duena'),
    supervisora: await entrar('supervisora'),
    empleado: await entrar('empleado'),
    /** Was let go; the phone is still signed in. */
    despedida: await entrar('despedida'),
    /** Invited, first sign-in still to come. */
    invitada: await entrar('invitada'),
    vecino: await entrar('vecino'),
    /** Signed in, belongs nowhere. */
    nadie: await entrar('nadie'),
  };

  const empresa = (await insertar(base, 'companies', {
    ...EMPRESA,
    owner_id: id(gente.duena),
    nit: `0614-010190-${100 + numero}-0`,
    mh_environment: '00',
  })) as Fila & { id: string };
  const otra = (await insertar(base, 'companies', {
    ...EMPRESA,
    owner_id: id(gente.vecino),
    nit: '0614-020290-102-1',
    mh_environment: '00',
  })) as Fila & { id: string };
  const lugar = (await insertar(base, 'locations', { ...LUGAR, company_id: empresa.id }))
    .id as string;

  const miembro = (persona: Persona, mas: Fila = {}) =>
    insertar(base, 'company_users', {
      company_id: empresa.id,
      full_name: persona.claims.email,
      email: persona.claims.email,
      user_id: id(persona),
      monthly_salary: 500,
      ...mas,
    });
  const equipo = {
    supervisora: await miembro(gente.supervisora, { role: 'supervisor' }),
    empleado: await miembro(gente.empleado, { assigned_locations: [lugar] }),
    despedida: await miembro(gente.despedida, { is_active: false }),
    invitada: await miembro(gente.invitada, { user_id: null, phone: '+50370000001' }),
  };

  return { base, ...gente, empresa: empresa.id, otra: otra.id, lugar, equipo, id };
}

export type DosNegocios = Awaited<ReturnType<typeof dosNegocios>>;

const DESHACER = new Error('undone on purpose');

/**
 * What a statement does under somebody's rights: its rows, or the sentence it is refused with.
 * Nothing of it stays, so that cases do not depend on each other.
 */
export async function intentar(
  base: Base,
  persona: Persona,
  texto: string,
  valores: unknown[] = [],
): Promise<Fila[] | string> {
  let filas: Fila[] = [];
  try {
    await base.como(persona, async (tx) => {
      filas = await tx.consulta(texto, valores);
      throw DESHACER;
    });
  } catch (error) {
    if (error !== DESHACER) return (error as Error).message;
  }
  return filas;
}
