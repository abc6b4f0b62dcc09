import { randomUUID } from 'node:crypto';
import { VIGENCIA_DEL_LINK_MS } from '@/lib/cobros/links';
import type { CobroCreado } from '@/lib/cobros/pedidoDeCobro';
import { type Cobro, leerCobro } from '../_comun/cobros/Cobro';
import { cancelar } from '../_comun/cobros/consultarCobros';
import { entorno } from '../_comun/entorno';
import { EN_ELIMINACION } from '../_comun/hacienda/negocioDe';
import { json, rehusar } from '../_comun/respuesta';
import { conCuenta, cuentasDe } from '../_comun/wompi/cuenta';
import { crearEnlace } from '../_comun/wompi/enlaces';
import { leerPedido } from './leerPedido';
import { reparoDeLaVenta } from './reparoDeLaVenta';

const VIGENCIA_MS = { enlace: VIGENCIA_DEL_LINK_MS, quickpay: 15 * 60_000 };

const sinConectar = () =>
  rehusar('Wompi no reconoció la conexión de tu negocio.', { code: 'not_connected' });

/** A part of a split leaves the rest to be paid. */
const pagoTodo = ({ status, mode }: Cobro) => status === 'paid' && mode !== 'porcion_dividida';

interface Negocio {
  conectado: boolean;
  conTarifa: boolean;
  enEliminacion: boolean;
  /** The place that was named, when it is the business's and the caller sells there; else the caller's, else the main one. */
  lugar: string | null;
}

export async function crear(
  companyId: string,
  creadoPor: string,
  cuerpo: Record<string, unknown>,
): Promise<Response> {
  const { consulta } = entorno();
  const id = randomUUID();
  const pedido = leerPedido(cuerpo, id, companyId);
  if (typeof pedido === 'string') return rehusar(pedido);
  const { amount, mode, descripcion, rail, receptor, canal, lugar, ventaId } = pedido;

  const [[negocio], [cuenta], anteriores] = await Promise.all([
    consulta<Negocio>(
      `select payments_enabled as conectado, cobros_enabled as "conTarifa",
              privado.en_eliminacion(c.id) as "enEliminacion",
              (select id from public.locations where company_id = c.id
                  and (id = nombrado or nombrado is null and (id = privado.lugar_de(c.id, $3) or is_main))
                order by is_main limit 1) as lugar
         from public.companies c, privado.lugar_de_la_venta($1, $3, $2) nombrado where c.id = $1`,
      [companyId, lugar, creadoPor],
    ),
    cuentasDe(companyId),
    consulta<Cobro>(
      `select * from public.payment_intents
        where company_id = $1 and venta_id = $2 and status in ('pending', 'paid')`,
      [companyId, ventaId],
    ),
  ]);
  if (!negocio?.conectado || !cuenta) return sinConectar();
  if (negocio.enEliminacion) return rehusar(EN_ELIMINACION);
  if (!negocio.conTarifa)
    return rehusar('Falta que el dueño acepte la tarifa de los cobros con tarjeta.');
  if (lugar && !negocio.lugar) return rehusar('No encontramos el lugar de esta venta.');
  const yaPagada = (intentId: string) =>
    rehusar('Esta venta ya se pagó.', { code: 'paid', intentId });
  const pagado = anteriores.find(pagoTodo);
  if (pagado) return yaPagada(pagado.id);
  const solicitud = pedido.solicitud && { ...pedido.solicitud, locationId: negocio.lugar };
  const reparo = solicitud && (await reparoDeLaVenta(companyId, solicitud, amount, !mode));
  if (reparo) return rehusar(reparo);

  // One sale waits under one charge, also when the answer about an earlier one was lost. That one may turn
  // out to be paid.
  const cancelados = await Promise.all(
    anteriores
      .filter(({ status }) => status === 'pending')
      .map((cobro) => cancelar(cobro).then(() => leerCobro(cobro.id))),
  );
  const pagadoAlFinal = cancelados.find((cobro) => cobro?.status === 'paid');
  if (pagadoAlFinal) return yaPagada(pagadoAlFinal.id);
  const vence = new Date(Date.now() + VIGENCIA_MS[rail]);
  const enlace = await conCuenta(cuenta, (ficha) =>
    crearEnlace(ficha, { id, monto: amount, descripcion, rail, vence }),
  );
  if (enlace === 'sinPermiso') return sinConectar();
  if (!enlace) return rehusar('Wompi no responde. Inténtalo de nuevo o cobra de otra forma.');

  const creado: CobroCreado = {
    intentId: id,
    urlQr: enlace.cuerpo.qr,
    urlEnlace: rail === 'enlace' ? enlace.cuerpo.url : null,
    rail,
    venceEn: rail === 'quickpay' ? vence.toISOString() : undefined,
    // The document is made from the request: a buyer that it does not name would be lost.
    receptorGuardado: !!receptor && !!solicitud?.clientName,
  };
  await consulta(
    `insert into public.payment_intents (id, company_id, amount, mode, simplificada, url_enlace, url_qr,
       id_enlace, llaves_id, rail, descripcion, vence_en, receptor, solicitud, venta_id, tipo_documento,
       mesa_cuenta_id, canal, location_id, created_by)
     values ($1, $2, $3, $4, $4::text is null, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14, $15, $16, $17,
       $18, $19)`,
    [
      id,
      companyId,
      amount,
      mode,
      creado.urlEnlace,
      creado.urlQr,
      enlace.cuerpo.id,
      cuenta.id,
      rail,
      descripcion,
      vence,
      receptor,
      solicitud,
      ventaId,
      solicitud?.documentType ?? '01',
      solicitud?.cierre?.cuentaDeMesa ?? null,
      canal,
      negocio.lugar,
      creadoPor,
    ],
  );
  return json({ success: true, ...creado });
}
