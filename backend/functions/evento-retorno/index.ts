/*
 * Registers a return against an accepted invoice. The handler checks the caller, the kind of
 * document, the cause and the amounts, and then works inside conDocumento. There it first looks
 * for a return that already answers this request, and only then checks the deadline and the
 * balance and sends a type 18 event. The list of returns is read twice, before and inside
 * conDocumento, and the difference shows what came to light in between.
 */
import { randomUUID } from 'node:crypto';
import { montoDelRetorno, saldoDeRetornos } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { impuestosDelRetorno, sumarDevueltos } from '@/lib/fiscal/documentos/impuestosDelRetorno';
import { plazoDelDocumento } from '@/lib/fiscal/plazos';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { conDocumento, retornosDe } from '../_comun/eventos/conDocumento';
import { mandarEvento, rehusarEvento } from '../_comun/eventos/mandarEvento';
import {
  CAUSAS_DE_RETORNO,
  eventoDeRetorno,
  montosPedidos,
  type RetornoAnterior,
} from '../_comun/eventos/retorno';
import { negocioDe } from '../_comun/hacienda/negocioDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

/**
 * A return of this amount that went out and was never answered may still reach the authority: its
 * repeat bears the same code, so that only one of the two can be accepted.
 */
async function codigoPara(dteId: string, total: number): Promise<string> {
  // The match is by document and by the sum of the amounts asked for, before taxes. An unanswered
  // try of 25.00 lends its code to another request of 25.00, while one of 30.00 gets a new code.
  const [enCamino] = await entorno().consulta<{ event_code: string }>(
    `select event_code from privado.eventos_enviados where asunto = $1 and event_type = '18'
        and (event_json -> 'resumen' ->> 'subTotalVentas')::numeric = $2`,
    [dteId, total],
  );
  return enCamino?.event_code ?? randomUUID().toUpperCase();
}

/** Declares that part of an accepted factura's amount went back. */
export default async function eventoRetorno(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { dte_id, items, motivo, solicitud_id } = await cuerpoDe(request);
  const dteId = uuidDe(dte_id);
  const [fila] = await entorno().consulta<{ company_id: string; tipo: string }>(
    'select company_id, document_type as tipo from public.dtes where id = $1',
    [dteId],
  );
  const empresa = fila && (await empresaDe(quien, fila.company_id));
  // An unreadable id, an unknown document and a business that the caller has no access to get the
  // same answer.
  if (!dteId || !empresa) return rehusar(SIN_ACCESO);
  if (!fichaDte(fila.tipo)?.esFactura)
    return rehusar(
      'Hacienda sólo admite retornos de facturas: la Factura, la de exportación y la de sujeto excluido.',
    );
  // The own-property test keeps inherited names such as toString from counting as a cause.
  const causa = Object.hasOwn(CAUSAS_DE_RETORNO, `${motivo}`)
    ? CAUSAS_DE_RETORNO[`${motivo}`]
    : null;
  if (!causa) return rehusar('Elige por qué se registra el retorno.');
  const pedido = montosPedidos(items);
  if (!pedido.ok) return rehusar(pedido.error);
  const { montos } = pedido;
  // The request may carry an id of its own, by which a repeat is recognised further down; without
  // it only the list of known codes can tell.
  const solicitud = uuidDe(solicitud_id);
  // Has to be read before conDocumento: a code that is missing here but present inside belongs to
  // a return that appeared in the meantime.
  const conocidos = (await retornosDe(dteId)).map(({ codigo }) => codigo);

  const negocio = await negocioDe(empresa.id);
  const resultado = await conDocumento(
    negocio,
    dteId,
    'Sólo se registra un retorno de un documento aceptado por Hacienda.',
    async ({
      documento,
      sellado,
    }): Promise<{ codigoGeneracion: string } | { error: string; motivo?: string }> => {
      // Read before the accepted ones: the background pass may book it at any moment.
      const codigo = await codigoPara(dteId, aDolares(sumarDevueltos(montos)));
      const retornos = await retornosDe(dteId);
      // The taxes of a return depend on the returns before it, so the total is worked out for a
      // given list of earlier ones and not once for all.
      const totalTras = (anteriores: RetornoAnterior[]) =>
        aDolares(
          sumarDevueltos([...montos, ...impuestosDelRetorno(documento, montos, anteriores)]),
        );
      // This very request, or one that came to light only now and that nobody can have seen.
      const previo = retornos.find(
        (uno) => (solicitud && uno.solicitud === solicitud) || !conocidos.includes(uno.codigo),
      );
      // Comes before the deadline and the balance, so a repeat still gets its code after the
      // deadline, and its own amount is not counted against it.
      if (previo) {
        const monto = montoDelRetorno(previo.resumen);
        // The found return is left out, so that this request is totalled as if it stood in its
        // place. If both come to 25.00 the old code is the answer; if this one comes to 30.00, the
        // error names the 25.00 on record.
        const antes = retornos.filter((uno) => uno !== previo).map(({ resumen }) => resumen);
        return monto === totalTras(antes)
          ? { codigoGeneracion: previo.codigo }
          : {
              error: `Ya había quedado registrado un retorno de ${formatCurrency(monto)}. Revísalo antes de registrar otro.`,
            };
      }
      if (plazoDelDocumento(fila.tipo, sellado, documento.emisor.codActividad, Date.now())?.vencido)
        return { error: 'El plazo para registrar un retorno de este documento ya venció.' };
      const anteriores = retornos.map(({ resumen }) => resumen);
      const total = totalTras(anteriores);
      // The comparison includes the taxes. If 60.00 is left, a total of 60.00 passes and one of
      // 60.01 is refused.
      const { queda } = saldoDeRetornos({ dte_json: documento }, anteriores.map(montoDelRetorno));
      if (total > queda)
        return { error: `Lo más que se puede retornar son ${formatCurrency(queda)}.` };
      // The request id goes along in datos, and the search for a previous return compares it with
      // the one of a later repeat.
      return mandarEvento({
        negocio,
        clase: '18',
        asunto: dteId,
        datos: { motivo, solicitud },
        evento: eventoDeRetorno({ documento, montos, anteriores, causa }, codigo, new Date()),
      });
    },
  );
  return 'error' in resultado
    ? rehusarEvento(resultado)
    : json({ success: true, codigoGeneracion: resultado.codigoGeneracion });
}
