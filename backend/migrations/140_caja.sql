-- Which day a sale belongs to, what a day adds up to, and the cuts of a shift.

-- Which rows belong to a day -----------------------------------------------------------------

-- A refused cash sale notes its payment at the refusal. Those refused before have it from now on.
insert into public.payments (id, company_id, location_id, dte_id, environment, created_by, created_at,
  amount, payment_method, channel, payment_date)
select id, company_id, location_id, id, environment, created_by_user_id,
       coalesce((emission_date + emission_time) at time zone 'America/El_Salvador', created_at),
       total, coalesce(solicitud ->> 'paymentMethod', '01'), coalesce(solicitud #>> '{cierre,canal}', 'directo'),
       coalesce(emission_date, privado.dia_sv(created_at))
  from public.dtes
 where status = 'rejected' and privado.cobra(document_type) and total > 0
   and solicitud ->> 'paymentCondition' = '1' and coalesce(solicitud #>> '{cierre,cobrada}', 'false') = 'false'
on conflict do nothing;

-- Payments and drawer movements of some days, each with the document it is meant for. Money that was
-- paid twice is no sale: it waits to be handed back, and then it is gone.
drop function privado.pagos_de_caja;
create function privado.pagos_de_caja(negocio uuid, desde date, hasta date) returns table (
  id uuid, dia date, location_id uuid, amount numeric, payment_method text, es_venta boolean,
  por_devolver boolean, dte_id uuid, venta_id uuid, fsv_documento_id uuid, anulado boolean, created_by uuid,
  created_at timestamptz, wompi_transaction_id text, wompi_authorization_code text
) language sql stable as $$
  select p.id, privado.dia_sv(p.created_at), coalesce(p.location_id, f.location_id), p.amount,
         p.payment_method,
         p.payment_method <> all ('{fondo_inicial,retiro,corte_caja}') and not privado.por_devolver(p),
         privado.por_devolver(p),
         case when p.dte_id is not null or p.fsv_documento_id is not null then p.dte_id
              else privado.documento_del_pago(p) end,
         p.venta_id, p.fsv_documento_id, f.anulado_at is not null, p.created_by, p.created_at,
         p.wompi_transaction_id, p.wompi_authorization_code
    from public.payments p
    left join lateral (
      select location_id, anulado_at from public.fsv_documentos where id = p.fsv_documento_id offset 0) f on true
   where p.company_id = negocio and p.devuelto_en is null
     and p.created_at >= (desde + interval '6 hours') at time zone 'UTC'
     and p.created_at < (hasta + interval '30 hours') at time zone 'UTC'
     and p.environment is not distinct from (select mh_environment from public.companies where id = negocio)
$$;

-- A sale belongs to the day of its first payment, and without one to the day on which its document
-- goes out. A draft that nobody has paid belongs to none yet; a refused document stays on its day to be
-- put right, and is money only once it is paid. Both can still be rewritten, so their payments say how much
-- came in, how and where.
create or replace function privado.documentos_de_caja(negocio uuid, desde date, hasta date) returns table (
  id uuid, dia date, location_id uuid, document_type text, status text, total numeric, es_venta boolean,
  control_number text, client_name text, created_by_user_id uuid, created_at timestamptz, dte_json json
) language sql stable as $$
  select d.id, d.dia, case when abierto then coalesce(lugar, d.location_id) else d.location_id end,
         d.document_type, d.status, case when abierto then coalesce(entro, d.total) else d.total end,
         privado.cobra(d.document_type) and d.status not in ('cancelled', 'anulado')
           and (d.pagado_en is not null or d.status in ('accepted', 'transitorio')),
         d.control_number, d.client_name, d.created_by_user_id, d.created_at,
         case when abierto or d.dte_json is null then coalesce(pagos, d.dte_json) else d.dte_json end
    from (
      select id from public.dtes where company_id = negocio
         and coalesce(emission_date, privado.dia_sv(created_at)) between desde and hasta
      union
      select dte_id from privado.pagos_de_caja(negocio, desde, hasta)) posibles
   cross join lateral (
      select d.*, p.*, d.status in ('draft', 'rejected') as abierto,
             coalesce(privado.dia_sv(p.pagado_en), d.emission_date, privado.dia_sv(d.created_at)) as dia
        from public.dtes d
       cross join lateral (
          select min(created_at) as pagado_en, sum(amount) as entro,
                 (array_agg(suyos.location_id order by created_at))[1] as lugar,
                 case when count(*) > 0 then json_build_object('resumen', json_build_object('pagos',
                   json_agg(json_build_object('codigo', payment_method, 'montoPago', amount)))) end as pagos
            from (
              select * from public.payments where dte_id = d.id
              union all
              select (pago).* from (
                select pago from public.payments pago where id = any (privado.pagos_nombrados(d.solicitud)) offset 0) nombrados
               where (pago).company_id = negocio and (pago).dte_id is null and privado.documento_del_pago(pago) = d.id) suyos
           where devuelto_en is null) p
       where d.id = posibles.id offset 0) d
   where d.dia between desde and hasta and (d.pagado_en is not null or d.status <> 'draft')
     and d.environment is not distinct from (select mh_environment from public.companies where id = negocio)
$$;

-- The rows that the app sums a day from, all as of one moment: a payment that is being linked
-- meanwhile counts neither twice nor not at all.
create or replace function public.dia_de_caja(p_company_id uuid, p_fecha date) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with pagos as materialized (
      select id, location_id, amount, payment_method, por_devolver, dte_id, fsv_documento_id, created_by,
             created_at, wompi_transaction_id, wompi_authorization_code
        from privado.pagos_de_caja(p_company_id, p_fecha, p_fecha))
    select json_build_object(
      'dtes', (select coalesce(json_agg(d order by created_at, id), '[]') from (
        select id, location_id, document_type, status, total, control_number, client_name,
               created_by_user_id, created_at,
               resumen -> 'pagos' as pagos, resumen -> 'condicionOperacion' as condicion
          from (select *, dte_json -> 'resumen' as resumen
                  from privado.documentos_de_caja(p_company_id, p_fecha, p_fecha) offset 0) x) d),
      'pagos', (select coalesce(json_agg(pagos order by created_at, id), '[]') from pagos),
      'fsv', (select coalesce(json_agg(f order by correlativo), '[]') from (
          select id from public.fsv_documentos where company_id = p_company_id and fecha_sv = p_fecha
          union select fsv_documento_id from pagos) suyos
        cross join lateral (
          select id, location_id, correlativo, total, entregado_at, anulado_at
            from public.fsv_documentos where id = suyos.id offset 0) f)));
end $$;

-- What a day adds up to ----------------------------------------------------------------------

-- One row for each place that had a sale or a movement; no place is one too. With `juntos` one row in
-- all, of `lugar` alone when it is named.
create or replace function privado.sumar_dia(
  negocio uuid, fecha date, juntos boolean default false, lugar uuid default null
) returns setof privado.suma_de_caja language plpgsql stable as $$
begin
  return query
  with pagos as materialized (select * from privado.pagos_de_caja(negocio, fecha, fecha)),
  documentos as materialized (
    select location_id, total, dte_json -> 'resumen' as resumen
      from privado.documentos_de_caja(negocio, fecha, fecha) where es_venta),
  sueltos as (select * from pagos where es_venta and dte_id is null and not anulado),
  partidas (location_id, clase, monto, hora) as (
    select location_id, 'venta', total, null::timestamptz from documentos
    union all select location_id, 'venta', amount, null from sueltos
    union all select location_id, payment_method, amount, created_at from pagos
     where not es_venta and not por_devolver
    union all
    select location_id, coalesce(privado.columna_del_cobro(codigo), 'desconocido'), monto, null
      from (
        select location_id, codigo, monto from documentos, privado.cobros_del_documento(resumen, total)
        union all select location_id, payment_method, amount from sueltos) cobros
    -- A day without anything has its one row too.
    union all select lugar, null, null, null where juntos)
  select case when juntos then lugar else location_id end,
         (count(*) filter (where clase = 'venta'))::integer,
         -- The day's total, as in a close made by hand: what was sold on credit stands apart.
         coalesce(sum(monto) filter (where clase in ('efectivo', 'tarjeta', 'transferencia', 'digital', 'desconocido')), 0),
         coalesce(sum(monto) filter (where clase = 'efectivo'), 0),
         coalesce(sum(monto) filter (where clase = 'tarjeta'), 0),
         coalesce(sum(monto) filter (where clase = 'transferencia'), 0),
         coalesce(sum(monto) filter (where clase = 'digital'), 0),
         coalesce(sum(monto) filter (where clase = 'credito'), 0),
         coalesce(sum(monto) filter (where clase = 'desconocido'), 0),
         coalesce((array_agg(monto order by hora desc) filter (where clase = 'fondo_inicial'))[1], 0),
         coalesce(sum(monto) filter (where clase in ('retiro', 'corte_caja')), 0)
    from partidas where lugar is null or location_id = lugar group by 1;
end $$;

-- What was sold on a day and on the one before, as Home shows it: also on credit, and less credit notes.
create function public.ventas_del_dia(p_company_id uuid, p_fecha date) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (
    with ventas (dia, signo, monto, documentada) as materialized (
      select d.dia, s.signo, d.total * s.signo, true
        from privado.documentos_de_caja(p_company_id, p_fecha - 1, p_fecha) d,
             lateral (select privado.signo_de_venta(d.document_type) as signo) s
       where d.es_venta or s.signo <> 0 and d.status in ('accepted', 'transitorio')
      union all
      select dia, 1, amount, false from privado.pagos_de_caja(p_company_id, p_fecha - 1, p_fecha)
       where es_venta and dte_id is null and not anulado)
    select json_build_object(
      'total', coalesce(sum(monto) filter (where dia = p_fecha), 0),
      'count', count(*) filter (where dia = p_fecha and signo > 0),
      'yesterday', coalesce(sum(monto) filter (where dia < p_fecha), 0),
      'dtes', coalesce(sum(monto) filter (where dia = p_fecha and documentada), 0),
      'simplificadas', coalesce(sum(monto) filter (where dia = p_fecha and not documentada), 0),
      'borradores', (select count(*) from public.dtes
         where company_id = p_company_id and status = 'draft'
           and environment is not distinct from (select mh_environment from public.companies where id = p_company_id)
           and created_at >= (p_fecha + interval '6 hours') at time zone 'UTC'
           and created_at < (p_fecha + interval '30 hours') at time zone 'UTC'))
      from ventas);
end $$;

-- Closes -------------------------------------------------------------------------------------

-- Closes a day for every place that sold and was closed by nobody. It may run again at any time. As in
-- a close made by hand, whatever is neither cash nor card is a transfer; `digital` says how much of it
-- was digital money.
create or replace function privado.cerrar_dias(dia date default privado.dia_sv(now()) - 1) returns void
language sql as $$
  insert into public.cierres_caja (
    company_id, location_id, fecha, tipo_documento, doc_del, doc_al, venta_gravada,
    efectivo, tarjeta, transferencia, fondo_inicial, retiros, notas)
  select c.id, s.location_id, dia, case when recibos.primero is not null then '02' end,
         recibos.primero, recibos.ultimo, s.venta_gravada,
         s.efectivo, s.tarjeta, s.transferencia + s.digital, s.fondo_inicial, s.retiros, 'Cierre automático'
    from public.companies c
   cross join lateral privado.sumar_dia(c.id, dia) s
   cross join lateral (
      select min(correlativo)::text as primero, max(correlativo)::text as ultimo from public.fsv_documentos
       where company_id = c.id and fecha_sv = dia and location_id is not distinct from s.location_id) recibos
   where s.cantidad > 0
  on conflict do nothing
$$;

-- Whoever was still counting at midnight takes the place of the close that was made meanwhile. Runs
-- after `cuidar`.
create function privado.relevar_cierre() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.cierres_caja
   where company_id = new.company_id and fecha = new.fecha
     and location_id is not distinct from new.location_id
     and environment is not distinct from new.environment
     and cerrado_por is null and efectivo_contado is null and notas = 'Cierre automático' and dte_event_id is null;
  return new;
end $$;
create trigger relevar before insert on public.cierres_caja
  for each row when (new.efectivo_contado is not null) execute function privado.relevar_cierre();

-- Shift cuts ---------------------------------------------------------------------------------

-- What one person took from `desde` up to, and not including, `hasta`: `tarjeta` holds cards alone, and
-- `transferencia` whatever is neither cash nor card. The parts of a split bill are one sale; one on credit
-- or of an unknown form counts, and adds to no column.
create function privado.sumar_turno(negocio uuid, persona uuid, desde timestamptz, hasta timestamptz)
returns table (
  efectivo numeric, tarjeta numeric, transferencia numeric, ventas_total numeric, retiros numeric, cantidad integer
) language sql stable as $$
  select e, t, o, e + t + o, r, n from (
    select coalesce(sum(amount) filter (where columna = 'efectivo'), 0) as e,
           coalesce(sum(amount) filter (where columna = 'tarjeta'), 0) as t,
           coalesce(sum(amount) filter (where columna in ('transferencia', 'digital')), 0) as o,
           coalesce(sum(amount) filter (where payment_method = 'retiro'), 0) as r,
           (count(distinct venta))::integer as n
      from (
        select p.amount, p.payment_method,
               case when p.es_venta then privado.columna_del_cobro(p.payment_method) end as columna,
               case when p.es_venta then coalesce(p.dte_id, p.venta_id, p.id) end as venta
          from privado.pagos_de_caja(negocio, privado.dia_sv(desde), privado.dia_sv(hasta)) p
         where p.created_by = persona and p.created_at >= desde and p.created_at < hasta) pagos) sumas
$$;

create function public.ventas_de_mi_turno(p_company_id uuid, p_desde timestamptz, p_hasta timestamptz)
returns json language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select to_json(s) from privado.sumar_turno(p_company_id, auth.uid(), p_desde, p_hasta) s);
end $$;

-- A cut says what was taken, whatever its sender says. Runs after `cuidar`.
create function privado.sumar_corte_de_turno() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.cashier_name := coalesce(
    (select full_name from public.company_users where company_id = new.company_id and user_id = new.cashier_id limit 1),
    (select full_name from public.profiles where id = new.cashier_id));
  select s.efectivo, s.tarjeta, s.transferencia, s.ventas_total, s.retiros, s.cantidad
    into new.efectivo, new.tarjeta, new.transferencia, new.ventas_total, new.retiros, new.cantidad
    from privado.sumar_turno(new.company_id, new.cashier_id, new.opened_at, new.closed_at) s;
  return new;
end $$;
create trigger sumar before insert on public.cortes_caja
  for each row execute function privado.sumar_corte_de_turno();
