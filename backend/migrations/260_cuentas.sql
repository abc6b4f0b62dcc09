-- Whoever left the team comes back by a new invitation when their old row would lead nowhere, or to another
-- business: they have one of their own or another employer now, or deleted their account.
create or replace function privado.al_volver_al_equipo() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (select from auth.users where id = new.user_id)
    or exists (select from public.companies where owner_id = new.user_id)
    or exists (select from public.company_users
                where user_id = new.user_id and is_active and company_id <> new.company_id) then
    raise exception 'Para que esta persona vuelva a tu equipo, agrégala de nuevo con su correo.'
      using errcode = 'P0001';
  end if;
  return new;
end $$;
