import { createHmac, randomInt, randomUUID } from 'node:crypto';
import { setTimeout as esperar } from 'node:timers/promises';
import { cifrar, descifrar } from '@/backend/functions/_comun/cifrar';
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import type { Contexto } from '@/backend/server/contexto';

/** The simulated gateway's memory. It knows of the backend only what came over the wire. */

/** Whose account it is. The simulator takes any keys. */
export interface Comercio {
  id: string;
  secreto: string;
}

export const fichaDeComercio = (ajustes: Ajustes, comercio: Comercio): string =>
  cifrar(ajustes, JSON.stringify(comercio));

export function comercioDe(ajustes: Ajustes, ficha: string): Comercio | null {
  try {
    return JSON.parse(descifrar(ajustes, ficha));
  } catch {
    return null;
  }
}

interface Regla {
  modo: 'normal' | 'llaves_malas' | 'de_prueba' | 'sin_respuesta';
  demora_ms: number;
}

export async function reglaPara(base: Consultable, comercio: Comercio | null): Promise<Regla> {
  const [regla] = await base.consulta<Regla>(
    `select modo, demora_ms from simulador.wompi where company_id is null or company_id::text = $1
      order by id desc limit 1`,
    [comercio?.id ?? null],
  );
  return regla ?? { modo: 'normal', demora_ms: 0 };
}

export interface Enlace {
  id: number;
  referencia: string;
  ficha: string;
  monto: number;
  producto: string;
  webhook: string;
  estado: 'activo' | 'desactivado' | 'pagado' | 'vencido';
}

export async function leerEnlace(
  base: Consultable,
  referencia: string,
): Promise<Enlace | undefined> {
  const [enlace] = await base.consulta<Enlace>(
    `select id, referencia, ficha, monto, producto, webhook,
            case when estado = 'activo' and vence < now() then 'vencido' else estado end as estado
       from simulador.enlaces where referencia = $1`,
    [referencia],
  );
  return enlace;
}

export const paginaDePago = ({ webHost }: Ajustes, referencia: string): string =>
  `${webHost}/pagar/${encodeURIComponent(referencia)}`;

type Nuevo = Omit<Enlace, 'id' | 'estado'> & { vence: Date | string };

export async function guardarEnlace(base: Consultable, ajustes: Ajustes, nuevo: Nuevo) {
  const { referencia, ficha, monto, producto, webhook, vence } = nuevo;
  const [enlace] = await base.consulta<{ id: number }>(
    `insert into simulador.enlaces (referencia, ficha, monto, producto, webhook, vence)
     values ($1, $2, $3, $4, $5, $6) returning id`,
    [referencia, ficha, monto, producto, webhook, vence],
  );
  const urlEnlace = paginaDePago(ajustes, referencia);
  return { idEnlace: enlace!.id, urlEnlace, urlQrCodeEnlace: `${urlEnlace}/qr.png` };
}

interface Intento {
  aprobado: boolean;
  correo?: string | null;
  /** Times that the same notice is sent. */
  avisos?: number;
  /** Between the payment and its notice. */
  demoraMs?: number;
}

const REINTENTOS = 3;

/** Somebody tries to pay: the merchant hears of it. Answers the status that each notice got. */
export async function intentarPago(
  { base, ajustes }: Contexto,
  enlace: Enlace,
  { aprobado, correo, avisos = 1, demoraMs = 0 }: Intento,
): Promise<number[]> {
  const comercio = comercioDe(ajustes, enlace.ficha)!;
  const id = randomUUID();
  const codigo = aprobado ? String(randomInt(100_000, 1_000_000)) : null;
  const esReal = (await reglaPara(base, comercio)).modo !== 'de_prueba';
  await base.consulta(
    `with suya as (insert into simulador.transacciones (id, enlace_id, aprobada, es_real, codigo, correo)
       values ($1, $2, $3, $4, $5, $6))
     update simulador.enlaces set estado = 'pagado' where id = $2 and $3`,
    [id, enlace.id, aprobado, esReal, codigo, correo || null],
  );
  const body = JSON.stringify({
    IdTransaccion: id,
    ResultadoTransaccion: aprobado ? 'ExitosaAprobada' : 'ExitosaDeclinada',
    Monto: enlace.monto,
    CodigoAutorizacion: codigo,
    FechaTransaccion: new Date(),
    EsProductiva: esReal,
    EnlacePago: { Id: enlace.id, IdentificadorEnlaceComercio: enlace.referencia },
    cliente: { Nombre: null, Email: correo || null },
  });
  const headers = {
    'content-type': 'application/json',
    wompi_hash: createHmac('sha256', comercio.secreto).update(body).digest('hex'),
  };
  async function avisar(quedan: number): Promise<number> {
    const estado = await fetch(enlace.webhook, { method: 'POST', headers, body }).then(
      (respuesta) => respuesta.text().then(() => respuesta.status),
      () => 503,
    );
    if (estado < 500 || quedan === 0) return estado;
    await esperar(500);
    return avisar(quedan - 1);
  }
  await esperar(demoraMs);
  return Promise.all(Array.from({ length: avisos }, () => avisar(REINTENTOS)));
}
