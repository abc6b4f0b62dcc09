-- The tax authority and the card gateway as they are played on one's own machine. A hosted project has neither.

create schema simulador;

-- The tax authority --------------------------------------------------------------------------

-- What it should answer, the newest rule first; without any it checks and accepts.
create table simulador.hacienda (
  id bigint generated always as identity primary key,
  -- Null: every business.
  company_id uuid,
  para text not null default 'dte' check (para in ('dte', 'evento', 'consulta')),
  modo text not null default 'acepta' check (modo in (
    'acepta', 'rechaza', 'sin_respuesta', 'credenciales', 'acepta_y_calla', 'acepta_y_corta')),
  codigo_msg text,
  descripcion_msg text,
  observaciones text[] not null default '{}',
  demora_ms integer not null default 0 check (demora_ms >= 0),
  -- Answers left; null: until the rules are cleared.
  veces integer check (veces >= 0)
);
alter table simulador.hacienda enable row level security;

-- Its memory of documents and events, which is also the log that tests read.
create table simulador.documentos (
  id bigint generated always as identity primary key,
  nit text not null,
  ambiente text not null default '00' check (ambiente in ('00', '01')),
  numero_control text,
  codigo_generacion text not null unique default upper(gen_random_uuid()::text),
  estado text not null default 'aceptado' check (estado in ('aceptado', 'rechazado', 'anulado')),
  -- 40 characters, as the real ones have.
  sello text default to_char(now(), 'YYYY') || upper(replace(gen_random_uuid()::text, '-', '')) || 'PRUE',
  documento json,
  veces_recibido integer not null default 1,
  recibido_en timestamptz not null default now(),
  -- The backend's own answer about it is lost on the way to the phone.
  se_corta boolean not null default false
);
create index on simulador.documentos (numero_control);
alter table simulador.documentos enable row level security;

-- The card gateway ---------------------------------------------------------------------------

-- How it should behave, the newest rule first.
create table simulador.wompi (
  id bigint generated always as identity primary key,
  -- The account whose App ID is this id, as the demo's and the tests' are. Null: every account.
  company_id uuid,
  modo text not null default 'normal' check (modo in (
    'normal', 'llaves_malas', 'de_prueba', 'sin_respuesta')),
  demora_ms integer not null default 0 check (demora_ms >= 0)
);
alter table simulador.wompi enable row level security;

create table simulador.enlaces (
  id bigint generated always as identity primary key,
  -- What the merchant calls it.
  referencia text not null unique,
  -- The token it was made with: it holds, encrypted, the secret that signs its notices.
  ficha text not null,
  monto numeric(14,2) not null,
  producto text not null,
  webhook text not null,
  vence timestamptz not null,
  estado text not null default 'activo' check (estado in ('activo', 'desactivado', 'pagado'))
);
alter table simulador.enlaces enable row level security;

-- What it remembers of each attempt to pay.
create table simulador.transacciones (
  id uuid primary key,
  enlace_id bigint not null references simulador.enlaces on delete cascade,
  aprobada boolean not null,
  es_real boolean not null,
  codigo text,
  correo text,
  hecha_en timestamptz not null default now()
);
create index on simulador.transacciones (enlace_id);
alter table simulador.transacciones enable row level security;
