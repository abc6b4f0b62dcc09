/*
 * Draws one document of a client's history as a row. The kind of document decides the icon, the
 * title and the sign of the amount, while the status gives the badge and the day and hour form the
 * detail.
 */
import { memo } from 'react';
import { estadoDelDocumento } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { tituloDelDocumento } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { signoDeVenta } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { cuando } from '@/lib/utils/fechas/cuando';
import { conMayuscula } from '@/lib/utils/fechas/fechaEnPalabras';
import { type DocumentoDeCliente, diaDelDocumento } from '@/lib/ventas/historialDelCliente';
import { Fila } from '@/ui';
import { discoDelDocumento } from '@/ui/marcas/discoDelDocumento';

interface Props {
  documento: DocumentoDeCliente;
  /** El Salvador's day. */
  hoy: string;
  alAbrir: (invoiceId: string) => void;
}

function montoDe({ document_type, total }: DocumentoDeCliente): string {
  // Accepts a total that comes as text; one that is missing or not a number counts as 0 instead of
  // printing NaN.
  const monto = Number(total) || 0;
  // The sign comes from the kind of document and not from the total. For a kind that subtracts,
  // both 25 and -25 end up as a single minus before the formatted 25, which is why the absolute
  // value is taken.
  return signoDeVenta(document_type) < 0
    ? `-${formatCurrency(Math.abs(monto))}`
    : formatCurrency(monto);
}

/** A document in a client's history. */
export const FilaDeDocumento = memo(function FilaDeDocumento({ documento, hoy, alAbrir }: Props) {
  const { document_type, control_number, emission_time, status } = documento;
  const { icono, color } = discoDelDocumento(document_type);
  const dia = conMayuscula(cuando(diaDelDocumento(documento), hoy));
  // An hour such as 14:35:20 is cut to 14:35. Without one, the detail is the day alone, with no
  // separator.
  return (
    <Fila
      icono={icono}
      color={color}
      titulo={tituloDelDocumento(document_type, control_number)}
      detalle={[dia, emission_time?.slice(0, 5)].filter(Boolean).join(' · ')}
      monto={montoDe(documento)}
      estado={estadoDelDocumento(status, 'inicio')}
      onPress={() => alAbrir(documento.id)}
    />
  );
});
