import type { WebSocket } from 'ws';
import { HONDURA_DE_JSON, honduraDe } from '@/backend/functions/_comun/honduraDe';
import type { Persona } from '../base';
import type { Contexto } from '../contexto';
import { personaConSesion } from '../fichas';
import type { Canal, Seguimiento } from './canal';
import { filtroValido } from './repartirCambios';

/** A message of the Phoenix protocol, version 2. */
type Mensaje = [
  joinRef: string | null,
  ref: string | null,
  tema: string,
  evento: string,
  contenido: Record<string, unknown>,
];

interface Pedido {
  config?: { private?: boolean; postgres_changes?: Omit<Seguimiento, 'id'>[] };
  access_token?: string;
}

const esTexto = (valor: unknown): valor is string =>
  typeof valor === 'string' && valor.length <= 255 && !valor.includes('\0');

/** The first three fields go back in every reply, so they must be what they claim to be. */
function leerMensaje(texto: string): Mensaje | null {
  try {
    if (honduraDe(texto) > HONDURA_DE_JSON) return null;
    const mensaje = JSON.parse(texto);
    if (!Array.isArray(mensaje) || mensaje.length !== 5) return null;
    const [joinRef, ref, tema, evento, contenido] = mensaje;
    const sano =
      [joinRef ?? '', ref ?? '', tema, evento].every(esTexto) &&
      contenido &&
      typeof contenido === 'object';
    return sano ? (mensaje as Mensaje) : null;
  } catch {
    return null;
  }
}

/** Each is work at every row change; a phone has a handful. */
const CANALES_MAXIMOS = 100;
const SEGUIMIENTOS_MAXIMOS = 20;
/** Messages of one socket that wait for their turn. */
const EN_ESPERA_MAXIMOS = 500;

const PREFIJO = 'realtime:';
let ultimoId = 0;

class Rechazo extends Error {}

/** Speaks with one socket: joins and leaves its channels, and renews their tokens. */
export function atender(contexto: Contexto, ws: WebSocket, clave: string, todos: Set<Canal>) {
  const propios = new Map<string, Canal>();

  const mandar = (...mensaje: Mensaje) => {
    if (ws.readyState === ws.OPEN) ws.send(JSON.stringify(mensaje));
  };

  function olvidar(tema: string) {
    const canal = propios.get(tema);
    if (canal) todos.delete(canal);
    propios.delete(tema);
  }

  async function quien(ficha: unknown): Promise<Persona> {
    const persona = await personaConSesion(contexto, (typeof ficha === 'string' && ficha) || clave);
    if (persona instanceof Response) throw new Rechazo((await persona.json()).message);
    return persona;
  }

  /** Asks the policies of `realtime.messages`, as a hosted project does: may this row be read? */
  async function puedeOir(persona: Persona, tema: string): Promise<boolean> {
    let oye = false;
    const deshacer = new Error('rollback');
    await contexto.base
      .transaccion(async (tx) => {
        await tx.consulta(
          `insert into realtime.messages (topic, extension, private) values ($1, 'broadcast', true)`,
          [tema],
        );
        await tx.consulta(
          `select set_config('realtime.topic', $1, true), set_config('request.jwt.claims', $2, true),
                  set_config('role', $3, true)`,
          [tema, JSON.stringify({ role: persona.rol, ...persona.claims }), persona.rol],
        );
        const vistas = await tx.consulta('select from realtime.messages where topic = $1', [tema]);
        oye = vistas.length > 0;
        throw deshacer;
      })
      .catch((error) => {
        if (error !== deshacer) throw error;
      });
    return oye;
  }

  async function seguimientosDe(pedidos: Omit<Seguimiento, 'id'>[]): Promise<Seguimiento[]> {
    const sanos =
      Array.isArray(pedidos) &&
      pedidos.length <= SEGUIMIENTOS_MAXIMOS &&
      pedidos.every((p) => [p?.event, p?.schema, p?.table, p?.filter ?? ''].every(esTexto));
    if (!sanos) throw new Rechazo('No se entiende qué cambios se piden.');
    const publicadas = await contexto.base.consulta<{ tabla: string }>(
      `select tablename as tabla from pg_publication_tables
        where pubname = 'supabase_realtime' and schemaname = 'public'`,
    );
    return pedidos.map(({ event, schema, table, filter }) => {
      if (schema !== 'public' || !publicadas.some(({ tabla }) => tabla === table)) {
        throw new Rechazo(`Los cambios de ${schema}.${table} no se publican.`);
      }
      if (!filtroValido(filter)) throw new Rechazo(`El filtro ${filter} no se admite.`);
      return { id: ++ultimoId, event, schema, table, filter };
    });
  }

  async function entrar(joinRef: string, tema: string, pedido: Pedido) {
    const config = pedido.config ?? {};
    if (!tema.startsWith(PREFIJO)) throw new Rechazo('Ese canal no existe.');
    if (propios.size >= CANALES_MAXIMOS) throw new Rechazo('Hay demasiados canales abiertos.');
    const corto = tema.slice(PREFIJO.length);
    const persona = await quien(pedido.access_token);
    if (config.private && !(await puedeOir(persona, corto))) {
      throw new Rechazo('No tienes permiso para escuchar este canal.');
    }
    const seguimientos = await seguimientosDe(config.postgres_changes ?? []);
    olvidar(tema);
    const canal: Canal = {
      tema: corto,
      persona,
      privado: config.private === true,
      seguimientos,
      mandar: (evento, contenido) =>
        mandar(null, null, tema, evento, contenido as Record<string, unknown>),
      terminar(motivo) {
        const aviso = { status: 'error', extension: 'system', message: motivo, channel: corto };
        mandar(null, null, tema, 'system', aviso);
        mandar(joinRef, joinRef, tema, 'phx_close', {});
        olvidar(tema);
        if (!propios.size) ws.close();
      },
    };
    if (ws.readyState !== ws.OPEN) return {};
    propios.set(tema, canal);
    todos.add(canal);
    return { postgres_changes: seguimientos };
  }

  async function renovar(tema: string, ficha: unknown) {
    const canal = propios.get(tema);
    if (!canal) return;
    const persona = await quien(ficha);
    const esOtra = persona.claims.session_id !== canal.persona.claims.session_id;
    if (esOtra && canal.privado && !(await puedeOir(persona, canal.tema))) {
      throw new Rechazo('No tienes permiso para escuchar este canal.');
    }
    canal.persona = persona;
  }

  async function responder([joinRef, ref, tema, evento, contenido]: Mensaje) {
    const contestar = (status: 'ok' | 'error', response: object) =>
      mandar(joinRef, ref, tema, 'phx_reply', { status, response });
    try {
      if (evento === 'phx_join') {
        contestar('ok', await entrar(joinRef ?? '', tema, contenido));
      } else if (evento === 'access_token') {
        await renovar(tema, contenido.access_token);
      } else if (evento === 'phx_leave') {
        olvidar(tema);
        contestar('ok', {});
      } else if (evento === 'heartbeat') {
        contestar('ok', {});
      } else {
        contestar('error', { reason: 'Por aquí sólo se escucha.' });
      }
    } catch (error) {
      const esperado = error instanceof Rechazo;
      if (!esperado) console.error(error);
      const reason = esperado ? error.message : 'No se pudo abrir el canal. Inténtalo de nuevo.';
      // A token that does not serve changes nothing: the channel keeps the old one until that expires.
      if (evento !== 'access_token') contestar('error', { reason });
    }
  }

  // One after the other: a leave must not overtake its join.
  let turno = Promise.resolve();
  let enEspera = 0;
  ws.on('message', (datos, esBinario) => {
    if (esBinario) return;
    const mensaje = leerMensaje(String(datos));
    if (!mensaje) return ws.close(1007);
    if (++enEspera > EN_ESPERA_MAXIMOS) return ws.terminate();
    turno = turno
      .then(() => (ws.readyState === ws.OPEN ? responder(mensaje) : undefined))
      // Left alone, a failure here would end the process, and everybody's connection with it.
      .catch((error) => {
        console.error(error);
        ws.terminate();
      })
      .finally(() => enEspera--);
  });
  ws.on('error', () => ws.terminate());
  ws.on('close', () => {
    for (const tema of [...propios.keys()]) olvidar(tema);
  });
}
