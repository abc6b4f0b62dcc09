import type { Ambiente } from '@/lib/fiscal/ambientes';
import { entorno } from '../entorno';

/** A business as the authority knows it. */
export interface Negocio {
  id: string;
  /** Digits. */
  nit: string;
  nombre: string;
  ambiente: Ambiente | null;
  /** Its owner is leaving: it neither issues nor charges. */
  enEliminacion: boolean;
  responsable: string;
  telefono: string;
  correo: string;
  tipoEstablecimiento: string;
  codEstableMH: string | null;
  codPuntoVentaMH: string | null;
}

export const EN_ELIMINACION =
  'Este negocio está por eliminarse y no puede emitir ni cobrar. El dueño puede conservarlo desde su cuenta.';

export async function negocioDe(companyId: string): Promise<Negocio> {
  const [negocio] = await entorno().consulta<Negocio>(
    `select c.id, regexp_replace(c.nit, '\\D', '', 'g') as nit, c.legal_name as nombre,
            c.mh_environment as ambiente, privado.en_eliminacion(c.id) as "enEliminacion",
            coalesce(nullif(btrim(p.full_name), ''), c.legal_name) as responsable,
            c.phone as telefono, coalesce(nullif(c.email, ''), u.email) as correo,
            c.tipo_establecimiento as "tipoEstablecimiento",
            c.cod_establecimiento_mh as "codEstableMH", c.cod_punto_venta_mh as "codPuntoVentaMH"
       from public.companies c join public.profiles p on p.id = c.owner_id
       join auth.users u on u.id = c.owner_id
      where c.id = $1`,
    [companyId],
  );
  if (!negocio) throw new Error(`No company ${companyId}`);
  return negocio;
}
