-- The day's work, one business at a time: what fails or drags on in one leaves the others alone.

drop function privado.borrar_cuentas();

-- Closes -----------------------------------------------------------------------------------------

-- How far a business's days were looked through, and those of them that still lack their close. Each
-- environment has its own: its days wait until the business is back in it.
create table privado.dias_revisados (
  company_id uuid not null references public.companies on delete cascade,
  -- '' before the business has one.
  ambiente text not null,
  hasta date not null,
  pendientes date[] not null,
  primary key (company_id, ambiente)
);
alter table privado.dias_revisados enable row level security;

-- Notes which days are to be closed by now: yesterday, those that failed, and those of the nights on which
-- nobody was here, a month back. A day without a row of the business is none.
create function privado.revisar_dias(negocio uuid) returns void language plpgsql as $$
declare
  ayer date := privado.dia_sv(now()) - 1;
  entorno text := (select coalesce(mh_environment, '') from public.companies where id = negocio);
  antes privado.dias_revisados;
begin
  select * into antes from privado.dias_revisados where company_id = negocio and ambiente = entorno;
  insert into privado.dias_revisados
  select id, entorno, ayer, array(
    select dia from (select ayer - n as dia from generate_series(0, 30) n) ultimos
     where (dia = ayer or dia > antes.hasta or dia = any (antes.pendientes) or antes.hasta is null) and (
       exists (select from public.payments where company_id = negocio
         and created_at >= (dia + interval '6 hours') at time zone 'UTC'
         and created_at < (dia + interval '30 hours') at time zone 'UTC')
       or exists (select from public.dtes
         where company_id = negocio and coalesce(emission_date, privado.dia_sv(created_at)) = dia)))
    from public.companies where id = negocio
  on conflict (company_id, ambiente) do update set hasta = excluded.hasta, pendientes = excluded.pendientes;
end $$;

create view privado.dias_por_cerrar as
  select r.company_id, unnest(r.pendientes) as dia
    from privado.dias_revisados r join public.companies c on c.id = r.company_id and r.ambiente = coalesce(c.mh_environment, '');

-- Closes a day for every place that sold and was closed by nobody. It may run again at any time. As in
-- a close made by hand, whatever is neither cash nor card is a transfer; `digital` says how much of it
-- was digital money.
create function privado.cerrar_dia(negocio uuid, dia date) returns void
-- The path of the triggers that sum the day again: under another one PostgreSQL would plan it anew each time.
language plpgsql set search_path = '' as $$
begin
  -- No shop sells as much, and everybody else would wait for its sum.
  if exists (select from public.payments where company_id = negocio
       and created_at >= (dia + interval '6 hours') at time zone 'UTC'
       and created_at < (dia + interval '30 hours') at time zone 'UTC' offset 20000) then
    raise exception 'El % trae más de 20,000 movimientos: no se cierra solo.', dia;
  end if;
  insert into public.cierres_caja (
    company_id, location_id, fecha, tipo_documento, doc_del, doc_al, venta_gravada,
    efectivo, tarjeta, transferencia, fondo_inicial, retiros, notas, dte_event_id)
  select negocio, s.location_id, dia, case when recibos.primero is not null then '02' end,
         recibos.primero, recibos.ultimo, s.venta_gravada,
         s.efectivo, s.tarjeta, s.transferencia + s.digital, s.fondo_inicial, s.retiros, 'Cierre automático',
         case when recibos.primero is not null then declarada.id end
    from privado.sumar_dia(negocio, dia) s
   cross join lateral (
      select min(correlativo)::text as primero, max(correlativo)::text as ultimo from public.fsv_documentos
       where company_id = negocio and fecha_sv = dia and location_id is not distinct from s.location_id) recibos
    -- The receipts of a month that was declared meanwhile went with it, as those of its other closes.
    left join lateral (
      select e.id from public.dte_events e join public.companies c on c.id = e.company_id
       where c.id = negocio and e.environment = c.mh_environment and e.event_type = '17' and e.status = 'accepted'
         and e.tipo_documento = '02' and e.periodo = to_char(dia, 'YYYY-MM')
       order by e.created_at limit 1) declarada on true
   where s.cantidad > 0
  on conflict do nothing;

  update privado.dias_revisados set pendientes = array_remove(pendientes, dia)
   where company_id = negocio and dia = any (pendientes)
     and ambiente = (select coalesce(mh_environment, '') from public.companies where id = negocio);
end $$;

create or replace function privado.cerrar_dias(dia date default privado.dia_sv(now()) - 1) returns void
language sql as $$ select privado.cerrar_dia(id, dia) from public.companies $$;

-- Reminders --------------------------------------------------------------------------------------

-- Whoever may have something to be reminded of. Numbers are the owner's to write, and may overflow.
create view privado.por_recordar as
  select company_id as id from public.certificates
   where is_active and valid_until between now() and now() + interval '30 days'
  union
  select company_id from public.correlative_authorizations
   where is_active and tipo_documento = '02' and rango_hasta::numeric - siguiente < 25;

drop function privado.recordar();
create function privado.recordar(negocio uuid) returns void language sql as $$
  -- A month before, and once more in the last week: without it nothing can be issued.
  select privado.recordar_al_dueno(company_id,
    format('certificado %s %s', id, case when valid_until < now() + interval '7 days' then 7 else 30 end),
    'Tu firma electrónica está por vencer',
    format(E'La firma electrónica de tu negocio vale hasta el %s. Después no podrás emitir facturas.\n\nDescarga el certificado nuevo del portal de Hacienda y súbelo en Quintavela.',
      to_char(privado.dia_sv(valid_until), 'DD/MM/YYYY')))
    from public.certificates
   where company_id = negocio and is_active and valid_until between now() and now() + interval '30 days'
     and not privado.en_eliminacion(company_id);

  select privado.recordar_al_dueno(company_id, 'rango ' || max(rango_hasta),
    'Se te acaban los números de Factura Simplificada',
    format(E'Números que te quedan: %s.\n\nPide a Hacienda un rango nuevo y cárgalo en la app antes de que se terminen.',
      sum(rango_hasta - siguiente + 1)))
    from public.correlative_authorizations
   where company_id = negocio and tipo_documento = '02' and is_active
     and coalesce(vigencia_hasta >= privado.dia_sv(now()), true) and not privado.en_eliminacion(company_id)
   group by company_id having sum(rango_hasta - siguiente + 1) < 25;
$$;

-- The fee for card charges -----------------------------------------------------------------------

-- Whoever lacks last month's row.
create view privado.por_facturar as
  select id from public.companies c
   where (cobros_enabled or exists (select from public.payment_intents where company_id = c.id and status = 'paid'))
     and not exists (select from public.merchant_fee_charges where company_id = c.id
       and period = to_char(privado.dia_sv(now()) - interval '1 month', 'YYYY-MM'));

drop function privado.facturar_cobros(numeric);
-- One row for each whole month since the last that was billed, also for months in which nobody was here to
-- bill them. The first is that in which the business accepted the fee or was first paid. The owner writes
-- when they accepted it: whatever they say, months without a charge are noted for a year at most.
create function privado.facturar_cobros(negocio uuid, porcentaje numeric) returns void language sql as $$
  insert into public.merchant_fee_charges
    (company_id, period, volume, tx_count, fee_percent, fee_amount, status)
  select c.id, to_char(mes, 'YYYY-MM'), pagado.monto, pagado.cobros, porcentaje,
         round(pagado.monto * porcentaje / 100, 2),
         case when pagado.cobros > 0 then 'pending' else 'skipped_zero' end
    from public.companies c
   cross join lateral (select date_trunc('month', privado.dia_sv(now())::timestamp) as este) hoy
   -- The owner writes the flag and its date: what was charged is owed whatever they say now.
   cross join lateral (select min(created_at) as primero from public.payment_intents
     where company_id = c.id and status = 'paid') cobrado
   cross join lateral (select to_date(max(period), 'YYYY-MM') + interval '1 month' as sigue
     from public.merchant_fee_charges where company_id = c.id) facturado
   cross join lateral generate_series(
     coalesce(sigue, date_trunc('month', privado.dia_sv(
       least(greatest(coalesce(c.cobros_terms_accepted_at, c.created_at), now() - interval '1 year'), primero))::timestamp)),
     este - interval '1 month', interval '1 month') mes
   cross join lateral (select coalesce(sum(amount), 0) as monto, count(*) as cobros from public.payment_intents
     where company_id = c.id and status = 'paid'
     -- The fee is owed on real money, whatever the authority's environment.
       and es_productivo is not false
       and updated_at >= (mes + interval '6 hours') at time zone 'UTC'
       and updated_at < (mes + interval '1 month 6 hours') at time zone 'UTC') pagado
   where c.id = negocio and (c.cobros_enabled or primero is not null)
  on conflict (company_id, period) do nothing
$$;

-- Pictures ---------------------------------------------------------------------------------------

-- Whose a picture is stands in the last folder of its path: a business, or a person.
create function privado.duenos_de_imagenes() returns setof uuid language sql stable as $$
  select distinct substring(name from '([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})/[^/]+$')::uuid
    from storage.objects
   where bucket_id in ('profile-images', 'avatars', 'product-images') and updated_at < now() - interval '7 days'
$$;

-- Those that nothing of their owner shows any more, a week after they came: each change of a photo leaves one.
drop function privado.soltar_imagenes();
create function privado.soltar_imagenes(dueno uuid) returns void language plpgsql as $$
declare
  suya constant text := '/((?:profile-images|avatars|product-images)/[^?"'' ]+)';
begin
  insert into privado.archivos_por_borrar
  with vistas as materialized (
    -- One address each, whatever else somebody wrote there.
    select substring(left(texto, 2000) from suya) as ruta from (
      select image_url as texto from public.products where company_id = dueno
      union all select avatar_url from public.company_users where company_id = dueno or user_id = dueno
      union all select avatar_url from public.profiles where id = dueno) t
    union all
    select m[1] from public.companies c,
           regexp_matches(concat_ws(' ', logo_url, pdf_config, branding_config), suya, 'g') m
     where c.id = dueno or c.owner_id = dueno)
  select bucket_id, name from storage.objects
   where (bucket_id in ('avatars', 'product-images') and name like dueno || '/%'
       or bucket_id = 'profile-images' and (name like 'logos/' || dueno || '/%' or name like 'avatars/' || dueno || '/%'))
     and updated_at < now() - interval '7 days'
     and bucket_id || '/' || name not in (select ruta from vistas where ruta is not null)
     and not exists (select from public.barcode_products where strpos(image_url, bucket_id || '/' || name) > 0)
  on conflict do nothing;
end $$;
