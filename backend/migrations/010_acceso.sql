-- What the app may touch, how much of it, and who is asking.
--
-- Three things guard a table. Its policies are the border of the business: only members see its rows.
-- Column rights say what the app may write at all; the rest is the backend's. Triggers say who among the
-- members may, and which name or number is taken, in sentences that the app shows: a policy would only make
-- an update touch no row, and the app would report it as saved. Most triggers check only what the app itself
-- writes, which runs as `authenticated`: the backend, and procedures with their owner's rights (`security
-- definer`), have done their own checks.
--
-- Triggers of one table run in the order of their names. Where one needs what another fills in, its
-- name puts it behind.

-- The app reads and calls what stands in `public`. `privado` holds the rest: inner functions, and tables that
-- only the backend and procedures touch.
create schema if not exists privado;
revoke all on schema privado from public;
grant usage on schema privado to authenticated, service_role;

-- Nothing is open by default, except that the app may call every function of `public`. Those of
-- `privado` that a policy, a default or a trigger asks for with the app's rights are granted by name.
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on functions to authenticated, service_role;
alter default privileges in schema privado grant all on tables to service_role;
alter default privileges in schema privado grant all on functions to service_role;

-- Opening a table to the app -----------------------------------------------------------------

-- Opens a table to signed-in people: reading, and the named commands on every column but those
-- `reservadas`. A row never changes its id or its business; a table whose upserts name `company_id`
-- grants that by itself, and guards it with a trigger. The constraints made here bind the backend too;
-- what `acotar` adds binds people.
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
  call privado.acotar(tabla);
  call privado.pesar_filas(tabla);
end $$;

-- The same for a column that joins an open table, with what the app may do to it ("insert", "update").
-- Reading is granted for the whole table.
create procedure privado.abrir_columna(tabla regclass, columna name, comandos text[] default '{}')
language plpgsql as $$
declare
  tipo regtype := (select atttypid from pg_attribute where attrelid = tabla and attname = columna);
  comando text;
begin
  if tipo = 'numeric'::regtype then
    execute format('alter table %s add constraint %I check (abs(%I) < ''Infinity'')',
      tabla, 'cifra_finita_' || columna, columna);
  elsif tipo = any ('{text,json,jsonb}'::regtype[]) then
    execute format('alter table %s add constraint %I check (%s)', tabla, 'texto_acotado_' || columna,
      case tipo when 'text'::regtype then format('octet_length(%I) <= 5000', columna)
        else format('pg_column_size(%I) <= 4000000', columna) end);
  end if;
  foreach comando in array comandos loop
    execute format('grant %s (%I) on %s to authenticated', comando, columna, tabla);
  end loop;
  call privado.acotar(tabla);
end $$;

-- How large a value may be -------------------------------------------------------------------

-- Bounds every column of a table by its type, for whatever is written at a person's request: by the app,
-- and by procedures and triggers that run with rights of their own. Only values that change are measured:
-- a larger one of the backend's doesn't keep people from changing the rest of its row. Called again, it
-- takes in new columns.
create procedure privado.acotar(tabla regclass) language plpgsql as $$
declare
  medir text := 'medir_' || (select relname from pg_class where oid = tabla);
  reglas text;
begin
  select string_agg(format(E'if %s then\n  raise exception %L using errcode = ''23514'';\nend if;\n', pasadas, frase), '')
    into reglas from (
    select frase, string_agg(format('new.%I%s is distinct from old.%1$I%2$s and (%3$s)', attname,
             case when tipo like 'json%' then '::text' end, format(limite, format('new.%I', attname))), E'\n  or ') as pasadas
      from pg_attribute, format_type(atttypid, null) tipo,
           -- A person's own dates may be older than the shop.
           lateral (select case when attname ~ '^(birth|hire)_' then 1900 else 2000 end as desde) siglo,
           lateral (values
             ('^(date|timestamp)', format('%%1$s < ''%s-01-01'' or %%1$s > ''2100-12-31''', desde), 'Una fecha no es válida. Revisa el año.'),
             -- The authority takes no larger amount.
             ('^numeric$', 'abs(%s) >= 100000000000', 'Un número es más grande de lo permitido.'),
             -- Numbers of documents have 15 digits, and after the last one of a range comes one more.
             ('^bigint$', '%s not between -1000000000000000 and 1000000000000000', 'Un número es más grande de lo permitido.'),
             ('^integer$', '%s not between -999999999 and 999999999', 'Un número es más grande de lo permitido.'),
             ('^text$', 'octet_length(%s) > 5000', 'Un texto es más largo de lo permitido.'),
             ('^json', 'privado.trae_un_numero_enorme(%s::text)', 'Un número es más grande de lo permitido.'),
             ('^json', 'privado.trae_un_texto_largo(%s::text)', 'Un texto es más largo de lo permitido.'),
             ('\[\]$', 'cardinality(%s) > 1000', 'Una lista es más larga de lo permitido.')) r (de, limite, frase)
     where attrelid = tabla and attnum > 0 and not attisdropped and attgenerated = '' and tipo ~ de
       -- A signature holds its whole document. The others are sums of a day, which the database makes itself.
       and attname <> all ('{signature,digital,credito,desconocido}')
     group by frase) clases;
  execute format(E'create or replace function privado.%I() returns trigger language plpgsql as $medir$\nbegin\nperform privado.a_tiempo();\n%sreturn new;\nend $medir$',
    medir, reglas);
  -- Named to run last, over what the others made of the row.
  execute format('create or replace trigger zz_medir before insert or update on %s for each row
    when (current_setting(''request.jwt.claims'', true) <> '''') execute function privado.%I()', tabla, medir);
end $$;

-- Text of a `json` column as `jsonb`, which is stricter; null when it can't be one.
create function privado.leer_json(datos text) returns jsonb language plpgsql immutable as $$
begin
  return datos::jsonb;
exception when others then return null;
end $$;

-- Whether a JSON text holds a number, or a text, that no column would take. Only one that looks like it is parsed:
-- parsing them all would take five times as long.
create function privado.trae_un_numero_enorme(datos text) returns boolean language sql immutable as $$
  select case when datos ~ '(^|[:,[])\s*-?(\d{16}|[\d.]+[eE])' then coalesce(jsonb_path_exists(privado.leer_json(datos),
    '$.** ? (@.type() == "number" && (@ >= 1000000000000000 || @ <= -1000000000000000))'), true) else false end
$$;

create function privado.trae_un_texto_largo(datos text) returns boolean language sql immutable as $$
  select case when octet_length(datos) > 5000 and exists (
      select from unnest(string_to_array(replace(datos, '\"', ''), '"')) parte where octet_length(parte) > 5000)
    then exists (select from jsonb_path_query(privado.leer_json(datos), '$.** ? (@.type() == "string")') texto
      where octet_length(texto #>> '{}') > 5000) else false end
$$;

grant execute on function privado.leer_json, privado.trae_un_numero_enorme,
  privado.trae_un_texto_largo to authenticated;

-- How long one statement keeps the others waiting --------------------------------------------

-- The embedded database does one thing at a time and can't be interrupted: whatever grows with the rows that
-- somebody stored asks here whether it is to stop. A PostgreSQL server interrupts by itself, and leaves
-- `quintavela.paciencia` unset.
create function privado.a_tiempo() returns boolean language plpgsql stable as $$
begin
  if clock_timestamp() - statement_timestamp() > nullif(current_setting('quintavela.paciencia', true), '')::interval then
    raise exception 'Eso es demasiado de una sola vez. Inténtalo por partes.' using errcode = '57014';
  end if;
  return true;
end $$;

grant execute on function privado.a_tiempo to authenticated, service_role;

-- How long an answer may be ------------------------------------------------------------------

-- The server passes the rows of its answers through here. An answer that would fill the memory is refused: one
-- whose rows are together longer than the longest document with all that is kept of it. Rows shorter than
-- `desde` don't count, since their number is bounded already.
create function privado.contada(fila json, desde int default 4096) returns json language plpgsql as $$
declare
  largo bigint := pg_column_size(fila);
begin
  if largo >= desde then
    largo := largo + coalesce(nullif(current_setting('quintavela.largo', true), '')::bigint, 0);
    if largo > 24000000 then
      raise exception 'Eso es más de lo que se puede traer de una vez. Inténtalo por partes.' using errcode = 'PT413';
    end if;
    perform set_config('quintavela.largo', largo::text, true);
  end if;
  return fila;
end $$;

grant execute on function privado.contada to authenticated, service_role;

-- Who is asking, and what they may do --------------------------------------------------------

-- Every member sells, keeps clients and products, counts the drawer and marks their own hours. Supervisors also
-- correct hours, schedules and closes, and note what was handed back to a customer. The business itself, its team,
-- places, ranges of numbers and payroll are the owner's. Two rights are given to each member apart: to invalidate
-- documents (`can_cancel_dtes`) and to cut a shift (`can_manage_corte`). The owner has both.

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

grant execute on function privado.mi_negocio, privado.mis_empresas, privado.soy_miembro,
  privado.soy_dueno, privado.dirijo, privado.exigir_miembro to authenticated;

-- Small shared functions ---------------------------------------------------------------------

-- El Salvador is UTC−6 all year. In UTC, a day lasts from 6 hours after its date's midnight to 30 hours after it:
-- queries ask for it that way, so that an index on the instant serves.
create function privado.dia_sv(instante timestamptz) returns date
language sql immutable parallel safe as
  $$ select (instante at time zone 'UTC' - interval '6 hours')::date $$;

-- Phones date their documents and end a shift's cut by this clock, not by their own. They keep milliseconds.
create function public.hora_del_servidor() returns timestamptz language sql stable as
  $$ select date_trunc('milliseconds', now()) $$;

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

-- Documents and money belong to the authority's tests or to production, as the business does at that moment.
create function privado.poner_ambiente() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.environment is null then
    new.environment := (select mh_environment from public.companies where id = new.company_id);
  end if;
  return new;
end $$;

grant execute on function privado.dia_sv, privado.token_de_recibo to authenticated;

-- How much may be written in a day -----------------------------------------------------------

-- Without a limit, one business could fill the disk that all share. This counts the bytes that each person's
-- requests wrote. The server adds them after a request and not within it: nobody waits for a counter until
-- somebody else's transaction ends.
create table privado.escrito (
  dia date not null default privado.dia_sv(now()),
  persona uuid not null,
  -- The business that a large transaction wrote for. For small ones, and rows of no business, the person again.
  de uuid not null,
  bytes bigint not null,
  primary key (dia, de, persona)
);
create index on privado.escrito (persona, dia);
alter table privado.escrito enable row level security;

-- Asked by large transactions alone: a shop's sales and its close are small ones, and are never stopped here. A
-- large one is refused once the business has written some ten times what the busiest shop does, unless this
-- person wrote little of it.
create function privado.exigir_espacio(de_quien uuid, mas bigint) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (select sum(bytes) + mas > 200000000 and coalesce(sum(bytes) filter (where persona = auth.uid()), 0) + mas > 20000000
        from privado.escrito where dia = privado.dia_sv(now()) and de = de_quien)
    or mas > 200000000 then
    raise exception 'Tu negocio ya guardó todo lo que cabe en un día. Puedes seguir vendiendo; lo demás, guárdalo mañana.'
      using errcode = 'P0001';
  end if;
end $$;

-- Adds up the size of the rows that a transaction stores, and reports every full 64 KB to the server by a notice.
-- The count begins at a random point of the first 64 KB: so a small transaction reports only now and then, and
-- many together about what they wrote. No sale writes 128 KB: from there on the business's limit applies.
create function privado.pesar() returns trigger language plpgsql as $$
declare
  antes constant bigint := coalesce(nullif(current_setting('quintavela.escrito', true), ''), trunc(random() * 65536)::text);
  ahora constant bigint := antes + pg_column_size(new);
  anotado constant text := set_config('quintavela.escrito', ahora::text, true);
  trozos constant bigint := ahora / 65536 - antes / 65536;
  de_quien uuid;
begin
  if trozos > 0 then
    if tg_nargs > 0 then de_quien := new.company_id; end if;
    raise notice using errcode = '01Q64', message = trozos * 65536,
      detail = coalesce(case when ahora > 131072 then de_quien::text end, '');
    if ahora > 131072 and auth.uid() is not null then
      perform privado.exigir_espacio(coalesce(de_quien, auth.uid()), ahora);
    end if;
  end if;
  return null;
end $$;

-- Has the rows of a table weighed. `abrir` asks for it; a table that stays closed to the app, and that triggers
-- and procedures fill, asks for it where it is made.
create procedure privado.pesar_filas(tabla regclass) language plpgsql as $$
begin
  execute format('create or replace trigger zz_pesar after insert or update on %s for each row execute function privado.pesar(%s)',
    tabla, (select quote_literal(attname) from pg_attribute where attrelid = tabla and attname = 'company_id'));
end $$;

-- A person's day has a limit too, small transactions included: some twenty thousand sales.
create function privado.escribio_de_mas(quien uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(sum(bytes) > 1000000000, false) from privado.escrito where persona = quien and dia = privado.dia_sv(now())
$$;

grant execute on function privado.exigir_espacio to authenticated;
