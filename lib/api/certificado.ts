import { WEB_HOST } from '../config';
import { type Certificado, COLUMNAS_CERTIFICADO } from './filas';
import { filaDe } from './respuestas';
import { supabase } from './supabase';

/** Where the owner uploads the signing certificate, from a computer. */
export const PAGINA_DEL_CERTIFICADO = `${WEB_HOST}/certificado`;
/** The same address as texts show it. */
export const PAGINA_DEL_CERTIFICADO_CORTA = PAGINA_DEL_CERTIFICADO.replace(/^https?:\/\//, '');

export interface EstadoDelCertificado {
  hasCertificate: boolean;
  certificate: Certificado | null;
  isValid: boolean;
  /** Whole days, rounded down. */
  daysUntilExpiry: number | null;
  message: string;
  needsAction: boolean;
  /** The backend did not answer: nobody knows whether there is a certificate. */
  sinLeer: boolean;
}

const DIA_MS = 86_400_000;
const DIAS_DE_AVISO = 30;

/** What a company's newest active certificate is worth at a moment. */
export function estadoDelCertificado(
  certificate: Certificado | null,
  ahora: number,
): EstadoDelCertificado {
  if (!certificate) {
    return {
      hasCertificate: false,
      certificate,
      isValid: false,
      daysUntilExpiry: null,
      message: `No tienes un certificado FIEL activo. Sube uno en ${PAGINA_DEL_CERTIFICADO_CORTA}`,
      needsAction: true,
      sinLeer: false,
    };
  }
  // Without a date it counts as long past.
  const resta = (Date.parse(certificate.valid_until ?? '') || 0) - ahora;
  if (resta <= 0) {
    return {
      hasCertificate: true,
      certificate,
      isValid: false,
      daysUntilExpiry: 0,
      message: `Tu certificado ha expirado. Sube uno nuevo en ${PAGINA_DEL_CERTIFICADO_CORTA}`,
      needsAction: true,
      sinLeer: false,
    };
  }
  const dias = Math.floor(resta / DIA_MS);
  return {
    hasCertificate: true,
    certificate,
    isValid: true,
    daysUntilExpiry: dias,
    message:
      dias <= DIAS_DE_AVISO
        ? `Tu certificado expira en ${dias} días. Considera renovarlo pronto.`
        : 'Certificado activo y válido',
    needsAction: false,
    sinLeer: false,
  };
}

/** The company's newest active certificate, valid or not; a failed read throws. */
export const leerCertificado = (companyId: string): Promise<Certificado | null> =>
  filaDe<Certificado>(
    supabase
      .from('certificates')
      .select(COLUMNAS_CERTIFICADO)
      .eq('company_id', companyId)
      .eq('is_active', true)
      .order('created_at', { ascending: false })
      .limit(1)
      // The client would try for seven seconds, with somebody waiting at the counter.
      .retry(false)
      .maybeSingle(),
  );

export async function getCertificateStatus(companyId: string): Promise<EstadoDelCertificado> {
  try {
    return estadoDelCertificado(await leerCertificado(companyId), Date.now());
  } catch (error) {
    console.warn('No se leyó el certificado:', error);
    return {
      ...estadoDelCertificado(null, 0),
      message: 'No pudimos revisar tu certificado. Revisa tu conexión e inténtalo de nuevo.',
      needsAction: false,
      sinLeer: true,
    };
  }
}

/**
 * The certificate to sign with, or null. Null says nothing about the cause: whoever explains it to
 * a person asks `getCertificateStatus`, which tells a missing certificate from a failed read.
 */
export async function getActiveCertificate(companyId: string): Promise<Certificado | null> {
  const { certificate, isValid } = await getCertificateStatus(companyId);
  return isValid ? certificate : null;
}
