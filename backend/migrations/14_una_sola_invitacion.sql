-- An address that several businesses invited joins none of them: anybody may write any address into
-- a team, and whose sales a person works on is not for the latest to decide. The invitation that is
-- left when the others are taken back counts again.
create or replace function privado.correo_invitable() returns text
language plpgsql stable security definer set search_path = '' as $$
declare
  suyo text := (select nullif(lower(email), '') from auth.users where id = auth.uid());
begin
  if privado.mi_negocio() is not null or 1 < (
    select count(*) from public.company_users
     where email = suyo and user_id is null and is_active) then
    return null;
  end if;
  return suyo;
end $$;
