/*
 * Decides what an approved notice is worth. Real money, or a test while the business is not in
 * production, goes to `anotarPago`; a test in production is marked as such and its charge
 * declined.
 */
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { entorno } from '../entorno';
import { negocioDe } from '../hacienda/negocioDe';
import type { AvisoDeWompi } from '../wompi/servicio';
import { anotarPago } from './anotarPago';
import { avisarAlDueno } from './avisos';
import type { Cobro } from './Cobro';
import { cerrarCobro, desactivar } from './cerrarCobro';

/**
 * Compared in whole cents, so "10.50" as text equals 10.5.
 */
export const esPorSuMonto = ({ amount }: Cobro, { Monto }: AvisoDeWompi): boolean =>
  aCentavos(Number(Monto)) === aCentavos(amount);

export async function rechazar(cobro: Cobro): Promise<boolean> {
  const rechazado = await cerrarCobro(cobro.id, 'declined');
  // Only the call that closed the charge switches off its link.
  if (rechazado) await desactivar(cobro);
  return rechazado;
}

/** Approved money, however the backend learned of it. In production a test payment is none. */
export async function recibirPago(cobro: Cobro, aviso: AvisoDeWompi): Promise<void> {
  if (aviso.EsProductiva !== false || (await negocioDe(cobro.company_id)).ambiente !== '01')
    return anotarPago(cobro.id, aviso);
  await entorno().consulta(
    `update public.payment_intents set es_productivo = false where id = $1 and status <> 'paid'`,
    [cobro.id],
  );
  // False once the charge has ended, so a repeated test notice doesn't alert the owner again.
  if (await rechazar(cobro))
    await avisarAlDueno(
      entorno(),
      cobro,
      'Tu Wompi está en modo de pruebas',
      'Wompi lo aprobó como una prueba, así que no entró dinero y no se facturó. Pasa tu cuenta de Wompi a producción.',
    );
}
