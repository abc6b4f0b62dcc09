import { totalesDe } from '@/emission/builders/totalesDe';
import { TOPE_FSV } from '@/lib/fiscal/documentos/documentoFSV';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { IVA_PORCENTAJE } from '@/lib/fiscal/precios/iva';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { prepararVenta } from '../_comun/emision/prepararVenta';
import { entorno } from '../_comun/entorno';

/** Why nobody should pay this sale as it stands: its money would be in and its document impossible. */
export async function reparoDeLaVenta(
  companyId: string,
  solicitud: DTERequest,
  monto: number,
  simplificada: boolean,
): Promise<string | null> {
  if (simplificada && monto > TOPE_FSV)
    return `Una Factura Simplificada llega hasta ${formatCurrency(TOPE_FSV)}. Cobra esta venta con Factura.`;
  const [estado] = await entorno().consulta<{
    conDocumento: boolean;
    conPartes: boolean;
    conRango: boolean;
  }>(
    `select exists (select from public.dtes where id = $2) or exists (
              select from public.fsv_documentos where company_id = $1 and solicitud_id = $2)
              as "conDocumento",
            exists (select from public.payments where company_id = $1 and venta_id = $2
              and devuelto_en is null) as "conPartes",
            exists (select from public.correlative_authorizations
              where company_id = $1 and tipo_documento = '02' and is_active and siguiente <= rango_hasta
                and coalesce(vigencia_hasta >= privado.dia_sv(now()), true)) as "conRango"`,
    [companyId, solicitud.dteId],
  );
  if (estado!.conDocumento) return 'Esta venta ya tiene su documento. Revísalo en Mis facturas.';
  if (estado!.conPartes)
    return 'Ya se cobró una parte de esta venta. Ábrela otra vez para cobrar lo que falta.';
  // A business of simplified invoices may have nothing that a Factura needs.
  if (!simplificada || !estado!.conRango) {
    const lista = await prepararVenta(companyId, solicitud, null);
    if ('reparo' in lista) return lista.reparo;
  }
  const { total, tributos_breakdown: tributos } = totalesDe(solicitud);
  // An older phone takes the tourism tax on the VAT too, and its shop goes on selling.
  const turismo = tributos.find(({ codigo }) => codigo === '59')?.monto ?? 0;
  const deMas = turismo && aCentavos(turismo * (IVA_PORCENTAJE / 100)) + 1;
  const diferencia = aCentavos(monto) - aCentavos(total);
  return diferencia >= 0 && diferencia <= deMas
    ? null
    : `El cobro es de ${formatCurrency(monto)} y la venta suma ${formatCurrency(total)}. Revisa la venta e inténtalo de nuevo.`;
}
