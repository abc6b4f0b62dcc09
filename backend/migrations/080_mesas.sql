-- The restaurant: its tables, who pays at each, what they ordered, and who is expected.
-- Several waiters serve one table, each from what his phone last read, so what guards money is here.

create table public.restaurant_tables (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  table_number text not null check (char_length(table_number) between 1 and 12
    and table_number = btrim(table_number) and replace(table_number, '-', '') !~ '[\x01-\x1f!-/:-@[-`{-~]'),
  capacity integer not null default 4 check (capacity between 1 and 99),
  shape text not null default 'square' check (shape in ('square', 'round', 'rect')),
  status text not null default 'available' check (status in ('available', 'reserved', 'cleaning')),
  section text,
  -- Top-left corner on the floor plan; 0, 0 = not placed yet.
  position_x numeric not null default 0 check (position_x between 0 and 100000),
  position_y numeric not null default 0 check (position_y between 0 and 100000),
  width numeric not null default 80,
  height numeric not null default 80,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  unique (company_id, id)
);
create unique index restaurant_tables_numero on public.restaurant_tables
  (company_id, lower(regexp_replace(table_number, '\s+', ' ', 'g'))) where is_active;
call privado.abrir('restaurant_tables', '{insert,update}', '{width,height,is_active}');
create policy del_negocio on public.restaurant_tables to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

create function privado.cuidar_mesa() returns trigger language plpgsql as $$
begin
  if exists (select from public.restaurant_tables
    where company_id = new.company_id and is_active and id <> new.id
      and lower(regexp_replace(table_number, '\s+', ' ', 'g'))
        = lower(regexp_replace(new.table_number, '\s+', ' ', 'g'))) then
    raise exception 'Ya hay una mesa «%».', new.table_number using errcode = '23505';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update of table_number on public.restaurant_tables
  for each row when (current_user = 'authenticated') execute function privado.cuidar_mesa();

-- Accounts -----------------------------------------------------------------------------------

create table public.mesa_cuentas (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  table_id uuid not null,
  nombre text not null check (nombre = btrim(nombre) and char_length(nombre) between 1 and 40),
  personas integer not null default 1 check (personas between 1 and 99),
  propina_centavos integer not null default 0 check (propina_centavos >= 0),
  -- Set once its document is out. That document bears the account's id, so there is never a second.
  dte_id uuid,
  cerrada_en timestamptz,
  -- No foreign key: who let a table go unpaid stays on record.
  cerrada_por uuid,
  motivo_cierre text check (motivo_cierre in (
    'todas_pagaron', 'se_fue_sin_pagar', 'cortesia', 'error_del_mesero')),
  created_at timestamptz not null default now(),
  unique (table_id, id),
  foreign key (company_id, table_id) references public.restaurant_tables (company_id, id),
  foreign key (company_id, dte_id) references public.dtes (company_id, id) on delete set null (dte_id)
);
create unique index mesa_cuentas_nombre on public.mesa_cuentas (table_id, lower(nombre))
  where cerrada_en is null;
create index on public.mesa_cuentas (company_id) where cerrada_en is null;
create index on public.mesa_cuentas (dte_id);
-- Only the two procedures below close an account, and with it its lines.
call privado.abrir('mesa_cuentas');
grant insert (id, company_id, table_id, nombre, personas), update (propina_centavos, dte_id)
  on public.mesa_cuentas to authenticated;
create policy del_negocio on public.mesa_cuentas to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

-- Refuses whatever would change what these accounts owe, once a document says how much it is.
create function privado.exigir_sin_documento(cuentas uuid[]) returns void language plpgsql as $$
declare
  cuenta public.mesa_cuentas;
begin
  for cuenta in select * from public.mesa_cuentas where id = any (cuentas) order by created_at for share loop
    if cuenta.dte_id is not null or cuenta.cerrada_en is not null then
      raise exception '«%» ya tiene su documento.', cuenta.nombre;
    end if;
    if exists (select from public.dtes where id = cuenta.id) then
      raise exception '«%» ya tiene su documento empezado. Termina de cobrarla.', cuenta.nombre;
    end if;
  end loop;
end $$;
grant execute on function privado.exigir_sin_documento to authenticated;

create function privado.cuidar_cuenta_de_mesa() returns trigger language plpgsql as $$
begin
  if tg_op = 'INSERT' then
    if exists (select from public.mesa_cuentas where table_id = new.table_id and cerrada_en is null
      and lower(nombre) = lower(new.nombre) and id <> new.id) then
      raise exception 'Ya hay una cuenta «%» abierta en esta mesa.', new.nombre using errcode = '23505';
    end if;
    return new;
  end if;
  if new.dte_id is distinct from old.dte_id and (old.dte_id is not null or new.dte_id <> new.id) then
    raise exception 'Ese documento no es el de «%».', old.nombre using errcode = '42501';
  end if;
  if new.propina_centavos <> old.propina_centavos then
    perform privado.exigir_sin_documento(array[old.id]);
  end if;
  return new;
end $$;
create trigger cuidar before insert or update on public.mesa_cuentas
  for each row when (current_user = 'authenticated') execute function privado.cuidar_cuenta_de_mesa();

-- Dishes -------------------------------------------------------------------------------------

create table public.mesa_lineas (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  table_id uuid not null,
  -- Pays the whole line. Without one the sharers split it, and the first gets the first odd cent.
  cuenta_id uuid,
  compartida_con uuid[] not null default '{}',
  product_id uuid,
  descripcion text not null,
  cantidad integer not null default 1 check (cantidad >= 1),
  precio_unitario_centavos integer not null check (precio_unitario_centavos >= 0),
  centavos integer not null generated always as (cantidad * precio_unitario_centavos) stored,
  gravada boolean not null default true,
  pedida_por uuid default auth.uid(),
  cerrada_en timestamptz,
  created_at timestamptz not null default now(),
  check (cuenta_id is null or compartida_con = '{}'),
  foreign key (company_id, table_id) references public.restaurant_tables (company_id, id),
  foreign key (table_id, cuenta_id) references public.mesa_cuentas (table_id, id),
  foreign key (company_id, product_id) references public.products (company_id, id)
    on delete set null (product_id)
);
create index on public.mesa_lineas (table_id) where cerrada_en is null;
create index on public.mesa_lineas (company_id) where cerrada_en is null;
create index on public.mesa_lineas (cuenta_id);
create index on public.mesa_lineas (product_id);
call privado.abrir('mesa_lineas', '{insert,delete}', '{pedida_por,cerrada_en}');
grant update (cantidad, cuenta_id, compartida_con) on public.mesa_lineas to authenticated;
create policy del_negocio on public.mesa_lineas to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

create function privado.cuidar_linea_de_mesa() returns trigger language plpgsql as $$
declare
  pagan uuid[];
begin
  if tg_op <> 'INSERT' then
    if old.cerrada_en is not null then
      raise exception 'Ese plato ya no está en la mesa.';
    end if;
    perform privado.exigir_sin_documento(old.compartida_con || old.cuenta_id);
  end if;
  if tg_op = 'DELETE' then return old; end if;

  pagan := case when new.cuenta_id is null then new.compartida_con else array[new.cuenta_id] end;
  if exists (select from unnest(pagan) as paga
    where not exists (select from public.mesa_cuentas where id = paga and table_id = new.table_id)) then
    raise exception 'Esa cuenta ya no está en la mesa.' using errcode = '23503';
  end if;
  perform privado.exigir_sin_documento(pagan);
  return new;
end $$;
create trigger cuidar before insert or update or delete on public.mesa_lineas
  for each row when (current_user = 'authenticated') execute function privado.cuidar_linea_de_mesa();

-- A document lists an account as it stood when it was handed to the register, less what the cashier
-- took off the ticket. Its money is in, so it is never refused for that: as the account takes it, the
-- dishes that it does not list pass to a new account, which must be charged or explained like any other.
create function privado.apartar_lo_no_cobrado() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  venta json := (select solicitud from public.dtes where id = new.dte_id);
  -- Cents of each dish on the document that no line has claimed yet.
  cobrado jsonb;
  linea record;
  saldo numeric;
  pagados integer;
  resto uuid;
begin
  if json_typeof(venta -> 'items') is distinct from 'array' then return new; end if;
  new.propina_centavos := coalesce((venta ->> 'propinaCentavos')::numeric, 0);
  select coalesce(jsonb_object_agg(plato, centavos), '{}') into cobrado from (
    select btrim(item ->> 'description') as plato,
           sum(round((item ->> 'quantity')::numeric * (item ->> 'unitPrice')::numeric * 100)) as centavos
      from json_array_elements(venta -> 'items') item group by 1) platos where plato is not null;

  for linea in
    -- Named as `borradorDeCuenta` names it for the document.
    select l.*, partes, btrim(l.descripcion || case when l.cuenta_id is null
             then format(' (compartida entre %s)', partes) else '' end) as plato
      from public.mesa_lineas l, lateral (select count(*) as partes from public.mesa_cuentas c
             where c.id = any (l.compartida_con || l.cuenta_id) and c.cerrada_en is null) pagan
     where l.table_id = new.table_id and l.cerrada_en is null and l.centavos > 0
       and new.id = any (l.compartida_con || l.cuenta_id)
     order by l.created_at, l.id for update of l
  loop
    saldo := coalesce((cobrado ->> linea.plato)::numeric, 0);
    -- A share may lack the odd cent, which another sharer pays.
    pagados := least(linea.cantidad,
      floor(((saldo + 1) * linea.partes - 1) / linea.precio_unitario_centavos));
    cobrado := cobrado || jsonb_build_object(linea.plato,
      saldo - pagados * linea.precio_unitario_centavos / linea.partes);
    continue when pagados = linea.cantidad;

    if resto is null then
      insert into public.mesa_cuentas (company_id, table_id, nombre)
      select new.company_id, new.table_id, libre
        from generate_series(1, 999) n,
             concat(left(new.nombre, 28), ' (resto', ' ' || nullif(n, 1), ')') libre
       where not exists (select from public.mesa_cuentas
         where table_id = new.table_id and cerrada_en is null and lower(nombre) = lower(libre))
       order by n limit 1
      returning id into resto;
    end if;
    insert into public.mesa_lineas (company_id, table_id, cuenta_id, compartida_con, product_id,
      descripcion, cantidad, precio_unitario_centavos, gravada, pedida_por)
    values (new.company_id, new.table_id, case when linea.cuenta_id is not null then resto end,
      array_replace(linea.compartida_con, new.id, resto), linea.product_id, linea.descripcion,
      linea.cantidad - pagados, linea.precio_unitario_centavos, linea.gravada, linea.pedida_por);
    if pagados = 0 then delete from public.mesa_lineas where id = linea.id;
    else update public.mesa_lineas set cantidad = pagados where id = linea.id;
    end if;
  end loop;
  return new;
end $$;
-- Triggers run by name: this one after `cuidar`.
create trigger saldar before update of dte_id on public.mesa_cuentas for each row
  when (old.dte_id is null and new.dte_id is not null and new.cerrada_en is null)
  execute function privado.apartar_lo_no_cobrado();

-- Closing ------------------------------------------------------------------------------------

create function privado.negado(porque text) returns json language sql immutable as
  $$ select json_build_object('ok', false, 'error', porque) $$;

-- Closes one account that has its document, with its dishes, while the table stays open.
create function public.cerrar_cuenta_de_mesa(p_cuenta_id uuid) returns json
language plpgsql security definer set search_path = '' as $$
declare
  cuenta public.mesa_cuentas;
  compartidos text[];
begin
  select * into cuenta from public.mesa_cuentas
   where id = p_cuenta_id and cerrada_en is null and privado.soy_miembro(company_id) for update;
  if not found then return privado.negado('Esa cuenta ya no está en la mesa.'); end if;
  if cuenta.dte_id is null then
    return privado.negado(format('«%s» todavía no tiene su documento.', cuenta.nombre));
  end if;

  select array_agg(descripcion) into compartidos from public.mesa_lineas l
   where table_id = cuenta.table_id and cerrada_en is null and cuenta.id = any (compartida_con)
     and exists (select from public.mesa_cuentas otra
       where otra.id = any (l.compartida_con) and otra.id <> cuenta.id and otra.cerrada_en is null);
  if cardinality(compartidos) = 1 then
    return privado.negado(format('«%s» comparte «%s» con otra cuenta abierta. Cerrarla sola le subiría la parte a quien queda. Cobra las dos y libera la mesa.',
      cuenta.nombre, compartidos[1]));
  elsif compartidos is not null then
    return privado.negado(format('«%s» comparte %s platos con otras cuentas abiertas. Cerrarla sola les subiría la parte. Cobra las que comparten y libera la mesa.',
      cuenta.nombre, cardinality(compartidos)));
  end if;

  update public.mesa_cuentas set cerrada_en = now(), cerrada_por = auth.uid(), motivo_cierre = 'todas_pagaron'
   where id = cuenta.id;
  -- What it still shares it shares with nobody, and has paid whole.
  update public.mesa_lineas set cerrada_en = now()
   where table_id = cuenta.table_id and cerrada_en is null
     and (cuenta_id = cuenta.id or cuenta.id = any (compartida_con));
  return json_build_object('ok', true, 'error', null);
end $$;

-- Ends a table's service, all or nothing. `p_cuentas` are the open accounts that the caller saw, and
-- `p_motivo` says what became of those without a document.
create function public.liberar_mesa(p_table_id uuid, p_cuentas uuid[], p_motivo text default null)
returns json language plpgsql security definer set search_path = '' as $$
declare
  abiertas uuid[];
  sin_documento integer;
begin
  -- Nobody opens an account at this table, or orders for it, until this is over.
  perform from public.restaurant_tables where id = p_table_id and privado.soy_miembro(company_id) for update;
  if not found then return privado.negado('Esa mesa ya no está en el salón.'); end if;

  select coalesce(array_agg(id), '{}'), count(*) filter (where dte_id is null) into abiertas, sin_documento
    from (select * from public.mesa_cuentas where table_id = p_table_id and cerrada_en is null for update) c;
  if (abiertas @> p_cuentas and abiertas <@ p_cuentas) is not true then
    return privado.negado('La mesa cambió en otro aparato. Revísala y vuelve a intentarlo.');
  end if;
  if sin_documento > 0
    and coalesce(p_motivo, '') not in ('se_fue_sin_pagar', 'cortesia', 'error_del_mesero') then
    return privado.negado(case sin_documento when 1 then 'Una cuenta se queda'
      else sin_documento || ' cuentas se quedan' end || ' sin documento. Di qué pasó antes de liberar.');
  end if;

  update public.mesa_cuentas set cerrada_en = now(), cerrada_por = auth.uid(),
         motivo_cierre = case when dte_id is null then p_motivo else 'todas_pagaron' end
   where id = any (abiertas);
  update public.mesa_lineas set cerrada_en = now() where table_id = p_table_id and cerrada_en is null;
  update public.restaurant_tables set status = 'available' where id = p_table_id;
  return json_build_object('ok', true, 'error', null);
end $$;

-- Reservations -------------------------------------------------------------------------------

create table public.bookings (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  table_id uuid,
  client_name text not null check (btrim(client_name) <> '' and char_length(client_name) <= 60),
  party_size integer not null default 1 check (party_size between 1 and 99),
  -- Day and hours of the phone that took it.
  booking_date date not null,
  start_time time(0) not null,
  end_time time(0),
  status text not null default 'confirmed' check (status in (
    'pending', 'confirmed', 'seated', 'no_show', 'cancelled')),
  source text not null default 'pos',
  created_at timestamptz not null default now(),
  foreign key (company_id, table_id) references public.restaurant_tables (company_id, id)
);
create index on public.bookings (company_id, booking_date);
create index on public.bookings (table_id);
call privado.abrir('bookings', '{insert,update}');
create policy del_negocio on public.bookings to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
