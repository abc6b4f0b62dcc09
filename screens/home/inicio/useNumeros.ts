import { useEffect, useState } from 'react';
import { getCacheValue, setCacheValue } from '@/lib/db/baseLocal';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useProfileStore } from '@/stores/useProfileStore';
import { loadNumeros, type NumerosDelNegocio } from '../servidor';

const CINCO_MINUTOS = 300_000;

/** The business in figures; null while nobody knows them. */
export function useNumeros() {
  const usuario = useProfileStore((s) => s.profile?.id) ?? 'sin-usuario';
  const empresa = useProfileStore((s) => s.company?.id);
  const ambiente = useProfileStore((s) => s.company?.mh_environment);
  const copia = `numeros_${empresa}_${ambiente}_${usuario}`;
  const { datos, cargando, recargar } = useCargaRecordada('inicio:numeros', async ({ id }) => {
    const numeros = await loadNumeros(id);
    setCacheValue(copia, JSON.stringify(numeros), CINCO_MINUTOS).catch((error) =>
      console.warn('No se guardó la copia de los números:', error),
    );
    return numeros;
  });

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
