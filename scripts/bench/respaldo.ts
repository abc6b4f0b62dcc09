/**
 * What the backend answers a second: numbers asked for in parallel, simple reads and inserts. The
 * requests come from a process of their own, as a phone's do: its work is not the backend's.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { type ClaimsDeFicha, firmarFicha } from '@/backend/server/fichas';

const respaldo = await respaldoDePrueba();
const { duena, empresa } = await negocioQueEmite(respaldo);
const { url, ajustes } = respaldo;
const ficha = await firmarFicha(ajustes, duena.persona.claims as ClaimsDeFicha);

const cliente = fork(fileURLToPath(new URL('../clienteDelBanco.ts', import.meta.url)));
cliente.send({ url, clave: ajustes.claveAnonima, ficha, empresa: empresa.id });
const [codigo] = await once(cliente, 'exit');
await respaldo.cerrar();
process.exit(codigo);
