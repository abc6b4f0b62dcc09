import type { Contexto } from '@/backend/server/contexto';
import { sembrarCatalogo } from './catalogo';
import { sembrarCortesZ } from './cortesZ';
import { sembrarEquipo } from './equipo';
import { sembrarMesas } from './mesas';
import { sembrarNegocios } from './negocios';
import { sembrarVentas } from './ventas';

/** Fills an empty database with the demo. One that somebody has used stays as it is: answers false. */
export async function sembrarDemo({
  base,
  ajustes,
}: Pick<Contexto, 'base' | 'ajustes'>): Promise<boolean> {
  return base.transaccion(async (tx) => {
    const [alguien] = await tx.consulta('select id from auth.users limit 1');
    if (alguien) return false;
    await sembrarNegocios(tx, ajustes);
    await sembrarCatalogo(tx);
    await sembrarMesas(tx);
    await sembrarCortesZ(tx);
    await sembrarVentas(tx, ajustes);
    await sembrarEquipo(tx);
    return true;
  });
}
