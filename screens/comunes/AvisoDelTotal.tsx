import { type CuentasDeLaVenta, porQueNoSonLasEtiquetas } from '@/lib/ventas/sumaDeEtiquetas';
import { Aviso } from '@/ui';

/** Shows while a Crédito fiscal comes to something else than its price tags. */
export function AvisoDelTotal({ tipo, cuentas }: { tipo: string; cuentas: CuentasDeLaVenta }) {
  const razon = porQueNoSonLasEtiquetas(tipo, cuentas);
  return razon !== null && <Aviso titulo="Se cobra el total del documento">{razon}</Aviso>;
}
