-- Money and the sale it was taken for: what belongs to it, what a document covers, what is handed back.

-- Charges know their sale; so do their payments, from now on and those noted before.
update public.payments p set venta_id = i.venta_id
  from public.payment_intents i where i.id = p.id and i.company_id = p.company_id and i.venta_id is not null;

-- Which document covers it -------------------------------------------------------------------

-- The types that the business is paid with: `cobra` of `tiposDte`.
create function privado.cobra(tipo text) returns boolean language sql immutable as $$
  select tipo in ('01', '03', '11')
$$;

-- Where the money of a payment form (CAT-017) lands, in the columns of a close; null for what is none. The
-- app says it in `formasDePago.ts`.
create function privado.columna_del_cobro(forma text) returns text language sql immutable as $$
  select case when codigo = '01' then 'efectivo' when codigo in ('02', '03') then 'tarjeta'
      when codigo in ('04', '05', '14') then 'transferencia'
      when codigo in ('08', '09', '11', '12') then 'digital'
      when codigo = '13' then 'credito' when codigo = '99' then 'desconocido' end
    from btrim(forma) codigo
$$;

-- Whether a sale had its document, an invoice or a receipt, until that was invalidated.
create function privado.venta_anulada(negocio uuid, venta uuid) returns boolean language sql stable as $$
  select exists (select from public.dtes where id = venta and company_id = negocio and status in ('cancelled', 'anulado'))
      or exists (select from public.fsv_documentos
           where company_id = negocio and solicitud_id = venta and anulado_at is not null)
$$;

-- Whether a document is the one of a payment: it is a sale, its request names the payment, it comes to all
-- the money that it names, and says of each form at least what came in by it. Money taken for another sale
-- is that one's, unless its document was invalidated. The tourism tax used to be charged on the VAT too: a
-- sale that was paid so and is documented now comes to a little less than its money.
create function privado.cubre(documento public.dtes, pago uuid) returns boolean
language sql stable as $$
  select privado.cobra(documento.document_type) and pago = any (nombrados)
     and documento.total + de_mas >= (select sum(amount) from public.payments
           where company_id = documento.company_id and id = any (nombrados))
     and not exists (select from public.payments p
           where p.id = pago and p.venta_id <> documento.id
             and not privado.venta_anulada(documento.company_id, p.venta_id))
     and (documento.dte_json is null or not exists (
       select from (
         select privado.columna_del_cobro(payment_method) as columna, sum(amount) as entro from public.payments
          where company_id = documento.company_id and id = any (nombrados) group by 1) pagado
        where columna in ('efectivo', 'tarjeta', 'transferencia', 'digital') and entro - de_mas > (
          select coalesce(sum(monto) filter (where privado.columna_del_cobro(codigo) = columna), 0)
            from privado.cobros_del_documento(documento.dte_json -> 'resumen', documento.total))))
    from privado.pagos_nombrados(documento.solicitud) nombrados,
         lateral (select case when documento.solicitud ->> 'items' like '%"59"%'
           then round(documento.total * 0.0056, 2) + 0.01 else 0 end as de_mas) turismo
$$;

-- The one that is out, else the oldest: a payment named by several belongs to one. Asked of each payment
-- of a day: to plan the search anew each time takes ten times as long as the search.
create or replace function privado.documento_del_pago(pago public.payments) returns uuid
language plpgsql stable set plan_cache_mode = force_generic_plan set enable_seqscan = off as $$
begin
  return (select d.id from (
      select * from public.dtes where privado.pagos_nombrados(solicitud) @> array[pago.id] offset 0) d
     where d.company_id = pago.company_id and d.environment is not distinct from pago.environment
       and privado.cubre(d, pago.id) order by d.status in ('accepted', 'transitorio') desc, d.created_at limit 1);
end $$;

-- The app links money only to the document that covers it, once that is out; the money that comes in
-- with a document bears its id, and is its total. A neighbour's document is left to the foreign key.
create function privado.cuidar_enlace() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  documento public.dtes;
begin
  if tg_op = 'UPDATE' and new.dte_id is not distinct from old.dte_id then return new; end if;
  select * into documento from public.dtes where company_id = new.company_id and id = new.dte_id;
  if not found then return new; end if;
  if new.fsv_documento_id is not null or new.payment_method = any ('{fondo_inicial,retiro,corte_caja}')
    or documento.status not in ('accepted', 'transitorio')
    or documento.environment is distinct from new.environment
    or not coalesce(privado.cubre(documento, new.id), false)
      and (tg_op = 'UPDATE' or new.id <> documento.id or not privado.cobra(documento.document_type)) then
    raise exception 'Ese documento no es el de este pago.' using errcode = '42501';
  end if;
  if new.id = documento.id then new.amount := documento.total; end if;
  return new;
end $$;
-- After `cuidar`: triggers run in the order of their names.
create trigger enlace before insert or update of dte_id on public.payments for each row
  when (current_user = 'authenticated' and new.dte_id is not null) execute function privado.cuidar_enlace();

-- What the gateway has confirmed, and what stands on a receipt, is noted by the backend alone.
revoke insert (fsv_documento_id, correlativo, correlative_authorization_id, reference, wompi_transaction_id,
  wompi_authorization_code, wompi_link_id, wompi_link_url, wompi_qr_url, commission_fixed,
  commission_percentage, commission_total, commission_reported) on public.payments from authenticated;

-- Nor does a float or a withdrawal subtract.
alter table public.payments add constraint payments_no_negativa check (amount >= 0) not valid;

-- As its definer: row security hides the charges and documents of other businesses from the caller. The
-- money of each bears its id, which customers see in its link.
drop trigger de_cobro on public.payments;
create or replace function privado.cuidar_pago_de_cobro() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from public.payment_intents where id = new.id) then
    raise exception 'El dinero de un cobro con Wompi se anota solo.' using errcode = '42501';
  elsif exists (select from public.dtes where id = new.id and company_id <> new.company_id) then
    raise exception 'Ese documento no es de tu negocio.' using errcode = '42501';
  end if;
  return new;
end $$;
create trigger de_cobro before insert on public.payments for each row
  when (current_user = 'authenticated') execute function privado.cuidar_pago_de_cobro();

create or replace function public.cerrar_emision_del_cobro(p_intent_id uuid, p_dte_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform privado.mi_cobro(p_intent_id);
  update public.payment_intents i set dte_id = p_dte_id, reclamado_en = null
   where id = p_intent_id and dte_id is null
     and reclamado_por = 'app' and reclamado_sesion = (auth.jwt() ->> 'session_id')::uuid
     and exists (select from public.dtes d
       where d.id = p_dte_id and d.company_id = i.company_id and privado.cubre(d, i.id));
end $$;

-- Money that is to be handed back ------------------------------------------------------------

-- The standing receipt of a sale. It bears the sale's id, or that of the charge that paid it.
create function privado.recibo_de_la_venta(negocio uuid, venta uuid) returns public.fsv_documentos
language sql stable as $$
  select * from public.fsv_documentos where company_id = negocio and solicitud_id = venta and anulado_at is null
  union all
  select f.* from public.payment_intents i join public.fsv_documentos f on f.id = i.fsv_documento_id
   where i.company_id = negocio and i.venta_id = venta and f.anulado_at is null
  limit 1
$$;

-- Money whose sale has its document without it: the customer paid twice. Ordinary money is linked or
-- knows no sale, and costs no look-up.
create function privado.por_devolver(pago public.payments) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  if pago.venta_id is null or pago.dte_id is not null or pago.fsv_documento_id is not null then return false; end if;
  return exists (
      select from public.dtes d where d.id = pago.venta_id and d.company_id = pago.company_id
         and d.status in ('accepted', 'transitorio')
         and (privado.pagos_nombrados(d.solicitud) @> array[pago.id]) is not true)
    or (privado.recibo_de_la_venta(pago.company_id, pago.venta_id)).id is not null;
end $$;
grant execute on function privado.por_devolver to authenticated;

create index payments_sueltos on public.payments (company_id)
  where venta_id is not null and dte_id is null and fsv_documento_id is null and devuelto_en is null;

-- Of every day: a customer is owed money however long ago it was taken.
create function public.pagos_por_devolver(p_company_id uuid) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform privado.exigir_miembro(p_company_id);
  return (select coalesce(json_agg(p order by created_at), '[]') from (
    select id, location_id, amount, payment_method, created_at from public.payments p
     where company_id = p_company_id and venta_id is not null and dte_id is null and fsv_documento_id is null
       and devuelto_en is null and privado.por_devolver(p)
       and environment is not distinct from (select mh_environment from public.companies where id = p_company_id)) p);
end $$;

-- "Ya lo devolví": from then on it is no money of the business. Said again, it changes nothing.
create function public.marcar_devuelto(p_pago_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  pago public.payments;
begin
  select * into pago from public.payments where id = p_pago_id for update;
  perform privado.exigir_miembro(pago.company_id);
  if not privado.dirijo(pago.company_id) then
    raise exception 'Sólo quien administra el negocio puede anotar que se devolvió un pago.' using errcode = '42501';
  -- Of an invalidated sale, the business says whether the money went back, or documents it anew.
  elsif not (privado.por_devolver(pago) or pago.dte_id is null and pago.fsv_documento_id is null
    and privado.venta_anulada(pago.company_id, pago.venta_id)) then
    raise exception 'Ese pago es el de su venta: no hay que devolverlo.' using errcode = 'P0001';
  end if;
  update public.payments set devuelto_en = now() where id = p_pago_id and devuelto_en is null;
end $$;

-- Since when its link is in a customer's hands: it is theirs, and no longer one to be paid at the counter.
alter table public.payment_intents add column mandado_en timestamptz;
call privado.abrir_columna('public.payment_intents', 'mandado_en', '{update}');

-- Charges whose notice never came ------------------------------------------------------------

-- When the gateway is to be asked what a charge's link has taken; null when there is nothing left to ask.
alter table public.payment_intents add column consultar_en timestamptz;
alter table public.payment_intents alter consultar_en set default now() + interval '2 minutes';
call privado.abrir_columna('public.payment_intents', 'consultar_en');
update public.payment_intents set consultar_en = now() where status = 'pending' and created_at > now() - interval '3 days';
create index on public.payment_intents (consultar_en) where consultar_en is not null;

create view privado.cobros_por_consultar as
  select id from public.payment_intents where consultar_en <= now() and status <> 'paid' and id_enlace is not null;

-- One that ended is asked about once more: somebody may have been paying at that moment.
create function privado.volver_a_consultar() returns trigger language plpgsql as $$
begin
  new.consultar_en := case when new.status <> 'paid' then now() + interval '2 minutes' end;
  return new;
end $$;
create trigger volver_a_consultar before update of status on public.payment_intents for each row
  when (old.status <> new.status) execute function privado.volver_a_consultar();

-- Numbers ------------------------------------------------------------------------------------

-- `p_para` begins with the sale's id: one that has its receipt gets no second document, and no number is lost.
create or replace function privado.numerar_dte(p_company_id uuid, p_establecimiento text, p_para text)
returns text language plpgsql as $$
declare
  empresa public.companies;
  segmento text;
  anio integer := extract(year from privado.dia_sv(now()));
  dado privado.numeros_dados;
  recibo public.fsv_documentos;
begin
  perform privado.exigir_en_marcha(p_company_id);
  recibo := privado.recibo_de_la_venta(p_company_id, substring(p_para from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}')::uuid);
  if recibo.id is not null then
    raise exception 'Esta venta ya se pagó: tiene su Factura Simplificada N° %. Si tu cliente pagó dos veces, devuélvele uno de los pagos.',
      recibo.correlativo using errcode = 'P0001', hint = 'ya_pagada';
  end if;
  select * into empresa from public.companies where id = p_company_id;
  if empresa.mh_environment is null then
    raise exception 'Elige primero el ambiente de Hacienda en Ajustes.' using errcode = 'P0001';
  end if;
  segmento := upper(coalesce(nullif(p_establecimiento, ''),
    coalesce(nullif(empresa.cod_establecimiento_mh, ''), 'M001')
      || coalesce(nullif(empresa.cod_punto_venta_mh, ''), 'P001')));
  if segmento !~ '^[A-Z0-9]{8}$' then
    raise exception 'El código del establecimiento y el del punto de venta deben sumar 8 letras y números.'
      using errcode = '22023';
  end if;

  if p_para is not null then
    -- Holds the row until the number stands in it: whoever asks at the same moment waits here.
    insert into privado.numeros_dados as d (company_id, para) values (p_company_id, p_para)
    on conflict (company_id, para) do update set para = excluded.para returning * into dado;
    if (dado.ambiente, dado.ejercicio, dado.serie) = (empresa.mh_environment, anio, segmento) then
      return lpad(dado.numero::text, 15, '0');
    end if;
  end if;

  insert into privado.numeracion as n (company_id, ambiente, ejercicio, serie, ultimo)
  values (p_company_id, empresa.mh_environment, anio, segmento, 1 + coalesce((
    select r.ultimo from privado.numeracion_recordada r
     where r.nit = regexp_replace(empresa.nit, '\D', '', 'g') and r.ambiente = empresa.mh_environment
       and r.ejercicio = anio and r.serie = segmento), 0))
  on conflict (company_id, ambiente, ejercicio, serie) do update set ultimo = n.ultimo + 1
  returning ultimo into dado.numero;
  update privado.numeros_dados
     set ambiente = empresa.mh_environment, ejercicio = anio, serie = segmento, numero = dado.numero
   where company_id = p_company_id and para = p_para;
  return lpad(dado.numero::text, 15, '0');
end $$;

-- Takes the next authorised number and stores the receipt in one step. The backend calls it too, for
-- charges that were paid with nobody at the counter.
create or replace function privado.numerar_fsv(
  company uuid, importe numeric, contenido json, dia date, lugar uuid, solicitud uuid
) returns json language plpgsql as $$
declare
  rango public.correlative_authorizations;
  hecho public.fsv_documentos;
begin
  -- Locked first and chosen afterwards: whoever waited here sees the numbers taken meanwhile.
  perform from public.correlative_authorizations
    where company_id = company and tipo_documento = '02' and is_active order by id for update;

  select * into hecho from public.fsv_documentos where company_id = company and solicitud_id = solicitud;
  if found then
    select * into rango from public.correlative_authorizations where id = hecho.correlative_authorization_id;
  -- A gateway charge that was given up can still be paid, and brings its sale's document. Said before
  -- "no numbers left", which would send the seller on to a Factura.
  elsif exists (select from public.payment_intents i
    where i.company_id = company and i.venta_id = numerar_fsv.solicitud and i.status = 'paid'
      and i.mode is distinct from 'porcion_dividida') then
    raise exception 'ya_pagada: Esta venta ya se pagó con Wompi.' using errcode = 'P0001';
  elsif exists (select from public.dtes d where d.company_id = company and d.id = numerar_fsv.solicitud
      and (d.status in ('accepted', 'transitorio') or d.enviando_desde > now() - interval '60 seconds')) then
    raise exception 'ya_facturada: Esta venta ya tiene su factura.' using errcode = 'P0001';
  else
    select * into rango from public.correlative_authorizations
     where company_id = company and tipo_documento = '02' and is_active
     -- Usable ones first, then those that only lack time: that is the reason to tell.
     order by siguiente <= rango_hasta and coalesce(vigencia_hasta >= privado.dia_sv(now()), true) desc,
       siguiente <= rango_hasta desc, created_at desc, id limit 1;
    if not found then
      raise exception 'sin_rango_autorizado: Todavía no tienes correlativos autorizados.' using errcode = 'P0001';
    elsif rango.siguiente > rango.rango_hasta then
      raise exception 'rango_agotado: Se te acabaron los correlativos.' using errcode = 'P0001';
    elsif rango.vigencia_hasta < privado.dia_sv(now()) then
      raise exception 'rango_vencido: Tu rango de correlativos venció.' using errcode = 'P0001';
    end if;
    update public.correlative_authorizations set siguiente = siguiente + 1 where id = rango.id;
    insert into public.fsv_documentos (company_id, location_id, correlativo, serie, total, fecha_sv,
      documento, correlative_authorization_id, solicitud_id)
    values (company, lugar, rango.siguiente, rango.serie, importe, dia, contenido, rango.id, solicitud)
    returning * into hecho;
  end if;

  return json_build_object('id', hecho.id, 'token', hecho.token, 'correlativo', hecho.correlativo,
    'serie', hecho.serie, 'resolucion', rango.resolucion, 'rango_desde', rango.rango_desde,
    'rango_hasta', rango.rango_hasta, 'fecha_emision', hecho.created_at, 'fecha_sv', hecho.fecha_sv,
    'total', hecho.total, 'documento', hecho.documento);
end $$;

-- What the app sends is counted and declared as it stands: the row must say what the receipt says.
create or replace function privado.revisar_fsv(company uuid, importe numeric, contenido json, dia date, solicitud uuid)
returns void language plpgsql stable as $$
declare
  totales json := contenido -> 'totales';
  gravada numeric := round(importe / 1.13, 2);
begin
  if ((totales ->> 'total')::numeric, (totales ->> 'gravada')::numeric, (totales ->> 'iva')::numeric)
    is distinct from (round(importe, 2), gravada, importe - gravada) then
    raise exception 'El total no es el que dice la Factura Simplificada.' using errcode = '22023';
  end if;
  -- Any other word would be no sale, or money taken out of the drawer.
  if privado.columna_del_cobro(coalesce(contenido ->> 'metodoPago', '01')) is null then
    raise exception 'Esa forma de pago no existe.' using errcode = '22023';
  end if;
  -- A day's play for a sale across midnight, unless its month went to the authority without it. A
  -- repeated request gets its receipt whenever it comes.
  if (dia not between privado.dia_sv(now()) - 1 and privado.dia_sv(now()) + 1 or privado.mes_declarado(company, dia))
    and not exists (select from public.fsv_documentos where company_id = company and solicitud_id = solicitud) then
    raise exception 'fecha_lejana: Una Factura Simplificada lleva la fecha de hoy.' using errcode = '22023';
  end if;
end $$;

-- Whoever hands over a receipt has its money.
create or replace function public.emitir_fsv(
  p_company_id uuid, p_total numeric, p_documento json, p_fecha_sv date,
  p_location_id uuid default null, p_tipo_documento text default '02', p_solicitud uuid default null,
  p_canal text default null
) returns json language plpgsql security definer set search_path = '' as $$
declare
  recibo json;
begin
  if not privado.soy_miembro(p_company_id) then
    raise exception 'forbidden: No tienes acceso a este negocio.' using errcode = '42501';
  end if;
  perform privado.exigir_en_marcha(p_company_id);
  perform privado.revisar_fsv(p_company_id, p_total, p_documento, p_fecha_sv, p_solicitud);
  if p_tipo_documento is distinct from '02' then
    raise exception 'sin_rango_autorizado: De ese tipo de documento no se toman números aquí.'
      using errcode = 'P0001';
  end if;
  recibo := privado.numerar_fsv(p_company_id, p_total, p_documento, p_fecha_sv, p_location_id, p_solicitud);
  -- Under the receipt's id: a repeated request notes nothing more.
  insert into public.payments (id, company_id, location_id, amount, payment_method, channel,
    fsv_documento_id, correlativo, correlative_authorization_id, created_by, payment_date)
  select id, company_id, location_id, total, coalesce(documento ->> 'metodoPago', '01'), p_canal,
         id, correlativo, correlative_authorization_id, auth.uid(), fecha_sv
    from public.fsv_documentos f where id = (recibo ->> 'id')::uuid
     and not exists (select from public.payments where fsv_documento_id = f.id);
  return recibo;
end $$;
