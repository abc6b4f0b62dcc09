import { PaginaVieja } from '@/lib/actualizacion/PaginaVieja';
import { getCertificateStatus, PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/api/certificado';
import type { Empresa } from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { mensajeDe } from '@/lib/api/respuestas';
import { hayRed } from '@/lib/device/red';
import { AMBIENTE_PRODUCCION, type Ambiente, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { loQueFaltaParaFacturar } from '@/lib/fiscal/emisor/loQueFaltaParaFacturar';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { correoDeEntregaDeWompi } from '@/validation/correoDeEntregaDeWompi';
import { useProfileStore } from '../useProfileStore';
import type { Borrador } from './borrador';
import { difiereDeLoPagado } from './loPagado';
import { type SaldoAcreditable, saldoAcreditable } from './saldoAcreditable';
import { solicitudDelBorrador } from './solicitudDelBorrador';
import { conEstado, lugarDelBorrador, useInvoiceStore } from './useInvoiceStore';

/** Where a submission ended: on the success screen, or with words for the person and a way on. */
export type Desenlace =
  | {
      clase: 'lista';
      /** For the route that shows a document just issued or saved. */
      exito: {
        invoiceId: string;
        needsCertificate?: boolean;
        correoDestino?: string | null;
        avisoDeNumeracion?: string | null;
      };
    }
  | {
      clase:
        | 'otroAmbiente'
        | 'excedeSaldo'
        | 'sinCredenciales'
        | 'sinCertificado'
        | 'faltaDelNegocio'
        | 'numeracionAtrasada'
        /** An earlier try's document is out, and stands. */
        | 'yaSalio'
        | 'fallo';
      titulo: string;
      mensaje: string;
      invoiceId?: string;
    };

const fallo = (mensaje: string): Desenlace => ({ clase: 'fallo', titulo: 'Error', mensaje });

export const SIN_ACCESO = 'Ya no tienes acceso a este negocio: habla con quien lo administra.';
export const SIN_INTERNET =
  'No hay internet. Tu factura sigue aquí: envíala cuando vuelva la conexión.';

const SOLO_EL_PRIMERO =
  'Todas sus líneas se aplican al primer documento que elegiste: para los otros, emite una nota aparte.';

const excedeSaldo = (
  { total, documentos_relacionados: [referencia, ...otras] }: Borrador,
  { original, anteriores, restante }: SaldoAcreditable,
): Desenlace => {
  const documento = referencia?.tipoDocumento === '07' ? 'CR' : 'CCF';
  const lineas = [
    `Esta Nota de Crédito (${formatCurrency(total)}) excede el saldo disponible del ${documento} original.`,
    ...(otras.length > 0 ? [SOLO_EL_PRIMERO] : []),
    '',
    `Total ${documento}: ${formatCurrency(original)}`,
    ...(anteriores > 0 ? [`Notas de crédito anteriores: -${formatCurrency(anteriores)}`] : []),
    `Saldo restante: ${formatCurrency(restante)}`,
    '',
    `El Ministerio de Hacienda rechazará esta NC. Ajusta el monto a máximo ${formatCurrency(restante)}.`,
  ];
  return {
    clase: 'excedeSaldo',
    titulo: 'El monto excede el saldo disponible',
    mensaje: lineas.join('\n'),
  };
};

const SIN_CERTIFICADO: Desenlace = {
  clase: 'sinCertificado',
  titulo: 'Certificado FIEL Requerido',
  mensaje: `Necesitas un certificado FIEL para crear facturas legalmente válidas. Sube tu certificado en ${PAGINA_DEL_CERTIFICADO_CORTA}`,
};

const SIN_CREDENCIALES: Desenlace = {
  clase: 'sinCredenciales',
  titulo: 'Falta conectar con Hacienda',
  mensaje:
    'Tu negocio todavía no tiene sus credenciales del MH. Guarda la factura como borrador y envíala cuando las tengas.',
};

const estaConectada = (empresa: Empresa | null) =>
  !!empresa?.has_mh_credentials && !!ambienteDeLaEmpresa(empresa);

/** What keeps a business from sending at all. Another phone may have connected it meanwhile. */
async function sinConexionConHacienda(empresa: Empresa): Promise<Desenlace | null> {
  if (estaConectada(empresa)) return null;
  await useProfileStore.getState().loadCompany();
  const { company } = useProfileStore.getState();
  if (!estaConectada(company)) return SIN_CREDENCIALES;
  const actual = ambienteDeLaEmpresa(company);
  return actual === ambienteDeLaEmpresa(empresa) ? null : porOtroAmbiente(actual);
}

/** What the schema misses in the issuer is mended in the business's own form, not in the sale. */
export function faltaDelNegocio(
  error: string | undefined,
  empresa: Empresa,
): Exclude<Desenlace, { clase: 'lista' }> | null {
  const faltas = error?.includes('#/emisor/') ? loQueFaltaParaFacturar(empresa) : [];
  if (!faltas.length) return null;
  return {
    clase: 'faltaDelNegocio',
    titulo: 'A tu negocio le falta un dato',
    mensaje: faltas.join('\n\n'),
  };
}

/**
 * The business went live, or back to tests, since this phone last read it. True once the store knows too,
 * so that the next try is made for the right environment.
 */
export async function cambioElAmbiente(actual: Ambiente): Promise<boolean> {
  await useProfileStore.getState().loadCompany();
  return ambienteDeLaEmpresa(useProfileStore.getState().company) === actual;
}

/** For whoever has looked at the document as one of the other environment. */
export const porOtroAmbiente = (actual: Ambiente | null): Exclude<Desenlace, { clase: 'lista' }> =>
  actual === AMBIENTE_PRODUCCION
    ? {
        clase: 'otroAmbiente',
        titulo: 'Ahora es un documento real',
        mensaje:
          'Tu negocio pasó a producción. Este documento llega a Hacienda y cuenta en tus impuestos: ¿lo emites?',
      }
    : {
        clase: 'otroAmbiente',
        titulo: 'Ahora es una prueba',
        mensaje: 'Tu negocio pasó a pruebas. Este documento no tendrá valor legal: ¿lo emites?',
      };

/** A check that could not be made stops nobody: the authority makes it too. */
async function notaExcesiva(borrador: Borrador, empresa: Empresa): Promise<Desenlace | null> {
  const ambiente = ambienteDeLaEmpresa(empresa);
  if (borrador.document_type !== '05' || !ambiente) return null;
  try {
    const saldo = await saldoAcreditable(borrador, empresa.id, ambiente);
    // One cent over is what rounding explains.
    const cabe = !saldo || aCentavos(borrador.total) - aCentavos(saldo.restante) <= 1;
    return cabe ? null : excedeSaldo(borrador, saldo);
  } catch (error) {
    console.warn('No se revisó el saldo de la nota de crédito:', error);
    return null;
  }
}

async function enviar(borrador: Borrador, empresa: Empresa): Promise<Desenlace> {
  const { correctionOfDteId } = useInvoiceStore.getState();
  const difiere = difiereDeLoPagado(borrador);
  if (difiere) return fallo(difiere);
  if (!(await hayRed(true))) return fallo(SIN_INTERNET);
  const sinConexion = await sinConexionConHacienda(empresa);
  if (sinConexion) return sinConexion;
  const [excesiva, { certificate, isValid, sinLeer, message }] = await Promise.all([
    notaExcesiva(borrador, empresa),
    getCertificateStatus(empresa.id),
  ]);
  if (excesiva) return excesiva;
  if (sinLeer) return fallo(message);
  if (!certificate || !isValid)
    // Who was let go reads nothing of the business any more.
    return (await useProfileStore.getState().loadCompany()) ? SIN_CERTIFICADO : fallo(SIN_ACCESO);

  const solicitud = solicitudDelBorrador(borrador, {
    companyId: empresa.id,
    certificateId: certificate.id,
    ambiente: ambienteDeLaEmpresa(empresa) ?? undefined,
    locationId: lugarDelBorrador(borrador),
  });
  // Builders and schemas come with the first document, not with the app.
  const emision = await import('@/emission');
  const resultado = correctionOfDteId
    ? await emision.correctRejectedInvoice(correctionOfDteId, empresa.id, solicitud)
    : await emision.createAndSubmitInvoice(solicitud);

  if (resultado.numeracionAtrasada)
    return {
      clase: 'numeracionAtrasada',
      titulo: 'Tu numeración va más adelante',
      mensaje: resultado.error ?? '',
    };
  if (resultado.yaSalio)
    return {
      clase: 'yaSalio',
      titulo: 'El documento ya había salido',
      mensaje: resultado.error ?? '',
      invoiceId: resultado.invoiceId,
    };
  if (resultado.otroAmbiente && (await cambioElAmbiente(resultado.otroAmbiente)))
    return porOtroAmbiente(resultado.otroAmbiente);
  if (!resultado.success)
    return (
      faltaDelNegocio(resultado.error, empresa) ??
      fallo(
        resultado.error ||
          (correctionOfDteId ? 'Error al corregir la factura' : 'Error al crear la factura'),
      )
    );
  return {
    clase: 'lista',
    exito: {
      invoiceId: resultado.invoiceId ?? borrador.dte_id,
      correoDestino: correoDeEntregaDeWompi(borrador.client_email),
      avisoDeNumeracion: resultado.numeracionAdelantada?.aviso ?? null,
    },
  };
}

/**
 * Issues the draft, or corrects the document that it was loaded from, and settles the sale. Only one
 * submission at a time and one document a draft: null when there is nothing to submit. Throws only when the app
 * itself has to be loaded anew.
 */
export async function emitirBorrador(): Promise<Desenlace | null> {
  const { draft } = useInvoiceStore.getState();
  const { company } = useProfileStore.getState();
  if (!draft || !company || draft.status === 'submitting') return null;
  if (draft.status === 'submitted')
    return fallo('Este documento ya está en Mis facturas. Para otra venta, crea uno nuevo.');
  const marcar = (status: Borrador['status']) => useInvoiceStore.setState(conEstado(draft, status));
  marcar('submitting');
  const desenlace = await enviar(draft, company).catch((error) => {
    if (!(error instanceof PaginaVieja))
      return fallo(mensajeDe(error, 'No se pudo crear la factura. Intenta de nuevo.'));
    marcar('draft');
    throw error;
  });
  const salio = desenlace.clase === 'lista' || desenlace.clase === 'yaSalio';
  marcar(salio ? 'submitted' : 'draft');
  const { correctionOfDteId, clearCorrection } = useInvoiceStore.getState();
  // Another refused document may have been opened meanwhile.
  if (salio && correctionOfDteId === draft.dte_id) clearCorrection();
  return desenlace;
}

/** Keeps the draft for when it can be signed and sent. Never throws. */
export async function guardarComoBorrador(needsCertificate: boolean): Promise<Desenlace> {
  const { company } = useProfileStore.getState();
  const guardado = await useInvoiceStore.getState().submitDraft(company?.id ?? '');
  if (!guardado.success) return fallo(guardado.error);
  // Its PDF is made meanwhile; whoever needs it earlier asks for it again.
  llamar('generate-pdf', { dteId: guardado.id }).then(
    ({ error }) => error && console.warn('El borrador quedó sin PDF:', error),
  );
  return { clase: 'lista', exito: { invoiceId: guardado.id, needsCertificate } };
}
