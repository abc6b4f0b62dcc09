-- Hours that are worked hours, and an account that ends cleanly.

-- Time clock ---------------------------------------------------------------------------------

-- A phone's clock may be off by some minutes; further, and the mark is made up or belongs to another day.
create function privado.marca_del_telefono(cuando timestamptz, que text) returns timestamptz
language plpgsql stable as $$
begin
  if abs(extract(epoch from cuando - now())) > 15 * 60 then
    raise exception 'Tu teléfono no tiene la hora correcta y no se marcó tu %. Pon su fecha y hora en automático e inténtalo de nuevo.', que
      using errcode = '22023';
  end if;
  return least(cuando, now());
end $$;
grant execute on function privado.marca_del_telefono to authenticated;

create or replace function privado.cuidar_marcaje() returns trigger language plpgsql as $$
declare
  fila public.time_entries := case when tg_op = 'DELETE' then old else new end;
  libres constant text[] := '{clock_out,clock_out_lat,clock_out_lng,note}';
begin
  if current_user <> 'authenticated' then return fila; end if;
  if not privado.soy_miembro(fila.company_id) then
    raise exception 'No tienes acceso a este negocio.' using errcode = '42501';
  end if;

  if not privado.dirijo(fila.company_id) then
    if fila.user_id <> auth.uid() or tg_op = 'UPDATE' and old.user_id <> auth.uid() then
      raise exception 'Sólo puedes marcar tu propio turno.' using errcode = '42501';
    elsif tg_op = 'UPDATE' and old.clock_out is not null then
      raise exception 'Ese turno ya terminó.' using errcode = '42501';
    elsif tg_op = 'DELETE' or tg_op = 'INSERT' and new.clock_out is not null
      or tg_op = 'UPDATE' and to_jsonb(new) - libres <> to_jsonb(old) - libres then
      raise exception 'Sólo el dueño o un supervisor puede corregir un marcaje.' using errcode = '42501';
    end if;

    -- These hours become the person's pay.
    if tg_op = 'INSERT' then
      new.clock_in := privado.marca_del_telefono(new.clock_in, 'entrada');
    elsif new.clock_out is not null then
      if new.clock_out > now() then
        new.clock_out := privado.marca_del_telefono(new.clock_out, 'salida');
      end if;
      if new.clock_out > new.clock_in + interval '16 hours' then
        raise exception 'Un turno dura 16 horas como mucho: escribe a qué hora saliste.' using errcode = '22023';
      elsif new.clock_out < new.clock_in - interval '15 minutes' then
        raise exception 'La salida no puede ser antes de la entrada.' using errcode = '22023';
      end if;
      new.clock_out := greatest(new.clock_out, new.clock_in);
    end if;
    fila := new;
  elsif tg_op <> 'DELETE' and not privado.es_del_equipo(new.company_id, new.user_id) then
    raise exception 'Esa persona no es de tu equipo.' using errcode = '23503';
  end if;

  -- No unique key on open entries: one that was forgotten must not stop the next day's.
  if tg_op = 'INSERT' and new.clock_out is null then
    perform pg_advisory_xact_lock(hashtextextended('turno:' || new.user_id, 0));
    if exists (select from public.time_entries
      where company_id = new.company_id and user_id = new.user_id and clock_out is null
        and clock_in > new.clock_in - interval '16 hours'
        and clock_in < new.clock_in + interval '16 hours') then
      raise exception 'Ya tienes un turno abierto.' using errcode = '23505';
    end if;
    -- Out and in again at once: the same minutes don't count twice.
    if not privado.dirijo(new.company_id) then
      new.clock_in := greatest(new.clock_in, (select max(clock_out) from public.time_entries
        where company_id = new.company_id and user_id = new.user_id and clock_out <= now()));
      fila := new;
    end if;
  end if;
  return fila;
end $$;

-- An account that ends --------------------------------------------------------------------------

-- Signed documents that the authority has yet to receive; the law wants them delivered. Those of the tests
-- have no legal value and hold nobody back.
create function privado.sin_transmitir(negocio uuid) returns setof public.dtes language sql stable as $$
  select * from public.dtes
   where company_id = negocio and signature is not null and status in ('draft', 'transitorio')
     and environment is distinct from '00'
   order by created_at
$$;

create function public.documentos_sin_transmitir()
returns table (id uuid, document_type text, control_number text, total numeric)
language sql stable security definer set search_path = '' as $$
  select d.id, d.document_type, d.control_number, d.total from privado.sin_transmitir(privado.mi_negocio()) d
   limit 50
$$;

-- Months whose simplified invoices ("02") or register tickets ("97") the authority has not been told of.
create function privado.sin_declarar(negocio uuid) returns table (mes text, tipo text)
language sql stable as $$
  select v.mes, v.tipo from (
    select to_char(fecha_sv, 'YYYY-MM') as mes, '02' as tipo from public.fsv_documentos
     where company_id = negocio and anulado_at is null group by 1
    union select to_char(fecha, 'YYYY-MM'), '97' from public.cortes_z
     where company_id = negocio group by 1
    union select to_char(fecha, 'YYYY-MM'), '97' from public.cierres_caja
     where company_id = negocio and tipo_documento = '97' group by 1) v
   where not exists (
     select from public.dte_events e join public.companies c on c.id = e.company_id
      where c.id = negocio and e.environment = c.mh_environment and e.event_type = '17'
        and e.status = 'accepted' and e.periodo = v.mes and e.tipo_documento = v.tipo)
   order by 1, 2
$$;

create function public.meses_sin_declarar() returns table (mes text, tipo text)
language sql stable security definer set search_path = '' as $$
  select * from privado.sin_declarar(privado.mi_negocio())
$$;

-- Thirty days later. But a month is declared once it has ended: with something to declare in the present
-- one, the account stays until a week into the next.
create function privado.cuando_se_borra(negocio uuid, pedida timestamptz) returns timestamptz
language sql stable as $$
  select greatest(pedida + interval '30 days', (
    select (date_trunc('month', dia::timestamp) + interval '1 month 7 days 6 hours') at time zone 'UTC'
      from privado.dia_sv(pedida) dia
     where exists (select from privado.sin_declarar(negocio) where mes = to_char(dia, 'YYYY-MM'))))
$$;

-- What concerns money reaches an owner who is leaving too; only reminders end.
create or replace function privado.recordar_al_dueno(negocio uuid, que text, asunto text, texto text) returns void
language sql as $$
  insert into privado.buzon (canal, para, asunto, texto, datos)
  select 'correo', u.email, asunto, texto, jsonb_build_object('recordatorio', que)
    from public.companies c join auth.users u on u.id = c.owner_id
   where c.id = negocio and u.email <> '' and not exists (
     select from privado.buzon b where b.para = u.email and b.datos ->> 'recordatorio' = que)
$$;

create or replace function privado.recordar() returns void language sql as $$
  -- A month before, and once more in the last week: without it nothing can be issued.
  select privado.recordar_al_dueno(company_id,
    format('certificado %s %s', id, case when valid_until < now() + interval '7 days' then 7 else 30 end),
    'Tu firma electrónica está por vencer',
    format(E'La firma electrónica de tu negocio vale hasta el %s. Después no podrás emitir facturas.\n\nDescarga el certificado nuevo del portal de Hacienda y súbelo en Quintavela.',
      to_char(privado.dia_sv(valid_until), 'DD/MM/YYYY')))
    from public.certificates
   where is_active and valid_until between now() and now() + interval '30 days'
     and not privado.en_eliminacion(company_id);

  select privado.recordar_al_dueno(company_id, 'rango ' || max(rango_hasta),
    'Se te acaban los números de Factura Simplificada',
    format(E'Números que te quedan: %s.\n\nPide a Hacienda un rango nuevo y cárgalo en la app antes de que se terminen.',
      sum(rango_hasta - siguiente + 1)))
    from public.correlative_authorizations
   where tipo_documento = '02' and is_active and coalesce(vigencia_hasta >= privado.dia_sv(now()), true)
     and not privado.en_eliminacion(company_id)
   group by company_id having sum(rango_hasta - siguiente + 1) < 25;
$$;
