-- Whose close gives way to a later count, and since when a shift's cut counts.

-- Closes -------------------------------------------------------------------------------------

-- Whoever was still counting at midnight takes the place of the automatic close that nobody has counted
-- yet. That holds for the last day on which the place sold: an older close only gives way to owner and
-- supervisor.
create function privado.cede_su_lugar(cierre public.cierres_caja) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return cierre.cerrado_por is null and cierre.efectivo_contado is null
     and cierre.notas = 'Cierre automático' and cierre.dte_event_id is null
     and (auth.uid() is null or privado.dirijo(cierre.company_id) or not exists (
       select from public.cierres_caja
        where company_id = cierre.company_id and environment is not distinct from cierre.environment
          and location_id is not distinct from cierre.location_id
          and fecha > cierre.fecha and fecha < privado.dia_sv(now()) and cantidad > 0));
end $$;

create or replace function privado.relevar_cierre() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.cierres_caja c
   where company_id = new.company_id and fecha = new.fecha
     and location_id is not distinct from new.location_id
     and environment is not distinct from new.environment
     and privado.cede_su_lugar(c);
  return new;
end $$;

-- It only gives way to one that stands in the end: an insert may be told to skip a row that is there already.
create function privado.cuidar_relevo() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and not exists (select from public.cierres_caja
    where company_id = old.company_id and fecha = old.fecha
      and location_id is not distinct from old.location_id
      and environment is not distinct from old.environment) then
    raise exception 'El cierre no se guardó. Inténtalo otra vez.' using errcode = 'P0001';
  end if;
  return null;
end $$;
create constraint trigger cuidar_relevo after delete on public.cierres_caja
  deferrable initially deferred for each row execute function privado.cuidar_relevo();

-- The closes of a day whose place the caller may take.
create function public.cierres_que_ceden(p_company_id uuid, p_fecha date) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(id), '[]') from public.cierres_caja c
    where company_id = p_company_id and fecha = p_fecha and privado.cede_su_lugar(c));
end $$;

-- Shift cuts ---------------------------------------------------------------------------------

-- Since when somebody's takings wait for a cut that ends at `hasta`: since their last one of that day.
-- The first begins with their shift or, when they sold before it, with that sale, and no later than
-- `pedido`. A shift that ran at midnight belongs to the day with all its hours.
create function privado.inicio_del_corte(
  negocio uuid, persona uuid, pedido timestamptz, hasta timestamptz
) returns timestamptz language plpgsql stable as $$
declare
  medianoche timestamptz := (privado.dia_sv(hasta) + interval '6 hours') at time zone 'UTC';
  -- Payments carry the backend's clock: a phone that runs ahead must not skip the first ones.
  turno timestamptz := (
    select min(least(clock_in, created_at)) from public.time_entries
     where company_id = negocio and user_id = persona
       and clock_in > medianoche - interval '16 hours' and least(clock_in, created_at) < hasta
       and case when clock_out is null then clock_in > hasta - interval '16 hours' else clock_out > medianoche end);
  jornada timestamptz := least(medianoche, turno);
begin
  return coalesce(
    (select max(closed_at) from public.cortes_caja
      where company_id = negocio and cashier_id = persona and closed_at > jornada and closed_at <= hasta),
    greatest(jornada, least(pedido, turno, (
      select min(created_at) from public.payments
       where company_id = negocio and created_by = persona and created_at >= jornada and created_at < hasta
         and payment_method <> all ('{fondo_inicial,corte_caja}')))));
end $$;

-- What the caller took up to `p_hasta`, and since when (`desde`): the figures of a cut that ends there.
create or replace function public.ventas_de_mi_turno(p_company_id uuid, p_desde timestamptz, p_hasta timestamptz)
returns json language plpgsql stable security definer set search_path = '' as $$
declare
  inicio timestamptz;
begin
  perform privado.exigir_miembro(p_company_id);
  inicio := privado.inicio_del_corte(p_company_id, auth.uid(), p_desde, p_hasta);
  return (select to_json(x) from (
    select s.*, inicio as desde from privado.sumar_turno(p_company_id, auth.uid(), inicio, p_hasta) s) x);
end $$;

-- Nor does a cut begin or end where its sender says, if that would leave a sale in none.
create or replace function privado.sumar_corte_de_turno() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.closed_at := least(new.closed_at, now());
  new.opened_at := privado.inicio_del_corte(new.company_id, new.cashier_id, new.opened_at, new.closed_at);
  new.cashier_name := coalesce(
    (select full_name from public.company_users where company_id = new.company_id and user_id = new.cashier_id limit 1),
    (select full_name from public.profiles where id = new.cashier_id));
  select s.efectivo, s.tarjeta, s.transferencia, s.ventas_total, s.retiros, s.cantidad
    into new.efectivo, new.tarjeta, new.transferencia, new.ventas_total, new.retiros, new.cantidad
    from privado.sumar_turno(new.company_id, new.cashier_id, new.opened_at, new.closed_at) s;
  return new;
end $$;
