-- What the area files can't say about data of version 1.2.0: which columns and constraints its tables lack or lose, and
-- what their rows hold there. It runs first. Whatever else has changed since is taken from those files.

-- Data that were begun with version 1.1.0 have these two beside the ones that took their place.
drop procedure if exists privado.dar_acceso, privado.dar_acceso_a_columna;

-- What large taxpayers kept back is filled in at the end.
alter table privado.meses add column retenido numeric not null default 0;

-- Each document begins as a sale of its own. Changing the type fills the column without a trigger, and without telling
-- phones of every row.
alter table public.dtes add column venta_id uuid;
alter table public.dtes alter column venta_id type uuid using id;
alter table public.dtes alter column venta_id set default gen_random_uuid(), alter column venta_id set not null;
