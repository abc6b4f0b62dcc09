import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import { firmarFicha } from '@/backend/server/fichas';
import { iniciarTareas } from '@/backend/server/tareas';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { type DosNegocios, dosNegocios, intentar } from '../dosNegocios';
import { type Respaldo, respaldoDePrueba } from '../respaldoDePrueba';
import { sembrar } from '../sembrar';

let respaldo: Respaldo;
let n: DosNegocios;
beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  respaldo = await respaldoDePrueba();
  n = await dosNegocios(respaldo.base);
  await sembrar(n);
  await insertar(n.base, 'preferencias_de_avisos', { user_id: n.id(n.duena) });
});
afterAll(() => respaldo.cerrar());

const sql = <F = Fila>(texto: string, ...valores: unknown[]) => n.base.consulta<F>(texto, valores);

const LARGO = 'x'.repeat(5001);

/** What no shop has, for a column or parameter of each type: as the text of a request's JSON. */
const EXTREMOS: [tipo: RegExp, valores: string[]][] = [
  [/^(date|timestamp)/, ['"-infinity"', '"4713-01-01 BC"', '"infinity"']],
  [/^numeric/, ['999999999999.99', '1e400000', '1e131000']],
  [/^bigint/, ['9223372036854775806', '-9223372036854775807']],
  [/^integer/, ['2147483647', '-2147483648']],
  [/^text$/, [JSON.stringify(LARGO)]],
  [
    /^json/,
    [
      '{"items":[{"quantity":1e400000}],"resumen":{"totalPagar":1e400000}}',
      `{"cierre":{"canal":"${LARGO}"}}`,
      '{"cuerpoDocumento":[{"cantidad":1e131000,"ventaGravada":1e131000}]}',
    ],
  ],
  [/\[\]$/, [`[${Array(5000).fill('"00000000-0000-0000-0000-000000000000"')}]`]],
];
const extremosDe = (tipo: string) => EXTREMOS.find(([de]) => de.test(tipo))?.[1] ?? [];

const esExtremo = (valor: unknown): boolean =>
  typeof valor === 'number'
    ? Math.abs(valor) > 1e9
    : typeof valor === 'string'
      ? valor.length > 5000 || /infinity|BC$|^0001/.test(valor)
      : !!valor &&
        typeof valor === 'object' &&
        (Object.values(valor).length > 1000 || Object.values(valor).some(esExtremo));

/** The owner's request, with its JSON as written here. */
async function pedir(metodo: string, ruta: string, cuerpo: string) {
  const { claveAnonima: apikey } = respaldo.ajustes;
  const authorization = `Bearer ${await firmarFicha(respaldo.ajustes, n.duena.claims as never)}`;
  const respuesta = await fetch(`${respaldo.url}/rest/v1/${ruta}`, {
    method: metodo,
    headers: { apikey, authorization, prefer: 'return=representation' },
    body: cuerpo,
  });
  const dicho = JSON.parse((await respuesta.text()) || 'null');
  return respuesta.ok ? { dicho } : { frase: String(dicho.message) };
}

const enObjeto = (campos: Record<string, string>) =>
  `{${Object.entries(campos).map(([campo, json]) => `${JSON.stringify(campo)}:${json}`)}}`;

interface Columna {
  tabla: string;
  columna: string;
  tipo: string;
  alAgregar: boolean;
  alCambiar: boolean;
  /** A copy of a row does without it. */
  unica: boolean;
}

const leerColumnas = () =>
  sql<Columna>(`
    select c.relname as tabla, attname as columna, format_type(atttypid, atttypmod) as tipo,
           has_column_privilege('authenticated', c.oid, attnum, 'insert') as "alAgregar",
           has_column_privilege('authenticated', c.oid, attnum, 'update') as "alCambiar",
           attname = 'id' or attname <> 'company_id' and (atthasdef or not attnotnull) and exists (
             select from pg_index where indrelid = c.oid and indisunique and attnum = any (indkey)) as unica
      from pg_class c join pg_attribute on attrelid = c.oid
     where relnamespace = 'public'::regnamespace and relkind = 'r' and attnum > 0 and not attisdropped
       and attgenerated = ''`);

/** Of each table a row of the business, or of its owner. */
async function leerFilas(columnas: Columna[]) {
  const filas: Record<string, Fila> = {};
  for (const tabla of new Set(columnas.map((c) => c.tabla))) {
    const suya = ['company_id', 'user_id', 'id'].find((nombre) =>
      columnas.some((c) => c.tabla === tabla && c.columna === nombre),
    );
    const [fila] = await sql(`select * from ${tabla} where ${suya} = any ($1)`, [
      n.empresa,
      n.id(n.duena),
    ]);
    if (fila) filas[tabla] = fila;
  }
  return filas;
}

test('what members write is of a shop’s size, and anything else is refused in words', async () => {
  const [guardados, sinFrase]: [string[], string[]] = [[], []];
  const anotar = (que: string, { frase, dicho }: { frase?: string; dicho?: unknown }) => {
    if (esExtremo(dicho)) guardados.push(que);
    if (frase && /[a-z] (violates|denied|overflow|out of range|invalid|not|exceeds) /.test(frase))
      sinFrase.push(`${que}: ${frase}`);
  };

  const columnas = await leerColumnas();
  const filas = await leerFilas(columnas);
  for (const { tabla, columna, tipo, alAgregar, alCambiar } of columnas) {
    // A signature holds its whole document.
    if ((!alAgregar && !alCambiar) || columna === 'signature') continue;
    const fila = filas[tabla]!;
    const copia = columnas
      .filter((c) => c.tabla === tabla && c.alAgregar && c.columna !== 'id')
      .map((c) => [c.columna, JSON.stringify(fila[c.columna])]);
    for (const valor of extremosDe(tipo)) {
      const que = `${tabla}.${columna} = ${valor.slice(0, 40)}`;
      const campo = { [columna]: valor };
      if (alCambiar)
        anotar(que, await pedir('PATCH', `${tabla}?id=eq.${fila.id}`, enObjeto(campo)));
      if (alAgregar)
        anotar(
          que,
          await pedir('POST', tabla, enObjeto({ ...Object.fromEntries(copia), ...campo })),
        );
    }
  }

  const procedimientos = await sql<{ nombre: string; parametros: Record<string, string> }>(`
    select proname as nombre, (select json_object_agg(proargnames[i], format_type(tipo, null))
             from unnest(proargtypes) with ordinality t(tipo, i)) as parametros
      from pg_proc where pronamespace = 'public'::regnamespace and pronargs > 0 and proargnames is not null
       and has_function_privilege('authenticated', oid, 'execute')`);
  const DE_QUIEN: Record<string, string> = {
    p_company_id: 'companies',
    p_dte_id: 'dtes',
    p_fsv_id: 'fsv_documentos',
    p_product_id: 'products',
    p_table_id: 'restaurant_tables',
    p_cuenta_id: 'mesa_cuentas',
  };
  for (const { nombre, parametros } of procedimientos) {
    for (const i of [0, 1, 2]) {
      const cuerpo = Object.entries(parametros).map(([parametro, tipo]) => {
        const extremos = extremosDe(tipo);
        const id = filas[DE_QUIEN[parametro] ?? '']?.id ?? randomUUID();
        return [
          parametro,
          tipo === 'uuid' ? JSON.stringify(id) : (extremos[i % extremos.length] ?? 'true'),
        ];
      });
      // What these answer may be what they were asked.
      const { frase } = await pedir('POST', `rpc/${nombre}`, enObjeto(Object.fromEntries(cuerpo)));
      anotar(nombre, { frase });
    }
  }
  // With rights of its own, and a total that its receipt confirms.
  const [total, gravada, iva] = [999_999_999_999.99, 884_955_752_212.38, 115_044_247_787.61];
  const { frase } = await pedir(
    'POST',
    'rpc/emitir_fsv',
    JSON.stringify({
      p_company_id: n.empresa,
      p_total: total,
      p_documento: { totales: { total, gravada, iva } },
      p_fecha_sv: diaSV(new Date()),
    }),
  );
  expect(frase).toBe('Un número es más grande de lo permitido.');
  expect({ guardados, sinFrase }).toEqual({ guardados: [], sinFrase: [] });
}, 240_000);

/** Stores a value as if it had been there before anything was bounded: in two copies of the row, where it may have any. */
async function guardarDeAntes(
  { tabla, columna, tipo }: Columna,
  columnas: Columna[],
  { id }: Fila,
  valor: string,
): Promise<boolean> {
  const copia = columnas.filter((c) => c.tabla === tabla && !c.unica).map((c) => `"${c.columna}"`);
  const lista = valor.replace(/^\[(.*)\]$/, '{$1}');
  const texto = tipo === 'text' ? 'x'.repeat(5000) : lista.replace(/^"(.*)"$/, '$1');
  const guardar = (enCopias: boolean) =>
    n.base.transaccion(async (tx) => {
      const filas = enCopias
        ? await tx.consulta(
            `insert into ${tabla} (${copia}) select ${copia} from ${tabla}, generate_series(1, 2)
              where id = $1 returning id`,
            [id],
          )
        : [{ id }];
      await tx.consulta(
        `update ${tabla} set "${columna}" = $1::text::${tipo} where id = any ($2)`,
        [texto, filas.map((fila) => fila.id)],
      );
      return true;
    });
  return guardar(true)
    .catch(() => guardar(false))
    .catch(() => false);
}

test('whatever one business has stored, it can go on, and the day turns for the others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const columnas = await leerColumnas();
  const filas = await leerFilas(columnas);
  const ayer = new Date(Date.now() - 86_400_000);
  await sql('update payments set created_at = $1, dte_id = null', ayer);
  await sql(
    'update companies set cobros_enabled = true, cobros_terms_accepted_at = $1',
    new Date(Date.now() - 40 * 86_400_000),
  );
  const suyo = { company_id: n.otra };
  await insertar(n.base, 'payments', {
    ...suyo,
    amount: 12.5,
    payment_method: '01',
    created_at: ayer,
  });
  await insertar(n.base, 'certificates', {
    ...suyo,
    valid_until: new Date(Date.now() + 20 * 86_400_000),
  });

  for (const vuelta of [0, 1, 2]) {
    let guardados = 0;
    for (const columna of columnas) {
      const extremos = extremosDe(columna.tipo);
      const fila = filas[columna.tabla];
      if (
        fila &&
        extremos.length &&
        (await guardarDeAntes(columna, columnas, fila, extremos[vuelta % extremos.length]!))
      )
        guardados++;
    }
    expect(guardados).toBeGreaterThan(200);

    // Whoever changes something else of such a row, a member or the backend, is not held to it.
    const detenidos = new Set<unknown>();
    for (const tabla of new Set(columnas.map((c) => c.tabla))) {
      const libre = columnas.find((c) => c.tabla === tabla && c.alCambiar)?.columna;
      for (const { id } of await sql(`select id from ${tabla}`)) {
        if (libre)
          detenidos.add(
            await intentar(
              n.base,
              n.duena,
              `update ${tabla} set "${libre}" = "${libre}" where id = $1`,
              [id],
            ),
          );
      }
      await sql(`update ${tabla} set created_at = created_at + interval '1 millisecond'`).catch(
        (error) => detenidos.add(error.message),
      );
    }
    expect(
      [...detenidos].filter((frase) =>
        /overflow|violates|range|permitido|no es válid/.test(String(frase)),
      ),
    ).toEqual([]);

    await iniciarTareas(respaldo).parar();
    expect(
      await sql('select fecha, efectivo from cierres_caja where company_id = $1', n.otra),
    ).toEqual([{ fecha: diaSV(ayer), efectivo: 12.5 }]);
    expect(
      await sql('select asunto from privado.buzon where para = $1', n.vecino.claims.email),
    ).toEqual([{ asunto: 'Tu firma electrónica está por vencer' }]);
    expect(
      await sql('select status from merchant_fee_charges where company_id = $1', n.otra),
    ).not.toEqual([]);
    for (const tabla of [
      'cierres_caja',
      'merchant_fee_charges',
      'privado.buzon',
      'privado.dias_revisados',
    ])
      await sql(`delete from ${tabla}`);
  }
  await sql('delete from companies where id = $1', n.empresa);
}, 240_000);
