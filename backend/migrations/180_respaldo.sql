-- Figures, disk space and speed, also when a signed-in person writes to the tables without the app.

-- Handed over without a seal ---------------------------------------------------------------------

-- From that moment a document counts as sold and nobody can change it: it has to be one that can be
-- sent. Whether the signature is the business's own is the authority's to say, whose refusal opens the
-- document again.
create function privado.cuidar_entrega() returns trigger language plpgsql as $$
declare
  suya json := new.dte_json -> 'identificacion';
begin
  if tg_op = 'UPDATE' and old.status = 'transitorio' then return new; end if;
  if (suya ->> 'tipoDte' = new.document_type and suya ->> 'ambiente' = new.environment
      and suya ->> 'codigoGeneracion' = new.generation_code and suya ->> 'numeroControl' = new.control_number
      -- The middle of a signature is the signed text in base64url, which the database cannot write itself.
      and new.signature ~ '^[^.]+\.[^.]+\.[^.]+$' and split_part(new.signature, '.', 2)
        = translate(encode(convert_to(new.dte_json::text, 'UTF8'), 'base64'), E'+/=\n', '-_')) is not true then
    raise exception 'Sólo se entrega sin sello un documento completo, con su número y su firma.'
      using errcode = '42501';
  end if;
  return new;
end $$;
create trigger cuidar_entrega before insert or update on public.dtes for each row
  when (new.status = 'transitorio' and current_user = 'authenticated')
  execute function privado.cuidar_entrega();

-- Numbers come from the counter: one that somebody made up would stand in the way of the sale that gets it.
create function privado.cuidar_numero() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' and new.control_number is not distinct from old.control_number then return new; end if;
  if not exists (select from privado.numeracion
    where company_id = new.company_id and ambiente = new.environment
      and serie = substr(new.control_number, 8, 8) and ultimo >= right(new.control_number, 15)::bigint) then
    raise exception 'Ese número de control no se le dio a tu negocio.' using errcode = '42501';
  end if;
  return new;
end $$;
create trigger cuidar_numero before insert or update of control_number on public.dtes for each row
  when (new.control_number is not null and current_user = 'authenticated')
  execute function privado.cuidar_numero();

-- Room for pictures ------------------------------------------------------------------------------

-- Throws when there is none. Whose a picture is stands in the last folder of its path: a business, or a
-- person.
create function privado.cabe_otra_imagen(nombre text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  dueno text := (storage.foldername(nombre))[cardinality(storage.foldername(nombre))];
begin
  -- A tiny file takes a block of the disk too.
  if (select sum(greatest((metadata ->> 'size')::bigint, 4096)) from storage.objects
       where bucket_id in ('profile-images', 'avatars', 'product-images')
         and (starts_with(name, dueno || '/') or starts_with(name, 'logos/' || dueno || '/')
           or starts_with(name, 'avatars/' || dueno || '/'))) > 500 * 1024 * 1024 then
    raise exception 'Ya no queda espacio para más imágenes. Las que dejaste de usar se borran en unos días.'
      using errcode = 'P0001';
  end if;
  return true;
end $$;
grant execute on function privado.cabe_otra_imagen to authenticated;

alter policy subir on storage.objects
  with check (privado.es_mi_archivo(bucket_id, name, true) and privado.cabe_otra_imagen(name));
alter policy reemplazar on storage.objects
  with check (privado.es_mi_archivo(bucket_id, name, true) and privado.cabe_otra_imagen(name));

-- Pictures that nothing shows any more, a week after they came: each change of a photo leaves one.
create function privado.soltar_imagenes() returns void language sql as $$
  with vistas as materialized (
    select m[1] as ruta from (
      select image_url as texto from public.products
      union all select image_url from public.barcode_products
      union all select avatar_url from public.profiles
      union all select avatar_url from public.company_users
      union all select concat_ws(' ', logo_url, pdf_config, branding_config) from public.companies) t,
      regexp_matches(texto, '/((?:profile-images|avatars|product-images)/[^?"'' ]+)', 'g') m)
  insert into privado.archivos_por_borrar
  select bucket_id, name from storage.objects
   where bucket_id in ('profile-images', 'avatars', 'product-images') and updated_at < now() - interval '7 days'
     and bucket_id || '/' || name not in (select ruta from vistas)
  on conflict do nothing
$$;

-- What was sold, day by day ----------------------------------------------------------------------

-- The products and the taxes of each day, so that a year's report does not open a year's documents.
-- `ambiente` is '' for rows from before the business had an environment.
create table privado.renglones_del_dia (
  company_id uuid not null references public.companies on delete cascade,
  dia date not null,
  ambiente text not null,
  clase text not null check (clase in ('producto', 'tributo')),
  -- Digest of the name, which is longer than an index takes.
  huella text not null,
  nombre text not null,
  descripcion text,
  cantidad numeric not null,
  monto numeric not null,
  primary key (company_id, dia, ambiente, clase, huella)
);
alter table privado.renglones_del_dia enable row level security;

-- What one document adds to them. A draft may say anything: what cannot be read adds nothing.
create function privado.renglones_de(tipo text, estado text, documento json)
returns table (clase text, nombre text, descripcion text, cantidad numeric, monto numeric)
language sql immutable as $$
  with leido as materialized (
    select privado.signo_de_venta(tipo) as signo, d."cuerpoDocumento" as lineas, d.resumen -> 'tributos' as tributos
      from json_to_record(case
        when json_typeof(documento) = 'object' and privado.signo_de_venta(tipo) <> 0 and privado.es_ingreso(estado)
          and position('\u0000' in documento::text) = 0 then documento else '{}' end) d("cuerpoDocumento" jsonb, resumen jsonb))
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

create function privado.llevar_renglones() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into privado.renglones_del_dia as r
  select c.id, privado.dia_sv(d.momento), coalesce(d.ambiente, ''), l.clase, md5(l.nombre), l.nombre,
         min(l.descripcion), sum(d.veces * l.cantidad), sum(d.veces * l.monto)
    from (values
        (-1, old.company_id, old.created_at, old.environment, old.document_type, old.status, old.dte_json),
        (1, new.company_id, new.created_at, new.environment, new.document_type, new.status, new.dte_json)
      ) d(veces, company_id, momento, ambiente, tipo, estado, documento)
    -- Nothing is kept for a business that is being deleted.
    join public.companies c on c.id = d.company_id,
         lateral privado.renglones_de(d.tipo, d.estado, d.documento) l
   group by 1, 2, 3, 4, 5, 6
  having sum(d.veces * l.cantidad) <> 0 or sum(d.veces * l.monto) <> 0
   -- In one order for everybody: two sales of the same goods would each hold what the other waits for.
   order by 1, 2, 3, 4, 5
  on conflict (company_id, dia, ambiente, clase, huella) do update set
    cantidad = r.cantidad + excluded.cantidad, monto = r.monto + excluded.monto;
  return null;
end $$;
create trigger renglones_al_cambiar after update on public.dtes for each row
  when ((privado.es_ingreso(old.status), old.environment, old.document_type, old.created_at, old.dte_json::text)
    is distinct from (privado.es_ingreso(new.status), new.environment, new.document_type, new.created_at, new.dte_json::text))
  execute function privado.llevar_renglones();
create trigger renglones after insert or delete on public.dtes
  for each row execute function privado.llevar_renglones();

insert into privado.renglones_del_dia
select d.company_id, privado.dia_sv(d.created_at), coalesce(d.environment, ''), l.clase, md5(l.nombre), l.nombre,
       min(l.descripcion), sum(l.cantidad), sum(l.monto)
  from public.dtes d, lateral privado.renglones_de(d.document_type, d.status, d.dte_json) l
 group by 1, 2, 3, 4, 5, 6;

-- The same of any stretch of time, for whoever belongs to the business: whole days as they are kept, and
-- the documents of the two that are not whole.
create function privado.renglones_entre(company uuid, desde timestamptz, hasta timestamptz)
returns table (clase text, nombre text, descripcion text, cantidad numeric, monto numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  entornos text[] := array['', (select mh_environment from public.companies where id = company)];
  -- El Salvador's midnights after the beginning and before the end.
  primera timestamptz := (privado.dia_sv(desde - interval '1 microsecond') + 1)::timestamp at time zone interval '-06:00';
  ultima timestamptz := privado.dia_sv(hasta)::timestamp at time zone interval '-06:00';
begin
  perform privado.exigir_miembro(company);
  return query
  select r.clase, r.nombre, r.descripcion, r.cantidad, r.monto from privado.renglones_del_dia r
   where r.company_id = company and r.ambiente = any (entornos)
     and r.dia >= privado.dia_sv(primera) and r.dia < privado.dia_sv(ultima)
  union all
  select l.* from public.dtes d, lateral privado.renglones_de(d.document_type, d.status, d.dte_json) l
   where d.company_id = company and coalesce(d.environment, '') = any (entornos)
     and d.created_at between desde and hasta
     and (d.created_at < primera or d.created_at >= greatest(ultima, primera));
end $$;
grant execute on function privado.renglones_entre to authenticated;

create or replace function public.productos_y_tributos(
  p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz
) returns json language plpgsql stable as $$
begin
  return (
    with vendidos as materialized (select * from privado.renglones_entre(p_company_id, p_start_date, p_end_date))
    select json_build_object(
      'productos', (select coalesce(json_agg(t), '[]') from (
        select nombre as product_name, sum(cantidad) as quantity_sold, sum(monto) as total_revenue
          from vendidos where clase = 'producto'
         group by 1 having sum(cantidad) > 0 order by 2 desc, 3 desc, 1 limit 5) t),
      'tributos', (select coalesce(json_agg(t order by total desc, codigo), '[]') from (
        select nombre as codigo, min(v.descripcion) as descripcion, sum(monto) as total
          from vendidos v where clase = 'tributo' group by 1) t where total <> 0)));
end $$;

-- Numbers that were used --------------------------------------------------------------------------

-- A hundred thousand numbers as their runs: [first, last, how often each was used].
create function privado.en_tramos(numeros bigint[]) returns json language sql immutable as $$
  select coalesce(json_agg(json_build_array(desde, hasta, veces) order by desde), '[]') from (
    select min(n) as desde, max(n) as hasta, veces from (
      select n, veces, n - row_number() over (partition by veces order by n) as tramo from (
        select n, count(*) as veces from unnest(numeros) n group by 1) contados) seguidos
     group by veces, tramo) tramos
$$;

create or replace function public.numeros_emitidos(p_company_id uuid, p_ejercicio integer) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  ambiente text := (select mh_environment from public.companies where id = p_company_id);
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(s order by serie), '[]') from (
    select substr(control_number, 8, 8) as serie,
           privado.en_tramos(array_agg(right(control_number, 15)::bigint)) as tramos
      from public.dtes
     where company_id = p_company_id and environment = ambiente
       and extract(year from emission_date) = p_ejercicio and control_number is not null
     group by 1) s);
end $$;

-- The numbers that an authorised range has given to simplified invoices.
create function public.numeros_del_rango(p_rango uuid) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  rango public.correlative_authorizations;
begin
  select * into rango from public.correlative_authorizations where id = p_rango;
  perform privado.exigir_miembro(rango.company_id);
  return (select privado.en_tramos(array_agg(correlativo)) from public.fsv_documentos
           where company_id = rango.company_id and serie is not distinct from rango.serie
             and correlativo >= rango.rango_desde and correlativo < rango.siguiente);
end $$;
