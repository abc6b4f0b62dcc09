-- Rows for the tables that version 1.2.0 didn't have yet, and what only today's functions know. It runs last.

update privado.meses m set retenido = d.retenido
  from (select company_id, coalesce(environment, '') as ambiente,
               date_trunc('month', coalesce(emission_date, privado.dia_sv(created_at))::timestamp) as mes,
               sum(privado.iva_retenido(d)) as retenido
          from public.dtes d where status = 'accepted' and document_type in ('03', '05', '06') group by 1, 2, 3) d
 where m.company_id = d.company_id and m.ambiente = d.ambiente and m.mes = d.mes;

-- The document that each sale has: the one that is out or on its way, else the one that was refused last. A receipt may
-- have taken a refused document's place.
insert into privado.ventas (company_id, id, environment, documento, bajadas_en)
select distinct on (company_id, venta, environment) company_id, venta, environment, id,
       min(bajadas_en) over (partition by company_id, venta, environment)
  from (
    select d.company_id, d.venta_id as venta, d.environment, d.id, b.bajadas_en,
           d.status not in ('draft', 'rejected') or privado.en_camino_desde(d.id) is not null as salio,
           coalesce(d.mh_responded_at, d.created_at) as hora
      from public.dtes d left join privado.existencias_bajadas b on b.dte_id = d.id
     where d.status <> 'draft' or b.dte_id is not null or exists (select from privado.envios where dte_id = d.id)
    union all
    select f.company_id, coalesce(d.venta_id, i.venta_id, f.solicitud_id), f.environment, f.id, null,
           f.anulado_at is null, f.created_at
      from public.fsv_documentos f
      left join public.dtes d on d.id = f.solicitud_id and d.company_id = f.company_id
      left join public.payment_intents i on i.id = f.solicitud_id
     where f.solicitud_id is not null) x
 order by company_id, venta, environment, salio desc, hora desc;
drop table privado.existencias_bajadas;

-- Products and taxes count on their document's date, no longer on the day on which it was begun.
insert into privado.renglones_del_dia as r
select d.company_id, v.dia, coalesce(d.environment, ''), l.clase, md5(l.nombre), l.nombre, min(l.descripcion),
       sum(v.veces * l.cantidad), sum(v.veces * l.monto)
  from public.dtes d, lateral privado.renglones_de(d.document_type, d.status, d.dte_json) l,
       lateral (values (-1, privado.dia_sv(d.created_at)), (1, d.emission_date)) v(veces, dia)
 where d.emission_date <> privado.dia_sv(d.created_at)
 group by 1, 2, 3, 4, 5, 6
on conflict (company_id, dia, ambiente, clase, huella) do update set
  cantidad = r.cantidad + excluded.cantidad, monto = r.monto + excluded.monto;

-- What was paid for a sale that was invalidated on a later day counted as handed back then: nobody is asked for it now.
alter table public.payments disable trigger user;
update public.payments p set devuelto_en = d.invalidation_date from public.dtes d
 where d.id = p.dte_id and d.status in ('cancelled', 'anulado') and p.devuelto_en is null
   and privado.dia_sv(p.created_at) < privado.dia_sv(d.invalidation_date);
update public.payments p set devuelto_en = f.anulado_at from public.fsv_documentos f
 where f.id = p.fsv_documento_id and p.devuelto_en is null
   and privado.dia_sv(p.created_at) < privado.dia_sv(f.anulado_at);
-- Every withdrawal left the drawer of the day on which it was noted.
update public.payments set payment_date = privado.dia_sv(created_at)
 where payment_method = any ('{retiro,corte_caja}') and payment_date < privado.dia_sv(created_at);
alter table public.payments enable trigger user;
