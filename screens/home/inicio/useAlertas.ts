import { estadoDelCertificado } from '@/lib/api/certificado';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { alertaDeCaja, alertaDeContingencia } from '../reglas/alertas';
import { cargas } from './cargas';

/**
 * What the business owes the authority. Only its owner is told; the rest of the team has nothing to
 * do about it. Facts are remembered, not alerts: a deadline goes on while the phone is offline.
 */
export function useAlertas() {
  const { esMiembro } = useRol();
  const conCredenciales = useProfileStore((s) => !!s.company?.has_mh_credentials);
  const firma = useCargaRecordada('inicio:firma', cargas.firma);
  const caja = useCargaRecordada('inicio:caja', cargas.caja);
  const contingencia = useCargaRecordada('inicio:contingencia', cargas.contingencia);

  const ahora = new Date();
  return {
    faltanCredenciales: !esMiembro && !conCredenciales,
    faltaFirma:
      conCredenciales &&
      !!firma.datos &&
      !estadoDelCertificado(firma.datos.certificado, ahora.getTime()).isValid,
    caja: alertaDeCaja(caja.datos, ahora),
    contingencia: alertaDeContingencia(contingencia.datos, ahora),
    recargarFirma: firma.recargar,
    recargar: () => Promise.all([firma, caja, contingencia].map((una) => una.recargar())),
  };
}
