-- What a commission agent has still to settle ---------------------------------------------------

-- Sealed sales on a principal's account that no standing liquidation names: each is settled once.
create function public.por_liquidar(p_company_id uuid, p_ambiente text, p_nit text)
returns setof public.dtes
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return query select * from public.dtes
   where company_id = p_company_id and environment = p_ambiente and status = 'accepted'
     and venta_tercero_nit = p_nit and privado.cobra(document_type)
     and generation_code not in (
       select linea ->> 'numeroDocumento'
         from public.dtes l cross join lateral json_array_elements(l.dte_json -> 'cuerpoDocumento') linea
        where l.company_id = p_company_id and l.environment = p_ambiente
          and l.document_type = '08' and l.status = 'accepted'
          and linea ->> 'numeroDocumento' is not null);
end $$;
