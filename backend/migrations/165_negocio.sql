-- The business and its main house are one address. Documents state the place's, and "Datos del negocio"
-- shows the business's: whichever a person saves is written to the other, in the same transaction.
-- These triggers answer the app only, and so never each other.

create function privado.llevar_a_la_casa_matriz() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.locations set address = new.address, department = new.department,
         municipality = new.municipality, distrito_name = coalesce(new.distrito_name, ''),
         department_code = new.department_code, municipality_code = new.municipality_code,
         distrito_code = coalesce(new.distrito_code, '')
   where company_id = new.id and is_active and tipo_establecimiento = '02';
  -- Codes go by the kind of place.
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

-- Whose signature a certificate is. Every stored one was taken only when it was the business's own.
alter table public.certificates add column nit text check (nit ~ '^\d{9}(\d{5})?$');
call privado.abrir_columna('public.certificates', 'nit');
update public.certificates c set nit = regexp_replace(e.nit, '\D', '', 'g')
  from public.companies e where e.id = c.company_id;
