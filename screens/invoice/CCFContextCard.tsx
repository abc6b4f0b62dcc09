import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { esTextoDeDia } from '@/lib/utils/fechas/diaSV';
import { formatDiaSV } from '@/lib/utils/fechas/formatFechaSV';
import type { ReferenciaDelBorrador } from '@/stores/factura/borrador';
import { Ayuda, Carta, Dato, Pastilla } from '@/ui';

const DE_CREDITO = {
  tono: 'info',
  gerundio: 'Corrigiendo',
  ayuda: 'Esta Nota de Crédito corrige el documento de arriba.',
} as const;
const DE_DEBITO = {
  tono: 'espera',
  gerundio: 'Ajustando',
  ayuda: 'Esta Nota de Débito ajusta el documento de arriba.',
} as const;

interface Props {
  clientName?: string;
  documentosRelacionados?: readonly ReferenciaDelBorrador[] | null;
  /** Dollars. */
  totalAmount?: number;
  /** The note's type: "06" is a debit note. */
  ncOrNd?: string;
}

/** Reminds of the document that a note is about; of the first, when it names several. */
export function CCFContextCard({
  clientName,
  documentosRelacionados,
  totalAmount = 0,
  ncOrNd = '05',
}: Props) {
  const documento = documentosRelacionados?.[0];
  if (!documento) return null;
  const { tono, gerundio, ayuda } = ncOrNd === '06' ? DE_DEBITO : DE_CREDITO;
  return (
    <Carta style={{ marginBottom: 20 }}>
      <Pastilla tono={tono} icono="documento">
        {`${gerundio} ${nombreDte(documento.tipoDocumento, 'referencia')}`}
      </Pastilla>
      <Dato enLinea primero copiable etiqueta="Documento">
        {documento.numeroDocumento || 'N/A'}
      </Dato>
      <Dato enLinea etiqueta="Cliente">
        {clientName || '—'}
      </Dato>
      {!!documento.ventaTercero?.nombre && (
        <Dato enLinea etiqueta="Por cuenta de">
          {documento.ventaTercero.nombre}
        </Dato>
      )}
      <Dato enLinea etiqueta="Fecha de emisión">
        {esTextoDeDia(documento.fechaEmision)
          ? formatDiaSV(documento.fechaEmision)
          : documento.fechaEmision || '—'}
      </Dato>
      {totalAmount > 0 && (
        <Dato enLinea etiqueta="Monto total">
          {formatCurrency(totalAmount)}
        </Dato>
      )}
      <Ayuda>{ayuda}</Ayuda>
    </Carta>
  );
}
