import type { ComponentType } from 'react';
import { type DetalleDte, tiposDte } from '@/lib/fiscal/tiposDte';
import type { PropsDe } from '@/lib/navegacion';
import { Articulos } from './items/Articulos';
import { LiquidacionContable } from './registros/LiquidacionContable';
import { Liquidados } from './registros/Liquidados';
import type { PropsDelRegistro } from './registros/PropsDelRegistro';
import { Retenciones } from './registros/Retenciones';
import { useBorrador } from './useBorrador';
import { usePreguntarPorLaFactura } from './usePreguntarPorLaFactura';

const POR_DETALLE: Record<DetalleDte, ComponentType<PropsDelRegistro>> = {
  articulos: Articulos,
  retenciones: Retenciones,
  liquidados: Liquidados,
  liquidacion: LiquidacionContable,
};

/** Third step: what the document lists. */
export function AddItemsScreen({ navigation }: PropsDe<'AddItems'>) {
  const borrador = useBorrador(navigation);
  usePreguntarPorLaFactura(!!borrador && borrador.status !== 'submitted');
  if (!borrador) return null;
  const Detalle = POR_DETALLE[tiposDte[borrador.document_type].detalle];
  // Another draft begins with empty forms.
  return <Detalle key={borrador.dte_id} borrador={borrador} />;
}
