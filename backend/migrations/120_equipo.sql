-- The team at work: time clock, weekly schedules and payroll. People are named by their sign-in id
-- without a foreign key: what they worked and were paid outlives their account.

-- Time clock ---------------------------------------------------------------------------------

create table public.time_entries (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  user_id uuid not null,
  location_id uuid,
  -- By the phone's clock, as far as `cuidar_marcaje` trusts it.
  clock_in timestamptz not null check (isfinite(clock_in)),
  clock_out timestamptz check (isfinite(clock_out)),
  clock_in_lat numeric,
  clock_in_lng numeric,
  clock_out_lat numeric,
  clock_out_lng numeric,
  -- The break that somebody is taking, in words.
  note text,
  created_at timestamptz not null default now(),
  foreign key (company_id, location_id) references public.locations (company_id, id)
);
create index on public.time_entries (company_id, clock_in);
create index on public.time_entries (company_id, user_id, clock_in);
call privado.abrir('time_entries', '{insert,update,delete}');
create policy del_negocio on public.time_entries to authenticated
  using (company_id = any (array(select privado.mis_empresas())));
alter table public.time_entries replica identity full;
alter publication supabase_realtime add table public.time_entries;

-- Lets the app read an entry together with its member, as far as the caller may see that one.
create function public.company_users(public.time_entries) returns setof public.company_users
language sql stable rows 1 as $$
  select * from public.company_users m where m.company_id = $1.company_id and m.user_id = $1.user_id
   order by m.is_active desc limit 1
$$;

-- Who marks and corrects hours ---------------------------------------------------------------

-- The hour at which somebody comes or goes, by their phone. Its clock may be off by some minutes; by more, and
-- the mark is made up or belongs to another day.
create function privado.marca_del_telefono(cuando timestamptz, que text) returns timestamptz
language plpgsql stable as $$
begin
  if abs(extract(epoch from cuando - now())) > 15 * 60 then
    raise exception 'Tu teléfono no tiene la hora correcta y no se marcó tu %. Pon su fecha y hora en automático e inténtalo de nuevo.', que
      using errcode = '22023';
  end if;
  return least(cuando, now());
end $$;

-- Whoever directs the team corrects its hours. Everybody else marks their own, as they come and go.
create function privado.cuidar_marcaje() returns trigger language plpgsql as $$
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

    -- People are paid by these hours. Whoever forgot to clock out may say afterwards when they left.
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

  -- One open entry at a time; no unique key says so, since a forgotten one must not stop the next day's.
  if tg_op = 'INSERT' and new.clock_out is null then
    perform pg_advisory_xact_lock(hashtextextended('turno:' || new.user_id, 0));
    if exists (select from public.time_entries
      where company_id = new.company_id and user_id = new.user_id and clock_out is null
        and clock_in > new.clock_in - interval '16 hours'
        and clock_in < new.clock_in + interval '16 hours') then
      raise exception 'Ya tienes un turno abierto.' using errcode = '23505';
    end if;
    -- By a slow clock people come back before they left. No minute counts twice.
    if not privado.dirijo(new.company_id) then
      new.clock_in := greatest(new.clock_in, (select max(clock_out) from public.time_entries
        where company_id = new.company_id and user_id = new.user_id and clock_out <= now()));
      fila := new;
    end if;
  end if;
  return fila;
end $$;
create trigger cuidar before insert or update or delete on public.time_entries
  for each row execute function privado.cuidar_marcaje();

grant execute on function privado.marca_del_telefono to authenticated;

-- What the owner hears of it -----------------------------------------------------------------

-- "8:02 a. m."
create function privado.hora_sv(instante timestamptz) returns text language sql stable as $$
  select to_char(reloj, 'FMHH12:MI') || case when extract(hour from reloj) < 12 then ' a. m.' else ' p. m.' end
    from (select instante at time zone 'UTC' - interval '6 hours' as reloj) sv
$$;

-- Until owners choose otherwise, they hear who comes and not who goes.
create function privado.avisar_del_marcaje() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  entra boolean := new.clock_out is null;
  minutos bigint := greatest(0, floor(extract(epoch from new.clock_out - new.clock_in) / 60));
begin
  perform privado.avisar(c.owner_id,
      case when entra then 'Entrada de turno' else 'Salida de turno' end,
      concat_ws(' · ',
        split_part(m.full_name, ' ', 1) || case when entra then ' marcó entrada' else ' marcó salida' end,
        privado.hora_sv(coalesce(new.clock_out, new.clock_in)),
        case when entra then (select name from public.locations where id = new.location_id)
             else format('%s h %s min', minutos / 60, minutos % 60) end),
      '{"pantalla": "Horarios", "canal": "equipo"}')
    from public.companies c
    join public.company_users m on m.company_id = c.id and m.user_id = new.user_id and m.is_active
    left join public.preferencias_de_avisos p on p.user_id = c.owner_id
   where c.id = new.company_id
     and case when entra then coalesce(p.entrada_equipo, true) else coalesce(p.salida_equipo, false) end;
  return null;
end $$;
create trigger avisar_entrada after insert on public.time_entries
  for each row when (new.clock_out is null) execute function privado.avisar_del_marcaje();
create trigger avisar_salida after update on public.time_entries
  for each row when (old.clock_out is null and new.clock_out is not null)
  execute function privado.avisar_del_marcaje();

-- Weekly schedules ---------------------------------------------------------------------------

create table public.staff_schedules (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  user_id uuid not null,
  -- 0 is Sunday.
  day_of_week integer not null check (day_of_week between 0 and 6),
  start_time time not null,
  -- Earlier than the start: on the next day.
  end_time time not null,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  unique (company_id, user_id, day_of_week)
);
call privado.abrir('staff_schedules', '{insert,update}');
-- The app's upsert names it; `cuidar` keeps a row in its business.
grant update (company_id) on public.staff_schedules to authenticated;
create policy del_negocio on public.staff_schedules to authenticated
  using (company_id = any (array(select privado.mis_empresas())));

create function privado.cuidar_horario() returns trigger language plpgsql as $$
begin
  if current_user <> 'authenticated' then return new; end if;
  if not privado.dirijo(new.company_id) or tg_op = 'UPDATE' and new.company_id <> old.company_id then
    raise exception 'Sólo el dueño o un supervisor puede cambiar los horarios.' using errcode = '42501';
  elsif new.is_active and not privado.es_del_equipo(new.company_id, new.user_id) then
    raise exception 'Esa persona no es de tu equipo.' using errcode = '23503';
  end if;
  return new;
end $$;
create trigger cuidar before insert or update on public.staff_schedules
  for each row execute function privado.cuidar_horario();

-- Payroll ------------------------------------------------------------------------------------

create table public.payroll_periods (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  month integer not null check (month between 1 and 12),
  year integer not null check (year between 2000 and 2200),
  status text not null default 'borrador' check (status in ('borrador', 'aprobada', 'cerrada')),
  approved_at timestamptz,
  compras_registered boolean not null default false,
  total_gross numeric(14,2) not null default 0,
  total_net numeric(14,2) not null default 0,
  total_isss_employee numeric(14,2) not null default 0,
  total_isss_employer numeric(14,2) not null default 0,
  total_afp_employee numeric(14,2) not null default 0,
  total_afp_employer numeric(14,2) not null default 0,
  total_isr numeric(14,2) not null default 0,
  -- The levy for training, which payslips call INCAF.
  total_insaforp numeric(14,2) not null default 0,
  created_at timestamptz not null default now(),
  unique (company_id, year, month),
  unique (company_id, id)
);
call privado.abrir('payroll_periods', '{delete}');
grant update (status, approved_at) on public.payroll_periods to authenticated;
create policy del_dueno on public.payroll_periods to authenticated
  using (company_id = (select privado.mi_negocio()));

create function privado.cuidar_planilla() returns trigger language plpgsql as $$
begin
  if current_user = 'authenticated' and old.status <> 'borrador' then
    raise exception 'Esta planilla ya está aprobada.' using errcode = 'P0001';
  end if;
  return case when tg_op = 'DELETE' then old else new end;
end $$;
create trigger cuidar before update or delete on public.payroll_periods
  for each row execute function privado.cuidar_planilla();

create table public.payroll_items (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references public.companies on delete cascade,
  payroll_period_id uuid not null,
  user_id uuid,
  employee_name text,
  pay_type text,
  monthly_salary numeric(14,2),
  hourly_rate numeric(14,4),
  regular_hours numeric(8,2) not null default 0,
  overtime_hours numeric(8,2) not null default 0,
  gross_salary numeric(14,2) not null default 0,
  overtime_pay numeric(14,2) not null default 0,
  aguinaldo numeric(14,2) not null default 0,
  total_gross numeric(14,2) not null default 0,
  isss_employee numeric(14,2) not null default 0,
  isss_employer numeric(14,2) not null default 0,
  afp_employee numeric(14,2) not null default 0,
  afp_employer numeric(14,2) not null default 0,
  isr_withheld numeric(14,2) not null default 0,
  insaforp numeric(14,2) not null default 0,
  net_pay numeric(14,2) not null default 0,
  total_employer_cost numeric(14,2) not null default 0,
  created_at timestamptz not null default now(),
  foreign key (company_id, payroll_period_id) references public.payroll_periods (company_id, id)
    on delete cascade
);
create index on public.payroll_items (payroll_period_id);
create index on public.payroll_items (company_id, user_id) where aguinaldo > 0;
call privado.abrir('payroll_items');
create policy del_dueno on public.payroll_items for select to authenticated
  using (company_id = (select privado.mi_negocio()));

-- Stores a month's payroll as a draft: the period with all its items, or nothing.
create function privado.guardar_planilla(company uuid, periodo json, renglones json) returns uuid
language plpgsql set search_path = '' as $$
declare
  p public.payroll_periods := json_populate_record(null::public.payroll_periods, periodo);
  repetido text;
begin
  perform pg_advisory_xact_lock(hashtextextended('planilla:' || company, 0));
  if exists (select from public.payroll_periods
    where company_id = company and year = p.year and month = p.month) then
    raise exception 'Ya existe una planilla de ese mes.' using errcode = '23505';
  end if;
  -- The aguinaldo is paid once a year, and two phones may be preparing two months at once.
  select coalesce(r.employee_name, 'Alguien') into repetido
    from json_populate_recordset(null::public.payroll_items, renglones) r
    join public.payroll_items i on i.company_id = company and i.user_id = r.user_id and i.aguinaldo > 0
    join public.payroll_periods otra on otra.id = i.payroll_period_id and otra.year = p.year
   where r.aguinaldo > 0 limit 1;
  if found then
    raise exception '% ya cobró el aguinaldo de % en otra planilla. Genera ésta de nuevo.', repetido, p.year
      using errcode = 'P0001';
  end if;

  insert into public.payroll_periods (company_id, month, year, total_gross, total_net,
    total_isss_employee, total_isss_employer, total_afp_employee, total_afp_employer, total_isr, total_insaforp)
  values (company, p.month, p.year, p.total_gross, p.total_net, p.total_isss_employee,
    p.total_isss_employer, p.total_afp_employee, p.total_afp_employer, p.total_isr, p.total_insaforp)
  returning id into p.id;
  insert into public.payroll_items (company_id, payroll_period_id, user_id, employee_name, pay_type,
    monthly_salary, hourly_rate, regular_hours, overtime_hours, gross_salary, overtime_pay, aguinaldo,
    total_gross, isss_employee, isss_employer, afp_employee, afp_employer, isr_withheld, insaforp,
    net_pay, total_employer_cost)
  select company, p.id, user_id, employee_name, pay_type,
    monthly_salary, hourly_rate, regular_hours, overtime_hours, gross_salary, overtime_pay, aguinaldo,
    total_gross, isss_employee, isss_employer, afp_employee, afp_employer, isr_withheld, insaforp,
    net_pay, total_employer_cost
    from json_populate_recordset(null::public.payroll_items, renglones);
  if not found then
    raise exception 'Nadie entra en esta planilla.' using errcode = '22023';
  end if;
  return p.id;
end $$;

create function public.guardar_planilla(p_company_id uuid, p_periodo json, p_renglones json) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  if not privado.soy_dueno(p_company_id) then
    raise exception 'Sólo el dueño del negocio puede hacer este cambio.' using errcode = '42501';
  end if;
  return privado.guardar_planilla(p_company_id, p_periodo, p_renglones);
end $$;
