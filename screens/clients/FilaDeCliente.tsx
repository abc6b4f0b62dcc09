/*
 * Draws a client's row: how to tell it apart, how much was invoiced and when it last bought.
 * Whatever depends on the summary drops out while that is absent, so the rows can appear before
 * the documents are read.
 */
import { memo } from 'react';
import type { Cliente } from '@/lib/api/filas';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { cuando } from '@/lib/utils/fechas/cuando';
import { contar } from '@/lib/utils/texto/contar';
import type { ResumenDeCliente } from '@/lib/ventas/historialDelCliente';
import { Fila } from '@/ui';
import type { PropsDeFila } from '@/ui/listas/Fila';
import { esEmpresa, identificadorDe } from './reglas/enPalabras';

interface Props {
  cliente: Cliente;
  /** Absent while the documents are on their way, or when they could not be read. */
  resumen?: ResumenDeCliente;
  /** El Salvador's day. */
  hoy: string;
  alAbrir: (id: string) => void;
}

function detalleDe(cliente: Cliente, resumen?: ResumenDeCliente): string {
  // Companies count documentos and people count compras. A count of 0 is falsy, like a missing
  // summary, and the filter below removes it, so the line then holds the identifier alone.
  const cuantos = esEmpresa(cliente)
    ? resumen?.documentos && contar(resumen.documentos, 'documento', 'documentos')
    : resumen?.compras && contar(resumen.compras, 'compra', 'compras');
  return [identificadorDe(cliente), cuantos].filter(Boolean).join(' · ');
}

function estadoDe(cliente: Cliente, hoy: string, resumen?: ResumenDeCliente) {
  // The row has room for one state, and this one wins: a large contributor shows its label and not
  // the day of its last purchase.
  if (cliente.is_grande_contribuyente) return { tono: 'info', texto: 'Gran contrib.' } as const;
  return resumen?.ultima
    ? ({
        tono: 'nulo',
        texto: cuando(resumen.ultima, hoy),
      } as const satisfies PropsDeFila['estado'])
    : null;
}

/** Two lines of text, whatever the client lacks. */
export const ALTO_DE_FILA = 66;

/**
 * The memo compares props by identity, so it only saves work while the list passes the same
 * cliente, resumen and alAbrir.
 */
export const FilaDeCliente = memo(function FilaDeCliente({
  cliente,
  resumen,
  hoy,
  alAbrir,
}: Props) {
  // The amount is left out when facturado is zero or negative, not just when there is no summary.
  return (
    <Fila
      avatar={cliente.name}
      titulo={cliente.name}
      detalle={detalleDe(cliente, resumen)}
      monto={resumen && resumen.facturado > 0 ? formatCurrency(resumen.facturado) : undefined}
      estado={estadoDe(cliente, hoy, resumen)}
      flecha={false}
      onPress={() => alAbrir(cliente.id)}
    />
  );
});
