-- What only a hosted project has: its scheduler, and a rule for its sign-in. It may be run again.

create extension if not exists pg_cron;
create extension if not exists pg_net with schema extensions;

-- Calls one of our functions as the service. Address and key lie in the project's vault; the request
-- leaves when the transaction commits.
create or replace function privado.llamar_funcion(nombre text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  direccion text := (select decrypted_secret from vault.decrypted_secrets where name = 'direccion_del_proyecto');
  clave text := (select decrypted_secret from vault.decrypted_secrets where name = 'clave_de_servicio');
begin
  if direccion is null or clave is null then
    raise exception 'Faltan direccion_del_proyecto y clave_de_servicio en el vault del proyecto.';
  end if;
  perform net.http_post(
    url := direccion || '/functions/v1/' || nombre,
    headers := jsonb_build_object('content-type', 'application/json', 'authorization', 'Bearer ' || clave),
    timeout_milliseconds := 120000);
end $$;

-- The scheduler notes every run, and never forgets one by itself.
select cron.schedule('olvidar-corridas', '30 6 * * *',
  $$ delete from cron.job_run_details where end_time < now() - interval '3 days' $$);

-- The project's sign-in also takes passwords. Somebody could leave one on a stranger's address before
-- that person first comes, and enter with it afterwards.
create or replace function public.solo_con_codigo(event jsonb) returns jsonb language sql stable as $$
  select case when event ->> 'authentication_method' in ('password', 'anonymous')
    then '{"error": {"http_code": 403, "message": "A Quintavela se entra sólo con un código."}}'::jsonb
    else event end
$$;
revoke all on function public.solo_con_codigo from public, anon, authenticated;
grant execute on function public.solo_con_codigo to supabase_auth_admin;

-- "05/08/2026" is refused, not stored as the 8th of May.
alter role authenticator set datestyle to 'ISO, YMD';
