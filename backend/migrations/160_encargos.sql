-- Orders, however many a business leaves open: found by their sales, as each payment and each document asks for them, and
-- those whose rest every phone asks for.

create index on public.encargos using gin (restos) with (fastupdate = off);
create index encargos_a_medias on public.encargos (company_id) where cerrado_en is null and restos <> '{}';
drop index public.encargos_company_id_idx;
