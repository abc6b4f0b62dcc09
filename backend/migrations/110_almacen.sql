-- Files: pictures that everybody may see, documents that open with a signed link.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
select id, id, true, 5 * 1024 * 1024, '{image/png,image/jpeg,image/webp}'
  from unnest('{profile-images,avatars,product-images}'::text[]) id;
insert into storage.buckets (id, name, public) values
  ('documentos', 'documentos', false), ('exportaciones', 'exportaciones', false);

-- The folder says whose a file is. Documents and exports are written by the backend alone.
create function privado.es_mi_archivo(cubo text, nombre text, escribir boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  carpetas text[] := storage.foldername(nombre);
  hondura integer := coalesce(cardinality(carpetas), 0);
begin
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
grant execute on function privado.es_mi_archivo to authenticated;

-- A PDF that no longer looks as the business wants counts as lost, so the app asks for a new one.
create policy ver_los_propios on storage.objects for select to authenticated
  using (privado.es_mi_archivo(bucket_id, name, false) and not privado.es_pdf_viejo(bucket_id, name, updated_at));
create policy subir on storage.objects for insert to authenticated
  with check (privado.es_mi_archivo(bucket_id, name, true));
create policy reemplazar on storage.objects for update to authenticated
  using (privado.es_mi_archivo(bucket_id, name, true))
  with check (privado.es_mi_archivo(bucket_id, name, true));
create policy borrar on storage.objects for delete to authenticated
  using (privado.es_mi_archivo(bucket_id, name, true));
