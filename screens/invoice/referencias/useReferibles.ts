import { useEffect, useState } from 'react';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import { leerReferibles } from './servidor';

const ESPERA_MS = 250;

/** A search text once its writer pauses; an emptied one at once. */
function useEnPausa(texto: string): string {
  const [pausado, setPausado] = useState(texto);
  useEffect(() => {
    const espera = setTimeout(() => setPausado(texto), texto ? ESPERA_MS : 0);
    return () => clearTimeout(espera);
  }, [texto]);
  return texto && pausado;
}

/** The company's sealed documents that match the search, newest first; the newest search wins. */
export function useReferibles(companyId: string, tipos: readonly TipoDte[], texto: string) {
  const ambiente = useProfileStore((s) => ambienteDeLaEmpresa(s.company));
  const buscado = useEnPausa(texto);
  const carga = useCarga(
    () => leerReferibles(companyId, tipos, buscado),
    [companyId, ambiente, tipos.join(), buscado],
  );
  return { ...carga, cargando: carga.cargando || buscado !== texto };
}
