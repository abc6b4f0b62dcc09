-- Files: pictures that everybody may see, documents that open with a signed link.

-- Buckets ------------------------------------------------------------------------------------

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
select id, id, true, 5 * 1024 * 1024, '{image/png,image/jpeg,image/webp}'
  from unnest('{profile-images,avatars,product-images}'::text[]) id;
insert into storage.buckets (id, name, public) values
  ('documentos', 'documentos', false), ('exportaciones', 'exportaciones', false);

-- Whose a file is ----------------------------------------------------------------------------

-- The folders of its path say whose a file is: a business's, or a person's in `avatars/`. The backend alone
-- writes documents and exports.
create function privado.es_mi_archivo(cubo text, nombre text, escribir boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  carpetas text[] := storage.foldername(nombre);
  hondura integer := coalesce(cardinality(carpetas), 0);
begin
  -- A list asks this of each of its files.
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

-- Raises when an owner's pictures have filled their space: a policy's own refusal would not say why.
create function privado.cabe_otra_imagen(nombre text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  dueno text := (storage.foldername(nombre))[cardinality(storage.foldername(nombre))];
begin
  -- Even a tiny file takes a whole block of the disk.
  if (select sum(greatest((metadata ->> 'size')::bigint, 4096)) from storage.objects
       where bucket_id in ('profile-images', 'avatars', 'product-images')
         and (starts_with(name, dueno || '/') or starts_with(name, 'logos/' || dueno || '/')
           or starts_with(name, 'avatars/' || dueno || '/'))) > 500 * 1024 * 1024 then
    raise exception 'Ya no queda espacio para más imágenes. Las que dejaste de usar se borran en unos días.'
      using errcode = 'P0001';
  end if;
  return true;
end $$;

grant execute on function privado.es_mi_archivo, privado.cabe_otra_imagen to authenticated;

-- Documents of an earlier look ---------------------------------------------------------------

-- Since when a business's documents look as they do. A PDF from before is made again when somebody asks for it;
-- its file stays until then, for the links that customers have.
create table privado.aspectos (
  company_id uuid primary key references public.companies on delete cascade,
  cambiado_en timestamptz not null default now()
);
alter table privado.aspectos enable row level security;
call privado.pesar_filas('privado.aspectos');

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

-- Who may read and write them ----------------------------------------------------------------

-- A PDF of an earlier look counts as lost, so the app asks for a new one.
create policy ver_los_propios on storage.objects for select to authenticated
  using (privado.es_mi_archivo(bucket_id, name, false) and not privado.es_pdf_viejo(bucket_id, name, updated_at));
create policy subir on storage.objects for insert to authenticated
  with check (privado.es_mi_archivo(bucket_id, name, true) and privado.cabe_otra_imagen(name));
create policy reemplazar on storage.objects for update to authenticated
  using (privado.es_mi_archivo(bucket_id, name, true))
  with check (privado.es_mi_archivo(bucket_id, name, true) and privado.cabe_otra_imagen(name));
create policy borrar on storage.objects for delete to authenticated
  using (privado.es_mi_archivo(bucket_id, name, true));

-- Files that are to go -----------------------------------------------------------------------

-- The storage service deletes them: without it only their rows would go, and the bytes stay.
create table privado.archivos_por_borrar (
  cubo text not null,
  ruta text not null,
  primary key (cubo, ruta)
);
alter table privado.archivos_por_borrar enable row level security;
call privado.pesar_filas('privado.archivos_por_borrar');

-- Businesses and people with pictures that are old enough to go: their id is the last folder of the path.
create function privado.duenos_de_imagenes() returns setof uuid language sql stable as $$
  select distinct substring(name from '([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})/[^/]+$')::uuid
    from storage.objects
   where bucket_id in ('profile-images', 'avatars', 'product-images') and updated_at < now() - interval '7 days'
$$;

-- Pictures that are a week old and that nothing of their owner's shows: each change of a photo leaves one.
create function privado.soltar_imagenes(dueno uuid) returns void language plpgsql as $$
declare
  suya constant text := '/((?:profile-images|avatars|product-images)/[^?"'' ]+)';
begin
  insert into privado.archivos_por_borrar
  with vistas as materialized (
    -- The first address in each text, whatever else somebody wrote there.
    select substring(left(texto, 2000) from suya) as ruta from (
      select image_url as texto from public.products where company_id = dueno
      union all select avatar_url from public.company_users where company_id = dueno or user_id = dueno
      union all select avatar_url from public.profiles where id = dueno) t
    union all
    select m[1] from public.companies c,
           regexp_matches(concat_ws(' ', logo_url, pdf_config, branding_config), suya, 'g') m
     where c.id = dueno or c.owner_id = dueno)
  select bucket_id, name from storage.objects
   where (bucket_id in ('avatars', 'product-images') and name like dueno || '/%'
       or bucket_id = 'profile-images' and (name like 'logos/' || dueno || '/%' or name like 'avatars/' || dueno || '/%'))
     and updated_at < now() - interval '7 days'
     and bucket_id || '/' || name not in (select ruta from vistas where ruta is not null)
     and not exists (select from public.barcode_products where strpos(image_url, bucket_id || '/' || name) > 0)
  on conflict do nothing;
end $$;
