-- The cash day: which sales belong to it, what they add up to, and its close.

-- Which rows belong to a day -----------------------------------------------------------------

-- Money that was taken before its document. The request names it from the start; it is linked only
-- once the document is out, which a refusal may put off for days.
create function privado.pagos_nombrados(solicitud json) returns uuid[]
language plpgsql immutable parallel safe as $$
declare
  pagos json := solicitud #> '{cierre,pagos}';
begin
  if json_typeof(pagos) is distinct from 'array' then return null; end if;
  return array(select pago::uuid from json_array_elements_text(pagos) pago
    where pago ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$');
end $$;
grant execute on function privado.pagos_nombrados to authenticated;
create index dtes_pagos_nombrados on public.dtes using gin (privado.pagos_nombrados(solicitud))
  with (fastupdate = off);
create index dtes_dia on public.dtes (company_id, coalesce(emission_date, privado.dia_sv(created_at)));

-- `offset 0` keeps a subquery apart, here and below: it is read by its own index and worked out once,
-- whatever the planner believes about the size of the business.
create function privado.documento_del_pago(pago public.payments) returns uuid
language plpgsql stable as $$
begin
  return (select d.id from (
      select id, company_id, created_at from public.dtes
       where privado.pagos_nombrados(solicitud) @> array[pago.id] offset 0) d
     where d.company_id = pago.company_id order by d.created_at limit 1);
end $$;

-- Payments and drawer movements of some days, each with the document it is meant for.
create function privado.pagos_de_caja(negocio uuid, desde date, hasta date) returns table (
  id uuid, dia date, location_id uuid, amount numeric, payment_method text, es_venta boolean,
  dte_id uuid, fsv_documento_id uuid, anulado boolean, created_by uuid, created_at timestamptz,
  wompi_transaction_id text, wompi_authorization_code text
) language sql stable as $$
  select p.id, privado.dia_sv(p.created_at), coalesce(p.location_id, f.location_id), p.amount,
         p.payment_method, p.payment_method <> all ('{fondo_inicial,retiro,corte_caja}'),
         case when p.dte_id is not null or p.fsv_documento_id is not null then p.dte_id
              else privado.documento_del_pago(p) end,
         p.fsv_documento_id, f.anulado_at is not null, p.created_by, p.created_at,
         p.wompi_transaction_id, p.wompi_authorization_code
    from public.payments p
    left join lateral (
      select location_id, anulado_at from public.fsv_documentos where id = p.fsv_documento_id offset 0) f on true
   where p.company_id = negocio
     and p.created_at >= (desde + interval '6 hours') at time zone 'UTC'
     and p.created_at < (hasta + interval '30 hours') at time zone 'UTC'
     and p.environment is not distinct from (select mh_environment from public.companies where id = negocio)
$$;

-- A document belongs to the day of its first payment, and without one to its own: yesterday's sale
-- that is documented today is not in today's drawer.
create function privado.documentos_de_caja(negocio uuid, desde date, hasta date) returns table (
  id uuid, dia date, location_id uuid, document_type text, status text, total numeric, es_venta boolean,
  control_number text, client_name text, created_by_user_id uuid, created_at timestamptz, dte_json json
) language sql stable as $$
  select d.id, d.dia, d.location_id, d.document_type, d.status, d.total,
         -- The types are those with `cobra` in `tiposDte`.
         d.document_type in ('01', '03', '11') and d.status not in ('cancelled', 'anulado'),
         d.control_number, d.client_name, d.created_by_user_id, d.created_at, d.dte_json
    from (
      select id from public.dtes where company_id = negocio
         and coalesce(emission_date, privado.dia_sv(created_at)) between desde and hasta
      union
      select dte_id from privado.pagos_de_caja(negocio, desde, hasta)) posibles
   cross join lateral (
      select d.*, coalesce(
          privado.dia_sv((select min(created_at) from (
            select created_at from public.payments where dte_id = d.id offset 0) enlazados)),
          privado.dia_sv((select min(created_at) from (
            select company_id, created_at from public.payments
             where id = any (privado.pagos_nombrados(d.solicitud)) offset 0) nombrados
             where company_id = negocio)),
          d.emission_date, privado.dia_sv(d.created_at)) as dia
        from public.dtes d where d.id = posibles.id offset 0) d
   where d.dia between desde and hasta
     and d.environment is not distinct from (select mh_environment from public.companies where id = negocio)
$$;

-- The rows that the app sums a day from, all as of one moment: a payment that is being linked
-- meanwhile counts neither twice nor not at all.
create function public.dia_de_caja(p_company_id uuid, p_fecha date) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with pagos as materialized (
      select id, location_id, amount, payment_method, dte_id, fsv_documento_id, created_by, created_at,
             wompi_transaction_id, wompi_authorization_code
        from privado.pagos_de_caja(p_company_id, p_fecha, p_fecha))
    select json_build_object(
      'dtes', (select coalesce(json_agg(d order by created_at, id), '[]') from (
        select id, location_id, document_type, status, total, control_number, client_name,
               created_by_user_id, created_at,
               resumen -> 'pagos' as pagos, resumen -> 'condicionOperacion' as condicion
          from (select *, dte_json -> 'resumen' as resumen
                  from privado.documentos_de_caja(p_company_id, p_fecha, p_fecha) offset 0) x) d),
      'pagos', (select coalesce(json_agg(pagos order by created_at, id), '[]') from pagos),
      'fsv', (select coalesce(json_agg(f order by correlativo), '[]') from (
          select id from public.fsv_documentos where company_id = p_company_id and fecha_sv = p_fecha
          union select fsv_documento_id from pagos) suyos
        cross join lateral (
          select id, location_id, correlativo, total, entregado_at, anulado_at
            from public.fsv_documentos where id = suyos.id offset 0) f)));
end $$;

-- What a day adds up to ----------------------------------------------------------------------

-- How a document was paid, as `resumirDia` reads it.
create function privado.cobros_del_documento(resumen json, total numeric)
returns table (codigo text, monto numeric) language sql immutable as $$
  select coalesce(codigo, case when resumen ->> 'condicionOperacion' = '2' then '13' else '' end),
         case when suma > 0 then monto
              when orden < cuantos then round(total / cuantos, 2)
              else total - round(total / cuantos, 2) * (cuantos - 1) end
    from (
      select codigo, monto, sum(monto) over () as suma, count(*) over () as cuantos, row_number() over () as orden
        from (select) siempre_uno left join (
          select btrim(pago ->> 'codigo') as codigo,
                 case when pago ->> 'montoPago' ~ '^\s*-?\d{1,12}(\.\d+)?\s*$'
                   then round((pago ->> 'montoPago')::numeric, 2) else 0 end as monto
            from json_array_elements(case when json_typeof(resumen -> 'pagos') = 'array'
              and resumen ->> 'condicionOperacion' is distinct from '2' then resumen -> 'pagos' end) pago
        ) pagos on codigo <> '') partes
$$;

create type privado.suma_de_caja as (
  location_id uuid, cantidad integer, venta_gravada numeric, efectivo numeric, tarjeta numeric,
  transferencia numeric, digital numeric, credito numeric, desconocido numeric,
  fondo_inicial numeric, retiros numeric
);

-- One row for each place that had a sale or a movement; no place is one too. With `juntos` one row in
-- all, of `lugar` alone when it is named.
create function privado.sumar_dia(negocio uuid, fecha date, juntos boolean default false, lugar uuid default null)
returns setof privado.suma_de_caja language plpgsql stable as $$
begin
  return query
  with pagos as materialized (select * from privado.pagos_de_caja(negocio, fecha, fecha)),
  documentos as materialized (
    select location_id, total, dte_json -> 'resumen' as resumen
      from privado.documentos_de_caja(negocio, fecha, fecha) where es_venta),
  sueltos as (select * from pagos where es_venta and dte_id is null and not anulado),
  partidas (location_id, clase, monto, hora) as (
    select location_id, 'venta', total, null::timestamptz from documentos
    union all select location_id, 'venta', amount, null from sueltos
    union all select location_id, payment_method, amount, created_at from pagos where not es_venta
    union all
    select location_id, case when codigo = '01' then 'efectivo' when codigo in ('02', '03') then 'tarjeta'
        when codigo in ('04', '05', '14') then 'transferencia'
        when codigo in ('08', '09', '11', '12') then 'digital'
        when codigo = '13' then 'credito' else 'desconocido' end, monto, null
      from (
        select location_id, codigo, monto from documentos, privado.cobros_del_documento(resumen, total)
        union all select location_id, btrim(payment_method), amount from sueltos) cobros
    -- A day without anything has its one row too.
    union all select lugar, null, null, null where juntos)
  select case when juntos then lugar else location_id end,
         (count(*) filter (where clase = 'venta'))::integer,
         -- The day's total, as in a close made by hand: what was sold on credit stands apart.
         coalesce(sum(monto) filter (where clase in ('efectivo', 'tarjeta', 'transferencia', 'digital', 'desconocido')), 0),
         coalesce(sum(monto) filter (where clase = 'efectivo'), 0),
         coalesce(sum(monto) filter (where clase = 'tarjeta'), 0),
         coalesce(sum(monto) filter (where clase = 'transferencia'), 0),
         coalesce(sum(monto) filter (where clase = 'digital'), 0),
         coalesce(sum(monto) filter (where clase = 'credito'), 0),
         coalesce(sum(monto) filter (where clase = 'desconocido'), 0),
         coalesce((array_agg(monto order by hora desc) filter (where clase = 'fondo_inicial'))[1], 0),
         coalesce(sum(monto) filter (where clase in ('retiro', 'corte_caja')), 0)
    from partidas where lugar is null or location_id = lugar group by 1;
end $$;

create function public.cierre_del_dia(
  p_company_id uuid, p_fecha date, p_location_id uuid default null, p_por_local boolean default false
) returns table (
  location_id uuid, cantidad integer, venta_gravada numeric, efectivo numeric, tarjeta numeric,
  transferencia numeric, digital numeric, credito numeric, desconocido numeric,
  fondo_inicial numeric, retiros numeric
) language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return query select * from privado.sumar_dia(p_company_id, p_fecha, p_por_local is not true, p_location_id);
end $$;

-- The days on which the nightly close finds a sale, in a stretch of at most two months.
create function public.dias_con_ventas(p_company_id uuid, p_desde date, p_hasta date) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  hasta date := least(p_hasta, p_desde + 62);
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(dia order by dia), '[]') from (
    select dia from privado.documentos_de_caja(p_company_id, p_desde, hasta) where es_venta
    union
    select dia from privado.pagos_de_caja(p_company_id, p_desde, hasta)
     where es_venta and dte_id is null and not anulado) dias);
end $$;

-- Closes -------------------------------------------------------------------------------------

create table public.cierres_caja (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  location_id uuid,
  fecha date not null,
  -- The day's receipts, for the monthly declaration: their kind and their first and last number.
  tipo_documento text check (tipo_documento in ('02', '97')),
  doc_del text,
  doc_al text,
  cantidad integer,
  -- With the VAT inside.
  venta_gravada numeric(14,2) not null default 0,
  venta_exenta numeric(14,2) not null default 0,
  venta_no_sujeta numeric(14,2) not null default 0,
  efectivo numeric(14,2) not null default 0,
  tarjeta numeric(14,2) not null default 0,
  transferencia numeric(14,2) not null default 0,
  digital numeric(14,2),
  credito numeric(14,2),
  desconocido numeric(14,2),
  fondo_inicial numeric(14,2) not null default 0,
  retiros numeric(14,2) not null default 0,
  -- Null: nobody counted.
  efectivo_contado numeric(14,2) check (efectivo_contado >= 0),
  notas text,
  -- Null: closed by itself at midnight.
  cerrado_por uuid,
  dte_event_id uuid,
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  -- The app knows a second close by PostgreSQL's own words, "duplicate key".
  unique nulls not distinct (company_id, environment, fecha, location_id),
  foreign key (company_id, location_id) references public.locations (company_id, id),
  foreign key (company_id, dte_event_id) references public.dte_events (company_id, id)
);
create index on public.cierres_caja (dte_event_id);
call privado.abrir('cierres_caja', '{insert,update}',
  '{cantidad,digital,credito,desconocido,dte_event_id,environment}');
create policy del_negocio on public.cierres_caja to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.cierres_caja
  for each row execute function privado.poner_ambiente();

create function privado.cuidar_cierre() returns trigger language plpgsql as $$
begin
  if tg_op = 'UPDATE' and exists (
    select from public.dte_events where id = old.dte_event_id and status = 'accepted') then
    raise exception 'Ese cierre ya llegó a Hacienda: no se puede editar.' using errcode = 'P0001';
  end if;
  if current_user <> 'authenticated' then return new; end if;

  new.cerrado_por := case tg_op when 'INSERT' then auth.uid() else old.cerrado_por end;
  if tg_op = 'UPDATE' and not privado.dirijo(old.company_id) then
    -- A recount asks its row back and reads an empty answer as "not allowed".
    if to_jsonb(new) - 'efectivo_contado' = to_jsonb(old) - 'efectivo_contado' then return null; end if;
    raise exception 'Tu usuario no puede cambiar este cierre. Pídeselo a quien administra el negocio.'
      using errcode = '42501';
  end if;
  if new.fecha > privado.dia_sv(now()) then
    raise exception 'Ese día todavía no llega: no se puede cerrar.' using errcode = '23514';
  end if;
  if least(new.venta_gravada, new.venta_exenta, new.venta_no_sujeta) < 0 then
    raise exception 'Lo vendido no puede ser negativo.' using errcode = '23514';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update on public.cierres_caja
  for each row execute function privado.cuidar_cierre();

-- What the wizard does not ask for comes from the day's rows. Runs after `cuidar`.
create function privado.sumar_cierre() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  tiquetes bigint := substring(new.doc_al from '(?:^|-)(\d{1,18})$')::bigint
    - substring(new.doc_del from '(?:^|-)(\d{1,18})$')::bigint + 1;
  dia privado.suma_de_caja;
begin
  if new.tipo_documento is not null and coalesce(tiquetes, 0) not between 1 and 999999999 then
    raise exception 'Revisa el primer y el último número de tus recibos.' using errcode = '23514';
  end if;
  -- A close from before the business changed its environment keeps the figures of its own.
  if new.environment is distinct from (select mh_environment from public.companies where id = new.company_id) then
    return new;
  end if;
  select * into dia from privado.sumar_dia(new.company_id, new.fecha)
   where location_id is not distinct from new.location_id;
  -- A register's tickets stand in no other row.
  new.cantidad := case when new.tipo_documento = '97' then tiquetes else coalesce(dia.cantidad, 0) end;
  new.digital := coalesce(dia.digital, 0);
  new.credito := coalesce(dia.credito, 0);
  new.desconocido := coalesce(dia.desconocido, 0);
  return new;
end $$;
create trigger sumar before insert or update on public.cierres_caja
  for each row execute function privado.sumar_cierre();

-- Closes a day for every place that sold and was closed by nobody. It may run again at any time.
create function privado.cerrar_dias(dia date default privado.dia_sv(now()) - 1) returns void
language sql as $$
  insert into public.cierres_caja (
    company_id, location_id, fecha, tipo_documento, doc_del, doc_al, venta_gravada,
    efectivo, tarjeta, transferencia, fondo_inicial, retiros, notas)
  select c.id, s.location_id, dia, case when recibos.primero is not null then '02' end,
         recibos.primero, recibos.ultimo, s.venta_gravada,
         s.efectivo, s.tarjeta, s.transferencia, s.fondo_inicial, s.retiros, 'Cierre automático'
    from public.companies c
   cross join lateral privado.sumar_dia(c.id, dia) s
   cross join lateral (
      select min(correlativo)::text as primero, max(correlativo)::text as ultimo from public.fsv_documentos
       where company_id = c.id and fecha_sv = dia and location_id is not distinct from s.location_id) recibos
   where s.cantidad > 0
  on conflict do nothing
$$;

-- The Z book ---------------------------------------------------------------------------------

-- What an authorised register printed at the end of a day. Its ticket numbers are real whatever the
-- business's environment, and a stored one is neither changed nor deleted.
create table public.cortes_z (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  location_id uuid,
  caja text check (caja = btrim(caja) and caja <> ''),
  fecha date not null,
  numero_z bigint check (numero_z >= 0),
  doc_del bigint not null check (doc_del >= 0),
  doc_al bigint not null check (doc_al < 1e15),
  -- What is missing to the size of the range was voided.
  cantidad integer not null,
  -- As printed; `gravada_es_bruta` says whether the VAT is inside.
  venta_gravada numeric(14,2) not null check (venta_gravada >= 0),
  venta_exenta numeric(14,2) not null default 0 check (venta_exenta >= 0),
  venta_no_sujeta numeric(14,2) not null default 0 check (venta_no_sujeta >= 0),
  iva numeric(14,2) check (iva >= 0),
  total numeric(14,2) check (total >= 0),
  base_gravada numeric(14,2) check (base_gravada >= 0),
  gravada_es_bruta boolean,
  veredicto text not null check (veredicto in ('verificado', 'revisar')),
  origen text not null default 'manual' check (origen in ('manual', 'foto')),
  notas text,
  created_at timestamptz not null default now(),
  check (cantidad between 1 and doc_al - doc_del + 1),
  foreign key (company_id, location_id) references public.locations (company_id, id),
  -- No place counts as one place, and no register number as one register.
  constraint cortes_z_sin_solape exclude using gist (
    company_id with =, (coalesce(location_id, company_id)) with =, (coalesce(caja, '')) with =,
    int8range(doc_del, doc_al, '[]') with &&)
);
create index on public.cortes_z (company_id, fecha);
create index on public.cortes_z (company_id, location_id, caja, doc_al desc);
create index on public.cortes_z (location_id);
call privado.abrir('cortes_z', '{insert}');
create policy del_negocio on public.cortes_z to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
