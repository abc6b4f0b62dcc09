import type { Socket } from 'node:net';
import pg from 'pg';
import type { Consultable, Motor } from './Motor';
import { pesarTurno } from './pesarTurno';
import { repartirConexiones } from './repartirConexiones';
import { ESCRITURAS, LECTURAS, LISTAS } from './valores';

const LISTA_DE_TEXTOS = 1009;
const REINTENTO_MS = 1000;

const leerLista = pg.types.getTypeParser(LISTA_DE_TEXTOS as number) as (t: string) => string[];

/** Values are read as the embedded PostgreSQL reads them. */
function getTypeParser(tipo: number) {
  const deCadaUno = LISTAS[tipo];
  if (!deCadaUno) return LECTURAS[tipo] ?? pg.types.getTypeParser(tipo);
  return (texto: string) => leerLista(texto).map((uno) => (uno === null ? uno : deCadaUno(uno)));
}

/** The types that PostgreSQL takes a statement's values for. */
const tiposDe = (cliente: pg.ClientBase, text: string) =>
  new Promise<number[]>((listo, fallo) => {
    let tipos: number[] = [];
    let soltar = () => {};
    cliente.query({
      submit(conexion: pg.Connection) {
        const oir = (dicho: { dataTypeIDs: number[] }) => {
          tipos = dicho.dataTypeIDs;
        };
        conexion.once('parameterDescription', oir);
        soltar = () => conexion.off('parameterDescription', oir);
        conexion.parse({ name: '', text, types: [] }, false);
        conexion.describe({ type: 'S' }, false);
        conexion.sync();
      },
      handleRowDescription() {},
      handleReadyForQuery: () => listo(tipos),
      handleError(error: unknown) {
        soltar();
        fallo(error);
      },
    });
  });

const consultaEn =
  (cliente: pg.ClientBase): Consultable['consulta'] =>
  async <F>(texto: string, valores: unknown[] = []) => {
    // The driver writes every list as a PostgreSQL array: in a JSON column `[]` would become `{}`.
    const tipos = valores.some(Array.isArray) ? await tiposDe(cliente, texto) : [];
    const escritos = valores.map((valor, i) =>
      Array.isArray(valor) ? (ESCRITURAS[tipos[i]!]?.(valor) ?? valor) : valor,
    );
    return (await cliente.query(texto, escritos)).rows as F[];
  };

const configuracion = (connectionString: string, mas = ''): pg.ClientConfig => ({
  connectionString,
  options: `-c timezone=UTC -c datestyle=ISO,YMD${mas}`,
  connectionTimeoutMillis: 15_000,
  types: { getTypeParser } as pg.CustomTypesConfig,
});

/** A connection that breaks says so twice: to the statement under way, which is enough, and here. */
const yaSeSabra = () => {};

/** An answer that the driver can't read, as one longer than any text, ends its statement and not the process. */
function cuidarLectura(cliente: pg.ClientBase) {
  const { stream } = (cliente as unknown as { connection: { stream: Socket } }).connection;
  const leer = stream.listeners('data')[0] as (datos: Buffer) => void;
  stream.off('data', leer).on('data', (datos: Buffer) => {
    try {
      leer(datos);
    } catch (error) {
      stream.destroy(error as Error);
    }
  });
}

/** One connection for texts of several statements, as migrations are. */
export async function conUnaConexion<T>(
  url: string,
  hacer: (ejecutar: (sql: string) => Promise<unknown[]>) => Promise<T>,
): Promise<T> {
  const cliente = new pg.Client(configuracion(url)).on('error', yaSeSabra);
  await cliente.connect();
  return hacer(async (sql) => [await cliente.query(sql)].flat().at(-1)?.rows ?? []).finally(() =>
    cliente.end(),
  );
}

/** A PostgreSQL server. It connects when it is first needed, and again after it was away. */
export function abrirPostgres(url: string, conexiones = 20): Motor {
  // Whoever waits for a row keeps a connection from all others.
  const grupo = new pg.Pool({ ...configuracion(url, ' -c lock_timeout=5s'), max: conexiones })
    .on('error', yaSeSabra)
    .on('connect', (cliente) => cuidarLectura(cliente.on('error', yaSeSabra)));
  const oidos = new Set<pg.Client>();
  let cerrado = false;

  const conTurno = repartirConexiones(conexiones);
  const conCliente = <T>(hacer: (cliente: pg.PoolClient) => Promise<T>): Promise<T> =>
    conTurno(async () => {
      const cliente = await grupo.connect();
      const peso = pesarTurno();
      cliente.on('notice', peso.oir);
      try {
        return await hacer(cliente);
      } finally {
        cliente.off('notice', peso.oir);
        await peso.anotar(consultaEn(cliente));
        cliente.release();
      }
    });

  const escuchar: Motor['escuchar'] = async (canal, alOir) => {
    if (cerrado) return;
    const cliente = new pg.Client(configuracion(url))
      .on('error', yaSeSabra)
      .on('notification', ({ payload = '' }) => alOir(payload))
      .once('end', () => {
        oidos.delete(cliente);
        if (!cerrado)
          setTimeout(() => escuchar(canal, alOir).catch(yaSeSabra), REINTENTO_MS).unref();
      });
    oidos.add(cliente);
    await cliente.connect();
    await cliente.query(`listen ${cliente.escapeIdentifier(canal)}`);
  };

  return {
    consulta: (texto, valores) => conCliente((cliente) => consultaEn(cliente)(texto, valores)),
    transaccion: (hacer) =>
      conCliente(async (cliente) => {
        await cliente.query('begin');
        try {
          const hecho = await hacer({ consulta: consultaEn(cliente) });
          await cliente.query('commit');
          return hecho;
        } catch (error) {
          await cliente.query('rollback').catch(yaSeSabra);
          throw error;
        }
      }),
    escuchar,
    async cerrar() {
      cerrado = true;
      await Promise.all([grupo.end(), ...[...oidos].map((cliente) => cliente.end())]);
    },
  };
}
