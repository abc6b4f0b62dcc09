-- Issued documents, their numbers, the money that came in for them, and what signs and sends them.

-- Rows of documents and money belong to the tests or to production, like the business at that moment.
create function privado.poner_ambiente() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.environment is null then
    new.environment := (select mh_environment from public.companies where id = new.company_id);
  end if;
  return new;
end $$;

-- Contingencies ------------------------------------------------------------------------------

create table public.contingency_events (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  -- Catalogue CAT-005.
  tipo_contingencia integer not null check (tipo_contingencia between 1 and 5),
  motivo_contingencia text,
  start_time timestamptz not null default now(),
  end_time timestamptz,
  status text check (status in ('processed', 'partial', 'error')),
  sello_recibido_at timestamptz,
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  unique (company_id, id),
  check (tipo_contingencia <> 5 or btrim(motivo_contingencia) <> '' and motivo_contingencia is not null)
);
create unique index contingency_events_abierta on public.contingency_events (company_id)
  where end_time is null;
create index on public.contingency_events (company_id, start_time desc);
call privado.abrir('contingency_events');
grant insert (id, company_id, tipo_contingencia, motivo_contingencia, start_time),
  update (end_time, status) on public.contingency_events to authenticated;
create policy del_negocio on public.contingency_events to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.contingency_events
  for each row execute function privado.poner_ambiente();

-- Documents ----------------------------------------------------------------------------------

create table public.dtes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  location_id uuid,
  document_type text not null check (document_type in (
    '01', '03', '04', '05', '06', '07', '08', '09', '11', '14', '15')),
  status text not null default 'draft' check (status in (
    'draft', 'transitorio', 'rejected', 'accepted', 'cancelled',
    'pending', 'signed', 'error', 'anulado', 'contingencia')),
  environment text check (environment in ('00', '01')),
  control_number text check (control_number ~ '^DTE-\d{2}-[A-Z0-9]{8}-\d{15}$'),
  generation_code text unique check (generation_code ~
    '^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$'),
  -- `json`: the order of keys and the writing of numbers are part of what is signed.
  dte_json json,
  -- The request the document was built from; resending and correcting start there.
  solicitud json,
  items jsonb,
  subtotal numeric(14,2) not null default 0,
  iva numeric(14,2) not null default 0,
  total numeric(14,2) not null default 0,
  retention_amount numeric(14,2),
  client_name text not null default '',
  client_nit text,
  client_nrc text,
  client_dui text,
  client_phone text,
  client_email text,
  client_direccion text,
  client_cod_actividad text,
  client_desc_actividad text,
  venta_tercero_nit text,
  venta_tercero_nombre text,
  emission_date date,
  emission_time time(0),
  signature text,
  is_contingency boolean not null default false,
  contingency_event_id uuid,
  tipo_contingencia integer check (tipo_contingencia between 1 and 5),
  transitorio_desde timestamptz,
  mh_response jsonb,
  mh_responded_at timestamptz,
  synced boolean,
  mh_submitted_at timestamptz,
  seal text,
  total_in_words text,
  -- No foreign key: commissions outlive the account.
  created_by_user_id uuid default auth.uid(),
  token text not null unique default privado.token_de_recibo(),
  pdf_url text,
  json_url text,
  email_sent_at timestamptz,
  email_sent_to text,
  whatsapp_sent_at timestamptz,
  whatsapp_sent_to text,
  invalidation_code text,
  invalidation_date timestamptz,
  invalidation_reason text,
  -- Somebody is sending it since then; the claim ends by itself after a minute.
  enviando_desde timestamptz,
  -- Named in a contingency report that the authority has sealed.
  informado_en timestamptz,
  created_at timestamptz not null default now(),
  unique (company_id, id),
  foreign key (company_id, location_id) references public.locations (company_id, id),
  foreign key (company_id, contingency_event_id) references public.contingency_events (company_id, id)
);
-- Numbers begin anew each year.
create unique index dtes_numero on public.dtes
  (company_id, environment, (extract(year from emission_date)), control_number);
create index on public.dtes (company_id, environment, created_at desc);
create index on public.dtes (company_id, created_at desc);
create index on public.dtes (company_id, document_type, created_at desc);
create index on public.dtes (company_id, status);
create index on public.dtes (company_id, venta_tercero_nit);
create index on public.dtes (contingency_event_id);
create index on public.dtes (location_id);

call privado.abrir('dtes', '{insert,update}', '{mh_submitted_at,seal,total_in_words,
  created_by_user_id,token,pdf_url,json_url,email_sent_at,email_sent_to,whatsapp_sent_at,
  whatsapp_sent_to,invalidation_code,invalidation_date,invalidation_reason,enviando_desde,
  informado_en}');
create policy del_negocio on public.dtes to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.dtes
  for each row execute function privado.poner_ambiente();

-- The amounts that a row repeats of its document: `montos` of `tiposDte`, for whoever is not trusted
-- to have used it.
create function privado.montos_del_documento(
  tipo text, documento json, out subtotal numeric, out iva numeric, out total numeric
) language sql immutable as $$
  select coalesce((r ->> case tipo when '07' then 'totalSujetoRetencion' when '09' then 'valorOperaciones'
           when '11' then 'totalGravada' when '14' then 'totalCompra' when '15' then 'valorTotal'
           else 'subTotalVentas' end)::numeric, 0),
         coalesce((case when tipo in ('11', '14', '15') then null when tipo = '01' then r ->> 'totalIva'
           when tipo = '07' then retenido when tipo = '09' then r ->> 'iva'
           else jsonb_path_query_first(r, '$.tributos[*] ? (@.codigo == "20")') ->> 'valor' end)::numeric, 0),
         coalesce((case tipo when '07' then retenido when '09' then r ->> 'liquidoApagar'
           when '15' then r ->> 'valorTotal'
           else coalesce(r ->> 'totalPagar', r ->> 'montoTotalOperacion') end)::numeric, 0)
    from (select (documento -> case tipo when '09' then 'cuerpoDocumento' else 'resumen' end)::jsonb as r) x,
         coalesce(r ->> 'totalIvaRetenido', r ->> 'totalIVAretenido') as retenido
$$;
grant execute on function privado.montos_del_documento to authenticated;

-- Every figure is read from the row, so the row says what its document says: whenever the app writes
-- it, and once more at the seal.
create function privado.copiar_del_documento() returns trigger language plpgsql as $$
declare
  identificacion json := new.dte_json -> 'identificacion';
begin
  if current_user = 'authenticated' or tg_op = 'UPDATE' and old.seal is null and new.seal is not null then
    select * into new.subtotal, new.iva, new.total
      from privado.montos_del_documento(new.document_type, new.dte_json);
    new.emission_date := coalesce((identificacion ->> 'fecEmi')::date, new.emission_date);
    new.emission_time := coalesce((identificacion ->> 'horEmi')::time, new.emission_time);
  end if;
  return new;
end $$;
create trigger copiar before insert or update on public.dtes
  for each row when (new.dte_json is not null) execute function privado.copiar_del_documento();

create function privado.cuidar_documento() returns trigger language plpgsql as $$
begin
  -- A sale to nobody in particular; its number is already taken and must not be lost over this.
  new.client_name := coalesce(new.client_name, '');
  if tg_op = 'UPDATE' and new.pdf_url is not distinct from old.pdf_url
    and (new.status, new.seal, new.control_number, new.dte_json::text)
      is distinct from (old.status, old.seal, old.control_number, old.dte_json::text) then
    new.pdf_url := null;
  end if;
  if current_user <> 'authenticated' then return new; end if;

  if tg_op = 'UPDATE' then
    if old.status in ('accepted', 'cancelled', 'anulado')
      or old.enviando_desde > now() - interval '60 seconds' then
      raise exception 'Este documento ya está en Hacienda: no se puede cambiar.' using errcode = '42501';
    end if;
    -- The client has taken it along. Only the authority's refusal opens it for a correction.
    if old.status = 'transitorio' and (
      new.transitorio_desde is null and old.transitorio_desde is not null
      or new.signature <> old.signature or new.dte_json::text is distinct from old.dte_json::text
      or to_jsonb(new) - '{dte_json,signature,transitorio_desde}'::text[]
        <> to_jsonb(old) - '{dte_json,signature,transitorio_desde}'::text[]) then
      raise exception 'Este documento ya se entregó y espera su sello: no se puede cambiar.'
        using errcode = '42501';
    end if;
    if new.document_type <> old.document_type then
      raise exception 'El tipo de un documento no se puede cambiar.' using errcode = '42501';
    end if;
    if old.environment is not null and new.environment is distinct from old.environment then
      raise exception 'Un documento no pasa de pruebas a producción ni al revés.' using errcode = '42501';
    end if;
  end if;
  if new.status not in ('draft', 'transitorio', 'rejected') then
    raise exception 'Ese estado sólo lo pone Hacienda.' using errcode = '42501';
  end if;
  if new.status = 'transitorio' and (new.environment is null or new.signature is null) then
    raise exception 'Un documento sin firma no se puede entregar sin sello.' using errcode = '42501';
  end if;
  return new;
end $$;
-- After `ambiente`, which fills what this one asks for: triggers run in the order of their names.
create trigger cuidar before insert or update on public.dtes
  for each row execute function privado.cuidar_documento();

create function privado.cuidar_contingencia() returns trigger language plpgsql as $$
begin
  if current_user <> 'authenticated' then return new; end if;
  if old.end_time is not null then
    raise exception 'Esta contingencia ya está cerrada.' using errcode = '42501';
  end if;
  if new.end_time is null or new.status is distinct from 'processed' then
    raise exception 'Una contingencia sólo se puede cerrar.' using errcode = '42501';
  end if;
  if exists (select from public.dtes where contingency_event_id = old.id
    and status not in ('accepted', 'cancelled', 'anulado', 'rejected')) then
    raise exception 'Esta contingencia tiene documentos por transmitir: finalízala para enviarlos.'
      using errcode = '42501';
  end if;
  return new;
end $$;
create trigger cuidar before update on public.contingency_events
  for each row execute function privado.cuidar_contingencia();

-- Money --------------------------------------------------------------------------------------

create table public.payments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  location_id uuid,
  amount numeric(14,2) not null,
  -- Never null: a null drops out of every `not in`, and the sale with it.
  payment_method text not null default '',
  payment_status text not null default 'completed',
  channel text,
  dte_id uuid,
  fsv_documento_id uuid,
  correlativo bigint,
  correlative_authorization_id uuid,
  created_by uuid,
  payment_date date not null,
  notes text,
  payer_email text,
  payer_name text,
  reference text,
  wompi_transaction_id text,
  wompi_authorization_code text,
  wompi_link_id text,
  wompi_link_url text,
  wompi_qr_url text,
  commission_fixed numeric(14,2),
  commission_percentage numeric,
  commission_total numeric(14,2),
  commission_reported numeric(14,2),
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  foreign key (company_id, location_id) references public.locations (company_id, id),
  foreign key (company_id, dte_id) references public.dtes (company_id, id) on delete set null (dte_id),
  -- A sale is taken back by its document, never by a payment that subtracts.
  constraint payments_venta_no_negativa
    check (amount >= 0 or payment_method = any ('{fondo_inicial,retiro,corte_caja}'))
);
-- Money of the gateway is noted once, also when the app repeats an insert whose answer was lost.
create unique index payments_transaccion on public.payments (company_id, wompi_transaction_id)
  where wompi_transaction_id is not null;
create index on public.payments (company_id, created_at);
create index on public.payments (dte_id);

call privado.abrir('payments', '{insert}', '{environment}');
grant update (dte_id) on public.payments to authenticated;
create policy del_negocio on public.payments to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.payments
  for each row execute function privado.poner_ambiente();

-- Place that a sale is credited to when nobody named one.
create function privado.lugar_de(company uuid, persona uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select coalesce(
    (select assigned_locations[1] from public.company_users
      where company_id = company and user_id = persona and is_active limit 1),
    (select min(id::text)::uuid from public.locations
      where company_id = company and is_active having count(*) = 1))
$$;
grant execute on function privado.lugar_de to authenticated;

create function privado.cuidar_pago() returns trigger language plpgsql as $$
begin
  if tg_op = 'UPDATE' then
    if current_user = 'authenticated' and old.dte_id is not null
      and new.dte_id is distinct from old.dte_id then
      raise exception 'Ese pago ya tiene su documento.' using errcode = '42501';
    end if;
    return new;
  end if;
  -- Who took the money is whoever asks, not whoever the request names.
  if current_user = 'authenticated' then new.created_by := auth.uid(); end if;
  new.location_id := coalesce(new.location_id, privado.lugar_de(new.company_id, new.created_by));
  new.payment_date := coalesce(new.payment_date, privado.dia_sv(now()));
  new.payment_method := coalesce(new.payment_method, '');
  return new;
end $$;
create trigger cuidar before insert or update on public.payments
  for each row execute function privado.cuidar_pago();

alter table public.dtes replica identity full;
alter table public.payments replica identity full;
alter publication supabase_realtime add table public.dtes, public.payments;

-- Numbers ------------------------------------------------------------------------------------

create table privado.numeracion (
  company_id uuid not null references public.companies on delete cascade,
  ambiente text not null check (ambiente in ('00', '01')),
  ejercicio integer not null,
  -- Establishment and point of sale, as in the control number. All types share one counter.
  serie text not null check (serie ~ '^[A-Z0-9]{8}$'),
  ultimo bigint not null check (ultimo >= 0),
  primary key (company_id, ambiente, ejercicio, serie)
);

-- Highest number of each series of a business that was deleted: whoever comes back with the same NIT
-- must not repeat what the authority holds.
create table privado.numeracion_recordada (
  nit text not null check (nit ~ '^\d+$'),
  ambiente text not null check (ambiente in ('00', '01')),
  ejercicio integer not null,
  serie text not null,
  ultimo bigint not null,
  primary key (nit, ambiente, ejercicio, serie)
);

-- The owner's answer to "did you issue with another system before?", one for each environment.
create table privado.numeracion_respuestas (
  company_id uuid not null references public.companies on delete cascade,
  ambiente text not null check (ambiente in ('00', '01')),
  origen text not null check (origen in ('heredada', 'desde_cero')),
  respondida_en timestamptz not null default now(),
  documentos jsonb not null default '[]',
  sellos jsonb not null default '[]',
  primary key (company_id, ambiente)
);

-- The number that was given for each purpose. Nobody who asks again, after a lost answer or from a
-- second phone, leaves a gap behind.
create table privado.numeros_dados (
  company_id uuid not null references public.companies on delete cascade,
  -- The document, and the number it had until then.
  para text not null check (length(para) <= 100),
  ambiente text,
  ejercicio integer,
  serie text,
  numero bigint,
  primary key (company_id, para)
);
alter table privado.numeros_dados enable row level security;

-- The backend calls it too, for what it issues by itself.
create function privado.numerar_dte(p_company_id uuid, p_establecimiento text, p_para text)
returns text language plpgsql as $$
declare
  empresa public.companies;
  segmento text;
  anio integer := extract(year from privado.dia_sv(now()));
  dado privado.numeros_dados;
begin
  perform privado.exigir_en_marcha(p_company_id);
  select * into empresa from public.companies where id = p_company_id;
  if empresa.mh_environment is null then
    raise exception 'Elige primero el ambiente de Hacienda en Ajustes.' using errcode = 'P0001';
  end if;
  segmento := upper(coalesce(nullif(p_establecimiento, ''),
    coalesce(nullif(empresa.cod_establecimiento_mh, ''), 'M001')
      || coalesce(nullif(empresa.cod_punto_venta_mh, ''), 'P001')));
  if segmento !~ '^[A-Z0-9]{8}$' then
    raise exception 'El código del establecimiento y el del punto de venta deben sumar 8 letras y números.'
      using errcode = '22023';
  end if;

  if p_para is not null then
    -- Holds the row until the number stands in it: whoever asks at the same moment waits here.
    insert into privado.numeros_dados as d (company_id, para) values (p_company_id, p_para)
    on conflict (company_id, para) do update set para = excluded.para returning * into dado;
    if (dado.ambiente, dado.ejercicio, dado.serie) = (empresa.mh_environment, anio, segmento) then
      return lpad(dado.numero::text, 15, '0');
    end if;
  end if;

  insert into privado.numeracion as n (company_id, ambiente, ejercicio, serie, ultimo)
  values (p_company_id, empresa.mh_environment, anio, segmento, 1 + coalesce((
    select r.ultimo from privado.numeracion_recordada r
     where r.nit = regexp_replace(empresa.nit, '\D', '', 'g') and r.ambiente = empresa.mh_environment
       and r.ejercicio = anio and r.serie = segmento), 0))
  on conflict (company_id, ambiente, ejercicio, serie) do update set ultimo = n.ultimo + 1
  returning ultimo into dado.numero;
  update privado.numeros_dados
     set ambiente = empresa.mh_environment, ejercicio = anio, serie = segmento, numero = dado.numero
   where company_id = p_company_id and para = p_para;
  return lpad(dado.numero::text, 15, '0');
end $$;

create function public.next_dte_number(
  p_company_id uuid, p_establecimiento text default null, p_para text default null
) returns text language plpgsql security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return privado.numerar_dte(p_company_id, p_establecimiento, p_para);
end $$;

create function public.estado_de_la_numeracion(p_company_id uuid) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  empresa public.companies;
  anio integer := extract(year from privado.dia_sv(now()));
begin
  perform privado.exigir_miembro(p_company_id);
  select * into empresa from public.companies where id = p_company_id;
  return json_build_object(
    'respondida', empresa.mh_environment is null or exists (
      select from privado.numeracion_respuestas
       where company_id = p_company_id and ambiente = empresa.mh_environment),
    'ya_emitio', exists (
      select from public.dtes
       where company_id = p_company_id and environment = empresa.mh_environment
         and control_number is not null
         and coalesce(emission_date, privado.dia_sv(created_at)) between make_date(anio, 1, 1) and make_date(anio, 12, 31)),
    'recordada', exists (
      select from privado.numeracion_recordada
       where nit = regexp_replace(empresa.nit, '\D', '', 'g') and ambiente = empresa.mh_environment
         and ejercicio = anio));
end $$;

-- The correlatives of one year's documents, series by series, for whoever looks for gaps.
create function public.numeros_emitidos(p_company_id uuid, p_ejercicio integer) returns json
language plpgsql stable security definer set search_path = '' as $$
declare
  ambiente text := (select mh_environment from public.companies where id = p_company_id);
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(s order by serie), '[]') from (
    select substr(control_number, 8, 8) as serie, array_agg(right(control_number, 15)::bigint) as correlativos
      from public.dtes
     where company_id = p_company_id and environment = ambiente
       and extract(year from emission_date) = p_ejercicio and control_number is not null
     group by 1) s);
end $$;

-- What signs and sends. Encrypted with the backend's master key before it comes here ---------

create table privado.credenciales_mh (
  company_id uuid primary key references public.companies on delete cascade,
  usuario text not null,
  clave_cifrada text not null,
  ficha_cifrada text,
  ficha_vence timestamptz,
  -- The authority blocks the user at the third refusal in a row.
  rechazos integer not null default 0,
  guardada_en timestamptz not null default now()
);

create table privado.llaves_de_firma (
  certificate_id uuid primary key references public.certificates on delete cascade,
  llave_cifrada text not null,
  -- Checks what somebody else stored as a signature, without touching the private key.
  llave_publica text not null
);

-- Every document handed to the authority, as it was: its answer may be lost, or the row changed since.
create table privado.envios (
  id bigint generated always as identity primary key,
  dte_id uuid not null references public.dtes on delete cascade,
  dte_json json not null,
  signature text not null,
  -- The row as it was sent. When the authority turns out to hold a try that nobody answered, the row
  -- goes back to all it said then: amounts, client and articles too.
  fila jsonb,
  enviado_en timestamptz not null default now(),
  -- Null while nobody knows what the authority made of it: it is asked before anything is sent again.
  respondido_en timestamptz
);
create index on privado.envios (dte_id, id desc);

alter table privado.numeracion enable row level security;
alter table privado.numeracion_recordada enable row level security;
alter table privado.numeracion_respuestas enable row level security;
alter table privado.credenciales_mh enable row level security;
alter table privado.llaves_de_firma enable row level security;
alter table privado.envios enable row level security;

-- Events handed to the authority that it has not answered yet. Their effects are booked from here, so
-- that one whose answer was lost counts as soon as the authority is found to hold it.
create table privado.eventos_enviados (
  id bigint generated always as identity primary key,
  company_id uuid not null references public.companies on delete cascade,
  event_type text not null,
  -- The document, contingency or month that it is about.
  asunto text not null,
  event_code text not null,
  event_json json not null,
  environment text not null,
  -- What its effects need and the event itself does not say.
  datos jsonb not null default '{}',
  enviado_en timestamptz not null default now()
);
create index on privado.eventos_enviados (company_id, asunto);
alter table privado.eventos_enviados enable row level security;

-- Who is at it right now, for work that spans several requests and so no transaction can guard.
create table privado.turnos (
  clave text primary key,
  dueno uuid not null,
  vence timestamptz not null
);
alter table privado.turnos enable row level security;

-- A report names generation codes: a document that got a new one has yet to be reported.
create function privado.olvidar_informe() returns trigger language plpgsql as $$
begin
  new.informado_en := null;
  return new;
end $$;
create trigger olvidar_informe before update of generation_code on public.dtes
  for each row when (old.generation_code is distinct from new.generation_code)
  execute function privado.olvidar_informe();

-- Once, however many phones try and however often they ask again ------------------------------

-- Which phone is issuing a document. The others wait: two at once would sign, renumber and correct
-- under each other's hands.
create table privado.emisiones (
  -- No foreign key: a document is claimed before it is stored.
  dte_id uuid primary key,
  aparato text not null check (length(aparato) <= 100),
  vence timestamptz not null
);
alter table privado.emisiones enable row level security;

create function privado.tomar_emision(p_dte_id uuid, p_aparato text) returns boolean language plpgsql as $$
begin
  -- The phone that has it may come again: its last answer, or its farewell, was lost.
  insert into privado.emisiones as e values (p_dte_id, p_aparato, now() + interval '2 minutes')
  on conflict (dte_id) do update set aparato = excluded.aparato, vence = excluded.vence
    where e.aparato = excluded.aparato or e.vence < now();
  return found;
end $$;

create function public.reclamar_emision(p_dte_id uuid, p_aparato text) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  negocio uuid := (select company_id from public.dtes where id = p_dte_id);
begin
  if negocio is not null then perform privado.exigir_miembro(negocio); end if;
  return privado.tomar_emision(p_dte_id, p_aparato);
end $$;

create function public.soltar_emision(p_dte_id uuid, p_aparato text) returns void
language sql security definer set search_path = '' as $$
  delete from privado.emisiones where dte_id = p_dte_id and aparato = p_aparato or vence < now()
$$;

-- Documents whose goods have left the stock.
create table privado.existencias_bajadas (
  dte_id uuid primary key references public.dtes on delete cascade,
  bajadas_en timestamptz not null default now()
);
alter table privado.existencias_bajadas enable row level security;

-- Lowers the stock of what a document sold, as its stored request lists it, by the rule of
-- `decrement_stock`. The backend calls it too, for what it issues by itself.
create function privado.bajar_existencias(dte uuid) returns void language plpgsql as $$
begin
  insert into privado.existencias_bajadas (dte_id) values (dte) on conflict do nothing;
  if not found then return; end if;
  -- In one order for everybody: two baskets with the same goods would each hold what the other waits for.
  perform from public.products p join public.dtes d on d.company_id = p.company_id
    where d.id = dte
      and p.id::text in (select i ->> 'product_id' from json_array_elements(d.solicitud -> 'items') i)
    order by p.id for no key update of p;
  update public.products p
     set stock = case when p.stock > 0 then greatest(p.stock - v.cantidad, 0) else p.stock end
    from (
      select d.company_id, i ->> 'product_id' as producto,
             sum(greatest(ceil((i ->> 'quantity')::numeric), 1))::integer as cantidad
        from public.dtes d, json_array_elements(d.solicitud -> 'items') i
       where d.id = dte group by 1, 2) v
   where p.company_id = v.company_id and p.id::text = v.producto;
end $$;

create function public.bajar_existencias(p_dte_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro((select company_id from public.dtes where id = p_dte_id));
  perform privado.bajar_existencias(p_dte_id);
end $$;
