import { useRef, useState } from 'react';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { RECEPTOR } from '../porTipo';
import { esGrande, type Receptor, receptorDe } from './receptor';
import type { ErroresDelReceptor } from './reglaDeContinuar';

/** Fields that are right or wrong together. */
const JUNTOS: readonly (keyof Receptor)[][] = [
  ['client_tipo_documento', 'client_nit', 'client_dui'],
  ['client_departamento', 'client_municipio', 'client_distrito', 'client_direccion'],
];

/** The receptor while it is being typed. It reaches the draft when the person goes on. */
export function useReceptor(borrador: Borrador) {
  const [receptor, setReceptor] = useState(() => receptorDe(borrador));
  const [errores, setErrores] = useState<ErroresDelReceptor>({});
  // Two changes may come before the first is drawn.
  const actual = useRef(receptor);

  const cambiar = (cambios: Partial<Receptor>) => {
    const otroNumero = 'client_nit' in cambios || 'client_dui' in cambios;
    actual.current = {
      ...actual.current,
      // Where the NRC is not shown, the one of a saved client goes with its number.
      ...(otroNumero && !RECEPTOR[borrador.document_type].campos.nrc && { client_nrc: '' }),
      ...cambios,
    };
    setReceptor(actual.current);
    const tocados = Object.keys(cambios).flatMap(
      (campo) => JUNTOS.find((grupo) => grupo.some((uno) => uno === campo)) ?? [campo],
    );
    setErrores((antes) =>
      Object.fromEntries(Object.entries(antes).filter(([campo]) => !tocados.includes(campo))),
    );
    // Whether the buyer withholds is part of the sums, so the draft is told at once.
    const { draft, updateClient } = useInvoiceStore.getState();
    const client_is_gc = esGrande(actual.current);
    if (draft && draft.client_is_gc !== client_is_gc) updateClient({ client_is_gc });
  };

  return { receptor, errores, cambiar, setErrores };
}
