/*
 * Fills one business of the demo with generated clients, products and documents, in one
 * transaction. Most values are worked out from the row number `i`: remainders of different sizes
 * spread names, prices and states evenly. Documents run backwards from now, `alDia` to a day, and
 * refer to clients by `nit`, not by id.
 */
import { DEMO } from '@/backend/seed/ids';
import type { Respaldo } from './viaje';

interface Ritmo {
  /**
   * At 29 a day the default 10,000 documents reach back some 345 days.
   */
  alDia?: number;
  /** What each holds; without it they have their columns alone. */
  contenido?: string | null;
}

/** Two thousand clients and products, and so many documents a day, for the demo's bakery. */
export const negocioGrande = (
  { base }: Respaldo,
  documentos = 10_000,
  { alDia = 29, contenido = null }: Ritmo = {},
) =>
  base.transaccion(async (tx) => {
    // Client 7 is `Comedor San Martín 7`; odd ones have no `nrc`.
    await tx.consulta(
      `insert into public.clients (company_id, name, nit, nrc, email, is_favorite)
       select $1,
         (array['Tienda','Ferretería','Comedor','Distribuidora','Farmacia'])[1 + i % 5] || ' ' ||
         (array['La Bendición','San Martín','El Águila','Ñandú','Los Ángeles de la Montaña'])[1 + i / 5 % 5]
           || ' ' || i,
         '0614-' || lpad(i::text, 6, '0') || '-101-1',
         case when i % 2 = 0 then (100000 + i) || '-1' end,
         'cliente' || i || '@ejemplo.test', i % 100 = 0
       from generate_series(1, 2000) i`,
      [DEMO.panaderia],
    );
    // Prices run from 0.25 to 139.90, and every 45th product has a stock of 0.
    await tx.consulta(
      `insert into public.products (company_id, name, price, stock, sku, type, tax_type)
       select $1,
         (array['Pan','Pastel','Café','Galleta','Jugo de naranja recién exprimido'])[1 + i % 5] || ' ' || i,
         round((0.25 + i % 400 * 0.35)::numeric, 2), i % 45, 'SKU-' || lpad(i::text, 4, '0'),
         case when i % 10 = 0 then 'S' else 'B' end, 'GRAVADO'
       from generate_series(1, 2000) i`,
      [DEMO.panaderia],
    );
    // `client_nit` is the `nit` of one of the first 1,500 clients without its dashes. Six hours
    // come off the moment because El Salvador is at UTC-6. Document 29 is one day old by default.
    await tx.consulta(
      `insert into public.dtes (company_id, document_type, status, control_number, client_name,
         client_nit, seal, generation_code, total, emission_date, emission_time, created_at, dte_json)
       select $1, t.tipo, case when i % 50 = 0 then 'cancelled' else 'accepted' end,
         'DTE-' || t.tipo || '-M001P001-' || lpad(i::text, 15, '0'), 'Cliente',
         '0614' || lpad((1 + i % 1500)::text, 6, '0') || '1011', md5(i::text), upper(gen_random_uuid()::text),
         round((i % 900 * 1.37 + 1)::numeric, 2),
         (m.momento - interval '6 hours')::date, (m.momento - interval '6 hours')::time(0), m.momento, $4::text::json
       from generate_series(1, $2::int) i,
         lateral (select (array['01','03','01','05','06'])[1 + i % 5] as tipo) t,
         lateral (select now() - i * interval '1 day' / $3::int as momento) m`,
      [DEMO.panaderia, documentos, alDia, contenido],
    );
  });
