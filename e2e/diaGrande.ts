import { DEMO } from '@/backend/seed/ids';
import type { Respaldo } from './viaje';

/** Five hundred paid invoices of today at the demo's bakery, each with a document of the usual size. */
export const diaGrande = ({ base }: Respaldo) =>
  base.consulta(
    `with ventas as (
       insert into public.dtes (company_id, location_id, document_type, status, control_number, total,
         emission_date, dte_json)
       select $1, $2, '01', 'accepted', 'DTE-01-M001P002-' || lpad(i::text, 15, '0'), total,
         privado.dia_sv(now()), json_build_object(
           'cuerpoDocumento', (select json_object_agg('campo' || n, md5(i || ' ' || n)) from generate_series(1, 50) n),
           'resumen', json_build_object('condicionOperacion', 1, 'pagos', json_build_array(
             json_build_object('codigo', (array['01', '02', '05'])[1 + i % 3], 'montoPago', total))))
         from generate_series(1, 500) i, round(1 + i % 40 * 0.35, 2) total
       returning id, total)
     insert into public.payments (company_id, location_id, dte_id, amount, payment_method)
     select $1, $2, id, total, '01' from ventas`,
    [DEMO.panaderia, DEMO.casaMatriz],
  );
