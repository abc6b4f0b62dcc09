-- Rows for the tables that version 1.2.0 didn't have yet. It runs last, when today's tables and functions stand.

update privado.meses m set retenido = d.retenido
  from (select company_id, coalesce(environment, '') as ambiente,
               date_trunc('month', coalesce(emission_date, privado.dia_sv(created_at))::timestamp) as mes,
               sum(privado.iva_retenido(d)) as retenido
          from public.dtes d where status = 'accepted' and document_type in ('03', '05', '06') group by 1, 2, 3) d
 where m.company_id = d.company_id and m.ambiente = d.ambiente and m.mes = d.mes;
