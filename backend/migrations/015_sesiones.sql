-- Sessions and sign-in: who sees and closes a session, what happens when it ends, where the code of a
-- phone number goes. Builds on the tables of 010_acceso.sql.

-- The one test of whether the caller's session is still open; its access token may outlive it.
create function privado.sesion_abierta() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from auth.sessions
    where id = (auth.jwt() ->> 'session_id')::uuid and user_id = auth.uid())
$$;
grant execute on function privado.sesion_abierta to authenticated;

-- Asked before every request to tables and procedures: an access token lives for an hour, a closed
-- session must end at once.
create function public.revisar_sesion() returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if auth.jwt() ->> 'role' = 'authenticated' and not privado.sesion_abierta() then
    raise sqlstate 'PGRST' using
      message = '{"code":"sesion_cerrada","message":"Tu sesión se cerró desde otro lugar."}',
      detail = '{"status":401,"headers":{}}';
  end if;
end $$;
grant execute on function public.revisar_sesion to anon;
do $$ begin
  if exists (select from pg_roles where rolname = 'authenticator') then
    alter role authenticator set pgrst.db_pre_request to 'public.revisar_sesion';
    notify pgrst, 'reload config';
  end if;
end $$;

-- Every road that ends a session deletes its row.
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

-- A repeated sign-in on one installation leaves a single session there.
create function public.cerrar_sesiones_anteriores_de_esta_instalacion(p_instalacion text) returns void
language sql security definer set search_path = '' as $$
  delete from auth.sessions
   where user_id = auth.uid() and id <> (auth.jwt() ->> 'session_id')::uuid
     and p_instalacion ~ '^[a-z0-9]{16,40}$'
     and right(user_agent, length(p_instalacion) + 6) = ' inst/' || p_instalacion
$$;

-- Sessions that the caller, as owner, may see and close: those of the team. Whoever left and now has
-- a business or an employer elsewhere is out of reach.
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

-- Counts attempts: true while fewer than `maximo` were made under this key within the time.
create table privado.intentos (
  clave text not null,
  hecho_en timestamptz not null default clock_timestamp()
);
alter table privado.intentos enable row level security;
create index on privado.intentos (clave, hecho_en);
create index on privado.intentos (hecho_en);

create function privado.dentro_del_limite(p_clave text, maximo integer, tiempo interval) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  perform pg_advisory_xact_lock(hashtextextended(p_clave, 0));
  delete from privado.intentos where hecho_en < clock_timestamp() - interval '1 day';
  if (select count(*) from privado.intentos
       where clave = p_clave and hecho_en > clock_timestamp() - tiempo) >= maximo then
    return false;
  end if;
  insert into privado.intentos (clave) values (p_clave);
  return true;
end $$;

-- Address that is held for a number ("+503" and 8 digits): the account's own, else the one an owner
-- wrote for the member with that number. Nobody replaces it from outside.
create function privado.correo_del_numero(numero text) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(
    (select nullif(email, '') from auth.users where phone = ltrim(numero, '+') and phone_confirmed_at is not null),
    (select email from public.company_users
      where phone = numero and is_active and email is not null order by created_at, id limit 1));
end $$;

-- Where the code of a number goes. While no address is held, the one just typed counts.
create function privado.destino_del_codigo(numero text) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(
    privado.correo_del_numero(numero),
    (select email from privado.otp_destinos
      where phone = numero and creado > now() - interval '15 minutes'));
end $$;

-- Where somebody has signed in before: a phone by its installation, a browser by its own name.
create table privado.aparatos_conocidos (
  user_id uuid not null references auth.users on delete cascade,
  aparato text not null,
  primary key (user_id, aparato)
);
alter table privado.aparatos_conocidos enable row level security;

-- The owner hears when a member signs in, more urgently from a device seen for the first time. Of
-- somebody who was only invited the owner hears nothing: anybody may write any address into a team.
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

-- The first sign-in is told when the person has said yes.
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
