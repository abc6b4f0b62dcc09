-- A document is issued once, however many phones try and however often they ask again; and so are the
-- number that it takes and the stock of what it sold.

-- Which phone is issuing a document. The others wait: two at once would sign, renumber and correct
-- under each other's hands.
create table privado.emisiones (
  -- No foreign key: a document is claimed before it is stored.
  dte_id uuid primary key,
  aparato text not null check (length(aparato) <= 100),
  vence timestamptz not null
);
alter table privado.emisiones enable row level security;

create function public.reclamar_emision(p_dte_id uuid, p_aparato text) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  negocio uuid := (select company_id from public.dtes where id = p_dte_id);
begin
  if negocio is not null then perform privado.exigir_miembro(negocio); end if;
  -- The phone that has it may come again: its last answer, or its farewell, was lost.
  insert into privado.emisiones as e values (p_dte_id, p_aparato, now() + interval '2 minutes')
  on conflict (dte_id) do update set aparato = excluded.aparato, vence = excluded.vence
    where e.aparato = excluded.aparato or e.vence < now();
  return found;
end $$;

create function public.soltar_emision(p_dte_id uuid, p_aparato text) returns void
language sql security definer set search_path = '' as $$
  delete from privado.emisiones where dte_id = p_dte_id and aparato = p_aparato or vence < now()
$$;

-- The number that was given for each purpose. Nobody who asks again, after a lost answer or from a
-- second phone, leaves a gap behind.
create table privado.numeros_dados (
  company_id uuid not null references public.companies on delete cascade,
  -- The document, and the number it had until then.
  para text not null check (length(para) <= 100),
  ambiente text,
  ejercicio integer,
  serie text,
  numero bigint,
  primary key (company_id, para)
);
alter table privado.numeros_dados enable row level security;

drop function public.next_dte_number;
create function public.next_dte_number(
  p_company_id uuid, p_establecimiento text default null, p_para text default null
) returns text language plpgsql security definer set search_path = '' as $$
declare
  empresa public.companies;
  segmento text;
  anio integer := extract(year from privado.dia_sv(now()));
  dado privado.numeros_dados;
begin
  perform privado.exigir_miembro(p_company_id);
  perform privado.exigir_en_marcha(p_company_id);
  select * into empresa from public.companies where id = p_company_id;
  if empresa.mh_environment is null then
    raise exception 'Elige primero el ambiente de Hacienda en Ajustes.' using errcode = 'P0001';
  end if;
  segmento := upper(coalesce(nullif(p_establecimiento, ''),
    coalesce(nullif(empresa.cod_establecimiento_mh, ''), 'M001')
      || coalesce(nullif(empresa.cod_punto_venta_mh, ''), 'P001')));
  if segmento !~ '^[A-Z0-9]{8}$' then
    raise exception 'El código del establecimiento y el del punto de venta deben sumar 8 letras y números.'
      using errcode = '22023';
  end if;

  if p_para is not null then
    -- Holds the row until the number stands in it: whoever asks at the same moment waits here.
    insert into privado.numeros_dados as d (company_id, para) values (p_company_id, p_para)
    on conflict (company_id, para) do update set para = excluded.para returning * into dado;
    if (dado.ambiente, dado.ejercicio, dado.serie) = (empresa.mh_environment, anio, segmento) then
      return lpad(dado.numero::text, 15, '0');
    end if;
  end if;

  insert into privado.numeracion as n (company_id, ambiente, ejercicio, serie, ultimo)
  values (p_company_id, empresa.mh_environment, anio, segmento, 1 + coalesce((
    select r.ultimo from privado.numeracion_recordada r
     where r.nit = regexp_replace(empresa.nit, '\D', '', 'g') and r.ambiente = empresa.mh_environment
       and r.ejercicio = anio and r.serie = segmento), 0))
  on conflict (company_id, ambiente, ejercicio, serie) do update set ultimo = n.ultimo + 1
  returning ultimo into dado.numero;
  update privado.numeros_dados
     set ambiente = empresa.mh_environment, ejercicio = anio, serie = segmento, numero = dado.numero
   where company_id = p_company_id and para = p_para;
  return lpad(dado.numero::text, 15, '0');
end $$;

-- Documents whose goods have left the stock.
create table privado.existencias_bajadas (
  dte_id uuid primary key references public.dtes on delete cascade,
  bajadas_en timestamptz not null default now()
);
alter table privado.existencias_bajadas enable row level security;

-- Lowers the stock of what a document sold, as its stored request lists it, by the rule of
-- `decrement_stock`. The backend calls it too, for what it issues by itself.
create function privado.bajar_existencias(dte uuid) returns void language plpgsql as $$
begin
  insert into privado.existencias_bajadas (dte_id) values (dte) on conflict do nothing;
  if not found then return; end if;
  update public.products p
     set stock = case when p.stock > 0 then greatest(p.stock - v.cantidad, 0) else p.stock end
    from (
      select d.company_id, i ->> 'product_id' as producto,
             sum(greatest(ceil((i ->> 'quantity')::numeric), 1))::integer as cantidad
        from public.dtes d, json_array_elements(d.solicitud -> 'items') i
       where d.id = dte group by 1, 2) v
   where p.company_id = v.company_id and p.id::text = v.producto;
end $$;

create function public.bajar_existencias(p_dte_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro((select company_id from public.dtes where id = p_dte_id));
  perform privado.bajar_existencias(p_dte_id);
end $$;
