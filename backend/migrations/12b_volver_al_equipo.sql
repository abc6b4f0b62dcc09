-- Whoever left the team and now has a business or an employer elsewhere comes back by a new invitation.
-- Their old row would open their sessions to the former owner, and another business to them.
create function privado.al_volver_al_equipo() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.companies where owner_id = new.user_id)
    or exists (select from public.company_users
                where user_id = new.user_id and is_active and company_id <> new.company_id) then
    raise exception 'Para que esta persona vuelva a tu equipo, agrégala de nuevo con su correo.'
      using errcode = 'P0001';
  end if;
  return new;
end $$;
create trigger volver before update of is_active on public.company_users
  for each row when (new.is_active and not old.is_active and old.user_id is not null)
  execute function privado.al_volver_al_equipo();
