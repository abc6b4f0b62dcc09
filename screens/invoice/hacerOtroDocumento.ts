import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { impacto } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import type { Borrador } from '@/stores/factura/borrador';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';

/** Where a refused or voided sale goes on under another document, over the money that it brought in. */
export function hacerOtroDocumento(
  navigation: NavegacionApp,
  borrador: Borrador,
  venta: EstadoDeVenta,
): void {
  impacto('medio');
  // Money lies where its document stands, and whoever works at some places sells at no other.
  if (venta.lugar && lugarDeTrabajo(venta.lugar) !== venta.lugar)
    showAlert(
      'Esta venta se cobró en otro lugar',
      'Su dinero está en una caja que no es la tuya: el documento lo hace alguien de allá, o quien administra el negocio.',
    );
  else
    navigation.navigate('InvoiceType', { rehace: { borrador, venta } }, { pop: true, merge: true });
}
