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
    raise exception 'Tienes documentos reales sin transmitir. Finaliza tu contingencia, en la pestaña «Contingencia», y espera a que Hacienda los reciba antes de pasar a pruebas.'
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
    -- A contingency of the tests must not reach into production: its documents are never sent, and
    -- leave the queue of retries, where each would hold up the real ones for a pass.
    update public.dtes set status = 'draft', transitorio_desde = null
     where company_id = new.id and environment = '00'
       and (status = 'transitorio' or status = 'draft' and transitorio_desde is not null);
    update public.contingency_events set end_time = now(), status = 'processed'
     where company_id = new.id and environment = '00' and end_time is null;
  end if;
  return null;
end $$;
create trigger seguir_al_ambiente after update of mh_environment on public.companies
  for each row when (old.mh_environment is distinct from new.mh_environment)
  execute function privado.seguir_al_ambiente();

-- The business mode ------------------------------------------------------------------------------

-- Stores a range and the mode that sells from it, both or neither; answers the mode. It runs with the
-- caller's rights, so the tables' own guards decide.
create function public.activar_rango(
  p_id uuid, p_company_id uuid, p_tipo_documento text, p_resolucion text, p_desde bigint, p_hasta bigint
) returns text language plpgsql set search_path = '' as $$
declare
  modo text := case p_tipo_documento when '02' then 'simplificada' else 'control_interno' end;
begin
  -- No second row for a repeat after a lost answer, nor for a business that returns to a mode whose
  -- range it still has.
  if not exists (
    select from public.correlative_authorizations r join public.companies c on c.id = r.company_id
     where c.id = p_company_id and r.is_active
       and (r.tipo_documento, r.rango_desde, r.rango_hasta) = (p_tipo_documento, p_desde, p_hasta)
       and (r.id = p_id or c.fiscal_profile is distinct from modo)) then
    insert into public.correlative_authorizations
      (id, company_id, tipo_documento, resolucion, rango_desde, rango_hasta, siguiente)
    values (p_id, p_company_id, p_tipo_documento, p_resolucion, p_desde, p_hasta, p_desde);
  end if;
  update public.companies set fiscal_profile = modo, updated_at = now() where id = p_company_id;
  if not found then
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  return modo;
end $$;

-- Places -----------------------------------------------------------------------------------------

-- Nobody goes on selling at a place that is out of service.
create function privado.dejar_el_lugar() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.company_users set assigned_locations = array_remove(assigned_locations, new.id)
   where company_id = new.company_id and new.id = any (assigned_locations);
  return null;
end $$;
create trigger dejar_el_lugar after update of is_active on public.locations
  for each row when (old.is_active and not new.is_active) execute function privado.dejar_el_lugar();

-- How documents look -----------------------------------------------------------------------------

-- A PDF kept from before this instant is printed again when it is next asked for. Its file stays
-- until then, for the links that customers already have.
create table privado.aspectos (
  company_id uuid primary key references public.companies on delete cascade,
  cambiado_en timestamptz not null default now()
);
alter table privado.aspectos enable row level security;

create function privado.cambiar_de_aspecto() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into privado.aspectos (company_id) values (new.id)
  on conflict (company_id) do update set cambiado_en = now();
  return null;
end $$;
create trigger cambiar_de_aspecto after update of pdf_config, logo_url on public.companies
  for each row when ((old.pdf_config, old.logo_url) is distinct from (new.pdf_config, new.logo_url))
  execute function privado.cambiar_de_aspecto();

create function privado.es_pdf_viejo(cubo text, nombre text, hecho timestamptz) returns boolean
language sql stable security definer set search_path = '' as $$
  select case when cubo = 'documentos' and nombre like '%.pdf' then exists (
    select from privado.aspectos
     where company_id = split_part(nombre, '/', 1)::uuid and cambiado_en > hecho) else false end
$$;
grant execute on function privado.es_pdf_viejo to authenticated;
