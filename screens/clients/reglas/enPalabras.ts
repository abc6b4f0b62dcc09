import type { Cliente } from '@/lib/api/filas';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { MESES } from '@/lib/utils/fechas/fechaEnPalabras';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** Companies are the clients with an NRC. */
export const esEmpresa = ({ nrc }: Pick<Cliente, 'nrc'>): boolean => soloDigitos(nrc) !== '';

/** One line that tells a client from its namesakes. */
export function identificadorDe(cliente: Pick<Cliente, 'nrc' | 'nit' | 'email' | 'phone'>): string {
  if (esEmpresa(cliente)) return `NRC ${cliente.nrc!.trim()}`;
  const digitos = soloDigitos(cliente.nit).length;
  if (digitos === 9) return `DUI ${nitConGuiones(cliente.nit)}`;
  if (digitos === 14) return `NIT ${nitConGuiones(cliente.nit)}`;
  return cliente.email?.trim() || cliente.phone?.trim() || 'Sin datos fiscales';
}

/** "cliente desde marzo 2024": since it was saved, or since its first document if that is older. */
export function clienteDesde(
  { created_at }: Pick<Cliente, 'created_at'>,
  historial: { primera: string | null } | null,
): string | null {
  const [dia] = [diaSV(created_at), historial?.primera].filter((uno) => !!uno).sort();
  const [anio, mes] = (dia ?? '').split('-');
  const nombre = MESES[Number(mes) - 1];
  return nombre ? `cliente desde ${nombre} ${anio}` : null;
}

/** A figure for a narrow place: whole dollars from a thousand up. */
export function cifraDeResumen(monto: number | null): string {
  if (monto === null || !Number.isFinite(monto)) return '—';
  const absoluto = Math.abs(monto);
  return `${monto < 0 ? '-' : ''}$${formatNumber(absoluto, absoluto >= 1000 ? 0 : 2)}`;
}
