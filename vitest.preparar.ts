import { WebSocket } from 'ws';

// Node 20 has none, and the backend client asks for one as soon as it is made.
globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
