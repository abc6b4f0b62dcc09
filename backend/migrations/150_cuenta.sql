-- An account that ends, and what owners are reminded of.

-- Whoever is leaving -------------------------------------------------------------------------

-- Accounts that are to be deleted, unless their people decide otherwise until then.
create table privado.eliminaciones (
  user_id uuid primary key references auth.users on delete cascade,
  company_id uuid references public.companies on delete cascade,
  pedida_en timestamptz not null default now(),
  se_borra_el timestamptz not null
);
alter table privado.eliminaciones enable row level security;
call privado.pesar_filas('privado.eliminaciones');

create function privado.en_eliminacion(company uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from privado.eliminaciones e join public.companies c on c.owner_id = e.user_id
                  where c.id = company)
$$;

-- A business whose owner is leaving neither issues nor charges.
create function privado.exigir_en_marcha(company uuid) returns void language plpgsql stable as $$
begin
  if privado.en_eliminacion(company) then
    raise exception 'Este negocio está por eliminarse y no puede emitir ni cobrar. El dueño puede conservarlo desde su cuenta.'
      using errcode = 'P0001';
  end if;
end $$;

create function public.mi_eliminacion() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('se_borra_el', se_borra_el) from privado.eliminaciones where user_id = auth.uid()
$$;

create function public.conservar_mi_cuenta() returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  delete from privado.eliminaciones where user_id = auth.uid() and se_borra_el > now();
  return found;
end $$;

-- What is still owed to the authority --------------------------------------------------------

-- Signed documents that the authority has yet to receive, which the law demands. Those of the tests have no
-- legal value and hold nobody back.
create function privado.sin_transmitir(negocio uuid) returns setof public.dtes language sql stable as $$
  select * from public.dtes
   where company_id = negocio and signature is not null and status in ('draft', 'transitorio')
     and environment is distinct from '00'
   order by created_at
$$;

create function public.documentos_sin_transmitir()
returns table (id uuid, document_type text, control_number text, total numeric)
language sql stable security definer set search_path = '' as $$
  select d.id, d.document_type, d.control_number, d.total from privado.sin_transmitir(privado.mi_negocio()) d
   limit 50
$$;

-- Months whose simplified invoices ("02") or register tickets ("97") the authority has not been told of.
create function privado.sin_declarar(negocio uuid) returns table (mes text, tipo text)
language sql stable as $$
  select v.mes, v.tipo from (
    select to_char(fecha_sv, 'YYYY-MM') as mes, '02' as tipo from public.fsv_documentos
     where company_id = negocio and anulado_at is null group by 1
    union select to_char(fecha, 'YYYY-MM'), '97' from public.cortes_z
     where company_id = negocio group by 1
    union select to_char(fecha, 'YYYY-MM'), '97' from public.cierres_caja
     where company_id = negocio and tipo_documento = '97' group by 1) v
   where not exists (
     select from public.dte_events e join public.companies c on c.id = e.company_id
      where c.id = negocio and e.environment = c.mh_environment and e.event_type = '17'
        and e.status = 'accepted' and e.periodo = v.mes and e.tipo_documento = v.tipo)
   order by 1, 2
$$;

create function public.meses_sin_declarar() returns table (mes text, tipo text)
language sql stable security definer set search_path = '' as $$
  select * from privado.sin_declarar(privado.mi_negocio())
$$;

-- The day it ends ----------------------------------------------------------------------------

-- After thirty days. A month can be declared only once it has ended: with something to declare in the present
-- one, the account stays at least until a week into the next.
create function privado.cuando_se_borra(negocio uuid, pedida timestamptz) returns timestamptz
language sql stable as $$
  select greatest(pedida + interval '30 days', (
    select (date_trunc('month', dia::timestamp) + interval '1 month 7 days 6 hours') at time zone 'UTC'
      from privado.dia_sv(pedida) dia
     where exists (select from privado.sin_declarar(negocio) where mes = to_char(dia, 'YYYY-MM'))))
$$;

create function privado.borrar_cuenta(persona uuid) returns void language plpgsql as $$
declare
  negocio uuid := (select id from public.companies where owner_id = persona);
  correo text := (select email from auth.users where id = persona);
begin
  insert into privado.archivos_por_borrar select bucket_id, name from storage.objects
   where starts_with(name, 'avatars/' || persona || '/')
      or starts_with(name, negocio || '/') or starts_with(name, 'logos/' || negocio || '/')
  on conflict do nothing;
  if negocio is not null then
    perform privado.recordar_numeracion(negocio);
    delete from privado.buzon where datos ->> 'dte' in (select id::text from public.dtes where company_id = negocio)
      or datos ->> 'fsv' in (select id::text from public.fsv_documentos where company_id = negocio);
    delete from public.companies where id = negocio;
  end if;
  delete from privado.buzon where para = correo;
  delete from privado.otp_destinos where email = correo;
  -- Hours and payroll of somebody else's team go on naming whoever left.
  update public.company_users set is_active = false where user_id = persona and is_active;
  delete from auth.users where id = persona;
end $$;

-- Reminders ----------------------------------------------------------------------------------

-- One mail to the owner about each thing, named by `que`. The backend writes this way about money, also to an
-- owner who is leaving; only `recordar` spares them.
create function privado.recordar_al_dueno(negocio uuid, que text, asunto text, texto text) returns void
language sql as $$
  insert into privado.buzon (canal, para, asunto, texto, datos)
  select 'correo', u.email, asunto, texto, jsonb_build_object('recordatorio', que)
    from public.companies c join auth.users u on u.id = c.owner_id
   where c.id = negocio and u.email <> '' and not exists (
     select from privado.buzon b where b.para = u.email and b.datos ->> 'recordatorio' = que)
$$;

-- Businesses that may have something to be reminded of.
create view privado.por_recordar as
  select company_id as id from public.certificates
   where is_active and valid_until between now() and now() + interval '30 days'
  union
  select company_id from public.correlative_authorizations
   where is_active and tipo_documento = '02' and rango_hasta::numeric - siguiente < 25;

create function privado.recordar(negocio uuid) returns void language sql as $$
  -- A month before it expires, and once more in the last week: without it nothing can be issued.
  select privado.recordar_al_dueno(company_id,
    format('certificado %s %s', id, case when valid_until < now() + interval '7 days' then 7 else 30 end),
    'Tu firma electrónica está por vencer',
    format(E'La firma electrónica de tu negocio vale hasta el %s. Después no podrás emitir facturas.\n\nDescarga el certificado nuevo del portal de Hacienda y súbelo en Quintavela.',
      to_char(privado.dia_sv(valid_until), 'DD/MM/YYYY')))
    from public.certificates
   where company_id = negocio and is_active and valid_until between now() and now() + interval '30 days'
     and not privado.en_eliminacion(company_id);

  select privado.recordar_al_dueno(company_id, 'rango ' || max(rango_hasta),
    'Se te acaban los números de Factura Simplificada',
    format(E'Números que te quedan: %s.\n\nPide a Hacienda un rango nuevo y cárgalo en la app antes de que se terminen.',
      sum(rango_hasta - siguiente + 1)))
    from public.correlative_authorizations
   where company_id = negocio and tipo_documento = '02' and is_active
     and coalesce(vigencia_hasta >= privado.dia_sv(now()), true) and not privado.en_eliminacion(company_id)
   group by company_id having sum(rango_hasta - siguiente + 1) < 25;
$$;
