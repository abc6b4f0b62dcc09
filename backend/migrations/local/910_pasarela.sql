-- What the simulated gateway remembers of each attempt to pay.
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
