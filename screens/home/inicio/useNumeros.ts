import { useEffect, useState } from 'react';
import { getCacheValue } from '@/lib/db/baseLocal';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useProfileStore } from '@/stores/useProfileStore';
import type { NumerosDelNegocio } from '../servidor';
import { cargas, copiaDeLosNumeros } from './cargas';

/** The business in figures; null while nobody knows them. */
export function useNumeros() {
  const copia = useProfileStore((s) => copiaDeLosNumeros(s.company));
  const { datos, cargando, recargar } = useCargaRecordada('inicio:numeros', cargas.numeros);

  // Who signs in again has no remembered views: the phone's copy fills the first moments.
  const [copiados, setCopiados] = useState<NumerosDelNegocio | null>(null);
  const faltan = !datos;
  useEffect(() => {
    if (!faltan) return;
    getCacheValue(copia)
      .then((texto) => setCopiados(texto && JSON.parse(texto)))
      .catch((error) => console.warn('No se leyó la copia de los números:', error));
  }, [copia, faltan]);

  const numeros = datos ?? copiados;
  return { numeros, cargando: cargando && !numeros, recargar };
}
