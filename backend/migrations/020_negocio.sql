-- People, their business, its team and its places.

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
  -- Branch ("01"), main house ("02"), warehouse ("04") or yard ("07").
  tipo_establecimiento text not null default '02' check (tipo_establecimiento in ('01', '02', '04', '07')),
  cod_establecimiento text check (cod_establecimiento ~ '^[MSBP]\d{3}$'),
  cod_punto_venta text check (cod_punto_venta ~ '^P\d{3}$'),
  cod_establecimiento_mh text check (cod_establecimiento_mh ~ '^[MSBP]\d{3}$'),
  cod_punto_venta_mh text check (cod_punto_venta_mh ~ '^P\d{3}$'),
  mh_username text,
  -- The tax authority's tests ("00") or production ("01"); null until the owner chooses. What a business makes
  -- is marked with it, as `environment`.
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
  -- Small sales get an electronic invoice too, a simplified invoice, or an authorised register's ticket.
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
-- Somebody who registers a business is a member only once its row is stored. Until then `owner_id` lets them
-- write it and read it back.
create policy del_negocio on public.companies to authenticated
  using (id = any (array(select privado.mis_empresas())) or owner_id = (select auth.uid()));
create trigger updated_at before update on public.companies
  for each row execute function privado.poner_updated_at();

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
    -- A member who accepts the card fee gets no row back, which the app reads as "not allowed".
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

-- The team -----------------------------------------------------------------------------------

create table public.company_users (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  full_name text not null,
  -- Whoever proves this address at sign-in may become this member.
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
call privado.abrir('company_users', '{insert,update,delete}', '{can_manage_corte}');
create policy del_dueno on public.company_users to authenticated
  using (company_id = (select privado.mi_negocio()));
-- Pay and papers of the others are no concern of a member's: their names are in `companeros`.
create policy la_propia on public.company_users to authenticated
  using (is_active and user_id = (select auth.uid()));
alter table public.company_users replica identity full;
alter publication supabase_realtime add table public.company_users;

-- What colleagues may know of each other. A view runs with its owner's rights, so the border of the
-- business stands in it.
create view public.companeros with (security_barrier = true) as
  select id, company_id, user_id, full_name, avatar_url, role, assigned_locations, is_active, created_at
    from public.company_users
   where company_id = any (array(select privado.mis_empresas()));
revoke all on public.companeros from anon, authenticated;
grant select on public.companeros to authenticated;

create function privado.cuidar_equipo() returns trigger language plpgsql as $$
begin
  if tg_op <> 'DELETE' then
    new.email := nullif(lower(btrim(new.email)), '');
    new.phone := nullif(btrim(new.phone), '');
  end if;

  if current_user = 'authenticated' then
    if not privado.soy_dueno(case when tg_op = 'DELETE' then old.company_id else new.company_id end) then
      -- Somebody takes up an invitation, one at most. Any other link changes nothing and is no error: it may
      -- be a repeat whose first answer was lost.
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

-- A member's access hangs on the account, not on this address: writing another one would leave the
-- first person inside while the owner believes to have replaced them.
create function privado.cuidar_correo_del_miembro() returns trigger language plpgsql as $$
begin
  if current_user = 'authenticated' then
    raise exception 'Esta persona ya entró con su correo: sólo ella puede cambiarlo. Si es otra persona, da de baja a ésta y agrega a la nueva.'
      using errcode = 'P0001';
  end if;
  return new;
end $$;
create trigger cuidar_correo before update of email on public.company_users for each row
  when (old.user_id is not null and old.email is not null and new.email is distinct from old.email)
  execute function privado.cuidar_correo_del_miembro();

-- An old row that is made active again lets its account in. Whoever deleted that account, or has a business
-- or another employer by now, comes back by a new invitation.
create function privado.al_volver_al_equipo() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (select from auth.users where id = new.user_id)
    or exists (select from public.companies where owner_id = new.user_id)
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

-- Whoever is or was on the team. Hours and schedules name nobody else.
create function privado.es_del_equipo(company uuid, persona uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.company_users where company_id = company and user_id = persona)
      or exists (select from public.companies where id = company and owner_id = persona)
$$;

-- Invitations --------------------------------------------------------------------------------

-- The address by which the caller may take up an invitation. It is proven: every session begins with a
-- code that was read there, also when a phone number was typed. None for whoever has a business or a
-- team already: the owner of another one could see and close their sessions.
create function privado.correo_invitable() returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  if exists (select privado.mis_empresas()) then return null; end if;
  return (select nullif(lower(email), '') from auth.users where id = auth.uid());
end $$;

create policy la_invitacion on public.company_users for select to authenticated
  using (is_active and user_id is null and email = (select privado.correo_invitable()));
create policy enlazarse on public.company_users for update to authenticated
  using (is_active and user_id is null and email = (select privado.correo_invitable()))
  with check (user_id = (select auth.uid()));

-- Anybody may write any address into a team, so the app names the business and asks before it links.
-- A "no" is kept, and the question does not come again.
create table privado.invitaciones_rechazadas (
  invitacion uuid not null references public.company_users on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  primary key (user_id, invitacion)
);
alter table privado.invitaciones_rechazadas enable row level security;
call privado.pesar_filas('privado.invitaciones_rechazadas');

-- The owner's address goes along because it is proven; names are whatever the owner wrote.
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

grant execute on function privado.correo_invitable, privado.es_del_equipo to authenticated;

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
  -- Each kind of place has its letter.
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

-- The main house's address -------------------------------------------------------------------

-- The business and its active main house are one address, with the same codes: what the app changes in either
-- goes over to the other. The copy doesn't run as `authenticated`, so it doesn't come back.
create function privado.llevar_a_la_casa_matriz() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.locations set address = new.address, department = new.department,
         municipality = new.municipality, distrito_name = coalesce(new.distrito_name, ''),
         department_code = new.department_code, municipality_code = new.municipality_code,
         distrito_code = coalesce(new.distrito_code, '')
   where company_id = new.id and is_active and tipo_establecimiento = '02';
  -- A code begins with the letter of its kind: those of a branch are none for a main house.
  update public.locations set cod_establecimiento = new.cod_establecimiento, cod_punto_venta = new.cod_punto_venta,
         cod_establecimiento_mh = new.cod_establecimiento_mh, cod_punto_venta_mh = new.cod_punto_venta_mh
   where company_id = new.id and is_active and tipo_establecimiento = '02'
     and new.tipo_establecimiento = '02' and new.cod_establecimiento ~ '^M' and new.cod_punto_venta is not null;
  return null;
end $$;
create trigger llevar_a_la_casa_matriz after update of address, department_code, municipality_code,
    distrito_code, cod_establecimiento, cod_punto_venta, cod_establecimiento_mh, cod_punto_venta_mh
  on public.companies for each row when (current_user = 'authenticated')
  execute function privado.llevar_a_la_casa_matriz();

create function privado.traer_de_la_casa_matriz() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.companies set address = new.address, department = new.department,
         municipality = new.municipality, distrito_name = nullif(new.distrito_name, ''),
         department_code = new.department_code, municipality_code = new.municipality_code,
         distrito_code = nullif(new.distrito_code, '')
   where id = new.company_id;
  update public.companies set cod_establecimiento = new.cod_establecimiento, cod_punto_venta = new.cod_punto_venta,
         cod_establecimiento_mh = new.cod_establecimiento_mh, cod_punto_venta_mh = new.cod_punto_venta_mh
   where id = new.company_id and tipo_establecimiento = '02';
  return null;
end $$;
create trigger traer_de_la_casa_matriz after insert or update of address, department_code, municipality_code,
    distrito_code, cod_establecimiento, cod_punto_venta, cod_establecimiento_mh, cod_punto_venta_mh
  on public.locations for each row
  when (current_user = 'authenticated' and new.is_active and new.tipo_establecimiento = '02')
  execute function privado.traer_de_la_casa_matriz();

-- The place that a sale belongs to -----------------------------------------------------------

-- For a sale that names no place: the first one where its seller works, else the business's only one. Null
-- when nobody can tell.
create function privado.lugar_de(company uuid, persona uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select coalesce(
    (select assigned_locations[1] from public.company_users
      where company_id = company and user_id = persona and is_active limit 1),
    (select min(id::text)::uuid from public.locations
      where company_id = company and is_active having count(*) = 1))
$$;

-- For a sale that names one, as `localDelDinero` has it in the app: whoever works at certain places sells at
-- no other.
create function privado.lugar_de_la_venta(negocio uuid, persona uuid, nombrado uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select coalesce((
    select case when nombrado = any (assigned_locations) then nombrado else assigned_locations[1] end
      from public.company_users
     where company_id = negocio and user_id = persona and is_active and cardinality(assigned_locations) > 0
     limit 1), nombrado)
$$;

-- A phone may not have heard yet that its person moved: the sale goes on, at the right place. The triggers
-- that call this are named to run before those that read the place.
create function privado.poner_lugar() returns trigger language plpgsql as $$
begin
  new.location_id := coalesce(privado.lugar_de_la_venta(new.company_id, auth.uid(), new.location_id),
    privado.lugar_de(new.company_id, auth.uid()));
  return new;
end $$;

-- A business may begin to sell before it has a place. Its first one takes over what the day has brought so far, in
-- either environment: that cash lies in its drawer, counted or not. While last night's drawer is open, the day is
-- yesterday. One that was declared stays as it is.
create function privado.estrenar_lugar() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  dia date := privado.dia_sv(now());
  desde timestamptz;
begin
  if exists (select from public.locations where company_id = new.company_id and id <> new.id) then return null; end if;
  if now() < privado.fin_del_servicio(new.company_id, null, dia - 1)
    and privado.contado_hasta(new.company_id, null, dia - 1) is null then dia := dia - 1; end if;
  if exists (select from public.cierres_caja c join public.dte_events e on e.id = c.dte_event_id
    where c.company_id = new.company_id and c.fecha >= dia and e.status = 'accepted') then return null; end if;
  select c.desde into desde from privado.cajones(new.company_id, dia) c where c.lugar is null;
  update public.dtes set location_id = new.id
   where company_id = new.company_id and location_id is null and created_at >= desde;
  update public.fsv_documentos set location_id = new.id
   where company_id = new.company_id and location_id is null and created_at >= desde;
  update public.payments set location_id = new.id
   where company_id = new.company_id and location_id is null and created_at >= desde;
  update public.cortes_caja set location_id = new.id
   where company_id = new.company_id and location_id is null and closed_at >= desde;
  -- Last: a close is summed anew from the rows of its place.
  update public.cierres_caja set location_id = new.id
   where company_id = new.company_id and location_id is null and fecha >= dia;
  return null;
end $$;
create trigger estrenar after insert on public.locations
  for each row execute function privado.estrenar_lugar();

grant execute on function privado.lugar_de, privado.lugar_de_la_venta to authenticated;
