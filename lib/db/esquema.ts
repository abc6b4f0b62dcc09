/**
 * Holds the SQL that builds the phone's database and the table names that queries put into their
 * text. The names stand both here and in the SQL, so a renamed table must change in both. An
 * existing table is left as it is: a column added to its `create table` reaches new installations
 * only, and older ones need a statement of their own that can be repeated at each opening. Default
 * settings go in with `insert or ignore`, so a changed value such as theme 'dark' is kept. Order
 * matters: a table comes before its indexes and rows.
 */
export const TABLES = {
  CACHE: 'cache',
  COMPANIES_CACHE: 'companies_cache',
  DTES: 'dtes',
  SYNC_QUEUE: 'sync_queue',
  SETTINGS: 'settings',
} as const;

/**
 * The whole local database, applied at every opening: each statement changes nothing where its work
 * is done. Times that the app writes are milliseconds; the defaults in seconds serve only the
 * settings below.
 */
export const SQLITE_SCHEMA = `
create table if not exists cache (
  key text primary key,
  value text not null,
  expires_at integer,
  created_at integer default (strftime('%s', 'now'))
);
create table if not exists companies_cache (
  id text primary key,
  legal_name text not null,
  nit text not null,
  updated_at integer default (strftime('%s', 'now'))
);
create table if not exists dtes (
  id text primary key,
  company_id text not null,
  document_type text default '01',
  client_name text not null,
  client_nit text,
  client_phone text,
  items text not null,
  subtotal real not null,
  iva real not null,
  total real not null,
  status text default 'draft',
  control_number text,
  generation_code text,
  mh_response text,
  synced integer default 0,
  sync_attempts integer default 0,
  last_sync_attempt integer,
  created_at integer default (strftime('%s', 'now')),
  updated_at integer default (strftime('%s', 'now'))
);
create index if not exists idx_dtes_synced on dtes (synced);
create index if not exists idx_dtes_company on dtes (company_id);
create index if not exists idx_dtes_status on dtes (status);
create index if not exists idx_dtes_created_at on dtes (created_at desc);
-- Earlier installations kept a reserve of correlatives here. None is taken on the phone.
drop table if exists correlativo_reserva;
create table if not exists sync_queue (
  id text primary key,
  operation text not null,
  table_name text not null,
  record_id text not null,
  data text,
  priority integer default 0,
  attempts integer default 0,
  last_attempt integer,
  created_at integer default (strftime('%s', 'now'))
);
create index if not exists idx_sync_queue_priority on sync_queue (priority desc, created_at asc);
create table if not exists settings (
  key text primary key,
  value text not null,
  updated_at integer default (strftime('%s', 'now'))
);
insert or ignore into settings (key, value) values
  ('sync_enabled', '1'),
  ('wifi_only', '0'),
  ('auto_backup', '1'),
  ('notifications_enabled', '1'),
  ('theme', 'system');
`;
