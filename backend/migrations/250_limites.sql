-- What members write is of a shop's size. A date without end, or an amount that overflows the next sum,
-- would otherwise reach the statements that run over the whole database.

-- Text of a `json` column as `jsonb`, which is stricter; null when it can't be one.
create function privado.leer_json(datos text) returns jsonb language plpgsql immutable as $$
begin
  return datos::jsonb;
exception when others then return null;
end $$;

-- Whether a JSON text holds a number that no column would take, or a text that none would. Few hold anything
-- that looks so, and reading them all would take five times as long.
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
grant execute on function privado.leer_json, privado.trae_un_numero_enorme, privado.trae_un_texto_largo to authenticated;

-- Bounds every column of a table by its type, for whatever is written at a person's request: by the app,
-- and by procedures and triggers that run with rights of their own. What a row holds already may stay, so
-- nothing stored earlier stands in the way of a later change. Called again, it takes in new columns.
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
       -- A signature holds its whole document, and these add up a day, also one with amounts from before.
       and attname <> all ('{signature,digital,credito,desconocido}')
     group by frase) clases;
  execute format(E'create or replace function privado.%I() returns trigger language plpgsql as $medir$\nbegin\nperform privado.a_tiempo();\n%sreturn new;\nend $medir$',
    medir, reglas);
  -- Triggers run by name: this one last, over what the others made of the row.
  execute format('create or replace trigger zz_medir before insert or update on %s for each row
    when (current_setting(''request.jwt.claims'', true) <> '''') execute function privado.%I()', tabla, medir);
end $$;

-- From now on whatever is opened to the app is bounded too.
alter procedure privado.abrir rename to dar_acceso;
create procedure privado.abrir(tabla regclass, comandos text[] default '{}', reservadas text[] default '{}')
language plpgsql as $$
begin
  call privado.dar_acceso(tabla, comandos, reservadas);
  call privado.acotar(tabla);
end $$;
alter procedure privado.abrir_columna rename to dar_acceso_a_columna;
create procedure privado.abrir_columna(tabla regclass, columna name, comandos text[] default '{}')
language plpgsql as $$
begin
  call privado.dar_acceso_a_columna(tabla, columna, comandos);
  call privado.acotar(tabla);
end $$;

do $$
declare
  tabla regclass;
begin
  for tabla in select oid from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' loop
    call privado.acotar(tabla);
  end loop;
end $$;
-- Keeps what a phone says of itself.
call privado.acotar('privado.aparatos');

-- Rows from before ---------------------------------------------------------------------------------

-- A withdrawal could once be noted below zero. Such a row can still be linked, or handed back.
alter table public.payments drop constraint payments_no_negativa;
create function privado.rehusar_negativo() returns trigger language plpgsql as $$
begin
  raise exception 'Un pago no puede ser negativo.' using errcode = '23514';
end $$;
create trigger no_negativa before insert or update of amount on public.payments for each row
  when (new.amount < 0) execute function privado.rehusar_negativo();

-- A document is read when it changes: one that can't be read lets the rest of its row change.
create or replace function privado.copiar_del_documento() returns trigger language plpgsql as $$
declare
  identificacion json := new.dte_json -> 'identificacion';
begin
  if tg_op = 'UPDATE' and old.seal is null and new.seal is not null or current_user = 'authenticated'
    and (new.dte_json::text, new.subtotal, new.iva, new.total, new.emission_date, new.emission_time)
      is distinct from (old.dte_json::text, old.subtotal, old.iva, old.total, old.emission_date, old.emission_time) then
    select * into new.subtotal, new.iva, new.total
      from privado.montos_del_documento(new.document_type, new.dte_json);
    new.emission_date := coalesce((identificacion ->> 'fecEmi')::date, new.emission_date);
    new.emission_time := coalesce((identificacion ->> 'horEmi')::time, new.emission_time);
  end if;
  return new;
end $$;

create or replace function privado.renglones_de(tipo text, estado text, documento json)
returns table (clase text, nombre text, descripcion text, cantidad numeric, monto numeric)
language sql immutable as $$
  with leido as materialized (
    select privado.signo_de_venta(tipo) as signo, d -> 'cuerpoDocumento' as lineas, d #> '{resumen,tributos}' as tributos
      from privado.leer_json(case when privado.signo_de_venta(tipo) <> 0 and privado.es_ingreso(estado) then documento::text end) d)
  select 'producto', left(coalesce(nullif(l ->> 'descripcion', ''), 'Producto Sin Nombre'), 1000), null,
         signo * privado.cifra_de(l -> 'cantidad'), signo * m.monto
    from leido, privado.elementos(lineas) l,
         lateral (select privado.cifra_de(l -> 'ventaGravada') + privado.cifra_de(l -> 'ventaExenta')
           + privado.cifra_de(l -> 'ventaNoSuj') as monto) m
   -- A tip stands among the lines and is no product, nor is a tax that is a line of its own.
   where (m.monto <> 0 or privado.cifra_de(l -> 'noGravado') = 0) and l ->> 'codTributo' is null
  union all
  select 'tributo', l ->> 'codTributo', l ->> 'descripcion', 0,
         signo * (privado.cifra_de(l -> 'ventaGravada') + privado.cifra_de(l -> 'ventaExenta') - privado.cifra_de(l -> 'ivaItem'))
    from leido, privado.elementos(lineas) l where l ->> 'codTributo' is not null
  union all
  select 'tributo', u ->> 'codigo', coalesce(u ->> 'descripcion', u ->> 'codigo'), 0,
         signo * privado.cifra_de(u -> 'valor')
    from leido, privado.elementos(tributos) u where u ->> 'codigo' <> '20'
$$;
