import type { Consultable } from '@/backend/server/base';
import {
  codigoNuevo,
  FALLOS_AL_DIA,
  huellaDeCodigo,
  INTENTOS_POR_CODIGO,
  MINUTOS_DE_CODIGO,
  mismaHuella,
} from './codigos';
import { mandarCorreo } from './correo';
import { entorno } from './entorno';
import { cabe, descontar, type Limite } from './limites';
import type { QuienLlama } from './persona';

/** What needs a fresh code even from somebody who is signed in, as the mail calls it. */
const OPERACIONES = {
  eliminar_cuenta: 'eliminar tu cuenta',
  credenciales_mh: 'cambiar tus credenciales de Hacienda',
  certificado: 'cambiar tu firma electrónica',
};
type Operacion = keyof typeof OPERACIONES;

export const esOperacion = (texto: unknown): texto is Operacion =>
  typeof texto === 'string' && Object.hasOwn(OPERACIONES, texto);

const motivoDe = (quien: QuienLlama, operacion: Operacion) => `${operacion}:${quien.id}`;

/** Mails a code to the address that opens the account; answers why not, or null. */
export async function pedirConfirmacion(
  quien: QuienLlama,
  operacion: Operacion,
  companyId: string | null,
): Promise<string | null> {
  const { transaccion, ajustes } = entorno();
  const { email } = quien;
  if (!email) return 'Tu cuenta no tiene un correo a donde mandar el código.';
  return transaccion(async (tx) => {
    if (!(await cabe(tx, [`confirmacion:${quien.id}`, 5, '1 hour'])))
      return 'Ya te mandamos varios códigos. Espera unos minutos.';
    const codigo = codigoNuevo();
    await tx.consulta('delete from privado.confirmaciones where user_id = $1 and operacion = $2', [
      quien.id,
      operacion,
    ]);
    await tx.consulta(
      `insert into privado.confirmaciones (user_id, company_id, operacion, codigo_hash, vence)
       values ($1, $2, $3, $4, now() + make_interval(mins => $5))`,
      [
        quien.id,
        companyId,
        operacion,
        huellaDeCodigo(ajustes, motivoDe(quien, operacion), codigo),
        MINUTOS_DE_CODIGO,
      ],
    );
    await mandarCorreo(
      {
        para: email,
        asunto: 'Tu código de confirmación de Quintavela',
        texto: `Tu código es ${codigo}. Vence en ${MINUTOS_DE_CODIGO} minutos.\n\nSirve para ${OPERACIONES[operacion]}. Si no lo pediste, no se lo des a nadie y cierra los aparatos que no reconozcas en Ajustes → «Dónde está abierta tu cuenta».`,
      },
      tx,
    );
    return null;
  });
}

/**
 * Uses up the code of an operation; answers why it is refused, or null. A wrong try counts only when
 * the surrounding transaction ends well, so answer the refusal instead of throwing it.
 */
export async function comprobarConfirmacion(
  quien: QuienLlama,
  operacion: Operacion,
  codigo: unknown,
  en: Consultable = entorno(),
): Promise<string | null> {
  const [pedida] = await en.consulta<{ huella: string; intentos: number; vencida: boolean }>(
    `update privado.confirmaciones set intentos = intentos + 1
      where user_id = $1 and operacion = $2
      returning codigo_hash as huella, intentos, vence < now() as vencida`,
    [quien.id, operacion],
  );
  if (!pedida || pedida.vencida) return 'Ese código ya venció. Pide uno nuevo.';
  if (pedida.intentos > INTENTOS_POR_CODIGO) return 'Demasiados intentos. Pide un código nuevo.';
  const fallos: Limite = [`confirmacion-fallos:${quien.id}`, FALLOS_AL_DIA, '1 day'];
  if (!(await cabe(en, fallos))) return 'Demasiados intentos por hoy. Inténtalo mañana.';
  const huella = huellaDeCodigo(
    entorno().ajustes,
    motivoDe(quien, operacion),
    String(codigo ?? ''),
  );
  if (!mismaHuella(pedida.huella, huella)) return 'Ese código no es correcto.';
  await descontar(en, fallos);
  const usadas = await en.consulta(
    `delete from privado.confirmaciones
      where user_id = $1 and operacion = $2 and codigo_hash = $3 returning id`,
    [quien.id, operacion, huella],
  );
  return usadas.length ? null : 'Ese código ya venció. Pide uno nuevo.';
}
