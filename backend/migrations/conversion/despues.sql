-- Rows for the tables that version 1.2.0 didn't have yet. It runs last, when today's tables and functions stand.

update privado.meses m set retenido = d.retenido
  from (select company_id, coalesce(environment, '') as ambiente,
               date_trunc('month', coalesce(emission_date, privado.dia_sv(created_at))::timestamp) as mes,
               sum(privado.iva_retenido(d)) as retenido
          from public.dtes d where status = 'accepted' and document_type in ('03', '05', '06') group by 1, 2, 3) d
 where m.company_id = d.company_id and m.ambiente = d.ambiente and m.mes = d.mes;

-- Documents of one sale. Cash that was noted without a sale is one by itself, for as long as its document isn't out.
-- Whatever was made in place of a refused document names money of that one: it bears that one's id, was taken for it, or
-- is named by both. Of two that are out, each stays a sale of its own.
alter table public.dtes disable trigger user;
update public.dtes d set venta_id = p.id from public.payments p
 where p.id = (privado.pagos_nombrados(d.solicitud))[1] and p.company_id = d.company_id and d.status in ('draft', 'rejected')
   and p.venta_id is null and p.dte_id is null and p.fsv_documento_id is null;
create temp table hechas as
  select distinct on (d.id) d.id, otra.id as de from (
    select d.id, pago from public.dtes d, unnest(privado.pagos_nombrados(d.solicitud)) pago) n
    join public.dtes d using (id) cross join lateral (
      select pago as id union select venta_id from public.payments where id = pago
      union select id from public.dtes where privado.pagos_nombrados(solicitud) @> array[pago]) suya
    join public.dtes otra on otra.id = suya.id
   where otra.id <> d.id and otra.company_id = d.company_id and otra.environment is not distinct from d.environment
     and (otra.created_at, otra.id) < (d.created_at, d.id)
     and (d.status in ('draft', 'rejected') or otra.status in ('draft', 'rejected'))
   order by d.id, otra.created_at, otra.id;
do $$ begin
  loop
    update public.dtes d set venta_id = otra.venta_id from hechas h join public.dtes otra on otra.id = h.de
     where d.id = h.id and d.venta_id <> otra.venta_id;
    exit when not found;
  end loop;
end $$;
drop table hechas;
alter table public.dtes enable trigger user;

-- The document that each sale has: the one that is out, else the one that went for it last.
insert into privado.ventas (company_id, id, environment, documento, bajadas_en)
select distinct on (1, 2, 3) company_id, venta, environment, id, min(bajadas_en) over (partition by company_id, venta, environment)
  from (
    select d.company_id, d.venta_id as venta, d.environment, d.id, b.bajadas_en,
           d.status not in ('draft', 'rejected') as fuera, d.created_at
      from public.dtes d left join privado.existencias_bajadas b on b.dte_id = d.id
     where d.status <> 'draft' or b.dte_id is not null or exists (select from privado.envios where dte_id = d.id)
    union all
    select f.company_id, coalesce(i.venta_id, f.solicitud_id), f.environment, f.id, null, f.anulado_at is null, f.created_at
      from public.fsv_documentos f left join public.payment_intents i on i.id = f.solicitud_id
     where f.solicitud_id is not null) x
 order by 1, 2, 3, fuera desc, created_at desc;
drop table privado.existencias_bajadas;
