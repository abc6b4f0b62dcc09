/*
 * Looks for the first thing a request lacks and returns its message in Spanish, to be shown as it
 * is. The receptor's name comes first, then the tax numbers of a Crédito fiscal, then the content:
 * records for the types that list them, articles for the others. Each check returns null when it
 * finds nothing, which lets the next one run.
 */
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { nombreDeReceptorRequerido } from '@/lib/fiscal/montoLegal';
import { esNit, esNrc } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { totalesDe } from './totalesDe';

function faltaDelContribuyente({ clientNit, clientNrc }: DTERequest): string | null {
  // Presence is tested before form, so that an empty number gets the message that it is required
  // and not that it is invalid.
  if (!sinGuiones(clientNit)) return 'El NIT del cliente es requerido para Crédito Fiscal (CCF).';
  if (!esNit(clientNit)) return `NIT inválido: "${clientNit}" debe tener 9 o 14 dígitos numéricos.`;
  if (!sinGuiones(clientNrc)) return 'El NRC del cliente es requerido para Crédito Fiscal (CCF).';
  if (!esNrc(clientNrc))
    return `NRC inválido: "${clientNrc}" debe contener solo dígitos (máximo 8).`;
  return null;
}

/**
 * Stops at the first bad line. A price of zero passes, a quantity of zero does not.
 */
function faltaDeLosArticulos(items: readonly DTERequestItem[] | null | undefined): string | null {
  if (!items?.length) return 'Debes agregar al menos un producto o servicio.';
  for (const { description, quantity, unitPrice } of items) {
    if (!textoONull(description)) return 'Todos los items deben tener descripción.';
    if (quantity <= 0) return 'La cantidad de cada item debe ser mayor a cero.';
    if (unitPrice < 0) return 'El precio de cada item no puede ser negativo.';
  }
  return null;
}

/** The types that list records instead of articles. */
const FALTA_DE_REGISTROS: Partial<Record<string, (solicitud: DTERequest) => string | null>> = {
  '07': ({ retentionItems }) =>
    retentionItems?.length ? null : 'Debes agregar al menos un registro de retención.',
  '08': ({ lcItems }) =>
    lcItems?.length ? null : 'Debes agregar al menos un documento a liquidar.',
  '09': ({ dclSummary, extensionEntrega }) =>
    dclSummary && extensionEntrega
      ? null
      : 'Debes completar la configuración de la liquidación contable.',
};

/** What a request lacks at first sight; the schema gate and the draft rules look closer. */
export function validateDTERequest(
  solicitud: DTERequest,
): { valid: true } | { valid: false; error: string } {
  const { documentType, clientName, items } = solicitud;
  // Whether a name is needed depends on the total, so the sums run before the articles are
  // checked. A missing list is replaced by an empty one because the sums map over it.
  const { total } = totalesDe({ ...solicitud, items: items ?? [] });
  const deRegistros = FALTA_DE_REGISTROS[documentType];
  // A type with records never reaches the article checks, so its items may be empty.
  const error =
    nombreDeReceptorRequerido(documentType, total) && !textoONull(clientName)
      ? 'El nombre del cliente es requerido.'
      : ((documentType === '03' ? faltaDelContribuyente(solicitud) : null) ??
        (deRegistros ? deRegistros(solicitud) : faltaDeLosArticulos(items)));
  return error ? { valid: false, error } : { valid: true };
}
