/*
 * Checks that the data of one business stays out of reach of people who don't belong to it, and
 * that its owner can read it. The setup creates two businesses, seeds them and lists the public
 * tables and views with a company_id column, so a new table joins the loops by itself. Statements
 * run under a person's session through intentar, whose result is either rows or the text of an
 * error. The last test deletes the business, so nothing that needs it can follow.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';
import { sembrar } from '../sembrar';

let n: DosNegocios;
let tablas: string[];

beforeAll(async () => {
  n = await dosNegocios();
  await sembrar(n);
  tablas = (
    await n.base.consulta<{ tabla: string }>(`
      select c.relname as tabla from pg_class c join pg_attribute a on a.attrelid = c.oid
       where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v')
         and a.attname = 'company_id' and not a.attisdropped order by 1`)
  ).map((f) => f.tabla);
});
afterAll(() => n.base.cerrar());

test('the owner reads every table of the business', async () => {
  const vacias = [];
  for (const tabla of tablas) {
    const filas = await intentar(n.base, n.duena, `select company_id from ${tabla}`);
    // An error text has a length too, so it needs its own check. A table that the seeding leaves
    // empty fails here, which keeps the empty results of the next test meaningful.
    if (!filas.length || typeof filas === 'string') vacias.push(tabla);
  }
  expect(vacias).toEqual([]);
});

test('neighbours, former members and strangers reach no row of it, whatever they try', async () => {
  const alcanzado = [];
  for (const quien of ['vecino', 'despedida', 'invitada', 'nadie'] as const) {
    for (const tabla of tablas) {
      // The invitation itself is all that an invited person sees.
      if (quien === 'invitada' && tabla === 'company_users') continue;
      const donde = `where company_id = '${n.empresa}'`;
      // Finds one column that signed-in users may update, to be set to its own value below. Where
      // there is none, columna is undefined and the update is skipped.
      const [columna] = await n.base.consulta<{ nombre: string }>(
        `select attname as nombre from pg_attribute
          where attrelid = $1::regclass and attnum > 0 and not attisdropped
            and has_column_privilege('authenticated', attrelid, attnum, 'update') limit 1`,
        [`public.${tabla}`],
      );
      const intentos = [
        `select company_id from ${tabla} ${donde}`,
        `delete from ${tabla} ${donde} returning company_id`,
        columna &&
          `update ${tabla} set ${columna.nombre} = ${columna.nombre} ${donde} returning company_id`,
      ];
      for (const texto of intentos) {
        if (!texto) continue;
        const filas = await intentar(n.base, n[quien], texto);
        // An empty result or one of these two refusals counts as out of reach. Any other error is
        // reported as well, since a trigger or constraint that complains may mean the statement
        // got as far as a row.
        if (
          typeof filas === 'string'
            ? !/^permission denied|^cannot delete from view/.test(filas)
            : filas.length
        ) {
          alcanzado.push([quien, texto, filas]);
        }
      }
    }
  }
  expect(alcanzado).toEqual([]);
});

test('a row never points into another business', async () => {
  const [dte] = await n.base.consulta('select id from dtes');
  const [categoria] = await n.base.consulta('select id from product_categories');
  const [evento] = await n.base.consulta('select id from contingency_events');
  const ajeno = [
    ['payments (company_id, amount, dte_id) values ($1, 5, $2)', dte],
    ['payments (company_id, amount, location_id) values ($1, 5, $2)', { id: n.lugar }],
    [`products (company_id, name, price, category_id) values ($1, 'X', 1, $2)`, categoria],
    [`dtes (company_id, document_type, contingency_event_id) values ($1, '01', $2)`, evento],
  ] as const;
  // The new row carries the neighbour's own company_id, so what must refuse it is the foreign key.
  // A key on the id alone would accept it, because the row pointed to does exist; the key has to
  // cover the business too.
  for (const [texto, fila] of ajeno) {
    expect(await intentar(n.base, n.vecino, `insert into ${texto}`, [n.otra, fila!.id])).toMatch(
      /foreign key/,
    );
  }
  // Nor is a row written straight into it.
  expect(
    await intentar(n.base, n.vecino, `insert into clients (company_id, name) values ($1, 'X')`, [
      n.empresa,
    ]),
  ).toMatch(/row-level security/);
});

test('procedures refuse a business that is not the caller’s', async () => {
  const [cobro] = await n.base.consulta('select id from payment_intents');
  const [producto] = await n.base.consulta('select id from products');
  const [recibo] = await n.base.consulta('select id from fsv_documentos');
  const [dte] = await n.base.consulta('select id from dtes');
  const [rango] = await n.base.consulta('select id from correlative_authorizations');
  // Some procedures receive the business itself, others only the id of a row such as a product or
  // a document, and have to find out whose it is before they act. A new procedure taking either
  // kind of id belongs in this list.
  for (const [llamada, valor] of [
    ['next_dte_number($1)', n.empresa],
    ['estado_de_la_numeracion($1)', n.empresa],
    [`guardar_planilla($1, '{}', '[]')`, n.empresa],
    [`emitir_fsv($1, 1, '{}', '2026-01-05')`, n.empresa],
    [`anular_fsv($1, 'se equivocó')`, recibo!.id],
    ['decrement_stock($1, 1)', producto!.id],
    ['bajar_existencias($1)', dte!.id],
    [`reclamar_emision($1, 'este')`, dte!.id],
    ['reclamar_emision_del_cobro($1)', cobro!.id],
    ['soltar_emision_del_cobro($1)', cobro!.id],
    [`cierre_del_dia($1, '2026-01-05')`, n.empresa],
    [`dias_con_ventas($1, '2026-01-01', '2026-01-05')`, n.empresa],
    ['numeros_emitidos($1, 2026)', n.empresa],
    ['numeros_del_rango($1)', rango!.id],
    [`productos_y_tributos($1, '2020-01-01', '2030-01-01')`, n.empresa],
    [`dia_de_caja($1, '2026-01-05')`, n.empresa],
    ['expirar_cobros_vencidos($1)', n.empresa],
    [`get_summary_stats($1, '2020-01-01', '2030-01-01')`, n.empresa],
    [`get_top_clients($1, '2020-01-01', '2030-01-01')`, n.empresa],
  ] as const) {
    for (const quien of [n.vecino, n.despedida]) {
      // The call is passed as the message, so a failure names the procedure that let somebody
      // through or gave another error.
      expect(await intentar(n.base, quien, `select ${llamada}`, [valor]), llamada).toMatch(
        /No tienes acceso a este negocio\.$/,
      );
    }
  }
});

test('the whole business can be deleted by the backend', async () => {
  // One delete has to take everything along: a foreign key that doesn't cascade would make it
  // fail, and a table without one would keep its rows and be caught below.
  await n.base.consulta('delete from companies where id = $1', [n.empresa]);
  for (const tabla of tablas) {
    // Selecting no columns still returns one empty object per row, so leftovers are noticed.
    expect(
      await n.base.consulta(`select from ${tabla} where company_id = $1`, [n.empresa]),
    ).toEqual([]);
  }
});
