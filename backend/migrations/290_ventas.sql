-- Since when somebody's takings wait for a cut that ends at `hasta`: since their last cut, else since they began to
-- work. What they clock and sell without a rest of four hours is one stretch of work. A cut begins with the first
-- stretch that began on its day. Without any, it holds the one that midnight found them in, or counting, from the
-- clock-in if there was one: once they have rested and work again, what that one took belongs to no later cut.
create or replace function privado.inicio_del_corte(
  negocio uuid, persona uuid, pedido timestamptz, hasta timestamptz
) returns timestamptz language plpgsql stable as $$
declare
  medianoche timestamptz := (privado.dia_sv(hasta) + interval '6 hours') at time zone 'UTC';
  -- Earlier work counts if it ended after midnight, or less than four hours ago.
  limite timestamptz := least(medianoche, hasta - interval '4 hours');
  comienzo timestamptz;
  -- Nothing that was taken earlier counts.
  jornada timestamptz;
begin
  with hecho (desde, fin, es_turno) as (
    -- Payments carry the backend's clock: a phone that runs ahead must not skip the first ones.
    select least(clock_in, created_at),
           coalesce(clock_out, case when clock_in > hasta - interval '16 hours' then hasta else clock_in end), true
      from public.time_entries
     where company_id = negocio and user_id = persona
       and clock_in > medianoche - interval '16 hours' and least(clock_in, created_at) < hasta
    union all
    -- A link that a customer pays at night is no work of theirs.
    select created_at, created_at, false from public.payments
     where company_id = negocio and created_by = persona and wompi_transaction_id is null
       and created_at > medianoche - interval '16 hours' and created_at < hasta
       and payment_method <> all ('{fondo_inicial,corte_caja}')),
  tramos as (
    select case when desde < medianoche then coalesce(turno, desde) else desde end as desde, antes, ultimo from (
      select desde, max(fin) over () as ultimo,
             min(desde) filter (where es_turno and desde < medianoche and fin > limite) over () as turno,
             max(fin) over (order by desde rows between unbounded preceding and 1 preceding) as antes from hecho) x
     where antes is null or desde > antes + interval '4 hours')
  select desde, greatest(antes, least(desde, medianoche)) into comienzo, jornada
    from tramos where desde >= medianoche or ultimo > limite
   order by desde < medianoche, abs(extract(epoch from desde - medianoche)) limit 1;
  jornada := coalesce(jornada, medianoche);
  return coalesce(
    (select max(closed_at) from public.cortes_caja
      where company_id = negocio and cashier_id = persona and closed_at >= jornada and closed_at <= hasta),
    greatest(jornada, least(pedido, comienzo, (
      select min(created_at) from public.payments
       where company_id = negocio and created_by = persona and created_at > jornada and created_at < hasta
         and payment_method <> all ('{fondo_inicial,corte_caja}')))));
end $$;

-- A refused sale may have been made anew several times, each time over the money of the one before. These are the ids
-- of all its refused documents, of the given one, and of the money that they name. Null for an ordinary sale: it was
-- never refused, has no money before it is out, and costs no search.
create or replace function privado.suyos_de_la_venta(documento public.dtes) returns uuid[]
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_generic_plan set enable_seqscan = off as $$
declare
  suyos uuid[] := array_append(privado.pagos_nombrados(documento.solicitud), documento.id);
begin
  if cardinality(suyos) = 1 and (documento.mh_response is null or documento.status = 'accepted')
    and not exists (select from public.payments where id = documento.id) then return null; end if;
  return (
    with recursive suyo (id) as (
      select unnest(suyos)
      union
      select unnest(array_append(privado.pagos_nombrados(d.solicitud), d.id))
        from suyo, lateral (
          select * from public.dtes where privado.pagos_nombrados(solicitud) @> array[suyo.id]
          union all select * from public.dtes where id = suyo.id) d
       where d.company_id = documento.company_id and d.id <> documento.id
         and privado.quedo_rechazado(d) and privado.a_tiempo())
    select array_agg(id) from suyo);
end $$;

-- Why a document may not be stored or sent, for the money that it names or has; null when it may.
create or replace function privado.reparo_por_su_dinero(documento public.dtes) returns text
language plpgsql security definer set search_path = '' as $$
declare
  nombrados uuid[] := coalesce(privado.pagos_nombrados(documento.solicitud), '{}');
  suyos uuid[] := privado.suyos_de_la_venta(documento);
  otro record;
  entro numeric;
begin
  if not privado.cobra(documento.document_type) then return null; end if;
  -- Of two documents that ask for the same money at once, the second waits here and sees the first.
  perform from public.payments where id = any (suyos) order by id for update;
  select * into otro from privado.su_dinero_en(documento);
  if found then
    return format(case when exists (select from public.dtes where id = otro.id and status in ('draft', 'rejected'))
        then 'El dinero de esta venta está en otro documento, el %s, que espera la respuesta de Hacienda. Si lo rechaza, podrás emitir éste.'
        else 'El dinero de esta venta está en otro documento, el %s: éste ya no se puede emitir.' end, otro.numero);
  end if;
  if documento.dte_json is null then return null; end if;
  -- The money of a refused document, this one or the one whose place it takes, stands in the figures of a day.
  -- What goes out has to fit it. Only what came in with this document itself, and so bears no `venta_id`, follows
  -- the document instead (`corregir_su_dinero`). Its place is one of those that took the money.
  select sum(amount) into entro
    from public.payments p left join public.dtes d on d.id = coalesce(p.dte_id, p.venta_id)
   where p.company_id = documento.company_id and p.id <> documento.id
     and (p.id = any (nombrados) or p.dte_id = documento.id and p.venta_id is not null)
     and (p.dte_id = documento.id or privado.quedo_rechazado(d))
     and (privado.cubre(documento, p.id) is not true
       or d.id <> documento.id and not exists (select from public.payments suyo
            where suyo.id = any (nombrados) and (suyo.location_id = documento.location_id) is not false));
  if entro is not null then
    return format('Ya cobraste $%s de esta venta: su documento no puede sumar menos, ni decir otra forma de pago u otro lugar.',
      to_char(entro, 'FM999999999990.00'));
  end if;
  return null;
end $$;

-- The document that money is meant for. A day's sums ask it for each payment that has none yet, however many those
-- are.
create or replace function privado.documento_del_pago(pago public.payments) returns uuid
language plpgsql stable set plan_cache_mode = force_generic_plan set enable_seqscan = off as $$
begin
  perform privado.a_tiempo();
  return (select d.id from (
      select * from public.dtes where privado.pagos_nombrados(solicitud) @> array[pago.id] offset 0) d
     where d.company_id = pago.company_id and d.environment is not distinct from pago.environment
       and privado.cubre(d, pago.id) order by d.status in ('accepted', 'transitorio') desc, d.created_at limit 1);
end $$;

-- The other document that has the money of this one's sale, or is on its way to the authority with it. Also one that
-- went out without that money: on credit, or the receipt that the sale got after the money had been handed back.
create or replace function privado.su_dinero_en(documento public.dtes) returns table (id uuid, tipo text, numero text)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_generic_plan set enable_seqscan = off as $$
declare
  suyos uuid[] := privado.suyos_de_la_venta(documento);
begin
  if suyos is null then return; end if;
  return query
    select d.id, d.document_type, d.control_number from public.payments p join public.dtes d on d.id = p.dte_id
     where p.id = any (suyos) and p.company_id = documento.company_id and d.id <> documento.id
       and not privado.quedo_rechazado(d)
    union all
    select f.id, '02', f.correlativo::text
      from public.payments p join public.fsv_documentos f on f.id = p.fsv_documento_id
     where p.id = any (suyos) and p.company_id = documento.company_id
    union all
    select f.id, '02', f.correlativo::text
      from public.fsv_documentos f join public.payments p on p.fsv_documento_id = f.id
     where f.solicitud_id = any (suyos) and f.company_id = documento.company_id and f.anulado_at is null
    union all
    select d.id, d.document_type, d.control_number from public.dtes d
     where d.id = any (suyos) and d.company_id = documento.company_id and d.id <> documento.id
       and not privado.quedo_rechazado(d)
    union all
    select d.id, d.document_type, d.control_number from public.dtes d
     where privado.pagos_nombrados(d.solicitud) && suyos and d.company_id = documento.company_id
       and d.id <> documento.id
       and case when d.status in ('draft', 'rejected') then privado.va_en_camino(d)
             -- It was made anew from one of these.
             else exists (select from public.dtes una
               where una.id = any (suyos) and una.id = any (privado.pagos_nombrados(d.solicitud))) end
    limit 1;
end $$;

-- The version that was sent last says what the sale comes to: what another refused one had added is given up. One
-- that is refused while its money is with the customer says nothing.
create or replace function privado.soltar_lo_de_otra_version() returns trigger
language plpgsql security definer
set search_path = '' set plan_cache_mode = force_generic_plan set enable_seqscan = off as $$
declare
  suyos uuid[] := array_append(privado.pagos_nombrados(new.solicitud), new.id);
  -- As it was before its answer: an ordinary sale costs no search.
  de_todas uuid[] := privado.suyos_de_la_venta(old);
begin
  if new.status = 'rejected'
    and exists (select from public.payments where id = any (suyos) and devuelto_en is not null) then return null; end if;
  delete from public.payments p using public.dtes otra
   where otra.id = any (de_todas) and otra.id <> new.id and privado.quedo_rechazado(otra)
     and p.dte_id = otra.id and p.venta_id is null and p.devuelto_en is null
     and p.id <> all (suyos || privado.pagos_nombrados(otra.solicitud));
  return null;
end $$;
-- After `con_su_dinero` and `corregir_su_dinero`, and in the same cases as that one.
create or replace trigger otra_version after update of status on public.dtes for each row
  when (old.status not in ('accepted', 'transitorio') and (new.status in ('accepted', 'transitorio')
    or new.status = 'rejected' and current_user <> 'authenticated'))
  execute function privado.soltar_lo_de_otra_version();

-- So it is when a receipt has taken over the money of a refused Factura.
create or replace function privado.soltar_lo_que_no_va_al_recibo() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  de_todas uuid[] := (select privado.suyos_de_la_venta(d) from public.dtes d where d.id = old.dte_id);
begin
  delete from public.payments where dte_id = any (de_todas) and venta_id is null and devuelto_en is null;
  return null;
end $$;
create or replace trigger otra_version after update of fsv_documento_id on public.payments for each row
  when (old.dte_id is not null and new.fsv_documento_id is not null)
  execute function privado.soltar_lo_que_no_va_al_recibo();
