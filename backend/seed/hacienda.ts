/*
 * Gives one company what it needs to issue documents in environment '00'. Encrypted credentials go
 * in first, then the test certificate is made, read and stored, and last come the numbering origin
 * and the flags on the company's row. That row must already exist, because the final step is an
 * update by id. The certificate's id goes back to the caller.
 */
import { certificadoDePrueba } from '@/backend/authority/certificadoDePrueba';
import { cifrar } from '@/backend/functions/_comun/cifrar';
import { leerCertificadoMH } from '@/backend/functions/_comun/firma/certificadoMH';
import { guardarCertificado } from '@/backend/functions/_comun/firma/guardarCertificado';
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { insertar } from './crear';

/** All that a business needs before it can issue: environment, credentials, signature, numbering. */
export async function conectarConHacienda(
  tx: Consultable,
  ajustes: Ajustes,
  empresa: { id: string; nit: string; nombre: string },
) {
  // Kept as digits only, 0614-150312-101-5 becoming 06141503121015, and written alike to the
  // credentials and to the company.
  const usuario = soloDigitos(empresa.nit);
  // The simulated authority takes any password.
  await insertar(tx, 'privado.credenciales_mh', {
    company_id: empresa.id,
    usuario,
    clave_cifrada: cifrar(ajustes, 'Clave-de-pruebas-1'),
  });
  const lectura = leerCertificadoMH(await certificadoDePrueba(empresa));
  // Throwing stops the seed here, before the company is marked as connected.
  if (!lectura.ok) throw new Error(lectura.error);
  const certificateId = await guardarCertificado(tx, ajustes, empresa.id, lectura.certificado);
  await tx.consulta(
    `insert into privado.numeracion_respuestas (company_id, ambiente, origen)
     values ($1, '00', 'desde_cero')`,
    [empresa.id],
  );
  await tx.consulta(
    `update public.companies set mh_environment = '00', mh_username = $2,
       has_mh_credentials = true, mh_password_encrypted_at = now() where id = $1`,
    [empresa.id, usuario],
  );
  return { certificateId };
}
