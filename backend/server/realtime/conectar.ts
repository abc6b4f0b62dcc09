/*
 * Opens the realtime websocket on an existing HTTP server and carries database notifications to
 * the channels that listen. An upgrade has its key checked, then its socket goes to `atender`,
 * which fills and empties the shared set of channels. Messages and row changes read that set
 * through queues: one for messages and one per business for changes. No socket is accepted until
 * the database listeners are in place.
 */
import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Contexto } from '../contexto';
import { quienPide } from '../datos/repartirConexiones';
import { leerFicha } from '../fichas';
import { atender } from './atender';
import { type Canal, sesionDe } from './canal';
import { type Cambio, repartirCambio } from './repartirCambios';

/** The client sends a sign of life every 25 seconds. */
const SILENCIO_MAXIMO_MS = 90_000;

interface MensajeMandado {
  topic: string;
  event: string;
  payload: unknown;
  private: boolean;
}

/** Answers `/realtime/v1/websocket` on the server's upgrades, until closed. */
export function conectarRealtime(
  servidor: Server,
  contexto: Contexto,
): { cerrar(): Promise<void> } {
  const { base, ajustes } = contexto;
  const canales = new Set<Canal>();
  const enchufes = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });

  async function repartirMensaje(id: string) {
    // The notification brings only the id. Reading and deleting are one statement, so a row that
    // is already gone leaves nothing to tell.
    const [mensaje] = await base.consulta<MensajeMandado>(
      'delete from realtime.messages where id = $1 returning topic, event, payload, private',
      [id],
    );
    if (!mensaje) return;
    const { topic, event, payload } = mensaje;
    for (const canal of canales) {
      // A private message must not reach a public channel of the same topic, which was joined
      // without asking `puedeOir`.
      if (canal.tema !== topic || canal.privado !== mensaje.private) continue;
      canal.mandar('broadcast', { type: 'broadcast', event, payload });
    }
    // The end of a session is announced like any message; here its other channels end with it.
    if (event !== 'cerrada' || !topic.startsWith('sesion:')) return;
    for (const canal of [...canales]) {
      if (`sesion:${sesionDe(canal)}` === topic) canal.terminar('Tu sesión se cerró.');
    }
  }

  // Each business's changes in the order in which they were committed, and the businesses in turns.
  const filas = new Map<string, Promise<void>>();
  function repartir(quien: string, hacer: () => Promise<void>) {
    // The `catch` keeps one failure from stopping what is queued behind it. With A and then B
    // queued for one business, A's end finds B in the map and leaves it there; B's end removes the
    // entry.
    const hecho = (filas.get(quien) ?? Promise.resolve())
      .then(() => quienPide.run(quien, hacer))
      .catch(console.error)
      .finally(() => filas.get(quien) === hecho && filas.delete(quien));
    filas.set(quien, hecho);
  }
  const oidos = Promise.all([
    // Messages that nobody was there to hear.
    base.consulta('delete from realtime.messages'),
    base.consulta('select realtime.seguir_publicacion()'),
    base.escuchar('realtime_mensaje', (id) => repartir('mensajes', () => repartirMensaje(id))),
    base.escuchar('realtime_cambio', (dato) => {
      const cambio: Cambio = JSON.parse(dato);
      repartir(cambio.company_id, () => repartirCambio(base, canales, cambio));
    }),
  ]);

  async function alSubir(peticion: IncomingMessage, enchufe: Duplex, cabeza: Buffer) {
    const { pathname, searchParams } = new URL(peticion.url ?? '/', 'http://localhost');
    const clave = searchParams.get('apikey') ?? '';
    const quien =
      pathname === '/realtime/v1/websocket' && clave && (await leerFicha(ajustes, clave));
    if (!quien || quien instanceof Response) {
      enchufe.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
      return;
    }
    await oidos;
    enchufes.handleUpgrade(peticion, enchufe, cabeza, (ws) => {
      // Counts silence on the raw socket: signs of life can fail to come at 25, 50 and 75 seconds
      // before 90 ends it.
      peticion.socket.setTimeout(SILENCIO_MAXIMO_MS, () => ws.terminate());
      atender(contexto, ws, clave, canales);
    });
  }
  servidor.on('upgrade', (peticion, enchufe, cabeza) => {
    enchufe.on('error', () => enchufe.destroy());
    alSubir(peticion, enchufe, cabeza).catch(() => enchufe.destroy());
  });

  return {
    async cerrar() {
      for (const ws of enchufes.clients) ws.terminate();
      enchufes.close();
      await oidos;
      // Deliveries already queued finish before `cerrar` resolves, so the caller can wait for
      // them.
      await Promise.all(filas.values());
    },
  };
}
