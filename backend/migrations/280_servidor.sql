-- What one account may ask of the server that it shares with others.

-- Requests -----------------------------------------------------------------------------------

-- Passes on a row of an answer, until together they are longer than the longest document with all that is kept
-- of it: the answer ends there, before it fills the memory. Rows shorter than `desde` don't count, where their
-- number is bounded already.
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

-- Each looks through the receipts of the business: a new range may lie over thousands that were never used.
create or replace function privado.soltar_rango(rango uuid) returns void language sql as $$
  select privado.a_tiempo();
  delete from public.correlative_authorizations where id = rango and siguiente = rango_desde;
  update public.correlative_authorizations
     set autorizado_hasta = coalesce(autorizado_hasta, rango_hasta), rango_hasta = siguiente - 1
   where id = rango and siguiente > rango_desde;
$$;

-- Asked for every file of a list.
create or replace function privado.es_mi_archivo(cubo text, nombre text, escribir boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  carpetas text[] := storage.foldername(nombre);
  hondura integer := coalesce(cardinality(carpetas), 0);
begin
  perform privado.a_tiempo();
  if not privado.sesion_abierta() or nombre like '%..%' then return false; end if;
  return coalesce(case
    when cubo = 'profile-images' and hondura = 2 and carpetas[1] = 'logos' then
      carpetas[2] = privado.mi_negocio()::text
    when cubo = 'profile-images' and hondura = 2 and carpetas[1] = 'avatars' then
      carpetas[2] = auth.uid()::text
    when cubo = 'avatars' and hondura = 1 or cubo = 'exportaciones' and not escribir then
      carpetas[1] = privado.mi_negocio()::text
    when cubo = 'product-images' and hondura = 1 or cubo = 'documentos' and not escribir then
      carpetas[1] in (select mia::text from privado.mis_empresas() mia)
  end, false);
end $$;

-- Work that the clock does -------------------------------------------------------------------

-- As many devices as a person can have: a notice goes to each. The one that came last stays longest.
create or replace function public.registrar_aparato_para_avisos(p_token text, p_plataforma text, p_empresa text default null)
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
delete from privado.aparatos where token in (
  select token from (
    select token, row_number() over (partition by user_id order by creado desc, token) as puesto
      from privado.aparatos) a where puesto > 20);

-- Notices that are due, the first of each person before anybody's second. A person may have many
-- thousands waiting: the index leads from one person to the next.
create index avisos_de_cada_quien on privado.buzon (coalesce(datos ->> 'persona', para), intentos, id)
  where canal = 'aviso' and toca_en is not null;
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

-- Prints -------------------------------------------------------------------------------------

-- What the app sends is counted and declared as it stands: the row must say what the receipt says.
create or replace function privado.revisar_fsv(company uuid, importe numeric, contenido json, dia date, solicitud uuid)
returns void language plpgsql stable as $$
declare
  totales json := contenido -> 'totales';
  gravada numeric := round(importe / 1.13, 2);
begin
  if ((totales ->> 'total')::numeric, (totales ->> 'gravada')::numeric, (totales ->> 'iva')::numeric)
    is distinct from (round(importe, 2), gravada, importe - gravada) then
    raise exception 'El total no es el que dice la Factura Simplificada.' using errcode = '22023';
  end if;
  -- As many as the authority admits in any document.
  if (case when json_typeof(contenido -> 'items') = 'array' then json_array_length(contenido -> 'items') > 2000 end) then
    raise exception 'Una Factura Simplificada lleva hasta 2,000 líneas.' using errcode = '22023';
  end if;
  -- Any other word would be no sale, or money taken out of the drawer.
  if privado.columna_del_cobro(coalesce(contenido ->> 'metodoPago', '01')) is null then
    raise exception 'Esa forma de pago no existe.' using errcode = '22023';
  end if;
  -- A day's play for a sale across midnight, unless its month went to the authority without it. A
  -- repeated request gets its receipt whenever it comes.
  if (dia not between privado.dia_sv(now()) - 1 and privado.dia_sv(now()) + 1 or privado.mes_declarado(company, dia))
    and not exists (select from public.fsv_documentos where company_id = company and solicitud_id = solicitud) then
    raise exception 'fecha_lejana: Una Factura Simplificada lleva la fecha de hoy.' using errcode = '22023';
  end if;
end $$;

-- What is written in a day -------------------------------------------------------------------

-- The bytes of the rows that each person's requests wrote today, for which business. The server adds
-- them up after each request: nobody waits for a counter until somebody else's transaction ends.
create table privado.escrito (
  dia date not null default privado.dia_sv(now()),
  persona uuid not null,
  -- A business, or the person where a row is of none.
  de uuid not null,
  bytes bigint not null,
  primary key (dia, de, persona)
);
create index on privado.escrito (persona, dia);
alter table privado.escrito enable row level security;

-- A shop's sales and its close are small transactions, and stop for nobody. What is large stops once the
-- business has written some ten times what the busiest shop does, unless this person wrote little of it.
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
grant execute on function privado.exigir_espacio to authenticated;

-- Weighs each row as it was stored, and tells the server at every 64 KB. A transaction begins somewhere
-- within the first, so that small ones add up to what they are. From 128 KB on it is none of a sale's, and
-- counts for the business too.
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

create procedure privado.pesar_filas(tabla regclass) language plpgsql as $$
begin
  execute format('create or replace trigger zz_pesar after insert or update on %s for each row execute function privado.pesar(%s)',
    tabla, (select quote_literal(attname) from pg_attribute where attrelid = tabla and attname = 'company_id'));
end $$;
create or replace procedure privado.abrir(tabla regclass, comandos text[] default '{}', reservadas text[] default '{}')
language plpgsql as $$
begin
  call privado.dar_acceso(tabla, comandos, reservadas);
  call privado.acotar(tabla);
  call privado.pesar_filas(tabla);
end $$;
do $$
declare
  tabla regclass;
begin
  -- Also what triggers write: sums, histories, copies, notices.
  for tabla in select oid from pg_class where relkind = 'r' and relnamespace in ('public'::regnamespace, 'privado'::regnamespace)
    and relname not in ('escrito', 'migraciones') loop
    call privado.pesar_filas(tabla);
  end loop;
end $$;

-- What one person alone can write in small pieces: some twenty thousand sales.
create function privado.escribio_de_mas(quien uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(sum(bytes) > 1000000000, false) from privado.escrito where persona = quien and dia = privado.dia_sv(now())
$$;
create or replace function public.revisar_sesion() returns void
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
