-- Passing from the tests of the authority to production, and back.

-- Runs after `cuidar`, which refuses whoever may not change the business at all.
create function privado.pasar_de_ambiente() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  respuesta privado.numeracion_respuestas;
begin
  if new.mh_environment is null then
    raise exception 'El ambiente de Hacienda no se puede quitar.' using errcode = '23514';
  end if;
  if old.mh_environment = '01' and (
    exists (select from public.contingency_events
      where company_id = new.id and end_time is null and environment = '01')
    or exists (select from public.dtes
      where company_id = new.id and status = 'transitorio' and environment = '01')) then
    raise exception 'Tienes documentos reales sin transmitir. Espera a que Hacienda los reciba antes de pasar a pruebas.'
      using errcode = '42501';
  end if;
  -- Numbers of tests and production run apart, so each has its own answer; without one it is asked.
  select * into respuesta from privado.numeracion_respuestas
   where company_id = new.id and ambiente = new.mh_environment;
  new.numeracion_origen := respuesta.origen;
  new.numeracion_respondida_en := respuesta.respondida_en;
  return new;
end $$;
create trigger pasar_de_ambiente before update of mh_environment on public.companies
  for each row when (old.mh_environment is distinct from new.mh_environment)
  execute function privado.pasar_de_ambiente();

create function privado.seguir_al_ambiente() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  tabla regclass;
begin
  if old.mh_environment is null then
    -- Every table of the business that has the column, those of later migrations too.
    for tabla in
      select c.oid from pg_catalog.pg_class c
       where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and 2 = (
         select count(*) from pg_catalog.pg_attribute a
          where a.attrelid = c.oid and a.attname in ('company_id', 'environment') and not a.attisdropped)
    loop
      execute format('update %s set environment = $1 where company_id = $2 and environment is null', tabla)
        using new.mh_environment, new.id;
    end loop;
  elsif old.mh_environment = '00' then
    -- A contingency of the tests must not reach into production: its documents are never sent.
    update public.dtes set status = 'draft'
     where company_id = new.id and environment = '00' and status = 'transitorio';
    update public.contingency_events set end_time = now(), status = 'processed'
     where company_id = new.id and environment = '00' and end_time is null;
  end if;
  return null;
end $$;
create trigger seguir_al_ambiente after update of mh_environment on public.companies
  for each row when (old.mh_environment is distinct from new.mh_environment)
  execute function privado.seguir_al_ambiente();
