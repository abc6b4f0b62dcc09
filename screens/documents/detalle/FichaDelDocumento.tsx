/*
 * Renders a one-row card that identifies a document by client, type, number and amount. The client
 * and the type arrive already worded, while the number and the amount are taken from the row.
 */
import { StyleSheet, Text } from 'react-native';
import { correlativoEscrito } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { conPuntos } from '@/lib/utils/texto/conPuntos';
import { Fila, Grupo } from '@/ui';
import { letra } from '@/ui/tokens';
import type { Documento } from './servidor';

interface Props {
  /**
   * The amount shown is this row's total column, not the amount to pay that the detail's head
   * works out.
   */
  documento: Documento;
  tipo: string;
  cliente: string;
}

/** Tells a sheet's reader which document it is about. */
export function FichaDelDocumento({ documento, tipo, cliente }: Props) {
  return (
    <Grupo style={e.ficha}>
      <Fila
        avatar={cliente}
        titulo={
          <Text numberOfLines={2} style={letra.filaTitulo}>
            {cliente}
          </Text>
        }
        detalle={conPuntos(tipo, correlativoEscrito(documento.control_number))}
        detalleLibre
        monto={formatCurrency(documento.total)}
      />
    </Grupo>
  );
}

const e = StyleSheet.create({ ficha: { marginTop: 12 } });
