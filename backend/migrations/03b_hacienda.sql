-- What talking to the tax authority needs beyond the documents: answers may be lost, and several
-- phones and functions ask at once. Builds on 03_emision.sql.

-- Checks what somebody else stored as a signature, without touching the private key.
alter table privado.llaves_de_firma add column llave_publica text not null;

-- Null while nobody knows what the authority made of it: it is asked before anything is sent again.
alter table privado.envios add column respondido_en timestamptz;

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
