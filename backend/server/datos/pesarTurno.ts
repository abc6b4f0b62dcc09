import { uuidDe } from '@/backend/functions/_comun/uuid';
import type { Consultable } from './Motor';
import { quienPide } from './repartirConexiones';

/** As the database tells it; other notices are nobody's concern. */
export interface Aviso {
  code?: string;
  message?: string;
  detail?: string;
}

/**
 * Adds up what `privado.pesar` tells while a person's request has a connection, also of a write that was undone:
 * it took its room on the disk. What the backend does by itself is nobody's.
 */
export function pesarTurno() {
  // Only a person's.
  const quien = uuidDe(quienPide.getStore());
  const bytes = new Map<string, number>();
  return {
    oir({ code, message, detail }: Aviso) {
      if (!quien || code !== '01Q64') return;
      const de = detail || quien;
      bytes.set(de, (bytes.get(de) ?? 0) + Number(message));
    },
    /** Once its transaction is over, so that nobody waits for it. */
    async anotar(consulta: Consultable['consulta']): Promise<void> {
      for (const [de, cuantos] of bytes)
        await consulta(
          `insert into privado.escrito as e (persona, de, bytes) values ($1, $2, $3)
           on conflict (dia, de, persona) do update set bytes = e.bytes + excluded.bytes`,
          [quien, de, cuantos],
        ).catch(console.error);
    },
  };
}
