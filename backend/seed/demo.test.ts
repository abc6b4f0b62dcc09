/*
 * Checks the demo from the outside, by counts. The first test loads the basic data and looks at it
 * as different people, then at the stored credential; the second runs a whole backend, issues the
 * documents and compares the totals. The numbers are exact, so a change to the seed lists has to
 * be carried over here.
 */
import { expect, test } from 'vitest';
import { descifrar } from '@/backend/functions/_comun/cifrar';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { ajustesLocales } from '@/backend/server/ajustes';
import { abrirBase } from '@/backend/server/base';
import { exigirSuLlave } from '@/backend/server/llaves';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { abrirSesion } from './crear';
import { sembrarDemo } from './demo';
import { sembrarDocumentos } from './documentos';
import { DEMO } from './ids';

test('the demo is loaded once and seen by its people, each as far as it goes', async () => {
  const base = await abrirBase();
  const ajustes = ajustesLocales('http://localhost:1');
  expect(await sembrarDemo({ base, ajustes })).toBe(true);
  // The second call finds an account and leaves the data alone.
  expect(await sembrarDemo({ base, ajustes })).toBe(false);

  // Counts inside `base.como`, so each number is what that person may see and not what the tables
  // hold.
  const contar = async (id: string) => {
    const persona = await abrirSesion(base, { id, correo: '' });
    const [cuenta] = await base.como(persona, (tx) =>
      tx.consulta(`select (select count(*) from companies) as empresas,
        (select count(*) from company_users) as equipo, (select count(*) from products) as productos,
        (select count(*) from fsv_documentos) as recibos,
        (select count(*) from payments where created_at <= now()) as pagos`),
    );
    return cuenta;
  };
  expect(await contar(DEMO.duena)).toEqual({
    empresas: 1,
    equipo: 6,
    productos: 14,
    recibos: 11,
    pagos: 11,
  });
  // The cashier sees one row of the team where the owner sees six, but the same 14 products.
  expect(await contar(DEMO.caja)).toMatchObject({ equipo: 1, productos: 14 });
  // The neighbour has a company of its own and sees none of the bakery's receipts.
  expect(await contar(DEMO.vecino)).toMatchObject({ empresas: 1, productos: 1, recibos: 0 });

  const [clave] = await base.consulta<{ clave_cifrada: string }>(
    'select clave_cifrada from privado.credenciales_mh',
  );
  // The readable text must not be in the stored value, yet has to come back with the same
  // settings.
  expect(clave!.clave_cifrada).not.toContain('pruebas');
  expect(descifrar(ajustes, clave!.clave_cifrada)).toContain('pruebas');
  await exigirSuLlave(base, ajustes);
  // Other settings are refused on this data.
  await expect(exigirSuLlave(base, ajustesLocales(''))).rejects.toThrow('de otros datos');
  await base.cerrar();
});

test('a month of documents went through the authority: each type, each ending', async () => {
  const respaldo = await respaldoDePrueba();
  await sembrarDemo(respaldo);
  await sembrarDocumentos(respaldo);
  const { base } = respaldo;
  const tipos = await base.consulta(
    `select distinct document_type as tipo from dtes where status = 'accepted' and seal is not null
      order by 1`,
  );
  // Compared in order: each code needs a document accepted with a seal, and the list must be
  // sorted as the query sorts.
  expect(tipos.map(({ tipo }) => tipo)).toEqual([...CODIGOS_DTE]);
  const [cuenta] = await base.consulta(
    `select (select json_object_agg(status, n) from
        (select status, count(*) as n from dtes group by status) x) as estados,
      (select count(*) from dtes where created_at > now()) as futuros,
      (select count(*) from payments p join dtes d on d.id = p.dte_id where p.amount = d.total) as pagos,
      (select array_agg(event_type order by event_type) from dte_events) as eventos,
      (select count(*) from dtes d join contingency_events e on e.id = d.contingency_event_id
        where d.created_at between e.start_time and e.end_time) as "enContingencia"`,
  );
  // Together 32 documents. The two rejected ones are the orders `nrcRechazado` and `numeroTomado`,
  // and the draft was not sent.
  expect(cuenta).toEqual({
    estados: { accepted: 28, cancelled: 1, draft: 1, rejected: 2 },
    futuros: 0,
    pagos: 18,
    eventos: ['17', '18', 'contingencia', 'invalidacion'],
    enContingencia: 2,
  });
  const cierres = await base.consulta(
    'select distinct sign(efectivo_contado - fondo_inicial - efectivo + retiros)::int as signo from cierres_caja order by 1',
  );
  // Short, exact, over and not counted; Postgres puts null last.
  expect(cierres.map(({ signo }) => signo)).toEqual([-1, 0, 1, null]);
  await respaldo.cerrar();
});
