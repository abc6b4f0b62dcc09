import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { abrirSesion, crearPersona, EMPRESA, insertar, LUGAR } from '@/backend/seed/crear';
import type { Fila, Persona } from '@/backend/server/base';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';

let n: DosNegocios;
beforeAll(async () => {
  n = await dosNegocios();
});
afterAll(() => n.base.cerrar());

const SOLO_DUENO = 'Sólo el dueño del negocio puede hacer este cambio.';
const SIN_DERECHO = /^permission denied/;
type Quien = 'duena' | 'supervisora' | 'empleado' | 'despedida' | 'invitada' | 'vecino' | 'nadie';

describe('every table', () => {
  test('has row security, nothing for anonymous visitors, nothing private for the app', async () => {
    const abiertas = await n.base.consulta(`
      select c.relnamespace::regnamespace || '.' || c.relname as tabla
        from pg_class c
       where c.relnamespace in ('public'::regnamespace, 'privado'::regnamespace)
         and c.relkind in ('r', 'v') and c.relname <> 'migraciones'
         and (c.relkind = 'r' and not c.relrowsecurity
           or has_table_privilege('anon', c.oid, 'select, insert, update, delete')
           or has_any_column_privilege('anon', c.oid, 'select, insert, update')
           or c.relnamespace = 'privado'::regnamespace
             and has_any_column_privilege('authenticated', c.oid, 'select, insert, update'))`);
    expect(abiertas).toEqual([]);

    const funciones = await n.base.consulta(`
      select p.proname,
             has_function_privilege('anon', p.oid, 'execute') as anonima,
             p.prosecdef and p.proconfig is null as suelta
        from pg_proc p
       where p.pronamespace in ('public'::regnamespace, 'privado'::regnamespace)
         and not exists (select from pg_depend d where d.objid = p.oid and d.deptype = 'e')
         and (has_function_privilege('anon', p.oid, 'execute') or p.prosecdef and p.proconfig is null)`);
    expect(funciones).toEqual([{ proname: 'revisar_sesion', anonima: true, suelta: false }]);
  });
});

describe('who may do what', () => {
  // Number of rows touched, or the refusal.
  test.each<[Quien, string, number | string | RegExp]>([
    ['duena', `update companies set legal_name = 'X' returning id`, 1],
    ['supervisora', `update companies set legal_name = 'X' returning id`, SOLO_DUENO],
    ['empleado', `update companies set mh_environment = '01' returning id`, SOLO_DUENO],
    ['empleado', `update companies set cobros_enabled = true, updated_at = now() returning id`, 0],
    ['duena', `update companies set has_mh_credentials = true`, SIN_DERECHO],
    ['duena', `update companies set owner_id = id`, SIN_DERECHO],
    ['duena', 'delete from companies', SIN_DERECHO],
    ['despedida', 'select id from companies', 0],
    ['invitada', 'select id from companies', 0],

    ['duena', 'select id from company_users', 4],
    ['supervisora', 'select id from company_users', 1],
    ['despedida', 'select id from company_users', 0],
    ['nadie', 'select id from company_users', 0],
    ['empleado', 'update company_users set monthly_salary = 9000 returning id', SOLO_DUENO],
    ['empleado', `update company_users set role = 'supervisor', user_id = null`, SOLO_DUENO],
    ['supervisora', 'delete from company_users returning id', SOLO_DUENO],
    ['duena', 'delete from company_users returning id', 4],
    ['empleado', 'select id from companeros', 4],
    ['despedida', 'select id from companeros', 0],
    ['vecino', 'select id from companeros', 0],
    ['empleado', 'select monthly_salary from companeros', /does not exist/],
    ['duena', 'update companeros set full_name = full_name', SIN_DERECHO],

    ['empleado', 'update locations set is_active = false', SOLO_DUENO],
    ['duena', 'update locations set is_active = false returning id', 1],
    [
      'empleado',
      `insert into clients (company_id, name) select id, 'Ana' from companies returning id`,
      1,
    ],
    ['empleado', `insert into certificates (company_id) select id from companies`, SIN_DERECHO],
    ['empleado', `update profiles set full_name = 'X' returning id`, 1],
    ['duena', 'select id from profiles', 1],
  ])('%s: %s', async (quien, texto, esperado) => {
    const hecho = await intentar(n.base, n[quien], texto);
    if (typeof esperado === 'number') expect(hecho).toHaveLength(esperado);
    else if (typeof esperado === 'string') expect(hecho).toBe(esperado);
    else expect(hecho).toMatch(esperado);
  });

  test('one business a person, and none for whoever works in a team', async () => {
    const crear = (quien: Persona, dueno = quien) =>
      intentar(
        n.base,
        quien,
        `insert into companies (owner_id, ${Object.keys(EMPRESA)}) values ($1,
          ${Object.keys(EMPRESA).map((_, i) => `$${i + 2}`)}) returning id`,
        [n.id(dueno), ...Object.values(EMPRESA)],
      );
    expect(await crear(n.nadie)).toHaveLength(1);
    expect(await crear(n.duena)).toBe('Ya tienes un negocio registrado.');
    expect(await crear(n.empleado)).toBe('Ya eres parte del equipo de otro negocio.');
    expect(await crear(n.nadie, n.invitada)).toMatch(/row-level security/);
  });

  test('the team: addresses tidied and unique, places its own', async () => {
    const agregar = (mas: Fila) =>
      n.base.como(n.duena, (tx) =>
        insertar(tx, 'company_users', { company_id: n.empresa, full_name: 'Luis', ...mas }),
      );
    await expect(agregar({ email: 'EMPLEADO@ejemplo.test ' })).rejects.toMatchObject({
      message: 'Ya hay alguien en tu equipo con ese correo.',
      code: '23505',
    });
    const ajeno = await insertar(n.base, 'locations', { ...LUGAR, company_id: n.otra });
    await expect(agregar({ assigned_locations: [ajeno.id] })).rejects.toThrow(
      'Ese lugar no es de tu negocio.',
    );
    // An owner who could name somebody's account would see that person's sessions.
    const luis = await agregar({
      email: ' Luis@Ejemplo.test',
      phone: '',
      user_id: n.id(n.vecino),
    });
    expect(luis).toMatchObject({ email: 'luis@ejemplo.test', phone: null, user_id: null });
    await n.base.consulta('delete from company_users where id = $1', [luis.id]);
  });

  test('places: codes and main house once, the main place follows', async () => {
    const agregar = (mas: Fila) =>
      n.base.como(n.duena, (tx) =>
        insertar(tx, 'locations', { ...LUGAR, company_id: n.empresa, ...mas }),
      );
    const sucursal = { tipo_establecimiento: '01', cod_establecimiento: 'S001' };
    await expect(agregar({ cod_punto_venta: 'P002' })).rejects.toMatchObject({
      message: 'Ya tienes una casa matriz.',
      code: '23505',
    });
    const s1 = await agregar({ ...sucursal, name: 'Centro', cod_establecimiento_mh: '' });
    expect(s1.cod_establecimiento_mh).toBeNull();
    await expect(agregar(sucursal)).rejects.toMatchObject({ code: '23505' });

    const principal = () =>
      n.base.consulta('select name from locations where company_id = $1 and is_main', [n.empresa]);
    expect(await principal()).toEqual([{ name: 'Casa matriz' }]);
    await n.base.consulta('update locations set is_active = false where id = $1', [n.lugar]);
    expect(await principal()).toEqual([{ name: 'Centro' }]);
    await n.base.consulta('update locations set is_active = true where id = $1', [n.lugar]);
    expect(await principal()).toEqual([{ name: 'Casa matriz' }]);
  });

  test("the business's address and codes are those of its main house, whichever is saved", async () => {
    const leer = () =>
      n.base.consulta(
        `select t.address, t.cod_punto_venta, t.distrito_code from (
           select id, address, cod_punto_venta, distrito_code from companies union all
           select company_id, address, cod_punto_venta, distrito_code from locations
            where tipo_establecimiento = '02') t where id = $1`,
        [n.empresa],
      );
    for (const [tabla, id, address, cod_punto_venta] of [
      ['companies', n.empresa, 'Calle Nueva 5', 'P003'],
      ['locations', n.lugar, 'Calle Arce 9', 'P004'],
    ]) {
      await n.base.como(n.duena, (tx) =>
        tx.consulta(
          `update ${tabla} set address = $2, cod_punto_venta = $3, distrito_code = '14', cod_establecimiento = 'M001' where id = $1`,
          [id, address, cod_punto_venta],
        ),
      );
      const fila = { address, cod_punto_venta, distrito_code: '14' };
      expect(await leer()).toEqual([fila, fila]);
    }
  });
});

describe('taking up an invitation', () => {
  const enlazar = (quien: Persona, otro = quien) =>
    intentar(
      n.base,
      quien,
      `update company_users set user_id = $1 where phone = '+50370000001' returning user_id`,
      [n.id(otro)],
    );

  test('only by the address that sign-in has proven, only to the own account', async () => {
    expect(await enlazar(n.invitada)).toEqual([{ user_id: n.id(n.invitada) }]);
    expect(await enlazar(n.invitada, n.nadie)).toEqual([]);
    expect(await enlazar(n.nadie)).toEqual([]);
    expect(
      await intentar(
        n.base,
        n.invitada,
        `update company_users set user_id = $1, role = 'supervisor'`,
        [n.id(n.invitada)],
      ),
    ).toBe(SOLO_DUENO);
  });

  test('never twice, never by the owner of a business, never failing the sign-in', async () => {
    const ajena = await insertar(n.base, 'company_users', {
      company_id: n.otra,
      full_name: 'Dueña de otro lado',
      email: 'duena@ejemplo.test',
    });
    const tomar = (quien: Persona, fila: unknown) =>
      intentar(n.base, quien, 'update company_users set user_id = $1 where id = $2 returning id', [
        n.id(quien),
        fila,
      ]);
    expect(await tomar(n.duena, ajena.id)).toEqual([]);
    // Somebody else's linked row stays as it is.
    expect(await tomar(n.invitada, n.equipo.empleado.id)).toEqual([]);
    expect(await tomar(n.empleado, n.equipo.empleado.id)).toEqual([]);
  });

  test('whoever left and works elsewhere is not taken back by a switch', async () => {
    const volver = () =>
      intentar(
        n.base,
        n.duena,
        'update company_users set is_active = true where id = $1 returning id',
        [n.equipo.despedida.id],
      );
    expect(await volver()).toHaveLength(1);
    const { id } = await insertar(n.base, 'company_users', {
      company_id: n.otra,
      full_name: 'Con otro empleo',
      user_id: n.id(n.despedida),
    });
    expect(await volver()).toMatch(/^Para que esta persona vuelva/);
    await n.base.consulta('delete from company_users where id = $1', [id]);
  });
});

describe('sessions', () => {
  const llamar = async (quien: Persona, llamada: string, valores: unknown[] = []) =>
    (await n.base.como(quien, (tx) => tx.consulta(`select * from ${llamada}`, valores))) as Fila[];

  test('a closed one is refused at once', async () => {
    const quien = await abrirSesion(n.base, { id: n.id(n.nadie), correo: 'nadie@ejemplo.test' });
    await llamar(quien, 'revisar_sesion()');
    expect(await llamar(n.nadie, 'cerrar_sesion($1) as r', [quien.claims.session_id])).toEqual([
      { r: true },
    ]);
    expect(await llamar(n.nadie, 'cerrar_sesion($1) as r', [quien.claims.session_id])).toEqual([
      { r: false },
    ]);
    await expect(llamar(quien, 'revisar_sesion()')).rejects.toMatchObject({
      code: 'PGRST',
      message: expect.stringContaining('"sesion_cerrada"'),
    });
    // Another person's session does not serve, nor does a token that names none.
    const prestada = {
      ...n.nadie,
      claims: { ...n.nadie.claims, session_id: n.duena.claims.session_id },
    };
    await expect(llamar(prestada, 'revisar_sesion()')).rejects.toMatchObject({ code: 'PGRST' });
    const { session_id: _, ...sinSesion } = n.nadie.claims;
    await expect(
      llamar({ rol: 'authenticated', claims: sinSesion }, 'revisar_sesion()'),
    ).rejects.toMatchObject({ code: 'PGRST' });
    await llamar({ rol: 'anon', claims: {} }, 'revisar_sesion()');
  });

  test('signing in again on one phone leaves one session there', async () => {
    const ana = await crearPersona(n.base, { correo: 'ana@ejemplo.test' });
    const instalacion = 'abcdef0123456789';
    const agente = `Quintavela/1.0.0 (Marca; Modelo; Android 15) inst/${instalacion}`;
    await abrirSesion(n.base, ana, agente);
    await abrirSesion(n.base, ana, 'Mozilla/5.0');
    const ahora = await abrirSesion(n.base, ana, agente);
    await llamar(ahora, 'cerrar_sesiones_anteriores_de_esta_instalacion($1)', ['0123%']);
    expect(await llamar(ahora, 'mis_sesiones()')).toHaveLength(3);
    await llamar(ahora, 'cerrar_sesiones_anteriores_de_esta_instalacion($1)', [instalacion]);
    const quedan = await llamar(ahora, 'mis_sesiones()');
    expect(quedan.map((s) => [s.agente, s.es_esta])).toEqual([
      [agente, true],
      ['Mozilla/5.0', false],
    ]);
  });

  test('the owner sees and closes those of the team, nobody else’s', async () => {
    const deLaDuena = await llamar(n.duena, 'sesiones_de_mi_equipo()');
    expect(deLaDuena.map((s) => [s.nombre, s.activo, s.sesion !== null])).toEqual([
      ['empleado@ejemplo.test', true, true],
      ['invitada@ejemplo.test', true, false],
      ['supervisora@ejemplo.test', true, true],
      ['despedida@ejemplo.test', false, true],
    ]);
    expect(await llamar(n.supervisora, 'sesiones_de_mi_equipo()')).toEqual([]);

    const cerrar = (quien: Persona, de: Persona) =>
      llamar(quien, 'cerrar_sesion_de_mi_equipo($1) as r', [de.claims.session_id]);
    expect(await cerrar(n.supervisora, n.empleado)).toEqual([{ r: false }]);
    expect(await cerrar(n.duena, n.vecino)).toEqual([{ r: false }]);
    const luis = await abrirSesion(n.base, {
      id: n.id(n.empleado),
      correo: 'empleado@ejemplo.test',
    });
    expect(await cerrar(n.duena, luis)).toEqual([{ r: true }]);

    // Whoever left and opened a business of their own is out of reach.
    await insertar(n.base, 'companies', { ...EMPRESA, owner_id: n.id(n.despedida) });
    expect(await cerrar(n.duena, n.despedida)).toEqual([{ r: false }]);
    expect(
      await llamar(n.duena, 'cerrar_sesiones_de_mi_empleado($1) as r', [n.equipo.despedida.id]),
    ).toEqual([{ r: 0 }]);
    await n.base.consulta('delete from companies where owner_id = $1', [n.id(n.despedida)]);
    expect(
      await llamar(n.duena, 'cerrar_sesiones_de_mi_empleado($1) as r', [n.equipo.despedida.id]),
    ).toEqual([{ r: 1 }]);
  });
});

test('devices: one row for each, moved to whoever signs in there; three test notices at most', async () => {
  const registrar = (quien: Persona, empresa: string) =>
    n.base.como(quien, (tx) =>
      tx.consulta(`select registrar_aparato_para_avisos('aparato-1', 'android', $1)`, [empresa]),
    );
  await expect(registrar(n.vecino, n.empresa)).rejects.toThrow('No tienes acceso a este negocio.');
  await registrar(n.empleado, n.empresa);
  await registrar(n.nadie, '');
  expect(await n.base.consulta('select user_id, company_id from privado.aparatos')).toEqual([
    { user_id: n.id(n.nadie), company_id: null },
  ]);

  const probar = () =>
    n.base.como(n.nadie, (tx) => tx.consulta('select mandarme_un_aviso_de_prueba() as r'));
  const respuestas = [];
  for (let i = 0; i < 4; i++) respuestas.push((await probar())[0]!.r);
  expect(respuestas).toEqual([true, true, true, false]);

  const olvidar = `select olvidar_este_aparato('aparato-1')`;
  await n.base.como(n.vecino, (tx) => tx.consulta(olvidar));
  expect(await n.base.consulta('select from privado.aparatos')).toHaveLength(1);
  await n.base.como(n.nadie, (tx) => tx.consulta(olvidar));
  expect(await n.base.consulta('select from privado.aparatos')).toHaveLength(0);
});
