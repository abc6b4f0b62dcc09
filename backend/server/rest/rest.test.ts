/*
 * Runs the REST service end to end, mostly through a supabase-js client signed in as one test
 * person, against a test database. The schema is created once and the rows are put back before
 * each test, so a test may change them freely. Direct SQL through `respaldo.base` prepares data or
 * checks what was stored. Sessions are not put back: the refusals test closes Ana's, so whatever
 * runs after it needs another person.
 */
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import {
  type PersonaDePrueba,
  type Respaldo,
  respaldoDePrueba,
} from '@/backend/pruebas/respaldoDePrueba';

let respaldo: Respaldo;
let ana: PersonaDePrueba;
let bd: SupabaseClient;

/**
 * Several shapes here serve particular tests. `mesas` points to `zonas` twice, so asking for
 * `zonas` without saying through which column is ambiguous. `turnos.zona` has no foreign key; the
 * function `zonas(turnos)` supplies that relation instead. `doc` is `json` and not `jsonb`,
 * because `json` keeps its text as written. The policy on `zonas` hides rows owned by somebody
 * else, while `mesas` has no such policy.
 */
const ESQUEMA = `
  create table public.zonas (id int primary key, nombre text not null, dueno uuid);
  create table public.mesas (
    id int primary key, zona_id int references zonas, atendida_por int references zonas,
    nombre text not null default 'sin nombre', precio numeric(14,2), activa boolean default true,
    etiquetas text[], creada timestamptz default now(), doc json, extra jsonb,
    unique (zona_id, nombre));
  create table public.platos (id int primary key, mesa_id int references mesas, nombre text);
  create table public.turnos (id int primary key, zona int);
  create function public.zonas(turnos) returns setof zonas rows 1 language sql stable as
    $$ select * from zonas where id = $1.zona $$;
  create function public.sumar(a int, b int default 10) returns int language sql as $$ select a + b $$;
  create function public.numero() returns text language sql as $$ select '000000000000007' $$;
  create function public.nada(p_lista uuid[]) returns void language sql as $$ select null $$;
  create function public.pares(p_hasta int) returns table (n int, doble int) language sql as
    $$ select n, n * 2 from generate_series(1, p_hasta) n $$;
  create function public.eco(p_doc json) returns json language sql as $$ select p_doc $$;
  create function public.repetir(veces int) returns setof text language sql as
    $$ select repeat('a', 1000000) from generate_series(1, veces) $$;
  create function public.negada(como text) returns void language plpgsql as $$ begin
    if como = 'propia' then
      raise sqlstate 'PGRST' using message = '{"code":"mia","message":"No se puede."}', detail = '{"status":418}';
    end if;
    raise 'Escribe la hora como 08:00.' using errcode = como; end $$;
  alter table zonas enable row level security;
  create policy p on zonas using (dueno is null or dueno = auth.uid());
  grant all on zonas, mesas, platos, turnos to authenticated;
  revoke all on zonas, mesas, platos, turnos from anon;
`;

beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  ana = await respaldo.persona();
  bd = ana.cliente;
  // Cuts only where the next line starts with exactly two spaces and a word. The lines inside
  // `negada` are indented further, so its semicolons do not split it; a new statement in the
  // schema must keep to that indentation.
  for (const parte of ESQUEMA.split(/;\n(?= {2}\w)/)) await respaldo.base.consulta(parte);
});
afterAll(() => respaldo.cerrar());

beforeEach(async () => {
  // The four go in one command because Postgres refuses to truncate a table that another one
  // references unless both are named.
  await respaldo.base.consulta('truncate zonas, mesas, platos, turnos');
  // Zones go in before the tables that point to them. The third belongs to a random user, so Ana
  // cannot see it.
  await respaldo.base.consulta(`insert into zonas values (1, 'Terraza', null), (2, 'Salón', null),
    (3, 'De otra persona', gen_random_uuid())`);
  // Row 3 has nulls for price and state, and commas, quotes and parentheses in its name, to test
  // both null handling and quoting. Row 4 hangs from the hidden zone but is itself visible.
  await respaldo.base.consulta(`insert into mesas (id, zona_id, nombre, precio, activa, etiquetas, creada, doc) values
    (1, 1, 'Uno', 10.50, true, '{a,b}', '2026-01-02T03:04:05Z', '{"resumen": {"pagos": [{"codigo": "01"}], "total": 1.10}}'),
    (2, 1, 'Dos', 20, false, '{b}', '2026-01-03', null),
    (3, 2, 'Tres, "la" (grande)', null, null, null, '2026-01-04', null),
    (4, 3, 'Ajena', 5, true, null, '2026-01-05', null)`);
  await respaldo.base.consulta(
    `insert into platos values (1, 1, 'Sopa'), (2, 1, 'Arroz'), (3, 2, 'Flan')`,
  );
  // The second turn names zone 9, which does not exist; no foreign key forbids it.
  await respaldo.base.consulta('insert into turnos values (1, 1), (2, 9)');
});

/**
 * On failure it gives back the error itself, so the comparison with the expected ids shows what
 * went wrong.
 */
const ids = async (consulta: PromiseLike<{ data: unknown; error: unknown }>) => {
  const { data, error } = await consulta;
  return error ?? (data as { id: number }[]).map(({ id }) => id);
};

describe('filters', () => {
  // Each case adds filters to the same ordered query and lists the ids that should remain. Price
  // `neq` 20 leaves 1 and 4, as the null in row 3 is neither equal nor different. In the `or` case
  // row 3 matches by name; row 1 passes with price 10.50 and a true `activa`; row 2 fails because
  // the negated pair holds for it, and row 4 because its price is 5.
  const casos: [string, (t: ReturnType<typeof mesas>) => PromiseLike<never>, number[]][] = [
    ['eq', (t) => t.eq('nombre', 'Uno') as never, [1]],
    ['neq leaves nulls out', (t) => t.neq('precio', 20) as never, [1, 4]],
    ['gt, lte', (t) => t.gt('precio', 5).lte('precio', 20) as never, [1, 2]],
    [
      'gte, lt on instants',
      (t) => t.gte('creada', '2026-01-03').lt('creada', '2026-01-05T00:00:00Z') as never,
      [2, 3],
    ],
    ['in, with marks inside', (t) => t.in('nombre', ['Dos', 'Uno', 'x,y(z)']) as never, [1, 2]],
    ['empty in', (t) => t.in('id', []) as never, []],
    ['not in', (t) => t.not('id', 'in', '(1,2,3)') as never, [4]],
    ['is', (t) => t.is('precio', null) as never, [3]],
    ['not is', (t) => t.not('activa', 'is', null).is('activa', false) as never, [2]],
    ['ilike', (t) => t.ilike('nombre', '%S%') as never, [2, 3]],
    [
      'or with and, not and quotes',
      (t) =>
        t.or(
          'nombre.ilike."%la\\" (gr%",and(precio.gt.6,not.and(activa.is.false,id.in.(2)))',
        ) as never,
      [1, 3],
    ],
    ['inside JSON', (t) => t.eq('doc->resumen->pagos->0->>codigo', '01') as never, [1]],
    ['arrays', (t) => t.contains('etiquetas', ['b']).not('etiquetas', 'cs', '{a}') as never, [2]],
  ];
  const mesas = () => bd.from('mesas').select('id').order('id');
  test.each(casos)('%s', async (_, filtrar, esperados) => {
    expect(await ids(filtrar(mesas()))).toEqual(esperados);
  });

  // Strings full of SQL and filter syntax are sent first as values, where they must match nothing,
  // and then as names, where they may be refused or not but must not break the server.
  test('a value is never part of the statement', async () => {
    const malos = [
      `'; drop table mesas; --`,
      `"x",(y)),or(id.gt.0`,
      `1) or (1=1`,
      `\\`,
      `$1`,
      `{},"`,
      `*%_'`,
    ];
    for (const malo of malos) {
      expect(await ids(mesas().eq('nombre', malo))).toEqual([]);
      expect(await ids(mesas().ilike('nombre', malo === `*%_'` ? malo : `%${malo}%`))).toEqual([]);
      expect(await ids(mesas().eq('doc->>x', malo))).toEqual([]);
      // Inside `or` a value goes between double quotes, so its own quotes and backslashes need a
      // backslash in front.
      const citado = malo.replace(/[\\"]/g, '\\$&');
      expect(await ids(mesas().or(`nombre.eq."${citado}",nombre.in.("${citado}")`))).toEqual([]);
      // These builders send nothing until awaited, so the requests go out one at a time in the
      // loop below.
      for (const consulta of [
        mesas().or(malo),
        mesas().eq(malo, 1),
        mesas().order(malo),
        bd.from('mesas').select(malo),
        bd.from('mesas').select(`id::${malo}`),
        bd.from('mesas').select(`doc->${malo}->x`),
        bd.from('mesas').insert({ id: 9, [malo]: 1 }),
        bd.from('mesas').upsert({ id: 1 }, { onConflict: malo }),
        bd.rpc('sumar', { [malo]: 1 }),
        bd.from(encodeURIComponent(malo)).select(),
      ]) {
        const { error, status } = await consulta;
        // Some of these may succeed, so only failures are checked: they must be answered as the
        // caller's mistake, not as a server error.
        if (error) expect(status).toBeLessThan(500);
      }
    }
    // The four original rows and no others: nothing was dropped, and none of the inserts with id 9
    // went in.
    expect(await ids(mesas())).toEqual([1, 2, 3, 4]);
  });
});

describe('reading', () => {
  test('columns, aliases, casts and paths, in the order asked', async () => {
    const { data } = await bd
      .from('mesas')
      .select(
        'nombre, valor:precio, texto:precio::text, creada, pagos:doc->resumen->pagos, doc->resumen->>total',
      )
      .eq('id', 1)
      .single();
    // The price is a number, but its cast to text keeps the `10.50` of the column. `->>` gives
    // text as well, so `total` stays `1.10`, and a path without an alias is named after its last
    // key.
    expect(data).toEqual({
      nombre: 'Uno',
      valor: 10.5,
      texto: '10.50',
      creada: '2026-01-02T03:04:05+00:00',
      pagos: [{ codigo: '01' }],
      total: '1.10',
    });
  });

  test('order, limits, ranges and counts', async () => {
    const todas = () => bd.from('mesas').select('id', { count: 'exact' });
    // Nulls first puts row 3 ahead, then false (2), then the two true rows by descending id, 4 and
    // 1.
    expect(
      await ids(todas().order('activa', { nullsFirst: true }).order('id', { ascending: false })),
    ).toEqual([3, 2, 4, 1]);
    expect(
      await ids(todas().order('precio', { ascending: false, nullsFirst: false }).limit(2)),
    ).toEqual([2, 1]);
    // A range counts from zero and includes both ends, so 1 to 2 gives the second and third rows.
    // The status is 206 because the count shows there are more.
    expect(await todas().order('id').range(1, 2)).toMatchObject({
      data: [{ id: 2 }, { id: 3 }],
      count: 4,
      status: 206,
    });
    expect(
      await bd.from('mesas').select('*', { count: 'exact', head: true }).gt('id', 1),
    ).toMatchObject({ data: null, count: 3 });
    // An empty result with a count of zero is complete, so it answers 200 and not 206.
    expect(await todas().eq('id', 99)).toMatchObject({ data: [], count: 0, status: 200 });
  });

  test('one row or at most one', async () => {
    const con = (id: number) => bd.from('mesas').select('id').gte('id', id);
    expect(await con(4).single()).toMatchObject({ data: { id: 4 } });
    // From id 3 there are two rows and from 9 there are none; `single` refuses both.
    for (const id of [3, 9])
      expect(await con(id).single()).toMatchObject({ status: 406, error: { code: 'PGRST116' } });
    // `maybeSingle` takes no row as null, but more than one is still an error.
    expect(await con(9).maybeSingle()).toMatchObject({ data: null, error: null });
    expect(await con(1).maybeSingle()).toMatchObject({ error: { code: 'PGRST116' } });
  });

  test('related rows, both ways, computed, filtered, and under their own row rules', async () => {
    // The filter on `platos.nombre` trims the nested list and not the outer rows: table 2 loses
    // its only dish and stays with an empty list. Table 4 has a zone, but the policy hides it from
    // Ana, so it reads as null.
    const { data } = await bd
      .from('mesas')
      .select('id, zona:zonas!zona_id(nombre), platos(nombre)')
      .order('id')
      .order('nombre', { referencedTable: 'platos' })
      .neq('platos.nombre', 'Flan');
    expect(data).toEqual([
      { id: 1, zona: { nombre: 'Terraza' }, platos: [{ nombre: 'Arroz' }, { nombre: 'Sopa' }] },
      { id: 2, zona: { nombre: 'Terraza' }, platos: [] },
      { id: 3, zona: { nombre: 'Salón' }, platos: [] },
      { id: 4, zona: null, platos: [] },
    ]);
    // With `!inner` the filter on the zone does drop outer rows. Tables 1 and 2 are in Terraza, so
    // the count is 2 even though the limit lets one through.
    const exigidas = bd.from('mesas').select('id, zonas!zona_id!inner(nombre)', { count: 'exact' });
    expect(await exigidas.eq('zonas.nombre', 'Terraza').order('id').limit(1)).toMatchObject({
      data: [{ id: 1 }],
      count: 2,
    });
    // Here the `or` looks at the dishes: Flan belongs to table 2 and dish 1 to table 1, so both
    // remain.
    expect(
      await ids(
        bd
          .from('mesas')
          .select('id, platos!inner(id)')
          .or('nombre.eq.Flan,id.eq.1', { referencedTable: 'platos' })
          .order('id'),
      ),
    ).toEqual([1, 2]);
    // This relation comes from the function in the schema. Zone 9 is not found, so turn 2 gets
    // null here and disappears with `!inner` below.
    expect((await bd.from('turnos').select('id, zonas(nombre)').order('id')).data).toEqual([
      { id: 1, zonas: { nombre: 'Terraza' } },
      { id: 2, zonas: null },
    ]);
    expect(await ids(bd.from('turnos').select('id, zonas!inner(nombre)'))).toEqual([1]);
    // Related rows can be asked of a row that the same request inserts.
    const nuevo = bd.from('turnos').insert({ id: 3, zona: 2 }).select('zonas(nombre)').single();
    expect((await nuevo).data).toEqual({ zonas: { nombre: 'Salón' } });
    // Two foreign keys lead to `zonas`, hence the ambiguity code; no relation at all leads to
    // `turnos`, hence the other one.
    expect(await bd.from('mesas').select('zonas(id)')).toMatchObject({
      error: { code: 'PGRST201' },
    });
    expect(await bd.from('mesas').select('turnos(id)')).toMatchObject({
      error: { code: 'PGRST200' },
    });
  });
});

/** A request whose body is written by hand. */
async function pedir(metodo: string, direccion: string, cuerpo?: string) {
  // Uses the same token as the client, so these requests run as Ana too. The cast reaches a getter
  // that the client's type does not offer.
  const { accessToken } = bd as unknown as { accessToken(): Promise<string> };
  return fetch(`${respaldo.url}/rest/v1/${direccion}`, {
    method: metodo,
    headers: { authorization: `Bearer ${await accessToken()}`, prefer: 'return=representation' },
    body: cuerpo,
  });
}

describe('writing', () => {
  test('a json column keeps every character', async () => {
    // Parsing and rewriting this text would change it: `1.10` would lose its zero, `1e2` would
    // become `100`, the repeated key `b` would collapse, and the spacing and escapes would go.
    // Comparing the raw strings therefore shows that the body reaches the column as sent.
    const doc = '{"b": 1.10,"a":[ 1e2 , 0.30000000000000004],\n "ñ\\u00f1":"\\/", "b":2}';
    const escribir = async (...pedido: Parameters<typeof pedir>) => (await pedir(...pedido)).text();
    const guardado = async () =>
      (
        await respaldo.base.consulta<{ t: string }>('select doc::text as t from mesas where id = 9')
      )[0]!.t;

    expect(await escribir('POST', 'mesas?select=doc', `{"id":9,"doc":${doc}}`)).toContain(doc);
    expect(await guardado()).toBe(doc);
    // The null comes first so that the next check sees what the second PATCH wrote and not what
    // the POST had left.
    await escribir('PATCH', 'mesas?id=eq.9', `{"doc":null}`);
    await escribir('PATCH', 'mesas?id=eq.9', `{"doc":${doc}}`);
    expect(await guardado()).toBe(doc);
    await escribir('DELETE', 'mesas?id=eq.9');
    // Covers the path for several rows with named columns; row 8 brings no `doc`.
    await escribir('POST', 'mesas?columns=id,doc', `[{"id":8},{"id":9,"doc":${doc}}]`);
    expect(await guardado()).toBe(doc);
    expect(await escribir('POST', 'rpc/eco', `{"p_doc":${doc}}`)).toBe(doc);
  });

  test('several rows go in together or not at all', async () => {
    const mesas = bd.from('mesas');
    // Id 1 is taken, so the insert fails as a whole and id 5 must not be found afterwards.
    expect(await mesas.insert([{ id: 5 }, { id: 1 }])).toMatchObject({
      status: 409,
      error: { code: '23505' },
    });
    expect(await ids(mesas.select('id').eq('id', 5))).toEqual([]);
    // Both rows get the union of the columns, so row 6 has a null `nombre` instead of its default
    // and breaks `not null`.
    expect(
      await mesas.insert([
        { id: 5, nombre: 'Cinco' },
        { id: 6, precio: 3 },
      ]),
    ).toMatchObject({ status: 400, error: { code: '23502' } });
    // With `defaultToNull` off, row 6 takes `sin nombre` while row 5, which names no price, gets
    // null because that column has no default. Their columns differ, so each row is inserted as
    // its own group.
    const { data } = await mesas
      .insert(
        [
          { id: 5, nombre: 'Cinco' },
          { id: 6, precio: 3, zona_id: 2 },
        ],
        { defaultToNull: false },
      )
      .select('nombre, precio, activa, zonas!zona_id(nombre)');
    expect(data).toEqual([
      { nombre: 'Cinco', precio: null, activa: true, zonas: null },
      { nombre: 'sin nombre', precio: 3, activa: true, zonas: { nombre: 'Salón' } },
    ]);
    expect(await mesas.insert([])).toMatchObject({ error: null, status: 201 });
  });

  test('upserts merge or ignore', async () => {
    const mesas = bd.from('mesas');
    expect(
      (await mesas.upsert({ id: 1, precio: 1 }).select('nombre, precio').single()).data,
    ).toEqual({ nombre: 'Uno', precio: 1 });
    // Same zone and name as row 4 but another id, so it collides on the unique pair and not on the
    // primary key.
    const otra = { id: 70, zona_id: 3, nombre: 'Ajena', precio: 2 };
    expect(
      await mesas.upsert(otra, { onConflict: 'zona_id,nombre', ignoreDuplicates: true }).select(),
    ).toMatchObject({ data: [], error: null });
    // Merging overwrites every column sent, the id included, so row 4 becomes row 70. No dish
    // points to it, which is why the foreign key allows the change.
    await mesas.upsert([otra], { onConflict: 'zona_id,nombre' });
    expect(await ids(mesas.select('id').eq('precio', 2))).toEqual([70]);
  });

  test('updates and deletes answer what they touched; one too many undoes them', async () => {
    const mesas = bd.from('mesas');
    expect(await mesas.update({ precio: 7 }).eq('id', 1)).toMatchObject({
      status: 204,
      data: null,
    });
    // The row no longer matches the filter `nombre = Uno` once it is changed, and must be answered
    // all the same. The price 7 comes from the update before.
    expect(
      (await mesas.update({ nombre: 'Nueva' }).eq('nombre', 'Uno').select('id, nombre, precio'))
        .data,
    ).toEqual([{ id: 1, nombre: 'Nueva', precio: 7 }]);
    expect((await mesas.update({ precio: 0 }).eq('id', 99).select()).data).toEqual([]);
    // Two rows match, so `single` fails and the delete must be undone; the next request finds and
    // deletes both, which shows that it was.
    expect(await mesas.delete().gt('id', 2).select().single()).toMatchObject({
      error: { code: 'PGRST116' },
    });
    expect(await mesas.delete({ count: 'exact' }).gt('id', 2)).toMatchObject({
      count: 2,
      error: null,
    });
    // A delete with no filters is refused, so tables 1 and 2 are still there at the end.
    expect(await mesas.delete()).toMatchObject({ error: { code: '21000' } });
    expect(await ids(mesas.select('id').order('id'))).toEqual([1, 2]);
  });
});

describe('procedures', () => {
  test('answer values, rows or nothing', async () => {
    // `b` is left out and takes its default of 10, giving 11.
    expect(await bd.rpc('sumar', { a: 1 })).toMatchObject({ data: 11 });
    expect(await bd.rpc('sumar', { a: 1, b: 2 }, { get: true })).toMatchObject({ data: 3 });
    // The result is text, so its leading zeros must survive instead of being read as a number.
    expect(await bd.rpc('numero')).toMatchObject({ data: '000000000000007' });
    expect(await bd.rpc('nada', { p_lista: [ana.id] })).toMatchObject({
      data: null,
      error: null,
      status: 204,
    });
    expect(await bd.rpc('pares', { p_hasta: 3 })).toMatchObject({
      data: [{ n: 1, doble: 2 }, { n: 2 }, { n: 3 }],
    });
    // Rows from a procedure can be filtered and trimmed like those of a table: `n` above 2 leaves
    // 3, whose double is 6.
    expect(await bd.rpc('pares', { p_hasta: 3 }).select('doble').gt('n', 2).single()).toMatchObject(
      { data: { doble: 6 } },
    );
  });

  // `negada` raises whatever error code it is given. With `propia` it uses the state `PGRST`,
  // whose message and detail carry their own code and status, here `mia` and 418. The others show
  // how plain database codes turn into statuses.
  test.each([
    ['no_existe', {}, 404, 'PGRST202'],
    ['sumar', { c: 1 }, 404, 'PGRST202'],
    ['negada', { como: 'propia' }, 418, 'mia'],
    ['negada', { como: 'P0001' }, 400, 'P0001'],
    ['negada', { como: '42501' }, 403, '42501'],
  ])('refusal of %s %j', async (nombre, datos, status, code) => {
    expect(await bd.rpc(nombre, datos)).toMatchObject({ status, error: { code } });
  });
});

describe('a request nested without end is refused, and the others are served on', () => {
  // Each case goes deep in a different way: brackets in a JSON body, related rows within related
  // rows, a long path inside JSON, and a pattern with 20,000 wildcards.
  test.each<[string, () => PromiseLike<{ status: number }>]>([
    ['JSON', () => pedir('POST', 'rpc/eco', `{"p_doc":${'['.repeat(9000)}${']'.repeat(9000)}}`)],
    [
      'related rows',
      () =>
        bd.from('mesas').select(`${'platos!inner(mesas!inner('.repeat(30)}id${'))'.repeat(30)}`),
    ],
    ['a path', () => bd.from('mesas').select(`x:doc${'->a'.repeat(400)}`)],
    ['a pattern', () => bd.from('mesas').select().like('nombre', '%a'.repeat(20_000))],
  ])('%s', async (_, pedirlo) => {
    // A name of 100,000 letters gives the long pattern something costly to match against.
    await respaldo.base.consulta(`update mesas set nombre = repeat('a', 100000) where id = 1`);
    expect((await pedirlo()).status).toBe(400);
    // The request above was refused with 400; an ordinary one right after it must still be
    // answered.
    expect(await ids(bd.from('mesas').select('id').eq('id', 1))).toEqual([1]);
  });
});

// Each case takes a size and runs twice, with 40 to go over the limit and with 10 to stay under
// it. For related rows the size picks the zone: 2 holds all the large documents and 1 holds none.
test.each<[string, (megas: number) => PromiseLike<{ status: number }>]>([
  ['of a table', (megas) => bd.from('mesas').select('doc').lte('id', megas)],
  [
    'of related rows',
    (megas) =>
      bd
        .from('zonas')
        .select('mesas!zona_id(doc)')
        .eq('id', megas > 10 ? 2 : 1),
  ],
  ['of a procedure', (megas) => bd.rpc('repetir', { veces: megas })],
  ['of a write', (megas) => bd.from('mesas').update({ precio: 1 }).lte('id', megas).select()],
])('an answer %s ends in words before it fills the memory', async (_, pedir) => {
  // Adds 36 rows of about a million characters each, ids 5 to 40. Up to id 10 that makes some six
  // million, which must pass; up to 40 it makes 36 million, which must not. A new limit has to
  // fall between what the two calls ask for.
  await respaldo.base.consulta(`insert into mesas (id, zona_id, nombre, doc)
    select i, 2, i, to_json(repeat('a', 1000000)) from generate_series(5, 40) i`);
  expect(await pedir(40)).toMatchObject({
    status: 413,
    error: { message: 'Eso es más de lo que se puede traer de una vez. Inténtalo por partes.' },
  });
  expect(await pedir(10)).toMatchObject({ error: null });
});

test('refusals tell what is wrong, in the codes the app knows', async () => {
  // This client has no signed-in person, and the schema revoked the tables from `anon`, so the
  // refusal comes back as 401.
  const anonima = createClient(respaldo.url, respaldo.ajustes.claveAnonima);
  expect(await anonima.from('mesas').select()).toMatchObject({
    status: 401,
    error: { code: '42501' },
  });
  expect(await bd.from('nada').select()).toMatchObject({
    status: 404,
    error: { code: 'PGRST205' },
  });
  expect(await bd.from('mesas').select('nada')).toMatchObject({
    status: 400,
    error: { code: '42703' },
  });
  // The schema itself is refused here, whether or not the table exists in it.
  expect(await bd.schema('privado').from('buzon').select()).toMatchObject({ status: 406 });
  expect(await bd.from('mesas').select().eq('id', 'x')).toMatchObject({
    status: 400,
    error: { code: '22P02', message: 'Un dato no tiene la forma esperada.' },
  });

  // A table made a moment ago is there, and so is its new column.
  await respaldo.base.consulta('create table public.reciente (a int)');
  await respaldo.base.consulta('grant all on reciente to authenticated');
  expect(await bd.from('reciente').insert({ a: 1 })).toMatchObject({ error: null });
  // The column is added after the table has already been used, so a description remembered from
  // the insert would not be enough.
  await respaldo.base.consulta('alter table public.reciente add b int default 2');
  expect(await bd.from('reciente').select('b')).toMatchObject({ data: [{ b: 2 }] });

  // The token itself has not changed; removing the session behind it is what makes the next
  // request fail. Ana's client is of no use from here on.
  await respaldo.base.consulta('delete from auth.sessions where user_id = $1', [ana.id]);
  expect(await bd.from('mesas').select()).toMatchObject({
    status: 401,
    error: { code: 'sesion_cerrada', message: 'Tu sesión se cerró desde otro lugar.' },
  });
});

test('a read stops at 2,000 rows, says how many there are, and goes on by pages', async () => {
  // A new person, because the test above closed Ana's sessions.
  const { cliente: bd } = await respaldo.persona();
  // Ids 3 to 2500 join the two turns inserted before each test, which makes exactly 2,500.
  await respaldo.base.consulta(`insert into turnos select generate_series(3, 2500), 1`);
  const turnos = () => bd.from('turnos').select('id', { count: 'exact' }).order('id');
  // No limit, a limit above the cap and a range wider than it all stop at 2,000 rows, while the
  // count still gives the full 2,500.
  for (const lectura of [turnos(), turnos().limit(5000), turnos().range(0, 2400)]) {
    const { data, count } = await lectura;
    expect([data?.length, count]).toEqual([2000, 2500]);
  }
  // The second page starts where the first stopped and holds the remaining 500.
  expect((await turnos().range(2000, 3999)).data).toHaveLength(500);
  // The cap covers the rows of a procedure as well.
  expect((await bd.rpc('pares', { p_hasta: 2500 })).data).toHaveLength(2000);
});
