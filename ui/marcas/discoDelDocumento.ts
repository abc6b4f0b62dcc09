import type { NombreDeIcono } from '../iconos/trazos';
import type { ColorDeDisco } from '../tokens';

interface DiscoDeDocumento {
  icono: NombreDeIcono;
  color: ColorDeDisco;
}

const NOTA: DiscoDeDocumento = { icono: 'transferencia', color: 'amarillo' };

/** "FSV" is a simplified invoice. */
const DISCOS: Partial<Record<string, DiscoDeDocumento>> = {
  '01': { icono: 'recibo', color: 'verde' },
  '03': { icono: 'banco', color: 'azul' },
  '05': NOTA,
  '06': NOTA,
  '07': { icono: 'escudoCheck', color: 'violeta' },
  '11': { icono: 'globo', color: 'turquesa' },
  '14': { icono: 'persona', color: 'rosa' },
  FSV: { icono: 'hoja', color: 'turquesa' },
};

/** The disc that stands for a type of document in lists. */
export const discoDelDocumento = (tipo: string): DiscoDeDocumento =>
  DISCOS[tipo] ?? { icono: 'documento', color: 'gris' };
