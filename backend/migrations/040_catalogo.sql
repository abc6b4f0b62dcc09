-- Clients and what the business sells.

-- Clients ------------------------------------------------------------------------------------

create table public.clients (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  name text not null,
  commercial_name text,
  email text,
  phone text,
  address text,
  -- Identity numbers stay as they were typed; whoever compares them takes the digits.
  nit text,
  nrc text,
  cod_actividad text,
  desc_actividad text,
  department text,
  municipality text,
  distrito text,
  is_grande_contribuyente boolean not null default false,
  is_favorite boolean not null default false,
  created_at timestamptz not null default now()
);
create index on public.clients (company_id, is_favorite desc, name);
call privado.abrir('clients', '{insert,update,delete}');
create policy del_negocio on public.clients to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

-- Products -----------------------------------------------------------------------------------

create table public.product_categories (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  name text not null,
  color text not null default '#6366F1',
  icon text not null default '',
  sort_order integer not null default 0,
  created_at timestamptz not null default now(),
  unique (company_id, id)
);
create unique index product_categories_nombre on public.product_categories (company_id, lower(name));
call privado.abrir('product_categories', '{insert,update,delete}');
create policy del_negocio on public.product_categories to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

create function privado.cuidar_categoria() returns trigger language plpgsql as $$
begin
  if current_user <> 'authenticated' then return case when tg_op = 'DELETE' then old else new end; end if;
  if tg_op = 'DELETE' then
    if exists (select from public.products where category_id = old.id) then
      raise exception 'Esa categoría todavía tiene productos.' using errcode = '23503';
    end if;
    return old;
  end if;
  if exists (select from public.product_categories
    where company_id = new.company_id and lower(name) = lower(new.name) and id <> new.id) then
    raise exception 'Ya tienes una categoría con ese nombre.' using errcode = '23505';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update or delete on public.product_categories
  for each row execute function privado.cuidar_categoria();

create table public.products (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  name text not null,
  -- VAT included.
  price numeric not null check (price >= 0),
  stock integer not null default 0,
  description text not null default '',
  sku text not null default '',
  image_url text not null default '',
  is_favorite boolean not null default false,
  discount_active boolean not null default false,
  discount_percent numeric not null default 0 check (discount_percent between 0 and 100),
  type text check (type in ('B', 'S')),
  tax_type text check (tax_type in ('GRAVADO', 'EXENTO', 'NO_SUJETO')),
  category_id uuid,
  tributos_especificos jsonb not null default '[]',
  uni_medida integer not null default 59,
  code text,
  barcode text,
  codigo text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, id),
  foreign key (company_id, category_id) references public.product_categories (company_id, id)
);
create index on public.products (company_id, is_favorite desc, name);
create index on public.products (category_id);
call privado.abrir('products', '{insert,update,delete}', '{code,barcode,codigo}');
create policy del_negocio on public.products to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
create trigger updated_at before update on public.products
  for each row execute function privado.poner_updated_at();

-- Lowers the stock of a product that was sold and answers what is left. Nobody may have counted it, so it stops no
-- sale: it falls no lower than 0, and one below 0 stays as it is.
create function public.decrement_stock(p_product_id uuid, p_quantity integer) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  queda integer;
begin
  if coalesce(p_quantity, 0) < 1 then
    raise exception 'La cantidad tiene que ser 1 o más.' using errcode = '22023';
  end if;
  update public.products
     set stock = case when stock > 0 then greatest(stock - p_quantity, 0) else stock end
   where id = p_product_id and privado.soy_miembro(company_id)
  returning stock into queda;
  if not found then
    raise exception 'No tienes acceso a este negocio.' using errcode = '42501';
  end if;
  return queda;
end $$;

-- What a scanned code usually is. The same for every business, so none writes it.
create table public.barcode_products (
  id uuid primary key default gen_random_uuid(),
  barcode text not null unique,
  name text not null,
  brand text,
  image_url text,
  category text,
  default_price numeric,
  created_at timestamptz not null default now()
);
call privado.abrir('barcode_products');
create policy de_todos on public.barcode_products for select to authenticated using (true);
