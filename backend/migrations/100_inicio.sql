-- Figures of the home screen and the reports.

create table public.purchases (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  emission_date date not null,
  total numeric(14,2) not null default 0,
  iva numeric(14,2) not null default 0,
  supplier_name text,
  created_at timestamptz not null default now()
);
create index on public.purchases (company_id, emission_date);
call privado.abrir('purchases');
create policy del_negocio on public.purchases for select to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

-- VAT month by month. What a month leaves in favour is carried on: with S the running sum of credit
-- minus debit, the balance is S less the lowest S so far (or 0).
create view public.fiscal_period_summary with (security_invoker = true) as
with meses as (
  select company_id, period_month, sum(debito) as debito, sum(credito) as credito from (
    select c.id as company_id, to_char(m.mes, 'YYYY-MM') as period_month, m.debito, 0 as credito
      from public.companies c, privado.debitos(c.id) m
    union all
    select company_id, to_char(emission_date, 'YYYY-MM'), 0, iva from public.purchases
  ) movimientos group by company_id, period_month
), corridas as (
  select *, sum(credito - debito) over (partition by company_id order by period_month) as suma from meses
), saldos as (
  select *, suma - least(0, min(suma) over (partition by company_id order by period_month)) as saldo
    from corridas
)
select company_id, period_month, debito as debito_fiscal, credito as credito_fiscal,
       coalesce(lag(saldo) over (partition by company_id order by period_month), 0) as remanente_anterior,
       saldo as remanente_generado
  from saldos;
revoke all on public.fiscal_period_summary from anon, authenticated;
grant select on public.fiscal_period_summary to authenticated;

-- The documents behind both reports are those whose total the screen adds up itself. No rights of
-- their own: row security decides what is counted.
create function privado.ventas_entre(company uuid, desde timestamptz, hasta timestamptz)
returns table (client_name text, signo integer, total numeric, iva numeric) language sql stable as $$
  select d.client_name, privado.signo_de_venta(d.document_type),
         d.total * privado.signo_de_venta(d.document_type), d.iva * privado.signo_de_venta(d.document_type)
    from public.dtes d join public.companies c on c.id = d.company_id
   where d.company_id = company and d.environment = c.mh_environment
     and d.created_at >= desde and d.created_at <= hasta
     and d.status in ('accepted', 'transitorio', 'draft', 'pending', 'contingencia')
     and privado.signo_de_venta(d.document_type) <> 0
$$;
grant execute on function privado.ventas_entre, privado.exigir_miembro to authenticated;

create function public.get_summary_stats(p_company_id uuid, p_start_date timestamptz, p_end_date timestamptz)
returns table (total_revenue numeric, total_invoices bigint, avg_ticket_size numeric, total_iva numeric)
language plpgsql stable as $$
begin
  perform privado.exigir_miembro(p_company_id);
  -- A credit note lowers the revenue and is no sale of its own.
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
