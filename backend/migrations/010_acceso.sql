-- Who belongs to which business, and what the app may touch.
--
-- Three things guard a table. Its policy is the border of the business: only members see its rows.
-- The column rights say what the app may write at all; the rest is filled by the backend. Triggers
-- say who among the members may, in a sentence that the app shows: a policy would only make an
-- update touch no row, and the app would report it as saved. Triggers let everything pass that does
-- not run as `authenticated`: procedures and functions have done their own checks.

create schema if not exists privado;
revoke all on schema privado from public;
grant usage on schema privado to authenticated, service_role;

-- Nothing is open by default. Procedures in `public` are the app's; in `privado` each one that a
-- policy or a trigger asks for is granted by name.
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on functions to authenticated, service_role;
alter default privileges in schema privado grant all on tables to service_role;
alter default privileges in schema privado grant all on functions to service_role;

-- Opens a table to signed-in people: reading, and the named commands on every column that is not
-- `reservadas`. A row never changes its id or its business; an upsert that names `company_id`
-- needs that right and a trigger of its own.
create procedure privado.abrir(
  tabla regclass, comandos text[] default '{}', reservadas text[] default '{}'
) language plpgsql as $$
declare
  comando text;
  columnas text;
begin
  -- NaN is a `numeric` too, passes `>= 0`, and turns every sum that meets it into NaN.
  select string_agg(format('abs(%I) < ''Infinity''', attname), ' and ') into columnas from pg_attribute
   where attrelid = tabla and atttypid = 'numeric'::regtype and not attisdropped;
  if columnas is not null then
    execute format('alter table %s add constraint cifras_finitas check (%s)', tabla, columnas);
  end if;
  -- What one row may weigh. The longest document has 2,000 lines, and its signature holds it whole.
  select string_agg(case when atttypid <> 'text'::regtype then format('pg_column_size(%I) <= 4000000', attname)
      else format('octet_length(%I) <= %s', attname, case attname when 'signature' then 6000000 else 5000 end)
    end, ' and ') into columnas from pg_attribute
   where attrelid = tabla and atttypid = any ('{text,json,jsonb}'::regtype[]) and not attisdropped;
  if columnas is not null then
    execute format('alter table %s add constraint textos_acotados check (%s)', tabla, columnas);
  end if;
  execute format('alter table %s enable row level security', tabla);
  execute format('revoke all on %s from anon, authenticated', tabla);
  execute format('grant select on %s to authenticated', tabla);
  foreach comando in array comandos loop
    if comando = 'delete' then
      execute format('grant delete on %s to authenticated', tabla);
      continue;
    end if;
    select string_agg(quote_ident(attname), ', ') into columnas from pg_attribute
     where attrelid = tabla and attnum > 0 and not attisdropped and attgenerated = ''
       and attname <> all (reservadas || '{created_at}'::text[])
       and not (comando = 'update' and attname in ('id', 'company_id'));
    execute format('grant %s (%s) on %s to authenticated', comando, columnas, tabla);
  end loop;
end $$;

-- Small shared functions ---------------------------------------------------------------------

-- El Salvador is UTC−6 all year.
create function privado.dia_sv(instante timestamptz) returns date
language sql immutable parallel safe as
  $$ select (instante at time zone 'UTC' - interval '6 hours')::date $$;

-- 26 characters nobody can guess and nobody misreads.
create function privado.token_de_recibo() returns text language sql volatile as $$
  select string_agg(substr('ABCDEFGHJKMNPQRSTUVWXYZ23456789',
    1 + (('x' || left(gen_random_uuid()::text, 8))::bit(32)::bigint % 31)::integer, 1), '')
  from generate_series(1, 26)
$$;

create function privado.poner_updated_at() returns trigger language plpgsql as $$
begin
  new.updated_at := now();
  return new;
end $$;

grant execute on function privado.dia_sv, privado.token_de_recibo to authenticated;

-- People and businesses ----------------------------------------------------------------------

create table public.profiles (
  id uuid primary key references auth.users on delete cascade,
  phone text not null default '',
  full_name text,
  avatar_url text,
  onboarding_completed boolean not null default false,
  onboarding_step text not null default 'company_info' check (onboarding_step in (
    'company_info', 'mh_credentials', 'api_password_saved', 'api_password_skipped', 'completed',
    'complete')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
call privado.abrir('profiles', '{insert,update}');
create policy propio on public.profiles to authenticated using (id = (select auth.uid()));
create trigger updated_at before update on public.profiles
  for each row execute function privado.poner_updated_at();

create table public.companies (
  id uuid primary key default gen_random_uuid(),
  -- One business a person: every load expects exactly one row, a second one would hide the first.
  owner_id uuid not null unique references public.profiles,
  legal_name text not null,
  commercial_name text,
  nit text not null check (length(regexp_replace(nit, '\D', '', 'g')) in (9, 14)),
  nrc text,
  giro text not null,
  giro_code text not null check (giro_code ~ '^\d{5}$'),
  email text,
  phone text not null,
  department text not null,
  municipality text not null,
  address text not null,
  active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  logo_url text,
  tipo_establecimiento text not null default '02' check (tipo_establecimiento in ('01', '02', '04', '07')),
  cod_establecimiento text check (cod_establecimiento ~ '^[MSBP]\d{3}$'),
  cod_punto_venta text check (cod_punto_venta ~ '^P\d{3}$'),
  cod_establecimiento_mh text check (cod_establecimiento_mh ~ '^[MSBP]\d{3}$'),
  cod_punto_venta_mh text check (cod_punto_venta_mh ~ '^P\d{3}$'),
  mh_username text,
  mh_environment text check (mh_environment in ('00', '01')),
  mh_api_base_url text,
  department_code text not null check (department_code ~ '^\d{2}$'),
  municipality_code text not null check (municipality_code ~ '^\d{2}$'),
  distrito_code text check (distrito_code ~ '^\d{2}$'),
  distrito_name text,
  pdf_config jsonb,
  branding_config jsonb,
  auto_send_email boolean not null default false,
  email_template_config jsonb,
  fiscal_classification text check (fiscal_classification in (
    'normal', 'gran_contribuyente', 'agente_retencion')),
  fiscal_profile text check (fiscal_profile in ('solo_dte', 'simplificada', 'control_interno')),
  fiscal_capabilities jsonb,
  sector text check (sector in (
    'general', 'combustibles', 'turismo', 'armas', 'bebidas_alcoholicas', 'tabaco')),
  wompi_client_id text,
  wompi_configured boolean not null default false,
  wompi_is_productive boolean not null default false,
  catalog_style text,
  bank_name text,
  bank_account_number text,
  bank_account_holder text,
  bank_transfer365_phone text,
  has_mh_credentials boolean not null default false,
  mh_password_encrypted_at timestamptz,
  mh_token_expires_at timestamptz,
  payments_enabled boolean not null default false,
  cobros_enabled boolean not null default false,
  cobros_terms_accepted_at timestamptz,
  numeracion_respondida_en timestamptz,
  numeracion_origen text check (numeracion_origen in ('heredada', 'desde_cero')),
  dtes_total integer not null default 0,
  dtes_this_month integer not null default 0,
  propina_habilitada boolean not null default true,
  propina_porcentajes numeric[] not null default '{5,10,15}'
);
call privado.abrir('companies', '{insert,update}', '{active,mh_api_base_url,branding_config,
  auto_send_email,email_template_config,wompi_client_id,wompi_configured,wompi_is_productive,
  catalog_style,bank_name,bank_account_number,bank_account_holder,bank_transfer365_phone,
  has_mh_credentials,mh_password_encrypted_at,mh_token_expires_at,payments_enabled,
  numeracion_respondida_en,numeracion_origen,propina_habilitada,propina_porcentajes}');
revoke update (owner_id) on public.companies from authenticated;
create trigger updated_at before update on public.companies
  for each row execute function privado.poner_updated_at();

create table public.company_users (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  full_name text not null,
  -- Whoever proves this address at sign-in is this member.
  email text check (email = lower(btrim(email)) and email <> ''),
  phone text check (phone ~ '^\+503\d{8}$'),
  dui text check (dui ~ '^\d{8}-\d$'),
  role text not null default 'employee' check (role in ('supervisor', 'employee')),
  can_cancel_dtes boolean not null default false,
  can_manage_corte boolean not null default true,
  assigned_locations uuid[] not null default '{}',
  is_active boolean not null default true,
  -- No foreign key: time entries and payroll outlive the account.
  user_id uuid,
  avatar_url text,
  department text,
  afp_id text,
  isss_id text,
  hire_date date,
  pay_type text not null default 'monthly' check (pay_type in ('monthly', 'biweekly', 'hourly')),
  monthly_salary numeric(14,2) check (monthly_salary >= 0),
  hourly_rate numeric(14,4) check (hourly_rate >= 0),
  commission_mode text check (commission_mode in (
    'percent_sales', 'percent_collected', 'flat_per_invoice')),
  commission_rate numeric(14,4) check (commission_rate >= 0),
  created_at timestamptz not null default now()
);
create unique index company_users_correo on public.company_users (company_id, email) where is_active;
create index on public.company_users (user_id);
create index on public.company_users (email) where user_id is null;
create index on public.company_users (phone);

-- Who is asking ------------------------------------------------------------------------------

-- The business the caller owns, if any. Owners have no row in `company_users`.
create function privado.mi_negocio() returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return (select id from public.companies where owner_id = auth.uid());
end $$;

-- Policies compare with `= any (array(select …))`, which asks once for each statement and still
-- lets an index on `company_id` serve.
create function privado.mis_empresas() returns setof uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select id from public.companies where owner_id = auth.uid()
    union all
    select company_id from public.company_users where user_id = auth.uid() and is_active;
end $$;

create function privado.soy_miembro(company uuid) returns boolean
language sql stable security definer set search_path = '' as
  $$ select company in (select privado.mis_empresas()) $$;

create function privado.soy_dueno(company uuid) returns boolean
language sql stable security definer set search_path = '' as
  $$ select coalesce(company = privado.mi_negocio(), false) $$;

-- Owner or supervisor.
create function privado.dirijo(company uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return privado.soy_dueno(company) or exists (
    select from public.company_users
     where company_id = company and user_id = auth.uid() and is_active and role = 'supervisor');
end $$;

-- Address by which the caller may take up an invitation. Every session began with a code that was
-- read at the account's address, also when a phone number was typed. Owners of a business join no
-- other team: its owner could see and close their sessions. Nor do members of one.
create function privado.correo_invitable() returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  if exists (select privado.mis_empresas()) then return null; end if;
  return (select nullif(lower(email), '') from auth.users where id = auth.uid());
end $$;

grant execute on function privado.mi_negocio, privado.mis_empresas, privado.soy_miembro,
  privado.soy_dueno, privado.dirijo, privado.correo_invitable to authenticated;

-- For procedures, which run with rights of their own.
create function privado.exigir_miembro(company uuid) returns void
language plpgsql stable as $$
begin
  if not coalesce(privado.soy_miembro(company), false) then
    raise exception 'No tienes acceso a este negocio.' using errcode = '42501';
  end if;
end $$;

-- For triggers of tables that only the owner writes.
create function privado.solo_el_dueno() returns trigger language plpgsql as $$
begin
  if current_user = 'authenticated'
    and not privado.soy_dueno(case when tg_op = 'DELETE' then old.company_id else new.company_id end) then
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  return case when tg_op = 'DELETE' then old else new end;
end $$;

-- Rules of `companies` -----------------------------------------------------------------------

create policy del_negocio on public.companies to authenticated
  using (id = any (array(select privado.mis_empresas())) or owner_id = (select auth.uid()));

create function privado.cuidar_empresa() returns trigger language plpgsql as $$
begin
  if current_user <> 'authenticated' then return new; end if;
  if tg_op = 'INSERT' then
    if privado.mi_negocio() is not null then
      raise exception 'Ya tienes un negocio registrado.' using errcode = '23505';
    elsif exists (select privado.mis_empresas()) then
      raise exception 'Ya eres parte del equipo de otro negocio.' using errcode = '42501';
    end if;
  elsif not privado.soy_dueno(old.id) then
    -- Accepting the card fee asks its row back and reads an empty answer as "not allowed".
    if to_jsonb(new) - '{cobros_enabled,cobros_terms_accepted_at,updated_at}'::text[]
      = to_jsonb(old) - '{cobros_enabled,cobros_terms_accepted_at,updated_at}'::text[] then
      return null;
    end if;
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update on public.companies
  for each row execute function privado.cuidar_empresa();

-- Rules of the team --------------------------------------------------------------------------

call privado.abrir('company_users', '{insert,update,delete}', '{can_manage_corte}');

create policy del_dueno on public.company_users to authenticated
  using (company_id = (select privado.mi_negocio()));
-- Pay and papers of the others are not a member's business: names are in `companeros`.
create policy la_propia on public.company_users to authenticated
  using (is_active and user_id = (select auth.uid()));
create policy la_invitacion on public.company_users for select to authenticated
  using (is_active and user_id is null and email = (select privado.correo_invitable()));
create policy enlazarse on public.company_users for update to authenticated
  using (is_active and user_id is null and email = (select privado.correo_invitable()))
  with check (user_id = (select auth.uid()));

create function privado.cuidar_equipo() returns trigger language plpgsql as $$
begin
  if tg_op <> 'DELETE' then
    new.email := nullif(lower(btrim(new.email)), '');
    new.phone := nullif(btrim(new.phone), '');
  end if;

  if current_user = 'authenticated' then
    if not privado.soy_dueno(case when tg_op = 'DELETE' then old.company_id else new.company_id end) then
      -- Somebody takes up an invitation, one at most. What may not be linked stays as it is.
      if tg_op = 'UPDATE' and to_jsonb(new) - 'user_id' = to_jsonb(old) - 'user_id' then
        if old.user_id is null and new.user_id = auth.uid() and not exists (
          select from public.company_users
           where user_id = auth.uid() and is_active) then
          return new;
        end if;
        return null;
      end if;
      raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
    end if;
    -- Naming somebody's account would open that person's sessions to the owner.
    if tg_op = 'INSERT' then new.user_id := null;
    elsif tg_op = 'UPDATE' then new.user_id := old.user_id;
    end if;
  end if;

  if tg_op = 'DELETE' then return old; end if;
  if new.is_active and exists (
    select from public.company_users
     where company_id = new.company_id and is_active and email = new.email and id <> new.id) then
    raise exception 'Ya hay alguien en tu equipo con ese correo.' using errcode = '23505';
  end if;
  if not new.assigned_locations <@ array(
    select id from public.locations where company_id = new.company_id) then
    raise exception 'Ese lugar no es de tu negocio.' using errcode = '23503';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update or delete on public.company_users
  for each row execute function privado.cuidar_equipo();

-- Anybody may write any address into a team, so the app names the business and asks before it links.
-- A "no" is kept, and the question does not come again.
create table privado.invitaciones_rechazadas (
  invitacion uuid not null references public.company_users on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  primary key (user_id, invitacion)
);
alter table privado.invitaciones_rechazadas enable row level security;

-- The owner's address is proven; the names are whatever the owner wrote.
create function public.mis_invitaciones()
returns table (id uuid, negocio text, correo_del_dueno text, rol text)
language sql stable security definer set search_path = '' as $$
  select m.id, coalesce(nullif(c.commercial_name, ''), c.legal_name), u.email::text, m.role
    from public.company_users m join public.companies c on c.id = m.company_id
    join auth.users u on u.id = c.owner_id
   where m.is_active and m.user_id is null and m.email = privado.correo_invitable() and not exists (
     select from privado.invitaciones_rechazadas r where r.user_id = auth.uid() and r.invitacion = m.id)
   order by m.created_at desc, m.id limit 50
$$;

create function public.rechazar_invitaciones(p_invitaciones uuid[]) returns void
language sql security definer set search_path = '' as $$
  insert into privado.invitaciones_rechazadas (invitacion, user_id)
  select id, auth.uid() from public.mis_invitaciones() where id = any (p_invitaciones)
  on conflict do nothing
$$;

-- Whoever left the team and now has a business or an employer elsewhere comes back by a new invitation.
-- Their old row would open their sessions to the former owner, and another business to them.
create function privado.al_volver_al_equipo() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.companies where owner_id = new.user_id)
    or exists (select from public.company_users
                where user_id = new.user_id and is_active and company_id <> new.company_id) then
    raise exception 'Para que esta persona vuelva a tu equipo, agrégala de nuevo con su correo.'
      using errcode = 'P0001';
  end if;
  return new;
end $$;
create trigger volver before update of is_active on public.company_users
  for each row when (new.is_active and not old.is_active and old.user_id is not null)
  execute function privado.al_volver_al_equipo();

-- What colleagues may know of each other. Runs with its owner's rights, so the border of the
-- business stands in the view itself.
create view public.companeros with (security_barrier = true) as
  select id, company_id, user_id, full_name, avatar_url, role, assigned_locations, is_active, created_at
    from public.company_users
   where company_id = any (array(select privado.mis_empresas()));
revoke all on public.companeros from anon, authenticated;
grant select on public.companeros to authenticated;

-- Places -------------------------------------------------------------------------------------

create table public.locations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  name text not null,
  address text not null,
  phone text,
  code text,
  is_active boolean not null default true,
  is_main boolean not null default false,
  tipo_establecimiento text not null check (tipo_establecimiento in ('01', '02', '04', '07')),
  cod_establecimiento text not null,
  cod_punto_venta text not null check (cod_punto_venta ~ '^P\d{3}$'),
  cod_establecimiento_mh text check (cod_establecimiento_mh ~ '^[MSBP]\d{3}$'),
  cod_punto_venta_mh text check (cod_punto_venta_mh ~ '^P\d{3}$'),
  department text not null,
  municipality text not null,
  distrito_name text not null default '',
  department_code text not null check (department_code ~ '^\d{2}$'),
  municipality_code text not null check (municipality_code ~ '^\d{2}$'),
  distrito_code text not null check (distrito_code ~ '^(\d{2})?$'),
  created_at timestamptz not null default now(),
  -- Target of the foreign keys that keep rows of one business together.
  unique (company_id, id),
  -- The code's letter is the kind's.
  check (cod_establecimiento ~ '^[MSBP]\d{3}$' and (tipo_establecimiento, left(cod_establecimiento, 1))
    in (('02', 'M'), ('01', 'S'), ('04', 'B'), ('07', 'P')))
);
create unique index locations_codigo on public.locations (company_id, cod_establecimiento, cod_punto_venta)
  where is_active;
create unique index locations_casa_matriz on public.locations (company_id)
  where is_active and tipo_establecimiento = '02';

call privado.abrir('locations', '{insert,update}', '{code,is_main}');
create policy del_negocio on public.locations to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger a_solo_el_dueno before insert or update on public.locations
  for each row execute function privado.solo_el_dueno();

create function privado.cuidar_lugar() returns trigger language plpgsql as $$
begin
  new.cod_establecimiento_mh := nullif(new.cod_establecimiento_mh, '');
  new.cod_punto_venta_mh := nullif(new.cod_punto_venta_mh, '');
  if not new.is_active then return new; end if;
  if exists (select from public.locations
    where company_id = new.company_id and id <> new.id and is_active
      and cod_establecimiento = new.cod_establecimiento and cod_punto_venta = new.cod_punto_venta) then
    raise exception 'Otra ubicación activa ya usa ese código.' using errcode = '23505';
  end if;
  if new.tipo_establecimiento = '02' and exists (select from public.locations
    where company_id = new.company_id and id <> new.id and is_active and tipo_establecimiento = '02') then
    raise exception 'Ya tienes una casa matriz.' using errcode = '23505';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update on public.locations
  for each row execute function privado.cuidar_lugar();

-- The main place is the active main house, else the oldest active one.
create function privado.elegir_principal() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  principal uuid := (
    select id from public.locations where company_id = new.company_id and is_active
     order by tipo_establecimiento = '02' desc, created_at, id limit 1);
begin
  update public.locations set is_main = not is_main
   where company_id = new.company_id and is_main <> (id is not distinct from principal);
  return null;
end $$;
create trigger elegir_principal after insert or update of is_active, tipo_establecimiento
  on public.locations for each row execute function privado.elegir_principal();

-- Signing certificates; their keys lie in `privado` -----------------------------------------

create table public.certificates (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  subject text,
  issuer text,
  serial_number text,
  valid_from timestamptz,
  valid_until timestamptz,
  format text,
  is_active boolean not null default true,
  verified boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index certificates_activo on public.certificates (company_id) where is_active;
call privado.abrir('certificates');
create policy del_negocio on public.certificates for select to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger updated_at before update on public.certificates
  for each row execute function privado.poner_updated_at();

-- A new certificate takes the place of the earlier ones.
create function privado.retirar_certificados() returns trigger language plpgsql as $$
begin
  if new.is_active then
    update public.certificates set is_active = false
     where company_id = new.company_id and is_active and id <> new.id;
  end if;
  return new;
end $$;
create trigger retirar before insert on public.certificates
  for each row execute function privado.retirar_certificados();

-- Devices, outbox, deletion -----------------------------------------------------------------

create table public.preferencias_de_avisos (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null unique references auth.users on delete cascade,
  acceso_equipo boolean not null default true,
  entrada_equipo boolean not null default true,
  salida_equipo boolean not null default false,
  actualizado timestamptz not null default now(),
  created_at timestamptz not null default now()
);
call privado.abrir('preferencias_de_avisos', '{insert,update}');
create policy propias on public.preferencias_de_avisos to authenticated
  using (user_id = (select auth.uid()));

create table privado.aparatos (
  token text primary key,
  user_id uuid not null references auth.users on delete cascade,
  company_id uuid references public.companies on delete cascade,
  session_id uuid,
  plataforma text not null,
  creado timestamptz not null default now()
);
create index on privado.aparatos (user_id);
create index on privado.aparatos (session_id);

-- Everything that leaves: a worker sends it, or the local page shows it.
create table privado.buzon (
  id bigint generated always as identity primary key,
  canal text not null check (canal in ('correo', 'sms', 'aviso')),
  -- Address, number or push token.
  para text not null,
  asunto text,
  texto text not null,
  datos jsonb not null default '{}',
  adjuntos jsonb not null default '[]',
  creado timestamptz not null default now(),
  mandado_en timestamptz,
  intentos integer not null default 0,
  -- When it is tried next; null once it has left or was given up, for the reason in `fallo`.
  toca_en timestamptz default now(),
  fallo text
);
create index on privado.buzon (para, id desc);
create index on privado.buzon (toca_en) where toca_en is not null;
create view privado.buzon_por_mandar as select id from privado.buzon where toca_en <= now();

create table privado.otp_destinos (
  phone text primary key,
  email text,
  nonce_hash text,
  creado timestamptz not null default now()
);

create table privado.confirmaciones (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users on delete cascade,
  company_id uuid references public.companies on delete cascade,
  operacion text not null check (operacion in ('eliminar_cuenta', 'credenciales_mh', 'certificado')),
  codigo_hash text not null,
  vence timestamptz not null,
  intentos integer not null default 0,
  creado timestamptz not null default now()
);
create index on privado.confirmaciones (user_id, operacion, id desc);

create table privado.eliminaciones (
  user_id uuid primary key references auth.users on delete cascade,
  company_id uuid references public.companies on delete cascade,
  pedida_en timestamptz not null default now(),
  se_borra_el timestamptz not null
);

alter table privado.aparatos enable row level security;
alter table privado.buzon enable row level security;
alter table privado.otp_destinos enable row level security;
alter table privado.confirmaciones enable row level security;
alter table privado.eliminaciones enable row level security;

-- A business whose owner is leaving neither issues nor charges.
create function privado.en_eliminacion(company uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from privado.eliminaciones e join public.companies c on c.owner_id = e.user_id
                  where c.id = company)
$$;

create function privado.exigir_en_marcha(company uuid) returns void language plpgsql stable as $$
begin
  if privado.en_eliminacion(company) then
    raise exception 'Este negocio está por eliminarse y no puede emitir ni cobrar. El dueño puede conservarlo desde su cuenta.'
      using errcode = 'P0001';
  end if;
end $$;

create function public.mi_eliminacion() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('se_borra_el', se_borra_el) from privado.eliminaciones where user_id = auth.uid()
$$;

create function public.conservar_mi_cuenta() returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  delete from privado.eliminaciones where user_id = auth.uid() and se_borra_el > now();
  return found;
end $$;

-- One notice to every device of a person.
create function privado.avisar(persona uuid, asunto text, texto text, datos jsonb) returns void
language sql as $$
  insert into privado.buzon (canal, para, asunto, texto, datos)
  select 'aviso', a.token, asunto, texto, datos || jsonb_build_object('persona', persona)
    from privado.aparatos a where a.user_id = persona
$$;

create function public.registrar_aparato_para_avisos(p_token text, p_plataforma text, p_empresa text default null)
returns void language plpgsql security definer set search_path = '' as $$
declare
  empresa uuid := nullif(p_empresa, '');
begin
  if coalesce(btrim(p_token), '') = '' then
    raise exception 'Falta la identificación de este aparato.' using errcode = '22023';
  end if;
  if empresa is not null then perform privado.exigir_miembro(empresa); end if;
  insert into privado.aparatos (token, user_id, company_id, session_id, plataforma)
  values (p_token, auth.uid(), empresa, (auth.jwt() ->> 'session_id')::uuid, p_plataforma)
  on conflict (token) do update set user_id = excluded.user_id, company_id = excluded.company_id,
    session_id = excluded.session_id, plataforma = excluded.plataforma;
end $$;

create function public.olvidar_este_aparato(p_token text) returns void
language sql security definer set search_path = '' as
  $$ delete from privado.aparatos where token = p_token and user_id = auth.uid() $$;

create function public.mandarme_un_aviso_de_prueba() returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if (select count(distinct b.creado) from privado.buzon b join privado.aparatos a on a.token = b.para
       where a.user_id = auth.uid() and b.datos ->> 'pantalla' = 'Avisos'
         and b.creado > now() - interval '10 minutes') >= 3 then
    return false;
  end if;
  perform privado.avisar(auth.uid(), 'Los avisos funcionan',
    'Así te llegan los avisos de tu negocio a este aparato.', '{"pantalla": "Avisos", "canal": "equipo"}');
  return true;
end $$;

alter table public.company_users replica identity full;
alter publication supabase_realtime add table public.company_users;
