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
  end if;
  return fila;
end $$;
