-- What a hosted project brings along; this file runs only on one's own machine. Columns and
-- functions have the hosted names and types, so that every other migration runs in both places.

do $$ begin
  -- Roles belong to the server, which may hold another database of ours.
  if not exists (select from pg_roles where rolname = 'anon') then
    create role anon nologin;
    create role authenticated nologin;
    create role service_role nologin bypassrls;
    grant anon, authenticated, service_role to current_user;
  end if;
end $$;
create extension if not exists pgcrypto;
create extension if not exists btree_gist;

create schema auth;
create schema storage;
create schema realtime;
grant usage on schema public, auth, storage, realtime to anon, authenticated, service_role;

-- A hosted project gives these three every right on whatever appears in `public`, and the migrations take
-- back what nobody should have. With the same default here, it shows at once where one forgot.
alter default privileges in schema public grant all on tables to anon, authenticated, service_role;
alter default privileges in schema public grant all on sequences to anon, authenticated, service_role;
alter default privileges in schema public grant all on functions to anon, authenticated, service_role;

-- Auth ---------------------------------------------------------------------------------------

create function auth.jwt() returns jsonb language sql stable as
  $$ select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb $$;
create function auth.uid() returns uuid language sql stable as $$ select (auth.jwt() ->> 'sub')::uuid $$;

create table auth.users (
  id uuid primary key default gen_random_uuid(),
  aud text not null default 'authenticated',
  role text not null default 'authenticated',
  email text unique,
  -- Digits only, country code first: 50371234567.
  phone text unique,
  email_confirmed_at timestamptz,
  phone_confirmed_at timestamptz,
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb not null default '{}',
  raw_user_meta_data jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  -- Without zone, in UTC, as hosted.
  refreshed_at timestamp,
  user_agent text,
  ip inet
);
create index on auth.sessions (user_id);

create table auth.refresh_tokens (
  id bigint generated always as identity primary key,
  session_id uuid not null references auth.sessions on delete cascade,
  -- SHA-256 of the token.
  token text not null unique,
  -- The token it was handed out for.
  parent bigint references auth.refresh_tokens on delete set null,
  -- Set when it is used for the first time.
  revoked_at timestamptz,
  created_at timestamptz not null default now()
);
create index on auth.refresh_tokens (parent);
create index on auth.refresh_tokens (session_id);

-- One valid code for each address or number and each network address that asks. Whoever asks again replaces
-- their own; a stranger doesn't replace the one that somebody is typing.
create table auth.codigos (
  tipo text not null check (tipo in ('email', 'sms', 'cambio_actual', 'cambio_nuevo')),
  -- Address or number the code was asked for.
  clave text not null,
  -- Address that received it, which is what a right code proves.
  correo text not null,
  huella text not null,
  -- Network address that asked for it.
  origen text not null,
  vence timestamptz not null,
  -- A change of address needs two codes: the session that asked, and when this one passed.
  session_id uuid references auth.sessions on delete cascade,
  pasado_en timestamptz,
  primary key (tipo, clave, origen)
);

-- Storage ------------------------------------------------------------------------------------

create table storage.buckets (
  id text primary key,
  name text not null unique,
  public boolean not null default false,
  file_size_limit bigint,
  allowed_mime_types text[],
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create table storage.objects (
  id uuid primary key default gen_random_uuid(),
  bucket_id text not null references storage.buckets,
  name text not null,
  owner_id text,
  -- Names the file that holds the bytes.
  version text not null,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  last_accessed_at timestamptz not null default now(),
  unique (bucket_id, name)
);
alter table storage.buckets enable row level security;
alter table storage.objects enable row level security;
grant all on storage.buckets, storage.objects to anon, authenticated, service_role;

-- The folders of a path, without the file's own name.
create function storage.foldername(name text) returns text[] language sql immutable as
  $$ select (string_to_array(name, '/'))[1 : cardinality(string_to_array(name, '/')) - 1] $$;

-- Realtime -----------------------------------------------------------------------------------

create publication supabase_realtime;

create table realtime.messages (
  id uuid primary key default gen_random_uuid(),
  topic text not null,
  extension text not null,
  payload jsonb,
  event text,
  private boolean default false,
  inserted_at timestamp not null default now(),
  updated_at timestamp not null default now()
);
alter table realtime.messages enable row level security;
grant select, insert on realtime.messages to anon, authenticated, service_role;

-- The topic that somebody is about to join, while the policies of `realtime.messages` are asked.
create function realtime.topic() returns text language sql stable as
  $$ select nullif(current_setting('realtime.topic', true), '') $$;

create function realtime.send(payload jsonb, event text, topic text, private boolean default true)
returns void language sql as $$
  insert into realtime.messages (payload, event, topic, private, extension)
  values (payload, event, topic, private, 'broadcast')
$$;

-- The server hears of messages and row changes by notifications and reads the rest from the tables:
-- a notification holds 8000 bytes, a document may be larger.
create function realtime.avisar_mensaje() returns trigger language plpgsql as $$
begin
  perform pg_notify('realtime_mensaje', new.id::text);
  return null;
end $$;
create trigger avisar after insert on realtime.messages
  for each row execute function realtime.avisar_mensaje();

create function realtime.avisar_cambio() returns trigger language plpgsql as $$
declare
  fila record := case when tg_op = 'DELETE' then old else new end;
begin
  perform pg_notify('realtime_cambio', json_build_object('tabla', tg_table_name, 'tipo', tg_op,
    'id', fila.id, 'company_id', fila.company_id, 'instante', clock_timestamp())::text);
  return null;
end $$;

-- In a hosted project the publication is enough for changes to be heard. Here the server calls this when it
-- starts.
create function realtime.seguir_publicacion() returns void language plpgsql as $$
declare
  tabla regclass;
begin
  for tabla in
    select p.prrelid from pg_publication_rel p join pg_publication b on b.oid = p.prpubid
     where b.pubname = 'supabase_realtime' and not exists (
       select 1 from pg_trigger t where t.tgrelid = p.prrelid and t.tgname = 'realtime_avisar')
  loop
    execute format('create trigger realtime_avisar after insert or update or delete on %s
      for each row execute function realtime.avisar_cambio()', tabla);
  end loop;
end $$;
