-- Signing in, open sessions, and what is sent to people and their devices.

-- How often somebody may try -----------------------------------------------------------------

-- One row for each try: of a code, a sign-in, or whatever else strangers or a person may do so many times.
create table privado.intentos (
  clave text not null,
  hecho_en timestamptz not null default clock_timestamp()
);
create index on privado.intentos (clave, hecho_en);
create index on privado.intentos (hecho_en);
alter table privado.intentos enable row level security;
call privado.pesar_filas('privado.intentos');

-- True, and one more try noted, while fewer than `maximo` were made under this key within the time.
create function privado.dentro_del_limite(p_clave text, maximo integer, tiempo interval) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  -- Of two at the same moment, the second counts the first.
  perform pg_advisory_xact_lock(hashtextextended(p_clave, 0));
  -- No limit looks further back.
  delete from privado.intentos where hecho_en < clock_timestamp() - interval '1 day';
  if (select count(*) from privado.intentos
       where clave = p_clave and hecho_en > clock_timestamp() - tiempo) >= maximo then
    return false;
  end if;
  insert into privado.intentos (clave) values (p_clave);
  return true;
end $$;

-- Codes --------------------------------------------------------------------------------------

-- The address that somebody typed as they asked for the code of a number.
create table privado.otp_destinos (
  phone text primary key,
  email text,
  nonce_hash text,
  creado timestamptz not null default now()
);
alter table privado.otp_destinos enable row level security;
call privado.pesar_filas('privado.otp_destinos');

-- The address that is held for a number ("+503" and 8 digits): the account's own, else the one that an
-- owner wrote for the member with that number. Whoever just types a number can't replace it.
create function privado.correo_del_numero(numero text) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(
    (select nullif(email, '') from auth.users where phone = ltrim(numero, '+') and phone_confirmed_at is not null),
    (select email from public.company_users
      where phone = numero and is_active and email is not null order by created_at, id limit 1));
end $$;

-- Where the code of a number goes: to the address that is held, else to the one just typed.
create function privado.destino_del_codigo(numero text) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(
    privado.correo_del_numero(numero),
    (select email from privado.otp_destinos
      where phone = numero and creado > now() - interval '15 minutes'));
end $$;

-- Codes for what an open session alone may not do: somebody may have found the phone unlocked.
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
alter table privado.confirmaciones enable row level security;
call privado.pesar_filas('privado.confirmaciones');

-- Open sessions ------------------------------------------------------------------------------

-- Whether the caller's session is still open: its access token lives on for up to an hour.
create function privado.sesion_abierta() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from auth.sessions
    where id = (auth.jwt() ->> 'session_id')::uuid and user_id = auth.uid())
$$;

-- Asked before every request to tables and procedures, so that a closed session ends at once, and that whoever
-- wrote more than fits in a day only reads. PostgREST, which answers them in a hosted project, is told below that
-- it is to ask.
create function public.revisar_sesion() returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if auth.jwt() ->> 'role' = 'authenticated' then
    if not privado.sesion_abierta() then
      raise sqlstate 'PGRST' using
        message = '{"code":"sesion_cerrada","message":"Tu sesión se cerró desde otro lugar."}',
        detail = '{"status":401,"headers":{}}';
    elsif current_setting('transaction_read_only') = 'off' and privado.escribio_de_mas(auth.uid()) then
      raise exception 'Ya guardaste todo lo que cabe en un día. Inténtalo mañana.' using errcode = 'P0001';
    end if;
  end if;
end $$;

do $$ begin
  if exists (select from pg_roles where rolname = 'authenticator') then
    alter role authenticator set pgrst.db_pre_request to 'public.revisar_sesion';
    notify pgrst, 'reload config';
  end if;
end $$;

create function public.mis_sesiones()
returns table (id uuid, agente text, ip text, creada timestamptz, ultima_vez timestamptz, es_esta boolean)
language sql stable security definer set search_path = '' as $$
  select s.id, s.user_agent, host(s.ip), s.created_at,
         greatest(s.created_at, s.refreshed_at at time zone 'UTC'),
         s.id::text = coalesce(auth.jwt() ->> 'session_id', '')
    from auth.sessions s where s.user_id = auth.uid() order by 6 desc, 5 desc
$$;

create function public.cerrar_sesion(p_sesion uuid) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  delete from auth.sessions where id = p_sesion and user_id = auth.uid();
  return found;
end $$;

-- Whoever signs in again on the same installation leaves a single session there. The app ends the name
-- that it gives itself, the user agent, with the installation's.
create function public.cerrar_sesiones_anteriores_de_esta_instalacion(p_instalacion text) returns void
language sql security definer set search_path = '' as $$
  delete from auth.sessions
   where user_id = auth.uid() and id <> (auth.jwt() ->> 'session_id')::uuid
     and p_instalacion ~ '^[a-z0-9]{16,40}$'
     and right(user_agent, length(p_instalacion) + 6) = ' inst/' || p_instalacion
$$;

-- Whatever ends a session deletes its row. Its phone hears of it at once, and gets no more notices.
create function privado.al_cerrar_sesion() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from privado.aparatos where session_id = old.id;
  perform realtime.send('{}'::jsonb, 'cerrada', 'sesion:' || old.id, true);
  return null;
end $$;
create trigger al_cerrar after delete on auth.sessions
  for each row execute function privado.al_cerrar_sesion();

create policy la_propia_sesion on realtime.messages for select to authenticated
  using (extension = 'broadcast' and privado.sesion_abierta()
    and realtime.topic() = 'sesion:' || (auth.jwt() ->> 'session_id'));

grant execute on function privado.sesion_abierta to authenticated;
grant execute on function public.revisar_sesion to anon;

-- Mail and notices ---------------------------------------------------------------------------

-- Every mail, text message and notice that goes out. A task sends them; on one's own machine a page shows them.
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
create index avisos_de_cada_quien on privado.buzon (coalesce(datos ->> 'persona', para), intentos, id)
  where canal = 'aviso' and toca_en is not null;
alter table privado.buzon enable row level security;
call privado.pesar_filas('privado.buzon');

create view privado.buzon_por_mandar as select id from privado.buzon where toca_en <= now();

-- Notices that are due, the first of each person before anybody's second. One person may have thousands waiting,
-- so the index leads from one person to the next, and five of each are enough for one turn.
create view privado.avisos_en_turno as
  with recursive personas as (
    select min(coalesce(datos ->> 'persona', para)) as quien
      from privado.buzon where canal = 'aviso' and toca_en is not null
    union all
    select (select min(coalesce(datos ->> 'persona', para)) from privado.buzon
             where canal = 'aviso' and toca_en is not null and coalesce(datos ->> 'persona', para) > quien)
      from personas where quien is not null)
  select a.id from personas, lateral (
    select id, row_number() over (order by intentos, id) as puesto from (
      select id, intentos from privado.buzon
       where canal = 'aviso' and toca_en is not null and toca_en <= now()
         and coalesce(datos ->> 'persona', para) = quien
       order by intentos, id limit 5) suyos) a
   order by a.puesto, random();

-- Devices that take notices.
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
-- A phone says of itself what it likes.
call privado.acotar('privado.aparatos');
alter table privado.aparatos enable row level security;
call privado.pesar_filas('privado.aparatos');

-- A notice goes to every device of a person, so only the 20 that registered last are kept.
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
    session_id = excluded.session_id, plataforma = excluded.plataforma, creado = excluded.creado;
  delete from privado.aparatos where token in (
    select token from privado.aparatos where user_id = auth.uid() order by creado desc, token offset 20);
end $$;

create function public.olvidar_este_aparato(p_token text) returns void
language sql security definer set search_path = '' as
  $$ delete from privado.aparatos where token = p_token and user_id = auth.uid() $$;

-- One notice to every device of a person.
create function privado.avisar(persona uuid, asunto text, texto text, datos jsonb) returns void
language sql as $$
  insert into privado.buzon (canal, para, asunto, texto, datos)
  select 'aviso', a.token, asunto, texto, datos || jsonb_build_object('persona', persona)
    from privado.aparatos a where a.user_id = persona
$$;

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

-- Whoever has no row gets what its defaults say.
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

-- The team's sessions ------------------------------------------------------------------------

-- Where somebody has signed in before: a phone by its installation, a browser by its own name.
create table privado.aparatos_conocidos (
  user_id uuid not null references auth.users on delete cascade,
  aparato text not null,
  primary key (user_id, aparato)
);
alter table privado.aparatos_conocidos enable row level security;
call privado.pesar_filas('privado.aparatos_conocidos');

-- The owner hears when a member signs in, and whether the device is a new one. Of somebody who was only
-- invited the owner hears nothing: anybody may write any address into a team.
create function privado.al_abrir_sesion() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  es_nuevo boolean;
  ficha record;
begin
  insert into privado.aparatos_conocidos (user_id, aparato)
  values (new.user_id, coalesce(substring(new.user_agent from ' inst/([a-z0-9]{16,40})$'),
    md5(coalesce(new.user_agent, ''))))
  on conflict do nothing;
  es_nuevo := found;
  for ficha in
    select m.full_name, c.owner_id from public.company_users m join public.companies c on c.id = m.company_id
      left join public.preferencias_de_avisos p on p.user_id = c.owner_id
     where m.user_id = new.user_id and m.is_active and coalesce(p.acceso_equipo, true)
  loop
    perform privado.avisar(ficha.owner_id,
      case when es_nuevo then ficha.full_name || ' entró desde un aparato nuevo'
           else ficha.full_name || ' entró a Quintavela' end,
      case when es_nuevo then 'Si no fue esa persona, cierra ese aparato ahora.'
           else 'Desde un aparato que ya había usado.' end,
      '{"pantalla": "Sesiones", "canal": "seguridad"}');
  end loop;
  return null;
end $$;
create trigger al_abrir after insert on auth.sessions
  for each row execute function privado.al_abrir_sesion();

-- Whoever takes up an invitation has signed in before it, so the owner hears of that sign-in now.
create function privado.al_unirse() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.avisar(c.owner_id, new.full_name || ' entró desde un aparato nuevo',
    'Si no fue esa persona, cierra ese aparato ahora.', '{"pantalla": "Sesiones", "canal": "seguridad"}')
    from public.companies c left join public.preferencias_de_avisos p on p.user_id = c.owner_id
   where c.id = new.company_id and coalesce(p.acceso_equipo, true);
  return null;
end $$;
create trigger al_unirse after update of user_id on public.company_users
  for each row when (old.user_id is null and new.user_id is not null) execute function privado.al_unirse();

-- Sessions that the caller, as owner, may see and close: those of the team, and of whoever left it, unless
-- that person now has a business or an employer elsewhere.
create function privado.sesiones_de_mi_gente() returns table (empleado uuid, sesion uuid)
language sql stable security definer set search_path = '' as $$
  select m.id, s.id from public.company_users m join auth.sessions s on s.user_id = m.user_id
   where m.company_id = privado.mi_negocio()
     and not exists (select from public.companies c where c.owner_id = m.user_id)
     and (m.is_active or not exists (
       select from public.company_users otra where otra.user_id = m.user_id and otra.is_active))
$$;

create function public.sesiones_de_mi_equipo()
returns table (empleado uuid, nombre text, rol text, activo boolean, sesion uuid, agente text,
               creada timestamptz, ultima_vez timestamptz)
language sql stable security definer set search_path = '' as $$
  select m.id, m.full_name, m.role, m.is_active, s.id, s.user_agent, s.created_at,
         greatest(s.created_at, s.refreshed_at at time zone 'UTC')
    from public.company_users m
    left join privado.sesiones_de_mi_gente() g on g.empleado = m.id
    left join auth.sessions s on s.id = g.sesion
   where m.company_id = privado.mi_negocio() and (m.is_active or s.id is not null)
   order by m.is_active desc, m.full_name, m.id, 8 desc
$$;

create function public.cerrar_sesion_de_mi_equipo(p_sesion uuid) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  delete from auth.sessions
   where id = p_sesion and id in (select sesion from privado.sesiones_de_mi_gente());
  return found;
end $$;

create function public.cerrar_sesiones_de_mi_empleado(p_empleado uuid) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  cerradas integer;
begin
  delete from auth.sessions
   where id in (select sesion from privado.sesiones_de_mi_gente() where empleado = p_empleado);
  get diagnostics cerradas = row_count;
  return cerradas;
end $$;
