import type { WebSocket } from 'ws';
import type { Contexto } from '../contexto';
import { enSuNombre } from '../puerta';
import type { Canal, Seguimiento } from './canal';
import { leerMensaje, type Mensaje } from './mensaje';
import { puedeOir, quien, Rechazo, seguimientosDe } from './permisos';

interface Pedido {
  config?: { private?: boolean; postgres_changes?: Omit<Seguimiento, 'id'>[] };
  access_token?: string;
}

/** Each is work at every row change; a phone has a handful. */
const CANALES_MAXIMOS = 100;
/** Messages of one socket that wait for their turn. */
const EN_ESPERA_MAXIMOS = 500;

/** What waits for a socket to read it; a phone that comes back asks what it missed. */
const SIN_LEER_MAXIMO = 8 * 1024 * 1024;

const PREFIJO = 'realtime:';

/** Speaks with one socket: joins and leaves its channels, and renews their tokens. */
export function atender(contexto: Contexto, ws: WebSocket, clave: string, todos: Set<Canal>) {
  const propios = new Map<string, Canal>();

  const mandar = (...mensaje: Mensaje) => {
    if (ws.readyState !== ws.OPEN) return;
    if (ws.bufferedAmount > SIN_LEER_MAXIMO) ws.terminate();
    else ws.send(JSON.stringify(mensaje));
  };

  function olvidar(tema: string) {
    const canal = propios.get(tema);
    if (canal) todos.delete(canal);
    propios.delete(tema);
  }

  const fichaDe = (ficha: unknown) => (typeof ficha === 'string' && ficha) || clave;
  const quienTrae = (ficha: unknown) => quien(contexto, fichaDe(ficha));

  /** Whoever has not signed in sees no row, so nothing is looked up for them. */
  function atenderCambios(canal: Canal) {
    // The socket may have left it while its token was looked up.
    const sigue = propios.get(PREFIJO + canal.tema) === canal;
    if (sigue && canal.persona.rol !== 'anon') todos.add(canal);
  }

  async function entrar(joinRef: string, tema: string, pedido: Pedido) {
    const config = pedido.config ?? {};
    if (!tema.startsWith(PREFIJO)) throw new Rechazo('Ese canal no existe.');
    if (propios.size >= CANALES_MAXIMOS) throw new Rechazo('Hay demasiados canales abiertos.');
    const corto = tema.slice(PREFIJO.length);
    const persona = await quienTrae(pedido.access_token);
    if (config.private && !(await puedeOir(contexto, persona, corto))) {
      throw new Rechazo('No tienes permiso para escuchar este canal.');
    }
    const seguimientos = await seguimientosDe(contexto, config.postgres_changes ?? []);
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
      interrumpir() {
        mandar(null, null, tema, 'phx_error', {});
        olvidar(tema);
      },
    };
    if (ws.readyState !== ws.OPEN) return {};
    propios.set(tema, canal);
    atenderCambios(canal);
    return { postgres_changes: seguimientos };
  }

  async function renovar(tema: string, ficha: unknown) {
    const canal = propios.get(tema);
    if (!canal) return;
    const persona = await quienTrae(ficha);
    const esOtra = persona.claims.session_id !== canal.persona.claims.session_id;
    if (esOtra && canal.privado && !(await puedeOir(contexto, persona, canal.tema))) {
      throw new Rechazo('No tienes permiso para escuchar este canal.');
    }
    canal.persona = persona;
    atenderCambios(canal);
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
      .then(async () => {
        if (ws.readyState !== ws.OPEN) return;
        const ficha = fichaDe(mensaje[4].access_token);
        await enSuNombre(contexto.ajustes, ficha, () => responder(mensaje), 'sin entrar');
      })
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
