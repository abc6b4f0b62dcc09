-- What the area files can't say about data of version 1.2.0: which columns and constraints its tables lack or lose, and
-- what their rows hold there. It runs first. Whatever else has changed since is taken from those files.

-- Data that were begun with version 1.1.0 have these two beside the ones that took their place.
drop procedure if exists privado.dar_acceso, privado.dar_acceso_a_columna;

-- What large taxpayers kept back is filled in at the end.
alter table privado.meses add column retenido numeric not null default 0;

-- So far each day's drawer ended at midnight. Without triggers, which would sum the closes anew.
alter table public.cierres_caja add column hasta timestamptz, add column desfase numeric(14,2) not null default 0;
alter table public.cierres_caja disable trigger user;
update public.cierres_caja set hasta = (fecha + interval '30 hours') at time zone 'UTC';
alter table public.cierres_caja enable trigger user;

-- Which sale a document is for: its own, unless the authority refused one of several that were made for it. Those share
-- money. They name it, or it was taken for one of them, or it came in with one and bears its id. The first gives its id to
-- the sale. (One side of each pair is a refused document, or one that was never sent: only those cost a search.)
create temp table juntas on commit drop as
with una as (
  select d.id, d.company_id, d.environment, pago from public.dtes d, lateral (
    select d.id union select unnest(privado.pagos_nombrados(d.solicitud))
    union select id from public.payments where company_id = d.company_id and venta_id = d.id) suyo (pago)
   where d.status in ('draft', 'rejected'))
select una.id as una, otra.id as otra from una join public.dtes otra on otra.id = pago
 where otra.id <> una.id and otra.company_id = una.company_id and otra.environment is not distinct from una.environment
union
select una.id, otra.id from una join public.dtes otra on privado.pagos_nombrados(otra.solicitud) @> array[pago]
 where otra.id <> una.id and otra.company_id = una.company_id and otra.environment is not distinct from una.environment;

create temp table versiones on commit drop as
select id, id as venta, created_at, created_at as desde, status not in ('draft', 'rejected') as salio
  from public.dtes where id in (select una from juntas union select otra from juntas);
do $$ begin
  loop
    update versiones v set venta = x.venta, desde = x.desde from (
      select distinct on (una.id) una.id, otra.venta, otra.desde from juntas j
        join versiones una on una.id in (j.una, j.otra) join versiones otra on otra.id in (j.una, j.otra)
       order by una.id, otra.desde, otra.venta) x
     where x.id = v.id and x.venta <> v.venta;
    exit when not found;
  end loop;
end $$;
-- Of two that are out, each is a sale of its own.
update versiones v set venta = id where salio and exists (
  select from versiones otra where otra.venta = v.venta and otra.salio and (otra.created_at, otra.id) < (v.created_at, v.id));

-- Changing the type fills the column without a trigger, and without telling phones of every row.
alter table public.dtes add column venta_id uuid;
alter table public.dtes alter column venta_id type uuid using id;
alter table public.dtes alter column venta_id set default gen_random_uuid(), alter column venta_id set not null;
alter table public.dtes disable trigger user;
update public.dtes d set venta_id = venta from versiones v where v.id = d.id and venta <> d.id;
-- Cash that was noted without a sale is one by itself, for as long as its document isn't out.
update public.dtes d set venta_id = p.id from public.payments p
 where p.id = (privado.pagos_nombrados(d.solicitud))[1] and p.company_id = d.company_id and d.status in ('draft', 'rejected')
   and p.venta_id is null and p.dte_id is null and p.fsv_documento_id is null;
alter table public.dtes enable trigger user;

alter table privado.envios add column enviado_por uuid;
