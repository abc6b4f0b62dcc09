-- Ranges that can be corrected, simplified invoices that count in either environment, and events whose
-- answer was lost.

-- Ranges of numbers ------------------------------------------------------------------------------

-- The app starts a range at its first number. `when` sees who inserts; a definer's body would not.
create function privado.empezar_rango() returns trigger language plpgsql as $$
begin
  new.siguiente := new.rango_desde;
  return new;
end $$;
create trigger b_empezar before insert on public.correlative_authorizations
  for each row when (current_user = 'authenticated') execute function privado.empezar_rango();

-- Takes back what a range has not given yet; the numbers that it gave stay its own.
create function privado.soltar_rango(rango uuid) returns void language sql as $$
  delete from public.correlative_authorizations where id = rango and siguiente = rango_desde;
  update public.correlative_authorizations set rango_hasta = siguiente - 1
   where id = rango and siguiente > rango_desde;
$$;

-- A new range takes the numbers that no stored one has given yet: that is how a mistyped one is
-- corrected. One that shares no number with it may be as good, so its owner takes it away.
create or replace function privado.cuidar_rango() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  otro public.correlative_authorizations;
begin
  if new.rango_hasta < new.rango_desde then
    raise exception 'El último número tiene que ser mayor o igual que el primero.' using errcode = '23514';
  end if;
  -- Locked as a sale locks them, so no number is given meanwhile.
  for otro in select * from public.correlative_authorizations
     where company_id = new.company_id and tipo_documento = new.tipo_documento
       and serie is not distinct from new.serie
       and rango_desde <= new.rango_hasta and rango_hasta >= new.rango_desde order by id for update
  loop
    if otro.siguiente = otro.rango_desde or otro.siguiente <= new.rango_desde then
      perform privado.soltar_rango(otro.id);
    elsif otro.siguiente > new.rango_hasta then
      raise exception 'Ese rango se cruza con números que ya usaste: del N.º % al N.º %. Escribe el rango nuevo que te autorizó Hacienda.',
        otro.rango_desde, otro.siguiente - 1 using errcode = '23P01';
    else
      raise exception 'Ese rango se cruza con números que ya usaste: del N.º % al N.º %. Escribe desde el N.º %.',
        otro.rango_desde, otro.siguiente - 1, otro.siguiente using errcode = '23P01';
    end if;
  end loop;
  return new;
end $$;

-- A range that is gone already is no failure: it may be a repeat after a lost answer.
create function public.quitar_rango(p_rango uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.correlative_authorizations
       where id = p_rango and not privado.soy_dueno(company_id)) then
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  perform privado.soltar_rango(p_rango);
end $$;

create or replace function public.activar_rango(
  p_id uuid, p_company_id uuid, p_tipo_documento text, p_resolucion text, p_desde bigint, p_hasta bigint
) returns text language plpgsql set search_path = '' as $$
declare
  modo text := case p_tipo_documento when '02' then 'simplificada' else 'control_interno' end;
begin
  -- No second row for a repeat after a lost answer, nor for a business that returns to a mode whose
  -- range still has numbers.
  if not exists (
    select from public.correlative_authorizations r join public.companies c on c.id = r.company_id
     where c.id = p_company_id and r.is_active
       and (r.tipo_documento, r.rango_desde, r.rango_hasta) = (p_tipo_documento, p_desde, p_hasta)
       and (r.id = p_id or c.fiscal_profile is distinct from modo and r.siguiente <= r.rango_hasta)) then
    insert into public.correlative_authorizations
      (id, company_id, tipo_documento, resolucion, rango_desde, rango_hasta, siguiente)
    values (p_id, p_company_id, p_tipo_documento, p_resolucion, p_desde, p_hasta, p_desde);
  end if;
  update public.companies set fiscal_profile = modo, updated_at = now() where id = p_company_id;
  if not found then
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  return modo;
end $$;

-- Simplified invoices are real in either environment -----------------------------------------------

-- Their numbers are authorised and declared wherever the business was when it sold: their VAT belongs to
-- the month whatever its environment is now, and stands in rows of its own.
create or replace function privado.sumar_simplificada(f public.fsv_documentos, veces integer) returns void
language sql as $$
  select privado.sumar_al_mes(f.company_id, 'fsv', f.fecha_sv, veces, '', 0,
    case when f.anulado_at is null then f.total - round(f.total / 1.13, 2) else 0 end)
$$;

create or replace function privado.debitos(company uuid) returns table (mes date, debito numeric)
language sql stable security definer set search_path = '' as $$
  select m.mes, m.debito from privado.meses m join public.companies c on c.id = m.company_id
   where c.id = company and m.ambiente = any (array[c.mh_environment, 'fsv'])
     and (auth.uid() is null or privado.soy_miembro(company))
$$;

with simplificadas as (
  select company_id, coalesce(environment, '') as ambiente, date_trunc('month', fecha_sv::timestamp)::date as mes,
         sum(total - round(total / 1.13, 2)) as iva
    from public.fsv_documentos where anulado_at is null group by 1, 2, 3
), sin_ellas as (
  update privado.meses m set debito = m.debito - s.iva from simplificadas s
   where (m.company_id, m.ambiente, m.mes) = (s.company_id, s.ambiente, s.mes)
)
insert into privado.meses (company_id, ambiente, mes, debito)
select company_id, 'fsv', mes, sum(iva) from simplificadas group by 1, 3;

-- What is on its way to the authority was read from the book: nothing of it may change until its
-- outcome is known.
create function privado.mes_declarandose(negocio uuid, dia date) returns boolean language sql stable as $$
  select exists (select from privado.turnos
              where clave = 'declaracion:' || negocio || ':' || declaracion and vence > now())
      or exists (select from privado.eventos_enviados where company_id = negocio and asunto = declaracion)
    from (select mh_environment || ':02:' || to_char(dia, 'YYYY-MM') as declaracion
            from public.companies where id = negocio) c
$$;

-- A month's book goes whole and once: whatever is dated into it afterwards would never be declared.
create function privado.mes_declarado(negocio uuid, dia date) returns boolean language sql stable as $$
  select privado.mes_declarandose(negocio, dia) or exists (
    select from public.dte_events e join public.companies c on c.id = e.company_id
     where c.id = negocio and e.environment = c.mh_environment and e.event_type = '17'
       and e.status = 'accepted' and e.tipo_documento = '02' and e.periodo = to_char(dia, 'YYYY-MM'))
$$;

create or replace function public.anular_fsv(p_fsv_id uuid, p_motivo text) returns json
language plpgsql security definer set search_path = '' as $$
declare
  hecho public.fsv_documentos;
begin
  select * into hecho from public.fsv_documentos where id = p_fsv_id for update;
  perform privado.exigir_miembro(hecho.company_id);
  if not privado.puedo_anular(hecho.company_id) then
    raise exception 'Tu usuario no puede anular documentos.' using errcode = '42501';
  elsif hecho.anulado_at is not null then
    raise exception 'Esta Factura Simplificada ya está anulada. Una anulación no se deshace.'
      using errcode = 'P0001';
  elsif length(coalesce(btrim(p_motivo), '')) < 5 then
    raise exception 'Escribe por qué se anula. Es lo que vas a tener que poder explicar si te lo preguntan.'
      using errcode = 'P0001';
  elsif privado.mes_declarandose(hecho.company_id, hecho.fecha_sv) then
    raise exception 'El mes de esta Factura Simplificada se está declarando. Intenta de nuevo cuando Hacienda conteste.'
      using errcode = 'P0001';
  end if;
  update public.fsv_documentos set anulado_at = now(), anulado_motivo = btrim(p_motivo) where id = hecho.id;
  return json_build_object('correlativo', hecho.correlativo,
    -- What the tests' authority was told is nothing to correct in production.
    'requiere_correccion', exists (
      select from public.dte_events e join public.companies c on c.id = e.company_id
       where e.id = hecho.eoe_event_id and e.environment = c.mh_environment));
end $$;

-- Events whose answer was lost ---------------------------------------------------------------------

alter table privado.eventos_enviados add column preguntado_en timestamptz;
-- Whoever waits for the outcome sees it as soon as it is booked.
alter publication supabase_realtime add table public.dte_events;

-- Asked about after a minute, and then ever more rarely, down to once an hour. A password that the
-- authority refused is not tried again from here: at the third time it blocks the user. A contingency's
-- report is asked about by whoever ends the contingency, in its turn.
create view privado.eventos_por_aclarar as
  select e.* from privado.eventos_enviados e
    join public.companies c on c.id = e.company_id and c.mh_environment = e.environment
    join privado.credenciales_mh m on m.company_id = e.company_id and m.rechazos = 0
   where e.event_type <> 'contingencia' and now() - coalesce(e.preguntado_en, e.enviado_en) > least(interval '1 hour',
     greatest(interval '1 minute', (coalesce(e.preguntado_en, e.enviado_en) - e.enviado_en) / 2));
