-- The sums of the reports screen: a year's documents never travel to the phone. None of these has
-- rights of its own, so row security decides what is counted. Days and hours are El Salvador's.

-- A business without an environment has only rows without one.
create function privado.documentos_entre(company uuid, desde timestamptz, hasta timestamptz)
returns setof public.dtes language sql stable as $$
  select * from public.dtes
   where company_id = company and created_at between desde and hasta
     and environment = (select mh_environment from public.companies where id = company)
  union all
  select * from public.dtes
   where company_id = company and created_at between desde and hasta and environment is null
$$;

-- Revenue counts what is still on its way to the seal, drafts too.
create function privado.es_ingreso(estado text) returns boolean language sql immutable as $$
  select estado in ('accepted', 'transitorio', 'draft', 'pending', 'contingencia')
$$;

-- Signed amounts. A credit note lowers the revenue and is no sale of its own.
create function privado.ventas_entre(company uuid, desde timestamptz, hasta timestamptz)
returns table (client_name text, signo integer, total numeric, iva numeric, created_at timestamptz, dte_json json)
language sql stable as $$
  select d.client_name, s.signo, d.total * s.signo, d.iva * s.signo, d.created_at, d.dte_json
    from privado.documentos_entre(company, desde, hasta) d,
         lateral (select privado.signo_de_venta(d.document_type) as signo) s
   where privado.es_ingreso(d.status) and s.signo <> 0
$$;
grant execute on function privado.documentos_entre, privado.es_ingreso, privado.ventas_entre,
  privado.exigir_miembro to authenticated;

create function public.get_summary_stats(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns table (total_revenue numeric, total_invoices bigint, avg_ticket_size numeric, total_iva numeric)
language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return query select coalesce(sum(v.total), 0), count(*) filter (where v.signo > 0),
    coalesce(round(sum(v.total) / nullif(count(*) filter (where v.signo > 0), 0), 2), 0), coalesce(sum(v.iva), 0)
    from privado.ventas_entre(p_company_id, p_start_date, p_end_date) v;
end $$;

create function public.get_top_clients(
  p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz, p_limit integer default 10
) returns table (client_name text, total_revenue numeric, invoice_count bigint)
language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return query select v.client_name, sum(v.total), count(*) filter (where v.signo > 0)
    from privado.ventas_entre(p_company_id, p_start_date, p_end_date) v
   group by v.client_name order by 2 desc, 1 limit greatest(p_limit, 0);
end $$;

create function public.ingresos_por_dia(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns json language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(t), '[]') from (
    select privado.dia_sv(created_at) as dia, sum(total) as ventas, count(*) filter (where signo > 0) as documentos
      from privado.ventas_entre(p_company_id, p_start_date, p_end_date) group by 1) t);
end $$;

-- Statuses and hours count every document; amounts are those of sales alone.
create function public.desglose_de_documentos(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns json language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with grupos as (
      select status, created_by_user_id, location_id,
             extract(hour from created_at at time zone interval '-06:00') as hora, count(*) as cuenta,
             sum(total * privado.signo_de_venta(document_type)) as ventas,
             count(*) filter (where privado.signo_de_venta(document_type) > 0) as documentos,
             bool_or(privado.signo_de_venta(document_type) <> 0) as vende
        from privado.documentos_entre(p_company_id, p_start_date, p_end_date) group by 1, 2, 3, 4)
    select json_build_object(
      'estados', (select coalesce(json_agg(t), '[]') from (
        select status, sum(cuenta) as cuenta, sum(ventas) as ventas from grupos group by 1) t),
      'horas', (select coalesce(json_agg(t), '[]') from (
        select hora, sum(cuenta) as cuenta from grupos group by 1) t),
      'vendedores', (select coalesce(json_agg(t), '[]') from (
        select created_by_user_id as id, sum(ventas) as ventas, sum(documentos) as documentos
          from grupos where status = 'accepted' and vende group by 1) t),
      'lugares', (select coalesce(json_agg(t), '[]') from (
        select g.location_id as id, l.name as nombre, g.status = 'accepted' as aceptadas,
               sum(g.ventas) as ventas, sum(g.documentos) as documentos
          from grupos g left join public.locations l on l.id = g.location_id
         where privado.es_ingreso(g.status) and g.vende group by 1, 2, 3) t)));
end $$;

-- A member may store a draft that says anything: what is no list or no number counts as none.
create function privado.elementos(valor jsonb) returns setof jsonb language sql immutable as $$
  select jsonb_array_elements(case when jsonb_typeof(valor) = 'array' then valor else '[]' end)
$$;
create function privado.cifra_de(valor jsonb) returns numeric language sql immutable as $$
  select case when jsonb_typeof(valor) = 'number' then valor::numeric else 0 end
$$;
grant execute on function privado.elementos, privado.cifra_de to authenticated;

-- The only sums that open the documents, each of them once.
create function public.productos_y_tributos(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns json language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with leidos as materialized (
      select v.signo, d."cuerpoDocumento" as lineas, d.resumen -> 'tributos' as tributos
        from privado.ventas_entre(p_company_id, p_start_date, p_end_date) v,
             json_to_record(v.dte_json) d("cuerpoDocumento" jsonb, resumen jsonb)
       where json_typeof(v.dte_json) = 'object')
    select json_build_object(
      'productos', (select coalesce(json_agg(t), '[]') from (
        select coalesce(nullif(l ->> 'descripcion', ''), 'Producto Sin Nombre') as product_name,
               sum(signo * privado.cifra_de(l -> 'cantidad')) as quantity_sold, sum(signo * m.monto) as total_revenue
          from leidos, privado.elementos(lineas) l,
               lateral (select privado.cifra_de(l -> 'ventaGravada') + privado.cifra_de(l -> 'ventaExenta')
                 + privado.cifra_de(l -> 'ventaNoSuj') as monto) m
         -- A tip stands among the lines and is no product.
         where m.monto <> 0 or privado.cifra_de(l -> 'noGravado') = 0
         group by 1 having sum(signo * privado.cifra_de(l -> 'cantidad')) > 0 order by 2 desc, 3 desc, 1 limit 5) t),
      'tributos', (select coalesce(json_agg(t order by total desc, codigo), '[]') from (
        select u ->> 'codigo' as codigo, min(coalesce(u ->> 'descripcion', u ->> 'codigo')) as descripcion,
               sum(signo * privado.cifra_de(u -> 'valor')) as total
          from leidos, privado.elementos(tributos) u
         where u ->> 'codigo' <> '20' group by 1) t where total <> 0)));
end $$;

-- The drawer's own movements come along; the app knows which they are.
create function public.cobros_por_metodo(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns json language plpgsql stable as $$
declare
  ambiente text := (select mh_environment from public.companies where id = p_company_id);
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(t), '[]') from (
    select coalesce(nullif(payment_method, ''), '99') as method, sum(amount) as amount from public.payments
     where company_id = p_company_id and created_at between p_start_date and p_end_date
       and environment is not distinct from ambiente group by 1 order by 2 desc, 1) t);
end $$;

create function privado.minuto_sv(instante timestamptz) returns numeric language sql immutable as $$
  select floor(extract(epoch from (instante at time zone interval '-06:00')::time) / 60)
$$;
grant execute on function privado.minuto_sv to authenticated;

create function public.jornadas_del_equipo(p_company_id uuid, p_start_date timestamptz)
returns json language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(t), '[]') from (
    select j.*, m.full_name as name from (
      select user_id, count(*) as days, count(clock_out) as entries,
             coalesce(extract(epoch from sum(clock_out - clock_in)) / 3600, 0) as hours,
             round(avg(privado.minuto_sv(clock_in))) as "avgInMin",
             round(avg(privado.minuto_sv(clock_out))) as "avgOutMin"
        from public.time_entries where company_id = p_company_id and clock_in >= p_start_date group by 1) j,
      lateral (select full_name from public.company_users
        where company_id = p_company_id and user_id = j.user_id order by is_active desc limit 1) m) t);
end $$;
