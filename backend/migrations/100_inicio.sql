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
