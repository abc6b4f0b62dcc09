import { useEffect, useRef, useState } from 'react';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import type { Borrador } from '@/stores/factura/borrador';
import { juzgarAutoEmision } from '@/validation/juzgarAutoEmision';

const CUBRE_MS = 8000;
const SALEN_SOLAS: readonly TipoDte[] = ['01', '03'];

function saleSola(b: Borrador): boolean {
  const receptor = {
    nombre: b.client_name,
    numDocumento: b.client_dui || b.client_nit,
    nit: b.client_nit,
    nrc: b.client_nrc,
    codActividad: b.client_cod_actividad,
    descActividad: b.client_desc_actividad,
    direccion: {
      departamento: b.client_departamento,
      municipio: b.client_municipio,
      distrito: b.client_distrito,
      complemento: b.client_direccion,
    },
    correo: b.client_email,
    telefono: b.client_phone,
  };
  return (
    SALEN_SOLAS.includes(b.document_type) &&
    juzgarAutoEmision(b.document_type, b.total, receptor).automatica
  );
}

interface Opciones {
  /** The sale was paid elsewhere, and its document is expected to go out by itself. */
  pedida: boolean;
  borrador: Borrador;
  /** All is here that the decision needs. */
  listo: boolean;
  faltaAlgo: boolean;
  emitir: () => void;
}

/**
 * Issues a paid sale's document without a press, when the rules allow it. It decides once a visit:
 * whoever had to complete something sends it himself. Answers whether the screen stays covered
 * until then.
 */
export function useEmisionAutomatica({ pedida, borrador, listo, faltaAlgo, emitir }: Opciones) {
  const [cubierta, setCubierta] = useState(pedida);
  const decidida = useRef(!pedida);
  // biome-ignore lint/correctness/useExhaustiveDependencies: decided as soon as all is here, once.
  useEffect(() => {
    if (decidida.current || !listo) return;
    decidida.current = true;
    setCubierta(false);
    if (!faltaAlgo && saleSola(borrador)) emitir();
  }, [listo]);
  useEffect(() => {
    if (!cubierta) return;
    const plazo = setTimeout(() => setCubierta(false), CUBRE_MS);
    return () => clearTimeout(plazo);
  }, [cubierta]);
  return cubierta;
}
