-- What follows an issued document, and simplified invoices with the ranges they are numbered from.

create extension if not exists btree_gist;

-- Events reported to the authority: returns, invalidations, contingencies, monthly declarations.
create table public.dte_events (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  dte_id uuid,
  event_type text not null check (event_type in ('17', '18', 'invalidacion', 'contingencia')),
  status text not null check (status in ('accepted', 'rejected')),
  event_code text not null,
  event_json json,
  seal text,
  metadata jsonb,
  mh_response jsonb,
  -- Of a monthly declaration: which month ("YYYY-MM") and which kind of receipts.
  periodo text check (periodo ~ '^\d{4}-\d{2}$'),
  tipo_documento text check (tipo_documento in ('02', '97')),
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  unique (company_id, id),
  foreign key (company_id, dte_id) references public.dtes (company_id, id)
);
create index on public.dte_events (dte_id);
create index on public.dte_events (company_id, event_type, created_at);
call privado.abrir('dte_events');
create policy del_negocio on public.dte_events for select to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.dte_events
  for each row execute function privado.poner_ambiente();

-- Ranges of numbers --------------------------------------------------------------------------

create table public.correlative_authorizations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  tipo_documento text not null check (tipo_documento in ('02', '97')),
  resolucion text,
  serie text,
  rango_desde bigint not null check (rango_desde >= 0),
  rango_hasta bigint not null,
  siguiente bigint not null,
  vigencia_hasta date,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  unique (company_id, id),
  check (rango_desde <= rango_hasta and siguiente between rango_desde and rango_hasta + 1),
  constraint correlative_authorizations_sin_cruce exclude using gist (
    company_id with =, tipo_documento with =, coalesce(serie, '') with =,
    int8range(rango_desde, rango_hasta, '[]') with &&)
);
call privado.abrir('correlative_authorizations', '{insert}', '{serie,vigencia_hasta}');
create policy del_negocio on public.correlative_authorizations to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger a_solo_el_dueno before insert on public.correlative_authorizations
  for each row execute function privado.solo_el_dueno();

create function privado.cuidar_rango() returns trigger language plpgsql as $$
declare
  otro public.correlative_authorizations;
begin
  if new.rango_hasta < new.rango_desde then
    raise exception 'El último número tiene que ser mayor o igual que el primero.' using errcode = '23514';
  end if;
  if current_user = 'authenticated' then new.siguiente := new.rango_desde; end if;
  select * into otro from public.correlative_authorizations
   where company_id = new.company_id and tipo_documento = new.tipo_documento
     and serie is not distinct from new.serie
     and rango_desde <= new.rango_hasta and rango_hasta >= new.rango_desde limit 1;
  if found then
    raise exception 'Ese rango se cruza con otro que ya cargaste: del N.º % al N.º %.',
      otro.rango_desde, otro.rango_hasta using errcode = '23P01';
  end if;
  return new;
end $$;
create trigger cuidar before insert on public.correlative_authorizations
  for each row execute function privado.cuidar_rango();

-- Simplified invoices ------------------------------------------------------------------------

create table public.fsv_documentos (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  location_id uuid,
  correlativo bigint not null,
  serie text,
  total numeric(14,2) not null check (total > 0),
  fecha_sv date not null,
  token text not null unique default privado.token_de_recibo(),
  documento json not null,
  entregado_at timestamptz,
  entregado_via text check (entregado_via in ('whatsapp', 'correo', 'otro')),
  entregado_a text,
  anulado_at timestamptz,
  anulado_motivo text,
  eoe_event_id uuid,
  correlative_authorization_id uuid,
  solicitud_id uuid,
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  unique (company_id, id),
  unique (company_id, solicitud_id),
  unique nulls not distinct (company_id, serie, correlativo),
  foreign key (company_id, location_id) references public.locations (company_id, id),
  foreign key (company_id, eoe_event_id) references public.dte_events (company_id, id),
  foreign key (company_id, correlative_authorization_id)
    references public.correlative_authorizations (company_id, id)
);
create index on public.fsv_documentos (company_id, fecha_sv);
create index on public.fsv_documentos (company_id, created_at desc);
call privado.abrir('fsv_documentos');
grant update (entregado_at, entregado_via, entregado_a) on public.fsv_documentos to authenticated;
create policy del_negocio on public.fsv_documentos to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.fsv_documentos
  for each row execute function privado.poner_ambiente();

alter table public.payments
  add foreign key (company_id, fsv_documento_id) references public.fsv_documentos (company_id, id),
  add foreign key (company_id, correlative_authorization_id)
    references public.correlative_authorizations (company_id, id);
create index on public.payments (fsv_documento_id);

-- Takes the next authorised number and stores the receipt in one step. The backend calls it too, for
-- charges that were paid with nobody at the counter.
create function privado.numerar_fsv(
  company uuid, importe numeric, contenido json, dia date, lugar uuid, solicitud uuid
) returns json language plpgsql as $$
declare
  rango public.correlative_authorizations;
  hecho public.fsv_documentos;
begin
  -- Locked first and chosen afterwards: whoever waited here sees the numbers taken meanwhile.
  perform from public.correlative_authorizations
    where company_id = company and tipo_documento = '02' and is_active order by id for update;

  select * into hecho from public.fsv_documentos where company_id = company and solicitud_id = solicitud;
  if found then
    select * into rango from public.correlative_authorizations where id = hecho.correlative_authorization_id;
  -- A gateway charge that was given up can still be paid, and brings its sale's document. Said before
  -- "no numbers left", which would send the seller on to a Factura.
  elsif exists (select from public.payment_intents i
    where i.company_id = company and i.venta_id = numerar_fsv.solicitud and i.status = 'paid') then
    raise exception 'ya_pagada: Esta venta ya se pagó con Wompi.' using errcode = 'P0001';
  else
    select * into rango from public.correlative_authorizations
     where company_id = company and tipo_documento = '02' and is_active
     -- Usable ones first, then those that only lack time: that is the reason to tell.
     order by siguiente <= rango_hasta and coalesce(vigencia_hasta >= privado.dia_sv(now()), true) desc,
       siguiente <= rango_hasta desc, created_at desc, id limit 1;
    if not found then
      raise exception 'sin_rango_autorizado: Todavía no tienes correlativos autorizados.' using errcode = 'P0001';
    elsif rango.siguiente > rango.rango_hasta then
      raise exception 'rango_agotado: Se te acabaron los correlativos.' using errcode = 'P0001';
    elsif rango.vigencia_hasta < privado.dia_sv(now()) then
      raise exception 'rango_vencido: Tu rango de correlativos venció.' using errcode = 'P0001';
    end if;
    update public.correlative_authorizations set siguiente = siguiente + 1 where id = rango.id;
    insert into public.fsv_documentos (company_id, location_id, correlativo, serie, total, fecha_sv,
      documento, correlative_authorization_id, solicitud_id)
    values (company, lugar, rango.siguiente, rango.serie, importe, dia, contenido, rango.id, solicitud)
    returning * into hecho;
  end if;

  return json_build_object('id', hecho.id, 'token', hecho.token, 'correlativo', hecho.correlativo,
    'serie', hecho.serie, 'resolucion', rango.resolucion, 'rango_desde', rango.rango_desde,
    'rango_hasta', rango.rango_hasta, 'fecha_emision', hecho.created_at, 'fecha_sv', hecho.fecha_sv,
    'total', hecho.total, 'documento', hecho.documento);
end $$;

-- What the app sends is counted and declared as it stands: the row must say what the receipt says.
create function privado.revisar_fsv(company uuid, importe numeric, contenido json, dia date, solicitud uuid)
returns void language plpgsql stable as $$
declare
  totales json := contenido -> 'totales';
  gravada numeric := round(importe / 1.13, 2);
begin
  if ((totales ->> 'total')::numeric, (totales ->> 'gravada')::numeric, (totales ->> 'iva')::numeric)
    is distinct from (round(importe, 2), gravada, importe - gravada) then
    raise exception 'El total no es el que dice la Factura Simplificada.' using errcode = '22023';
  end if;
  -- A day's play for a sale across midnight. A repeated request gets its receipt whenever it comes.
  if dia not between privado.dia_sv(now()) - 1 and privado.dia_sv(now()) + 1 and not exists (
    select from public.fsv_documentos where company_id = company and solicitud_id = solicitud) then
    raise exception 'fecha_lejana: Una Factura Simplificada lleva la fecha de hoy.' using errcode = '22023';
  end if;
end $$;

create function public.emitir_fsv(
  p_company_id uuid, p_total numeric, p_documento json, p_fecha_sv date,
  p_location_id uuid default null, p_tipo_documento text default '02', p_solicitud uuid default null,
  p_canal text default null
) returns json language plpgsql security definer set search_path = '' as $$
declare
  recibo json;
begin
  if not privado.soy_miembro(p_company_id) then
    raise exception 'forbidden: No tienes acceso a este negocio.' using errcode = '42501';
  end if;
  perform privado.exigir_en_marcha(p_company_id);
  perform privado.revisar_fsv(p_company_id, p_total, p_documento, p_fecha_sv, p_solicitud);
  if p_tipo_documento is distinct from '02' then
    raise exception 'sin_rango_autorizado: De ese tipo de documento no se toman números aquí.'
      using errcode = 'P0001';
  end if;
  recibo := privado.numerar_fsv(p_company_id, p_total, p_documento, p_fecha_sv, p_location_id, p_solicitud);
  -- With a channel the money is noted too, under the receipt's id: a repeated request notes nothing more.
  insert into public.payments (id, company_id, location_id, amount, payment_method, channel,
    fsv_documento_id, correlativo, correlative_authorization_id, created_by, payment_date)
  select id, company_id, location_id, total, coalesce(documento ->> 'metodoPago', '01'), p_canal,
         id, correlativo, correlative_authorization_id, auth.uid(), fecha_sv
    from public.fsv_documentos f where id = (recibo ->> 'id')::uuid and p_canal is not null
     and not exists (select from public.payments where fsv_documento_id = f.id);
  return recibo;
end $$;

-- Owner, or a member whom the owner lets invalidate.
create function privado.puedo_anular(company uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return privado.soy_dueno(company) or exists (
    select from public.company_users
     where company_id = company and user_id = auth.uid() and is_active and can_cancel_dtes);
end $$;

create function public.anular_fsv(p_fsv_id uuid, p_motivo text) returns json
language plpgsql security definer set search_path = '' as $$
declare
  hecho public.fsv_documentos;
begin
  select * into hecho from public.fsv_documentos where id = p_fsv_id for update;
  perform privado.exigir_miembro(hecho.company_id);
  if not privado.puedo_anular(hecho.company_id) then
    raise exception 'Tu usuario no puede anular documentos.' using errcode = '42501';
  elsif hecho.anulado_at is not null then
    raise exception 'Esta Factura Simplificada ya está anulada. Una anulación no se deshace.'
      using errcode = 'P0001';
  elsif length(coalesce(btrim(p_motivo), '')) < 5 then
    raise exception 'Escribe por qué se anula. Es lo que vas a tener que poder explicar si te lo preguntan.'
      using errcode = 'P0001';
  end if;
  update public.fsv_documentos set anulado_at = now(), anulado_motivo = btrim(p_motivo) where id = hecho.id;
  return json_build_object('correlativo', hecho.correlativo, 'requiere_correccion', hecho.eoe_event_id is not null);
end $$;

-- Finding a document -------------------------------------------------------------------------

create extension if not exists pg_trgm;
create index dtes_texto on public.dtes using gin (
  (client_name || chr(10) || coalesce(control_number, '') || chr(10) || coalesce(generation_code, '')) gin_trgm_ops);

-- The newest documents whose client, number or code holds a text, in the business's environment; with
-- `p_referibles`, only standing sealed ones of those types. With the caller's own rights, row security
-- would keep the planner from using the index; and each text needs a plan of its own.
create function public.buscar_documentos(
  p_company_id uuid, p_texto text, p_cuantos integer, p_referibles text[] default null
) returns setof public.dtes
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  ambiente text := (select mh_environment from public.companies where id = p_company_id);
  patron text := '%' || regexp_replace(left(p_texto, 200), '([\\%_])', '\\\1', 'g') || '%';
begin
  perform privado.exigir_miembro(p_company_id);
  return query select * from public.dtes
   where company_id = p_company_id and (ambiente is null or environment = ambiente)
     and (p_texto = '' or
       client_name || chr(10) || coalesce(control_number, '') || chr(10) || coalesce(generation_code, '') ilike patron)
     and (p_referibles is null or
       document_type = any (p_referibles) and seal is not null and status not in ('cancelled', 'anulado'))
   order by created_at desc limit least(p_cuantos, 500);
end $$;
