import { randomUUID } from 'node:crypto';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { conDocumento, retornosDe } from '../_comun/eventos/conDocumento';
import { mandarEvento } from '../_comun/eventos/mandarEvento';
import { plazoVencido } from '../_comun/eventos/plazos';
import { CAUSAS_DE_RETORNO, eventoDeRetorno, revisarMontos } from '../_comun/eventos/retorno';
import { negocioDe } from '../_comun/hacienda/negocioDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { uuidDe } from '../_comun/uuid';

/** Declares that part of an accepted factura's amount went back. */
export default async function eventoRetorno(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { dte_id, items, motivo } = await cuerpoDe(request);
  const dteId = uuidDe(dte_id);
  const [fila] = await entorno().consulta<{ company_id: string; tipo: string }>(
    'select company_id, document_type as tipo from public.dtes where id = $1',
    [dteId],
  );
  const empresa = fila && (await empresaDe(quien, fila.company_id));
  if (!dteId || !empresa) return rehusar(SIN_ACCESO);
  if (!fichaDte(fila.tipo)?.esFactura)
    return rehusar(
      'Hacienda sólo admite retornos de facturas: la Factura, la de exportación y la de sujeto excluido.',
    );
  const causa = CAUSAS_DE_RETORNO[String(motivo)];
  if (!causa) return rehusar('Elige por qué se registra el retorno.');

  const negocio = await negocioDe(empresa.id);
  const resultado = await conDocumento(
    negocio,
    dteId,
    'Sólo se registra un retorno de un documento aceptado por Hacienda.',
    async ({ documento, sellado }) => {
      if (plazoVencido(fila.tipo, sellado, documento.emisor.codActividad, Date.now()))
        return { error: 'El plazo para registrar un retorno de este documento ya venció.' };
      const anteriores = await retornosDe(dteId);
      const revision = revisarMontos(items, documento, anteriores);
      if (!revision.ok) return revision;
      return mandarEvento({
        negocio,
        clase: '18',
        asunto: dteId,
        datos: { motivo },
        evento: eventoDeRetorno(
          { documento, montos: revision.montos, anteriores, causa },
          randomUUID().toUpperCase(),
          new Date(),
        ),
      });
    },
  );
  return 'error' in resultado
    ? rehusar(resultado.error)
    : json({ success: true, codigoGeneracion: resultado.codigoGeneracion });
}
