/*
 * Reads the current business's certificate on each focus and keeps the state that estadoDeLaFirma
 * gives it. It starts as 'no_se_sabe', which does not hold up a charge, and a rejected read leads
 * back to that state instead of 'falta'.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { leerCertificado } from '@/lib/api/certificado';
import { useProfileStore } from '@/stores/useProfileStore';
import { type EstadoDeLaFirma, estadoDeLaFirma } from './loQueFaltaParaCobrar';

/** The state of the business's signature, read each time the screen comes to the front. */
export function useFirmaParaCobrar({ activo = true } = {}): EstadoDeLaFirma {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [firma, setFirma] = useState<EstadoDeLaFirma>('no_se_sabe');
  useFocusEffect(
    useCallback(() => {
      if (!activo || !empresaId) return;
      // Cleared on blur or when the business changes, so a late answer cannot overwrite the state
      // with that of an earlier business.
      let enFrente = true;
      leerCertificado(empresaId)
        .then(
          (certificado) => estadoDeLaFirma(certificado, Date.now()),
          () => estadoDeLaFirma(null, Date.now(), true),
        )
        .then((leida) => enFrente && setFirma(leida));
      return () => {
        enFrente = false;
      };
    }, [activo, empresaId]),
  );
  return firma;
}
