import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import { cifrar, descifrar } from '../cifrar';
import { entorno } from '../entorno';
import { type DeWompi, entrarEnWompi, type Llaves } from './servicio';

/** A business's account at the gateway, under one pair of keys. */
export interface Cuenta {
  id: string;
  llaves: Llaves;
  /** A token that has not run out. */
  ficha: string | null;
}

/** Connects a business, or replaces its keys. Answers the id of the new ones. */
export async function guardarLlaves(
  tx: Consultable,
  ajustes: Ajustes,
  companyId: string,
  llaves: Llaves,
): Promise<string> {
  await tx.consulta('update public.companies set payments_enabled = true where id = $1', [
    companyId,
  ]);
  await tx.consulta(
    `update privado.llaves_wompi set reemplazada_en = now()
      where company_id = $1 and reemplazada_en is null`,
    [companyId],
  );
  const [nuevas] = await tx.consulta<{ id: string }>(
    'insert into privado.llaves_wompi (company_id, llaves_cifradas) values ($1, $2) returning id',
    [companyId, cifrar(ajustes, JSON.stringify(llaves))],
  );
  return nuevas!.id;
}

/** The present keys of a business, after the replaced ones that a charge was made under. */
export async function cuentasDe(
  companyId: string,
  delCobro: string | null = null,
): Promise<Cuenta[]> {
  const { consulta, ajustes } = entorno();
  const filas = await consulta<{ id: string; llaves: string; ficha: string | null }>(
    `select id, llaves_cifradas as llaves,
            case when ficha_vence > now() + interval '1 minute' then ficha_cifrada end as ficha
       from privado.llaves_wompi where company_id = $1 and (reemplazada_en is null or id = $2)
      order by reemplazada_en nulls last`,
    [companyId, delCobro],
  );
  return filas.map(({ id, llaves, ficha }) => ({
    id,
    llaves: JSON.parse(descifrar(ajustes, llaves)),
    ficha: ficha && descifrar(ajustes, ficha),
  }));
}

/** Calls the gateway with the account's token, and logs in when there is none that it takes. */
export async function conCuenta<T>(
  cuenta: Cuenta,
  hacer: (ficha: string) => Promise<DeWompi<T>>,
): Promise<DeWompi<T>> {
  const conLaGuardada = cuenta.ficha ? await hacer(cuenta.ficha) : 'sinPermiso';
  if (conLaGuardada !== 'sinPermiso') return conLaGuardada;
  const entrada = await entrarEnWompi(cuenta.llaves);
  if (!entrada || entrada === 'sinPermiso') return entrada;
  const { consulta, ajustes } = entorno();
  const { ficha, segundos } = entrada.cuerpo;
  await consulta(
    `update privado.llaves_wompi set ficha_cifrada = $2, ficha_vence = now() + make_interval(secs => $3)
      where id = $1`,
    [cuenta.id, cifrar(ajustes, ficha), segundos],
  );
  return hacer(ficha);
}
