/*
 * Makes one stored and signed test document through the owner's own client. It takes a number,
 * builds the JSON, inserts the row and then has it signed. The order is fixed by the data: the
 * number goes into the JSON, the signing function finds the document by the id of its row, and the
 * signature is written back in a last update.
 */
import { randomUUID } from 'node:crypto';
import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';
import { columnasDeLaSolicitud, columnasDelDocumento } from '@/emission/builders/fila';
import { generateNumeroControl } from '@/emission/builders/numeroControl';
import { unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import { estampaDeContingencia } from '@/lib/fiscal/documentos/entregaSinSello';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import type { NegocioQueEmite } from './negocioDePrueba';

export interface DocumentoDePrueba {
  id: string;
  codigo: string;
  numero: string;
  documento: DocumentoDte;
}

export interface PorFirmar {
  solicitud?: Partial<DTERequest>;
  /** Handed over without its seal, for this cause (CAT-005). */
  contingencia?: number;
  /** The moment that it says. */
  fecha?: Date;
  /** Columns of the row. */
  fila?: Record<string, unknown>;
}

/** A numbered document of the business, signed and stored by its owner as the app does it. */
export async function documentoFirmado(
  { duena, empresa, certificateId }: NegocioQueEmite,
  tipo = '01',
  { solicitud = {}, contingencia, fecha, fila = {} }: PorFirmar = {},
): Promise<DocumentoDePrueba> {
  // The row, the number and the signature are all asked for as the owner, so the owner's rights
  // apply to each.
  const { cliente } = duena;
  const { data: correlativo } = await cliente.rpc('next_dte_number', {
    p_company_id: empresa.id,
    p_establecimiento: 'M001P001',
  });
  const codigo = randomUUID().toUpperCase();
  const numero = generateNumeroControl(tipo, 'M001P001', correlativo);
  const pedida = unaSolicitud(tipo, { ambiente: '00', ...solicitud });
  const armado = await buildDteJsonForType(tipo, pedida, empresa as never, codigo, numero, fecha);
  // The stamp of the contingency is merged into a copy of `identificacion`; the other sections
  // stay as built. A cause of 0 counts as none here and in `is_contingency`.
  const documento = contingencia
    ? {
        ...armado,
        identificacion: { ...armado.identificacion, ...estampaDeContingencia(contingencia) },
      }
    : armado;
  const { data, error } = await cliente
    .from('dtes')
    .insert({
      company_id: empresa.id,
      ...columnasDelDocumento(documento),
      ...columnasDeLaSolicitud(pedida),
      is_contingency: Boolean(contingencia),
    })
    .select('id')
    .single();
  if (error) throw error;
  const { data: firma } = await cliente.functions.invoke('sign-dte', {
    body: { origen: 'dte', registroId: data.id, certificateId, companyId: empresa.id },
  });
  if (!firma?.signature) throw new Error(firma?.error);
  // The extra columns go in together with the signature. A test that marks the row as handed over
  // needs this, because the signature can no longer be changed after that.
  await cliente
    .from('dtes')
    .update({ signature: firma.signature, ...fila })
    .eq('id', data.id);
  return { id: data.id, codigo, numero, documento };
}
