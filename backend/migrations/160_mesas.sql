-- An account at the register: what it owes is on somebody's ticket, and must not change under it.

alter table public.mesa_cuentas add column en_caja_por uuid, add column en_caja_desde timestamptz;
call privado.abrir_columna('public.mesa_cuentas', 'en_caja_por');
call privado.abrir_columna('public.mesa_cuentas', 'en_caja_desde');

-- Whose register, for a sentence: "«Mamá» está en la caja de Luis". Null when it is the caller's own or nobody's.
create function privado.esta_en_otra_caja(cuenta public.mesa_cuentas) returns text
language sql stable security definer set search_path = '' as $$
  select format('«%s» está en la caja de %s', cuenta.nombre, coalesce(
      (select nullif(split_part(btrim(full_name), ' ', 1), '') from public.company_users
        where company_id = cuenta.company_id and user_id = cuenta.en_caja_por limit 1),
      (select nullif(split_part(btrim(full_name), ' ', 1), '') from public.profiles
        where id = cuenta.en_caja_por),
      'otra persona'))
   where cuenta.en_caja_por <> auth.uid()
$$;
grant execute on function privado.esta_en_otra_caja to authenticated;

-- Refuses whatever would change what these accounts owe, once a document says how much it is, or while
-- somebody else is charging it. The hint names the account, for whoever goes on all the same.
create or replace function privado.exigir_sin_documento(cuentas uuid[]) returns void language plpgsql as $$
declare
  cuenta public.mesa_cuentas;
  ajena text;
begin
  for cuenta in select * from public.mesa_cuentas where id = any (cuentas) order by created_at for share loop
    if cuenta.dte_id is not null or cuenta.cerrada_en is not null then
      raise exception '«%» ya tiene su documento.', cuenta.nombre;
    end if;
    ajena := privado.esta_en_otra_caja(cuenta);
    if ajena is not null then
      raise exception '%', ajena using hint = 'en_caja:' || cuenta.id;
    end if;
    if exists (select from public.dtes where id = cuenta.id) then
      raise exception '«%» ya tiene su documento empezado. Termina de cobrarla.', cuenta.nombre;
    end if;
  end loop;
end $$;

-- Marks an account as at the caller's register. There is no time limit: guests may take an hour to pay.
create function public.llevar_cuenta_a_caja(p_cuenta_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  cuenta public.mesa_cuentas;
  ajena text;
begin
  select * into cuenta from public.mesa_cuentas where id = p_cuenta_id for update;
  perform privado.exigir_miembro(cuenta.company_id);
  if cuenta.cerrada_en is not null or cuenta.dte_id is not null then return; end if;
  ajena := privado.esta_en_otra_caja(cuenta);
  if ajena is not null then
    raise exception '%', ajena using hint = 'en_caja:' || cuenta.id;
  end if;
  update public.mesa_cuentas set en_caja_por = auth.uid(), en_caja_desde = now() where id = p_cuenta_id;
end $$;

-- Takes the mark off. Somebody else's only when that is asked for: their phone may have died.
create function public.soltar_cuenta_de_mesa(p_cuenta_id uuid, p_ajena boolean default false) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro((select company_id from public.mesa_cuentas where id = p_cuenta_id));
  update public.mesa_cuentas set en_caja_por = null, en_caja_desde = null
   where id = p_cuenta_id and en_caja_por is not null and (p_ajena or en_caja_por = auth.uid());
end $$;

-- With its document an account is at no register, and nobody left without paying, whatever was said
-- while it was being charged. A draft pays nothing.
create function privado.al_quedar_pagada() returns trigger language plpgsql as $$
begin
  if not exists (select from public.dtes where id = new.dte_id and status in ('accepted', 'transitorio')) then
    raise exception 'El documento de «%» todavía no sale.', new.nombre using errcode = '42501';
  end if;
  new.en_caja_por := null;
  new.en_caja_desde := null;
  if new.cerrada_en is not null then new.motivo_cierre := 'todas_pagaron'; end if;
  return new;
end $$;
-- Triggers run by name: this one after `cuidar`.
create trigger pagada before update of dte_id on public.mesa_cuentas for each row
  when (old.dte_id is null and new.dte_id is not null) execute function privado.al_quedar_pagada();

create or replace function public.liberar_mesa(p_table_id uuid, p_cuentas uuid[], p_motivo text default null)
returns json language plpgsql security definer set search_path = '' as $$
declare
  abiertas uuid[];
  sin_documento integer;
  en_otra_caja record;
begin
  -- Nobody opens an account at this table, or orders for it, until this is over.
  perform from public.restaurant_tables where id = p_table_id and privado.soy_miembro(company_id) for update;
  if not found then return privado.negado('Esa mesa ya no está en el salón.'); end if;

  -- Documents that went out and were never joined, since the phone that charged them heard no answer.
  update public.mesa_cuentas c set dte_id = c.id
   where table_id = p_table_id and cerrada_en is null and dte_id is null and exists (
     select from public.dtes where id = c.id and company_id = c.company_id and status in ('accepted', 'transitorio'));
  select coalesce(array_agg(id), '{}'), count(*) filter (where dte_id is null) into abiertas, sin_documento
    from (select * from public.mesa_cuentas where table_id = p_table_id and cerrada_en is null for update) c;
  if (abiertas @> p_cuentas and abiertas <@ p_cuentas) is not true then
    return privado.negado('La mesa cambió en otro aparato. Revísala y vuelve a intentarlo.');
  end if;
  if sin_documento > 0
    and coalesce(p_motivo, '') not in ('se_fue_sin_pagar', 'cortesia', 'error_del_mesero') then
    return privado.negado(case sin_documento when 1 then 'Una cuenta se queda'
      else sin_documento || ' cuentas se quedan' end || ' sin documento. Di qué pasó antes de liberar.');
  end if;
  select id, privado.esta_en_otra_caja(c) as frase into en_otra_caja from public.mesa_cuentas c
   where id = any (abiertas) and privado.esta_en_otra_caja(c) is not null order by created_at limit 1;
  if found then
    return json_build_object('ok', false, 'error', en_otra_caja.frase, 'en_caja', en_otra_caja.id);
  end if;

  update public.mesa_cuentas set cerrada_en = now(), cerrada_por = auth.uid(),
         en_caja_por = null, en_caja_desde = null,
         motivo_cierre = case when dte_id is null then p_motivo else 'todas_pagaron' end
   where id = any (abiertas);
  update public.mesa_lineas set cerrada_en = now() where table_id = p_table_id and cerrada_en is null;
  update public.restaurant_tables set status = 'available' where id = p_table_id;
  return json_build_object('ok', true, 'error', null);
end $$;
