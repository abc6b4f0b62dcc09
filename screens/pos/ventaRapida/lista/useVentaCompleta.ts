import { useEffect, useState } from 'react';
import { useProfileStore } from '@/stores/useProfileStore';
import { leerFactura, leerSimplificada } from '../servidor';
import type { VentaLista } from './VentaLista';

async function completar(venta: VentaLista, empresaId: string): Promise<VentaLista> {
  if (!venta.dteId)
    return venta.id
      ? venta
      : { ...venta, ...(await leerSimplificada(empresaId, venta.correlativo)) };
  const fila = await leerFactura(venta.dteId);
  return {
    ...venta,
    token: fila?.token,
    numeroControl: venta.numeroControl ?? fila?.control_number,
    cliente: venta.cliente ?? fila?.client_name,
  };
}

/** A finished sale with what only the backend knows of its document, as soon as that has come. */
export function useVentaCompleta(venta: VentaLista): VentaLista {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [leida, setLeida] = useState<{ de: VentaLista; completa: VentaLista } | null>(null);
  useEffect(() => {
    if (!empresaId) return;
    completar(venta, empresaId).then(
      (completa) => setLeida({ de: venta, completa }),
      () => undefined,
    );
  }, [venta, empresaId]);
  return leida?.de === venta ? leida.completa : venta;
}
