-- Charges through the business's own account at the card gateway.

-- The business's keys, encrypted with the backend's master key. Replaced ones stay for a while: the
-- notices of links made under them are signed with them.
create table privado.llaves_wompi (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  llaves_cifradas text not null,
  ficha_cifrada text,
  ficha_vence timestamptz,
  conectada_en timestamptz not null default now(),
  reemplazada_en timestamptz
);
create unique index on privado.llaves_wompi (company_id) where reemplazada_en is null;
alter table privado.llaves_wompi enable row level security;

create table public.payment_intents (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  amount numeric(14,2) not null check (amount > 0),
  status text not null default 'pending' check (status in (
    'pending', 'paid', 'declined', 'cancelled', 'expired')),
  -- Who issues the document once it is paid; null = a simplified invoice, in the same moment.
  mode text check (mode in ('cobro_only', 'porcion_dividida', 'cuenta_por_cobrar')),
  url_enlace text,
  url_qr text check (url_qr ~ '^https?://'),
  referencia text,
  wompi_authorization_code text,
  wompi_tx_id text,
  payer_email text,
  correlativo bigint,
  fsv_documento_id uuid,
  dte_id uuid,
  rail text not null check (rail in ('enlace', 'quickpay')),
  descripcion text not null,
  vence_en timestamptz not null,
  receptor jsonb,
  tipo_documento text not null default '01' check (tipo_documento in ('01', '03')),
  -- The sale's whole emission request, which the backend issues from; null for a part of a split.
  solicitud json,
  -- Its `dteId`: all charges of one sale share it.
  venta_id uuid,
  canal text not null default 'pos',
  -- Made without mode: it gets a simplified invoice, also when it is left for later.
  simplificada boolean not null default false,
  id_enlace text,
  -- The keys it was made under.
  llaves_id uuid,
  -- The gateway's word on whether the money is real.
  es_productivo boolean,
  location_id uuid,
  mesa_cuenta_id uuid,
  created_by uuid not null,
  -- The claim to issue. `reclamado_en` null with "backend" = released by the app, nobody at it yet.
  reclamado_por text check (reclamado_por in ('app', 'backend')),
  reclamado_en timestamptz,
  reclamado_sesion uuid,
  -- The backend has nothing more to do for it: its document is out, or left to a person.
  atendido_en timestamptz,
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  foreign key (company_id, fsv_documento_id) references public.fsv_documentos (company_id, id),
  foreign key (company_id, dte_id) references public.dtes (company_id, id),
  foreign key (company_id, location_id) references public.locations (company_id, id)
);
create index on public.payment_intents (company_id, created_at desc);
create index on public.payment_intents (status, updated_at);
create index on public.payment_intents (dte_id);
create index on public.payment_intents (company_id, venta_id);
create index payment_intents_sin_atender on public.payment_intents (company_id, updated_at)
  where status = 'paid' and atendido_en is null and (dte_id is null or reclamado_por = 'backend');
call privado.abrir('payment_intents');
grant update (mode) on public.payment_intents to authenticated;
create policy del_negocio on public.payment_intents to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.payment_intents
  for each row execute function privado.poner_ambiente();

create function privado.cuidar_cobro() returns trigger language plpgsql as $$
begin
  -- On a paid charge this is the instant of the payment.
  new.updated_at := case when new.status <> old.status then now() else old.updated_at end;
  if current_user = 'authenticated' and new.mode is distinct from old.mode and not (
    coalesce(new.mode, '') = 'cuenta_por_cobrar' and coalesce(old.mode, 'cobro_only') = 'cobro_only'
    and old.status = 'pending' and old.tipo_documento <> '03' and old.mesa_cuenta_id is null) then
    raise exception 'Ese cobro no se puede dejar por cobrar.' using errcode = '42501';
  end if;
  return new;
end $$;
create trigger cuidar before update on public.payment_intents
  for each row execute function privado.cuidar_cobro();

-- A charge's payment bears the charge's id. Only the backend writes it, and whoever links it to a
-- document gives the charge its document.
create function privado.cuidar_pago_de_cobro() returns trigger language plpgsql as $$
begin
  if current_user = 'authenticated' and exists (select from public.payment_intents where id = new.id) then
    raise exception 'El dinero de un cobro con Wompi se anota solo.' using errcode = '42501';
  end if;
  return new;
end $$;
create trigger de_cobro before insert on public.payments
  for each row execute function privado.cuidar_pago_de_cobro();

create function privado.enlazar_cobro() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.payment_intents set dte_id = new.dte_id
   where id = new.id and company_id = new.company_id and dte_id is null;
  return null;
end $$;
create trigger enlazar_cobro after update of dte_id on public.payments
  for each row when (new.dte_id is not null) execute function privado.enlazar_cobro();

alter table public.payment_intents replica identity full;
alter publication supabase_realtime add table public.payment_intents;

create table public.consent_records (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  user_id uuid not null,
  consent_type text not null,
  tos_version text not null,
  created_at timestamptz not null default now()
);
create index on public.consent_records (company_id, user_id);
call privado.abrir('consent_records', '{insert}');
create policy propios on public.consent_records to authenticated
  using (user_id = (select auth.uid()) and company_id = any (array(select privado.mis_empresas())));

-- What the business pays for its card charges, month by month.
create table public.merchant_fee_charges (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  period text not null check (period ~ '^\d{4}-\d{2}$'),
  volume numeric(14,2) not null default 0,
  tx_count integer not null default 0,
  fee_percent numeric not null default 0,
  fee_amount numeric(14,2) not null default 0,
  status text not null,
  created_at timestamptz not null default now(),
  unique (company_id, period)
);
call privado.abrir('merchant_fee_charges');
create policy de_quien_dirige on public.merchant_fee_charges for select to authenticated
  using (privado.dirijo(company_id));

-- The claim: one party issues the document of a paid charge ----------------------------------

-- The charge, when the caller's business has it; raises otherwise.
create function privado.mi_cobro(cobro uuid) returns void
language plpgsql stable as $$
begin
  perform privado.exigir_miembro((select company_id from public.payment_intents where id = cobro));
end $$;

create function public.reclamar_emision_del_cobro(p_intent_id uuid, p_quien text default 'app') returns json
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.mi_cobro(p_intent_id);
  update public.payment_intents
     set reclamado_por = 'app', reclamado_en = now(), reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid
   where id = p_intent_id and p_quien = 'app' and status = 'paid' and mode = 'cobro_only' and dte_id is null
     and (reclamado_por is null or reclamado_en < now() - interval '2 minutes');
  return json_build_object('reclamado', found);
end $$;

create function public.cerrar_emision_del_cobro(p_intent_id uuid, p_dte_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.mi_cobro(p_intent_id);
  update public.payment_intents set dte_id = p_dte_id, reclamado_en = null
   where id = p_intent_id and dte_id is null
     and reclamado_por = 'app' and reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid;
end $$;

create function public.soltar_emision_del_cobro(p_intent_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.mi_cobro(p_intent_id);
  update public.payment_intents set reclamado_por = 'backend', reclamado_en = null, reclamado_sesion = null
   where id = p_intent_id and dte_id is null
     and reclamado_por = 'app' and reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid;
end $$;

-- Paid charges that are the backend's turn. A phone that watches one gets a minute to claim it. A claim
-- of the backend's own that lapsed is taken up again also with its document out: the mail may be missing.
-- A part of a split has no sale to issue: it shows here when no document has named it in good time.
create view privado.cobros_por_emitir as
  select id, company_id, updated_at from public.payment_intents
   where status = 'paid' and atendido_en is null and (dte_id is null or reclamado_por = 'backend')
     and fsv_documento_id is null
     and (solicitud is not null or mode = 'porcion_dividida' and updated_at < now() - interval '15 minutes')
     and case when reclamado_por is not null then coalesce(reclamado_en < now() - interval '2 minutes', true)
              when mode = 'cobro_only' then updated_at < now() - interval '60 seconds'
              else true end;

create function public.expirar_cobros_vencidos(p_company_id uuid) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  vencidos integer;
begin
  perform privado.exigir_miembro(p_company_id);
  update public.payment_intents set status = 'expired'
   where company_id = p_company_id and status = 'pending' and vence_en < now();
  get diagnostics vencidos = row_count;
  return vencidos;
end $$;
