-- What happens by itself once a day: a hosted project's scheduler calls it, here the server's clock.
-- Each may run again at any time and then finds nothing left to do.

-- Accounts whose day has come --------------------------------------------------------------------

-- Whoever comes back with the same NIT must not repeat what the authority has sealed this year.
create function privado.recordar_numeracion(negocio uuid) returns void language plpgsql as $$
declare
  anio integer := extract(year from privado.dia_sv(now()));
begin
  insert into privado.numeracion_recordada as r (nit, ambiente, ejercicio, serie, ultimo)
  select regexp_replace(c.nit, '\D', '', 'g'), s.ambiente, anio, split_part(s.numero, '-', 3),
         max(split_part(s.numero, '-', 4)::bigint)
    from public.companies c cross join lateral (
      select environment as ambiente, control_number as numero from public.dtes
       where company_id = c.id and seal is not null and extract(year from emission_date) = anio
      union all
      -- Those of an earlier system, which the authority confirmed.
      select ambiente, jsonb_array_elements_text(documentos) from privado.numeracion_respuestas
       where company_id = c.id and extract(year from privado.dia_sv(respondida_en)) = anio) s
   where c.id = negocio group by 1, 2, 4
  on conflict (nit, ambiente, ejercicio, serie) do update set ultimo = greatest(r.ultimo, excluded.ultimo);
end $$;

-- Files go through the storage service: deleting their rows would leave the bytes behind.
create table privado.archivos_por_borrar (
  cubo text not null,
  ruta text not null,
  primary key (cubo, ruta)
);
alter table privado.archivos_por_borrar enable row level security;

create function privado.borrar_cuenta(persona uuid) returns void language plpgsql as $$
declare
  negocio uuid := (select id from public.companies where owner_id = persona);
  correo text := (select email from auth.users where id = persona);
begin
  insert into privado.archivos_por_borrar select bucket_id, name from storage.objects
   where starts_with(name, 'avatars/' || persona || '/')
      or starts_with(name, negocio || '/') or starts_with(name, 'logos/' || negocio || '/')
  on conflict do nothing;
  if negocio is not null then
    perform privado.recordar_numeracion(negocio);
    delete from privado.buzon where datos ->> 'dte' in (select id::text from public.dtes where company_id = negocio)
      or datos ->> 'fsv' in (select id::text from public.fsv_documentos where company_id = negocio);
    delete from public.companies where id = negocio;
  end if;
  delete from privado.buzon where para = correo;
  delete from privado.otp_destinos where email = correo;
  -- Entries and payroll of a team go on naming whoever left.
  update public.company_users set is_active = false where user_id = persona and is_active;
  delete from auth.users where id = persona;
end $$;

-- Answers what could not be deleted, and why: it must not keep the others.
create function privado.borrar_cuentas() returns setof text language plpgsql as $$
declare
  persona uuid;
begin
  for persona in select user_id from privado.eliminaciones where se_borra_el <= now() loop
    begin
      perform privado.borrar_cuenta(persona);
    exception when others then
      return next format('%s: %s', persona, sqlerrm);
    end;
  end loop;
end $$;

-- Reminders --------------------------------------------------------------------------------------

-- One mail about each thing, to the owner.
create function privado.recordar_al_dueno(negocio uuid, que text, asunto text, texto text) returns void
language sql as $$
  insert into privado.buzon (canal, para, asunto, texto, datos)
  select 'correo', u.email, asunto, texto, jsonb_build_object('recordatorio', que)
    from public.companies c join auth.users u on u.id = c.owner_id
   where c.id = negocio and u.email <> '' and not privado.en_eliminacion(negocio) and not exists (
     select from privado.buzon b where b.para = u.email and b.datos ->> 'recordatorio' = que)
$$;

create function privado.recordar() returns void language sql as $$
  -- A month before, and once more in the last week: without it nothing can be issued.
  select privado.recordar_al_dueno(company_id,
    format('certificado %s %s', id, case when valid_until < now() + interval '7 days' then 7 else 30 end),
    'Tu firma electrónica está por vencer',
    format(E'La firma electrónica de tu negocio vale hasta el %s. Después no podrás emitir facturas.\n\nDescarga el certificado nuevo del portal de Hacienda y súbelo en Quintavela.',
      to_char(privado.dia_sv(valid_until), 'DD/MM/YYYY')))
    from public.certificates
   where is_active and valid_until between now() and now() + interval '30 days';

  select privado.recordar_al_dueno(company_id, 'rango ' || max(rango_hasta),
    'Se te acaban los números de Factura Simplificada',
    format(E'Números que te quedan: %s.\n\nPide a Hacienda un rango nuevo y cárgalo en la app antes de que se terminen.',
      sum(rango_hasta - siguiente + 1)))
    from public.correlative_authorizations
   where tipo_documento = '02' and is_active and coalesce(vigencia_hasta >= privado.dia_sv(now()), true)
   group by company_id having sum(rango_hasta - siguiente + 1) < 25;
$$;

-- The fee for card charges -----------------------------------------------------------------------

-- One row for each whole month since the business accepted the fee, also for months in which nobody was
-- here to bill them.
create function privado.facturar_cobros(porcentaje numeric) returns void language sql as $$
  insert into public.merchant_fee_charges
    (company_id, period, volume, tx_count, fee_percent, fee_amount, status)
  select c.id, to_char(mes, 'YYYY-MM'), coalesce(sum(i.amount), 0), count(i.id), porcentaje,
         coalesce(round(sum(i.amount) * porcentaje / 100, 2), 0),
         case when count(i.id) > 0 then 'pending' else 'skipped_zero' end
    from public.companies c
   cross join lateral (select date_trunc('month', privado.dia_sv(now())::timestamp) as este) hoy
   -- The owner writes the flag and its date: what was charged is owed whatever they say now.
   cross join lateral (select min(created_at) as primero from public.payment_intents
     where company_id = c.id and status = 'paid') cobrado
   cross join lateral generate_series(
     date_trunc('month', privado.dia_sv(least(coalesce(c.cobros_terms_accepted_at, c.created_at), primero))::timestamp),
     este - interval '1 month', interval '1 month') mes
    left join public.payment_intents i on i.company_id = c.id and i.status = 'paid'
     -- The fee is owed on real money, whatever the authority's environment.
     and i.es_productivo is not false
     and date_trunc('month', privado.dia_sv(i.updated_at)::timestamp) = mes
   where (c.cobros_enabled or primero is not null) and not exists (
     select from public.merchant_fee_charges where company_id = c.id and period = to_char(mes, 'YYYY-MM'))
   group by c.id, mes
  on conflict (company_id, period) do nothing
$$;

-- Replaced keys go once no notice can come for a link made under them; the gateway repeats one for days.
create function privado.olvidar_llaves() returns void language sql as $$
  delete from privado.llaves_wompi l where reemplazada_en is not null and not exists (
    select from public.payment_intents i
     where i.company_id = l.company_id and i.llaves_id = l.id and i.vence_en > now() - interval '7 days')
$$;
