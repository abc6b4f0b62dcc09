import { randomInt } from 'node:crypto';
import { EMPRESA, insertar, LUGAR } from '@/backend/seed/crear';
import { conectarConHacienda } from '@/backend/seed/hacienda';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { Consultable, Fila } from '../server/base';
import type { PersonaDePrueba, Respaldo } from './respaldoDePrueba';

export interface NegocioQueEmite {
  duena: PersonaDePrueba;
  /** Its row as stored. */
  empresa: Fila & { id: string; nit: string };
  /** Digits, as the authority knows it. */
  nit: string;
  certificateId: string;
  locationId: string;
}

// The authority keeps its memory by NIT: tests that share a backend must not share one.
let serie = randomInt(9000);
const nitNuevo = () => {
  serie = (serie + 1) % 9000;
  return `0614-010190-${100 + Math.floor(serie / 10)}-${serie % 10}`;
};

/** An owner, signed in, whose business can issue in the authority's test environment. */
export async function negocioQueEmite(
  respaldo: Respaldo,
  cambios: Fila = {},
): Promise<NegocioQueEmite> {
  const duena = await respaldo.persona();
  const nit = nitNuevo();
  const { id } = await insertar<{ id: string }>(respaldo.base, 'companies', {
    ...EMPRESA,
    email: duena.email,
    cod_establecimiento: 'M001',
    cod_punto_venta: 'P001',
    cod_establecimiento_mh: 'M001',
    cod_punto_venta_mh: 'P001',
    fiscal_profile: 'solo_dte',
    fiscal_capabilities: { resolucionDonatario: 'DGII-2019-0457' },
    nit,
    ...cambios,
    owner_id: duena.id,
  });
  const { certificateId } = await conectarConHacienda(respaldo.base, respaldo.ajustes, {
    id,
    nit: String(cambios.nit ?? nit),
    nombre: EMPRESA.legal_name,
  });
  const lugar = await insertar<{ id: string }>(respaldo.base, 'locations', {
    ...LUGAR,
    company_id: id,
  });
  const [empresa] = await respaldo.base.consulta<NegocioQueEmite['empresa']>(
    'select * from companies where id = $1',
    [id],
  );
  return {
    duena,
    empresa: empresa!,
    nit: empresa!.nit.replace(/\D/g, ''),
    certificateId,
    locationId: lugar.id,
  };
}

/** Every business goes live, or back to tests, with the credentials that it has. */
export async function pasarA(base: Consultable, ambiente: Ambiente): Promise<void> {
  await base.consulta(
    `insert into privado.credenciales_mh select (jsonb_populate_record(c, $1)).*
       from privado.credenciales_mh c on conflict do nothing`,
    [{ ambiente }],
  );
  await base.consulta('update public.companies set mh_environment = $1', [ambiente]);
}
