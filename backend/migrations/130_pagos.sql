-- Money and the sale it was taken for: what belongs to it, what has to be handed back.

-- Charges know their sale; so do their payments, from now on and those noted before.
update public.payments p set venta_id = i.venta_id
  from public.payment_intents i where i.id = p.id and i.company_id = p.company_id and i.venta_id is not null;

-- Money whose sale has its document without it: the customer paid twice. Ordinary money is linked or
-- knows no sale, and costs no look-up. A receipt bears its sale's id, or that of the charge that paid it.
create function privado.por_devolver(pago public.payments) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  if pago.venta_id is null or pago.dte_id is not null or pago.fsv_documento_id is not null then return false; end if;
  return exists (
      select from public.dtes d where d.id = pago.venta_id and d.company_id = pago.company_id
         and d.status in ('accepted', 'transitorio', 'contingencia', 'cancelled', 'anulado')
         and (privado.pagos_nombrados(d.solicitud) @> array[pago.id]) is not true)
    or exists (
      select from public.fsv_documentos
       where company_id = pago.company_id and solicitud_id = pago.venta_id)
    or exists (
      select from public.payment_intents
       where company_id = pago.company_id and venta_id = pago.venta_id and fsv_documento_id is not null);
end $$;
grant execute on function privado.por_devolver to authenticated;
