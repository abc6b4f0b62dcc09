-- Charges through the business's own account at the card gateway.

-- Charges ------------------------------------------------------------------------------------

create table public.payment_intents (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  amount numeric(14,2) not null check (amount > 0),
  status text not null default 'pending' check (status in (
    'pending', 'paid', 'declined', 'cancelled', 'expired')),
  -- Who issues the document once it is paid. `cobro_only`: the phone at the counter, or the backend when that one
  -- doesn't. `cuenta_por_cobrar`: the backend, since the customer pays later. `porcion_dividida`: whoever closes
  -- the sale that this is a part of. Null: a simplified invoice goes out with the payment.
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
  -- The request of the whole sale, which the backend issues from; null for a part of a split.
  solicitud json,
  -- The id that the sale's document bears. All charges of one sale share it.
  venta_id uuid,
  canal text not null default 'pos',
  -- Made without `mode`: it gets a simplified invoice, also when it is left to be paid later.
  simplificada boolean not null default false,
  id_enlace text,
  -- The keys it was made under.
  llaves_id uuid,
  -- The gateway's word on whether the money is real.
  es_productivo boolean,
  location_id uuid,
  mesa_cuenta_id uuid,
  created_by uuid not null,
  -- Who is issuing its document. "backend" without `reclamado_en`: the app let go of it, and nobody is at it.
  reclamado_por text check (reclamado_por in ('app', 'backend')),
  reclamado_en timestamptz,
  reclamado_sesion uuid,
  -- Since when the backend has nothing more to do for it: its document is out, or left to a person.
  atendido_en timestamptz,
  environment text check (environment in ('00', '01')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  -- Since when its link is in the customer's hands, and nobody waits for it at the counter.
  mandado_en timestamptz,
  -- When the gateway is asked next what its link has taken; null when there is nothing left to ask.
  consultar_en timestamptz default now() + interval '2 minutes',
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
create index on public.payment_intents (consultar_en) where consultar_en is not null;
call privado.abrir('payment_intents');
grant update (mode, mandado_en) on public.payment_intents to authenticated;
create policy del_negocio on public.payment_intents to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger ambiente before insert on public.payment_intents
  for each row execute function privado.poner_ambiente();
alter table public.payment_intents replica identity full;
alter publication supabase_realtime add table public.payment_intents;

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

-- A charge that ended unpaid is asked about once more: somebody may have been paying at that moment.
create function privado.volver_a_consultar() returns trigger language plpgsql as $$
begin
  new.consultar_en := case when new.status <> 'paid' then now() + interval '2 minutes' end;
  return new;
end $$;
create trigger volver_a_consultar before update of status on public.payment_intents for each row
  when (old.status <> new.status) execute function privado.volver_a_consultar();

create view privado.cobros_por_consultar as
  select id from public.payment_intents where consultar_en <= now() and status <> 'paid' and id_enlace is not null;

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

-- The business's keys ------------------------------------------------------------------------

-- Encrypted with the backend's master key. Replaced ones stay for a while: the gateway signs its notices with
-- the keys that the link was made under.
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
call privado.pesar_filas('privado.llaves_wompi');

-- Replaced keys go once no notice can come for their links: the gateway repeats one for days.
create function privado.olvidar_llaves() returns void language sql as $$
  delete from privado.llaves_wompi l where reemplazada_en is not null and not exists (
    select from public.payment_intents i
     where i.company_id = l.company_id and i.llaves_id = l.id and i.vence_en > now() - interval '7 days')
$$;

-- Who issues the document of a paid charge ---------------------------------------------------

-- Raises unless the charge is one of the caller's business.
create function privado.mi_cobro(cobro uuid) returns void
language plpgsql stable as $$
begin
  perform privado.exigir_miembro((select company_id from public.payment_intents where id = cobro));
end $$;

-- The phone at whose counter it was paid issues it, if it says so before the backend takes its turn. Its claim
-- lapses after two minutes.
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
  update public.payment_intents i set dte_id = p_dte_id, reclamado_en = null
   where id = p_intent_id and dte_id is null
     and reclamado_por = 'app' and reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid
     and exists (select from public.dtes d
       where d.id = p_dte_id and d.company_id = i.company_id and privado.cubre(d, i.id));
end $$;

create function public.soltar_emision_del_cobro(p_intent_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.mi_cobro(p_intent_id);
  update public.payment_intents set reclamado_por = 'backend', reclamado_en = null, reclamado_sesion = null
   where id = p_intent_id and dte_id is null
     and reclamado_por = 'app' and reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid;
end $$;

-- Paid charges that are the backend's turn. A phone that watches one has a minute to claim it. What the backend
-- itself left unfinished comes up again, also with its document out: the mail may be missing. A part of a split
-- has no sale to issue, and comes up when no document has named it in good time.
create view privado.cobros_por_emitir as
  select id, company_id, updated_at from public.payment_intents
   where status = 'paid' and atendido_en is null and (dte_id is null or reclamado_por = 'backend')
     and fsv_documento_id is null
     and (solicitud is not null or mode = 'porcion_dividida' and updated_at < now() - interval '15 minutes')
     and case when reclamado_por is not null then coalesce(reclamado_en < now() - interval '2 minutes', true)
              when mode = 'cobro_only' then updated_at < now() - interval '60 seconds'
              else true end;

-- Terms and fee ------------------------------------------------------------------------------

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

-- Businesses that lack last month's row.
create view privado.por_facturar as
  select id from public.companies c
   where (cobros_enabled or exists (select from public.payment_intents where company_id = c.id and status = 'paid'))
     and not exists (select from public.merchant_fee_charges where company_id = c.id
       and period = to_char(privado.dia_sv(now()) - interval '1 month', 'YYYY-MM'));

-- One row for each whole month since the last one that was billed, however many those are. The first is that in
-- which the business accepted the fee or was first paid. Owners could write any date of acceptance, or none: what
-- was charged is billed all the same, and months without a charge are noted for a year at most.
create function privado.facturar_cobros(negocio uuid, porcentaje numeric) returns void language sql as $$
  insert into public.merchant_fee_charges
    (company_id, period, volume, tx_count, fee_percent, fee_amount, status)
  select c.id, to_char(mes, 'YYYY-MM'), pagado.monto, pagado.cobros, porcentaje,
         round(pagado.monto * porcentaje / 100, 2),
         case when pagado.cobros > 0 then 'pending' else 'skipped_zero' end
    from public.companies c
   cross join lateral (select date_trunc('month', privado.dia_sv(now())::timestamp) as este) hoy
   cross join lateral (select min(created_at) as primero from public.payment_intents
     where company_id = c.id and status = 'paid') cobrado
   cross join lateral (select to_date(max(period), 'YYYY-MM') + interval '1 month' as sigue
     from public.merchant_fee_charges where company_id = c.id) facturado
   cross join lateral generate_series(
     coalesce(sigue, date_trunc('month', privado.dia_sv(
       least(greatest(coalesce(c.cobros_terms_accepted_at, c.created_at), now() - interval '1 year'), primero))::timestamp)),
     este - interval '1 month', interval '1 month') mes
   cross join lateral (select coalesce(sum(amount), 0) as monto, count(*) as cobros from public.payment_intents
     where company_id = c.id and status = 'paid'
       -- The fee is on real money, whatever the authority's environment.
       and es_productivo is not false
       and updated_at >= (mes + interval '6 hours') at time zone 'UTC'
       and updated_at < (mes + interval '1 month 6 hours') at time zone 'UTC') pagado
   where c.id = negocio and (c.cobros_enabled or primero is not null)
  on conflict (company_id, period) do nothing
$$;
