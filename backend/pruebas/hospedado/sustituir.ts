// The backend's tests a second time, unchanged: each backend that they start gets a database on a real
// PostgreSQL server, and its functions run from the bundle under Deno.

import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { afterAll, inject, vi } from 'vitest';
import { FUNCIONES_LARGAS } from '@/backend/hosted/entornoDelProyecto';
import type { Contexto } from '@/backend/server/contexto';
import { abrirPostgres, conUnaConexion } from '@/backend/server/datos/postgres';
import { direccionDe } from '@/backend/server/direccionDe';
import { fichaDe } from '@/backend/server/fichas';
import { funcionesEnDeno, variablesDe } from './funcionesEnDeno';
import { urlDeLaBase } from './urlDeLaBase';

const porParar: (() => void)[] = [];
afterAll(() => {
  for (const parar of porParar) parar();
});

vi.mock('@/backend/server/datos/embebida', () => ({
  async abrirEmbebida() {
    const nombre = `b${randomUUID().replaceAll('-', '')}`;
    await conUnaConexion(`${inject('postgres')}/postgres`, (ejecutar) =>
      ejecutar(`create database ${nombre} template plantilla strategy file_copy`),
    );
    return abrirPostgres(`${inject('postgres')}/${nombre}`);
  },
}));

vi.mock(import('@/backend/server/funciones'), async (original) => {
  const enNode = (await original()).rutasDeFunciones;
  function rutasDeFunciones({ entorno }: Pick<Contexto, 'entorno'>) {
    const { ajustes } = entorno;
    if (ajustes.proyectoUrl) return enNode({ entorno });
    let deno: Promise<string> | undefined;
    async function arrancar() {
      const { url, parar } = funcionesEnDeno(variablesDe(ajustes, await urlDeLaBase(entorno)));
      porParar.push(parar);
      return url;
    }
    return new Hono()
      .all('/:nombre', async (c, seguir) => {
        const nombre = c.req.param('nombre');
        if (FUNCIONES_LARGAS.includes(nombre)) return seguir();
        deno ??= arrancar();
        const { method } = c.req;
        const headers = new Headers(c.req.raw.headers);
        headers.set('cf-connecting-ip', direccionDe(c, ajustes));
        for (const propia of ['connection', 'transfer-encoding']) headers.delete(propia);
        headers.set('accept-encoding', 'identity');
        const body = method === 'GET' ? null : await c.req.arrayBuffer();
        const respuesta = await fetch(`${await deno}/${nombre}`, { method, headers, body });
        return new Response(respuesta.body, respuesta);
      })
      .route('/', enNode({ entorno }));
  }
  return { rutasDeFunciones };
});

// The one call of a hosted project's sign-in that the local one does not answer.
vi.mock(import('@/backend/server/auth/rutas'), async (original) => {
  const modulo = await original();
  const rutasDeAuth = (contexto: Contexto) =>
    modulo.rutasDeAuth(contexto).post('/admin/users', async (c) => {
      if (fichaDe(c.req.raw) !== contexto.ajustes.claveDeServicio) return c.json({}, 403);
      const [creada] = await contexto.base.consulta(
        'insert into auth.users (email) values ($1) on conflict do nothing returning id',
        [(await c.req.json()).email],
      );
      return c.json(creada ?? {}, creada ? 200 : 422);
    });
  return { ...modulo, rutasDeAuth };
});
