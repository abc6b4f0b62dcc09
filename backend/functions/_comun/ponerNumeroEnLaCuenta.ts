import { entorno } from './entorno';

/**
 * A hosted project's sign-in opens the account that holds a number. So the number is put, unconfirmed,
 * on the account of the address that its code must go to; until a right code confirms it, it can move.
 * The local sign-in finds that account by itself.
 */
export async function ponerNumeroEnLaCuenta(numero: string | null): Promise<void> {
  const { ajustes, consulta, transaccion, pedir } = entorno();
  if (!ajustes.proyectoUrl || !numero) return;
  const [destino] = await consulta<{ correo: string | null; conCuenta: boolean }>(
    `select correo, exists (select from auth.users where email = correo) as "conCuenta"
       from privado.destino_del_codigo($1) correo`,
    [numero],
  );
  if (!destino?.correo) return;
  if (!destino.conCuenta) {
    const { claveDeServicio } = ajustes;
    const respuesta = await pedir(`${ajustes.proyectoUrl}/auth/v1/admin/users`, {
      method: 'POST',
      headers: {
        apikey: claveDeServicio,
        authorization: `Bearer ${claveDeServicio}`,
        'content-type': 'application/json',
      },
      body: JSON.stringify({ email: destino.correo }),
      signal: AbortSignal.timeout(8000),
    });
    await respuesta.arrayBuffer();
    // 422: somebody created it at the same moment.
    if (!respuesta.ok && respuesta.status !== 422)
      throw new Error(`The account for a number was not created: HTTP ${respuesta.status}`);
  }
  await transaccion(async (tx) => {
    const valores = [numero.slice(1), destino.correo];
    await tx.consulta(
      `update auth.users set phone = null
        where phone = $1 and phone_confirmed_at is null and email is distinct from $2`,
      valores,
    );
    await tx.consulta(
      `update auth.users set phone = $1
        where email = $2 and phone_confirmed_at is null
          and not exists (select from auth.users where phone = $1)`,
      valores,
    );
  });
}
