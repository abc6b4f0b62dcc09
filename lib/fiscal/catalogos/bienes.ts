import type { Opcion } from './opciones';

/** The title under which goods travel on a Nota de Remisión. */
export const BIEN_TITULO_OPTIONS: readonly Opcion[] = [
  { label: '📦 Depósito', value: '01' },
  { label: '🏠 Propiedad', value: '02' },
  { label: '🤝 Consignación', value: '03' },
  { label: '🚚 Traslado', value: '04' },
  { label: '📋 Otros', value: '05' },
];
