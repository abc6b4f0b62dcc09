-- Version 1.3.0 told by its amount whether a withdrawal was older money; now it names the day whose money it is. What
-- that version's functions say of the old ones is noted in them, so that every drawer holds what it held. They are still
-- there when this runs.
alter table public.payments disable trigger user;

-- What went back to a customer bears its payment's id.
update public.payments retiro set reference = p.id from public.payments p
 where retiro.payment_method = 'retiro' and retiro.notes = 'Devuelto a un cliente' and retiro.reference is null
   and p.company_id = retiro.company_id and p.devuelto_en = retiro.created_at and p.amount = retiro.amount;

-- The drawer of a day begins on the evening before at the earliest, and ends in the next night at the latest. Each is
-- worked out once, however many withdrawals there are.
with retiros as materialized (
  select p.id, company_id, location_id, p.created_at from public.payments p join public.companies c on c.id = company_id
   where payment_method = any ('{retiro,corte_caja}') and environment is not distinct from mh_environment),
cajones as materialized (
  select company_id, dia, lugar, desde, hasta, array(select id from privado.movimientos(company_id, array[c])) as suyos
    from (select distinct company_id, privado.dia_sv(created_at) + n as dia from retiros, generate_series(-1, 1) n) dias,
         privado.cajones(company_id, dia) c)
update public.payments p
   set payment_date = case when p.id = any (suyos) then greatest(payment_date, dia) else least(payment_date, dia - 1) end
  from retiros r join cajones c on c.company_id = r.company_id and lugar is not distinct from r.location_id
   and r.created_at >= desde and r.created_at < hasta
 where p.id = r.id;

alter table public.payments enable trigger user;
