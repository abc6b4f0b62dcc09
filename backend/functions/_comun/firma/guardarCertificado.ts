/*
 * Stores a certificate in two steps on the caller's tx: its details in public.certificates, then
 * its key pair in privado.llaves_de_firma under the id that the first insert returned.
 */
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import { cifrar } from '../cifrar';
import type { CertificadoMH } from './certificadoMH';

/** Makes it the company's signature; earlier ones retire by themselves. Answers its id. */
export async function guardarCertificado(
  tx: Consultable,
  ajustes: Pick<Ajustes, 'claveMaestra'>,
  companyId: string,
  certificado: CertificadoMH,
): Promise<string> {
  const { nit, titular, emisor, serie, desde, hasta, llavePrivada, llavePublica } = certificado;
  const [fila] = await tx.consulta<{ id: string }>(
    `insert into public.certificates (company_id, subject, issuer, serial_number, valid_from,
       valid_until, format, is_active, verified, nit)
     values ($1, $2, $3, $4, $5, $6, 'CertificadoMH', true, true, $7) returning id`,
    [companyId, titular, emisor, serie, desde, hasta, nit],
  );
  // llaveActiva joins both tables, so a certificate without this row could not sign. Only the
  // private key is encrypted; the public one goes in as it is.
  await tx.consulta(
    `insert into privado.llaves_de_firma (certificate_id, llave_cifrada, llave_publica)
     values ($1, $2, $3)`,
    [fila!.id, cifrar(ajustes, llavePrivada), llavePublica],
  );
  return fila!.id;
}
