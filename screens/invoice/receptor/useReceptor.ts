import { useRef, useState } from 'react';
import type { Borrador } from '@/stores/borrador';
import { useInvoiceStore } from '@/stores/useInvoiceStore';
import { esGrande, type Receptor, receptorDe } from './datosDelReceptor';
import type { ErroresDelReceptor } from './reglaDeContinuar';

const DE_IDENTIDAD: readonly string[] = ['client_nit', 'client_dui', 'client_tipo_documento'];

/** The receptor while it is being typed. It reaches the draft when the person goes on. */
export function useReceptor(borrador: Borrador) {
  const [receptor, setReceptor] = useState(() => receptorDe(borrador));
  const [errores, setErrores] = useState<ErroresDelReceptor>({});
  // Two changes may come before the first is drawn.
  const actual = useRef(receptor);

  const cambiar = (cambios: Partial<Receptor>) => {
    actual.current = { ...actual.current, ...cambios };
    setReceptor(actual.current);
    const cambiados = Object.keys(cambios);
    const deIdentidad = cambiados.some((campo) => DE_IDENTIDAD.includes(campo));
    setErrores((antes) =>
      Object.fromEntries(
        Object.entries(antes).filter(
          ([campo]) => !cambiados.includes(campo) && !(deIdentidad && DE_IDENTIDAD.includes(campo)),
        ),
      ),
    );
    // Whether the buyer withholds is part of the sums, so the draft is told at once.
    const { draft, updateClient } = useInvoiceStore.getState();
    const client_is_gc = esGrande(actual.current);
    if (draft && draft.client_is_gc !== client_is_gc) updateClient({ client_is_gc });
  };

  return { receptor, errores, cambiar, setErrores };
}
