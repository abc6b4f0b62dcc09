-- Columns that tables get later. `privado.abrir` gives its rights column by column and runs once.

-- Opens one column to signed-in people, for the named commands ("insert", "update"), and bounds what it
-- may hold as `abrir` does. Reading needs nothing: it is granted for the whole table.
create procedure privado.abrir_columna(tabla regclass, columna name, comandos text[] default '{}')
language plpgsql as $$
declare
  tipo regtype := (select atttypid from pg_attribute where attrelid = tabla and attname = columna);
  comando text;
begin
  if tipo = 'numeric'::regtype then
    execute format('alter table %s add constraint %I check (abs(%I) < ''Infinity'')',
      tabla, 'cifra_finita_' || columna, columna);
  elsif tipo = any ('{text,json,jsonb}'::regtype[]) then
    execute format('alter table %s add constraint %I check (%s)', tabla, 'texto_acotado_' || columna,
      case tipo when 'text'::regtype then format('octet_length(%I) <= 5000', columna)
        else format('pg_column_size(%I) <= 4000000', columna) end);
  end if;
  foreach comando in array comandos loop
    execute format('grant %s (%I) on %s to authenticated', comando, columna, tabla);
  end loop;
end $$;

-- The sale that a payment was taken for: the id that its document bears or will bear. Parts of one sale
-- share it, so whoever opens that sale again, on any phone, finds what was already charged.
alter table public.payments add column venta_id uuid;
create index on public.payments (company_id, venta_id) where venta_id is not null;
call privado.abrir_columna('public.payments', 'venta_id', '{insert}');

-- Money of a sale that already had its document: since when it has been handed back.
alter table public.payments add column devuelto_en timestamptz;
call privado.abrir_columna('public.payments', 'devuelto_en');
