-- Running sums, kept as documents change, so that no screen has to read a business's whole history.
-- `ambiente` is '' for rows from before the business had an environment.

-- What a document adds to the sales: a credit note takes away, purchases and withholdings do nothing.
create function privado.signo_de_venta(tipo text) returns integer language sql immutable as $$
  select case when tipo in ('01', '03', '06', '11') then 1 when tipo = '05' then -1 else 0 end
$$;
grant execute on function privado.signo_de_venta to authenticated;

-- Month by month ---------------------------------------------------------------------------------

create table privado.meses (
  company_id uuid not null references public.companies on delete cascade,
  ambiente text not null,
  mes date not null,
  aceptados integer not null default 0,
  sin_sello integer not null default 0,
  borradores integer not null default 0,
  rechazados integer not null default 0,
  anulados integer not null default 0,
  retornos integer not null default 0,
  -- Of sealed documents and of those handed over in a contingency.
  facturado numeric not null default 0,
  -- VAT of sealed sales and valid simplified invoices, less that of returns.
  debito numeric not null default 0,
  primary key (company_id, ambiente, mes)
);
alter table privado.meses enable row level security;

-- Each month's VAT on sales in the business's environment, for whoever belongs to it, and the backend.
create function privado.debitos(company uuid) returns table (mes date, debito numeric)
language sql stable security definer set search_path = '' as $$
  select m.mes, m.debito from privado.meses m join public.companies c on c.id = m.company_id
   where c.id = company and m.ambiente = c.mh_environment and (auth.uid() is null or privado.soy_miembro(company))
$$;
grant execute on function privado.debitos to authenticated;

-- Adds (`veces` 1) or takes back (-1). One row for each month: two sales never wait for each other's.
create function privado.sumar_al_mes(
  company uuid, entorno text, dia date, veces integer, estado text, total numeric, iva numeric
) returns void language plpgsql as $$
begin
  insert into privado.meses as m
  select c.id, coalesce(entorno, ''), date_trunc('month', dia::timestamp),
         veces * (estado = 'accepted')::integer, veces * (estado = 'transitorio')::integer,
         veces * (estado = 'draft')::integer, veces * (estado = 'rejected')::integer,
         veces * (estado in ('cancelled', 'anulado'))::integer, veces * (estado = 'retorno')::integer,
         veces * total, veces * iva
    -- Nothing is kept for a business that is being deleted.
    from public.companies c where c.id = company
  on conflict (company_id, ambiente, mes) do update set
    aceptados = m.aceptados + excluded.aceptados, sin_sello = m.sin_sello + excluded.sin_sello,
    borradores = m.borradores + excluded.borradores, rechazados = m.rechazados + excluded.rechazados,
    anulados = m.anulados + excluded.anulados, retornos = m.retornos + excluded.retornos,
    facturado = m.facturado + excluded.facturado, debito = m.debito + excluded.debito;
end $$;

-- What each receptor bought ----------------------------------------------------------------------

create function privado.cifras(numero text) returns text language sql immutable as $$
  select coalesce(regexp_replace(numero, '\D', '', 'g'), '')
$$;
grant execute on function privado.cifras to authenticated;

-- What a client's history lists: sealed sales, notes and remissions, also those invalidated since.
create function privado.es_del_historial(tipo text, estado text) returns boolean language sql immutable as $$
  select tipo in ('01', '03', '04', '05', '06', '11') and estado in ('accepted', 'cancelled')
$$;

-- Documents name their receptor by numbers, not by a key: one row for each set of them, in digits.
create table privado.receptores (
  company_id uuid not null references public.companies on delete cascade,
  ambiente text not null,
  nit text not null,
  dui text not null,
  nrc text not null,
  documentos integer not null,
  compras integer not null,
  facturado numeric not null,
  -- El Salvador's clock.
  ultima timestamp not null,
  primary key (company_id, nit, dui, nrc, ambiente)
);
alter table privado.receptores enable row level security;

create function privado.sumar_documento(d public.dtes, veces integer) returns void language plpgsql as $$
declare
  signo integer := privado.signo_de_venta(d.document_type);
  sellado integer := (d.status = 'accepted')::integer;
begin
  perform privado.sumar_al_mes(d.company_id, d.environment, coalesce(d.emission_date, privado.dia_sv(d.created_at)),
    veces, d.status, d.total * signo * (d.status in ('accepted', 'transitorio'))::integer, d.iva * signo * sellado);
  if not privado.es_del_historial(d.document_type, d.status)
    or privado.cifras(concat(d.client_nit, d.client_dui, d.client_nrc)) = '' then return; end if;
  insert into privado.receptores as r
  select c.id, coalesce(d.environment, ''), privado.cifras(d.client_nit), privado.cifras(d.client_dui),
         privado.cifras(d.client_nrc), veces * sellado,
         veces * sellado * (d.document_type in ('01', '03', '11'))::integer, veces * sellado * signo * d.total,
         coalesce(d.emission_date + coalesce(d.emission_time, '00:00'), d.created_at at time zone 'UTC' - interval '6 hours')
    from public.companies c where c.id = d.company_id
  on conflict (company_id, nit, dui, nrc, ambiente) do update set
    documentos = r.documentos + excluded.documentos, compras = r.compras + excluded.compras,
    facturado = r.facturado + excluded.facturado, ultima = greatest(r.ultima, excluded.ultima);
end $$;

-- Keeping them -----------------------------------------------------------------------------------

create function privado.sumar_simplificada(f public.fsv_documentos, veces integer) returns void language sql as $$
  select privado.sumar_al_mes(f.company_id, f.environment, f.fecha_sv, veces, '', 0,
    case when f.anulado_at is null then f.total - round(f.total / 1.13, 2) else 0 end)
$$;

create function privado.sumar_retorno(e public.dte_events, veces integer) returns void language sql as $$
  select privado.sumar_al_mes(e.company_id, e.environment, privado.dia_sv(e.created_at), veces, 'retorno', 0,
    -coalesce((e.event_json -> 'resumen' ->> 'totalIva')::numeric, 0))
   where e.event_type = '18' and e.status = 'accepted'
$$;

create function privado.llevar_las_sumas() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_table_name = 'dtes' then
    if tg_op <> 'INSERT' then perform privado.sumar_documento(old, -1); end if;
    if tg_op <> 'DELETE' then perform privado.sumar_documento(new, 1); end if;
  elsif tg_table_name = 'fsv_documentos' then
    if tg_op <> 'INSERT' then perform privado.sumar_simplificada(old, -1); end if;
    if tg_op <> 'DELETE' then perform privado.sumar_simplificada(new, 1); end if;
  else
    if tg_op <> 'INSERT' then perform privado.sumar_retorno(old, -1); end if;
    if tg_op <> 'DELETE' then perform privado.sumar_retorno(new, 1); end if;
  end if;
  return null;
end $$;
-- Other triggers set columns that the statement doesn't name, so every update is looked at.
create trigger sumas_al_cambiar after update on public.dtes for each row
  when ((old.status, old.environment, old.document_type, old.total, old.iva, old.emission_date, old.created_at,
         old.client_nit, old.client_dui, old.client_nrc) is distinct from
        (new.status, new.environment, new.document_type, new.total, new.iva, new.emission_date, new.created_at,
         new.client_nit, new.client_dui, new.client_nrc))
  execute function privado.llevar_las_sumas();
create trigger sumas after insert or delete on public.dtes
  for each row execute function privado.llevar_las_sumas();
create trigger sumas after insert or delete or update of anulado_at, environment, fecha_sv, total
  on public.fsv_documentos for each row execute function privado.llevar_las_sumas();
create trigger sumas after insert or delete or update on public.dte_events
  for each row execute function privado.llevar_las_sumas();

-- Reading them -----------------------------------------------------------------------------------

-- The figures of every saved client that has bought, by its id. A NIT may be a DUI, in either column;
-- a business without an environment counts both.
create function public.resumen_de_clientes(p_company_id uuid) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  entorno text := (select mh_environment from public.companies where id = p_company_id);
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with clientes as materialized (
      select id, n.* from public.clients,
             lateral (values ('nit', privado.cifras(nit)), ('nrc', privado.cifras(nrc))) n (clase, numero)
       where company_id = p_company_id and n.numero <> ''
    ), receptores as materialized (
      select r.*, n.* from privado.receptores r,
             lateral (values ('nit', r.nit), ('nit', r.dui), ('nrc', r.nrc)) n (clase, numero)
       where r.company_id = p_company_id and n.numero <> '' and (entorno is null or r.ambiente = entorno)
    ), suyos as (
      -- One that is found by two of its numbers counts once.
      select distinct c.id, r.ambiente, r.nit, r.dui, r.nrc, r.facturado, r.documentos, r.compras, r.ultima
        from clientes c join receptores r using (clase, numero)
    )
    select coalesce(json_object_agg(id, resumen), '{}') from (
      select id, json_build_object('facturado', sum(facturado), 'documentos', sum(documentos),
               'compras', sum(compras), 'ultima', to_char(max(ultima), 'YYYY-MM-DD"T"HH24:MI:SS"-06:00"')) as resumen
        from suyos group by id) sumados);
end $$;

create index dtes_por_nit on public.dtes (company_id, privado.cifras(client_nit)) where client_nit is not null;
create index dtes_por_dui on public.dtes (company_id, privado.cifras(client_dui)) where client_dui is not null;
create index dtes_por_nrc on public.dtes (company_id, privado.cifras(client_nrc)) where client_nrc is not null;

-- With the caller's own rights, row security would keep the planner from using those indexes.
create function public.documentos_del_cliente(p_company_id uuid, p_nit text, p_nrc text) returns setof public.dtes
language plpgsql stable security definer set search_path = '' as $$
declare
  su_nit text := nullif(privado.cifras(p_nit), '');
  su_nrc text := nullif(privado.cifras(p_nrc), '');
begin
  perform privado.exigir_miembro(p_company_id);
  return query select * from public.dtes d
   where d.company_id = p_company_id and privado.es_del_historial(d.document_type, d.status) and (
     d.client_nit is not null and privado.cifras(d.client_nit) = su_nit
     or d.client_dui is not null and privado.cifras(d.client_dui) = su_nit
     or d.client_nrc is not null and privado.cifras(d.client_nrc) = su_nrc);
end $$;

-- The document that a credit note corrects is the one its lines name.
create index dtes_acreditados on public.dtes (company_id, (dte_json -> 'cuerpoDocumento' -> 0 ->> 'numeroDocumento'))
  where document_type = '05';

-- What the other credit notes took of a document. An invalidated note frees what it had taken;
-- one on its way has taken it already.
create function public.ya_acreditado(p_company_id uuid, p_ambiente text, p_codigo text, p_salvo uuid)
returns numeric language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(sum(total), 0) from public.dtes
           where document_type = '05' and dte_json -> 'cuerpoDocumento' -> 0 ->> 'numeroDocumento' = p_codigo
             and company_id = p_company_id and environment = p_ambiente
             and status in ('accepted', 'transitorio') and id is distinct from p_salvo);
end $$;
