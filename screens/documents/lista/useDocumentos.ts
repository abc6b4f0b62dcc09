import { useEffect, useMemo, useState } from 'react';
import type { Empresa } from '@/lib/api/filas';
import { useCarga } from '@/lib/hooks/useCarga';
import { juntar } from './filas';
import { leerDocumentos } from './servidor';

const PAUSA_MS = 300;

/** The newest documents and, where the business has more than those, the older ones that a search names. */
export function useDocumentos(empresa: Empresa | null, busqueda: string) {
  const claves = [empresa?.id, empresa?.mh_environment];
  const recientes = useCarga(async () => empresa && leerDocumentos(empresa), claves);
  const { datos, error } = recientes;

  const porBuscar = datos?.hayMas ? busqueda.trim() : '';
  const [buscado, setBuscado] = useState('');
  useEffect(() => {
    const reloj = setTimeout(() => setBuscado(porBuscar), PAUSA_MS);
    return () => clearTimeout(reloj);
  }, [porBuscar]);
  const antiguos = useCarga(
    async () => (empresa && buscado ? leerDocumentos(empresa, buscado) : null),
    [...claves, buscado],
  );
  const hallados = antiguos.datos;

  return {
    filas: useMemo(
      () => datos && (hallados ? juntar(hallados.filas, datos.filas) : datos.filas),
      [datos, hallados],
    ),
    error,
    hayMas: !!datos?.hayMas,
    buscando: !!porBuscar && (buscado !== porBuscar || (antiguos.cargando && !hallados)),
    /** What the list lacks because it could not be read. */
    faltas: [
      (datos?.sinSimplificadas || hallados?.sinSimplificadas) &&
        'No pudimos leer tus Facturas Simplificadas.',
      (datos?.sinRetornos || hallados?.sinRetornos) &&
        'No pudimos leer qué facturas tienen retornos.',
      porBuscar && antiguos.error && 'No pudimos buscar entre tus documentos más antiguos.',
    ].filter(Boolean),
    recargar: async () => void (await Promise.all([recientes.recargar(), antiguos.recargar()])),
  };
}
