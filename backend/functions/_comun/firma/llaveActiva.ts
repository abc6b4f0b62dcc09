import { descifrar } from '../cifrar';
import { entorno } from '../entorno';

export const FIRMA_VENCIDA = 'Tu firma venció: sube el certificado nuevo desde la web.';

/** The private key of a company's active certificate (the named one, if any); null once it expired. */
export async function llaveActiva(
  companyId: string,
  certificateId: string | null = null,
): Promise<string | null> {
  const { consulta, ajustes } = entorno();
  const [llave] = await consulta<{ cifrada: string }>(
    `select l.llave_cifrada as cifrada
       from public.certificates c join privado.llaves_de_firma l on l.certificate_id = c.id
      where c.company_id = $1 and ($2::uuid is null or c.id = $2) and c.is_active
        and c.valid_until > now()`,
    [companyId, certificateId],
  );
  return llave ? descifrar(ajustes, llave.cifrada) : null;
}
