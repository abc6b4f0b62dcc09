import { type EstadoDeVenta, seDevolvio } from '@/lib/api/leerVentas';
import { showAlert } from '@/lib/device/showAlert';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';

/** Sales that go on although their money went back, as somebody has said: asked about once. */
const pagadasOtraVez = new Set<string>();

/** Asks about a sale whose money went back. False when it didn't, and nothing happened. */
export function preguntarPorLaDevuelta(
  venta: EstadoDeVenta,
  { soltar, emitir }: { soltar?: () => void; emitir: () => void },
): boolean {
  // It may go back once more.
  const esta = `${venta.venta} ${venta.devuelto}`;
  if (!seDevolvio(venta) || pagadasOtraVez.has(esta)) return false;
  showAlert(
    'Esta venta ya no espera su factura',
    `Anotaron que devolviste los ${formatCurrency(venta.devuelto)}, o que ya tiene otra. Si la emites, vuelven a contar en tus ventas: hazlo sólo si tu cliente te los pagó otra vez.`,
    [
      { text: 'Cancelar', style: 'cancel' },
      ...(soltar ? [{ text: 'Soltarla', style: 'destructive' as const, onPress: soltar }] : []),
      {
        text: 'Emitirla',
        onPress: () => {
          pagadasOtraVez.add(esta);
          emitir();
        },
      },
    ],
  );
  return true;
}
