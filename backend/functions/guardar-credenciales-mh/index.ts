/*
 * Stores the credentials of a business for the authority's service. The input is checked before
 * the database is touched; then one transaction looks for earlier credentials, asks for a
 * confirmation code if there are some, and writes both the private row and the public data of the
 * business. The password is encrypted before it is stored.
 */
import { esAmbiente } from '@/lib/fiscal/ambientes';
import { revisarClaveApiMh } from '@/lib/fiscal/emisor/revisarClaveApiMh';
import { esNit } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { cifrar } from '../_comun/cifrar';
import { comprobarConfirmacion } from '../_comun/confirmaciones';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SOLO_EL_DUENO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { rechazoDeLaBase } from '../_comun/rechazoDeLaBase';
import { json, rehusar } from '../_comun/respuesta';

/**
 * Keeps the user and password of the authority's service. They are not tried there: each wrong try
 * counts against the owner's user, and the first document will tell.
 */
export default async function guardarCredencialesMh(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const cuerpo = await cuerpoDe(request);
  const empresa = await empresaDe(quien, cuerpo.companyId);
  if (empresa?.rol !== 'owner') return rehusar(SOLO_EL_DUENO);

  // Missing values become empty text instead of the words null or undefined, and so fail the
  // checks below.
  const usuario = String(cuerpo.mhUsername ?? '').trim();
  const clave = String(cuerpo.mhPassword ?? '').trim();
  const ambiente = cuerpo.mhEnvironment;
  if (!esNit(usuario)) return rehusar('El usuario de Hacienda es tu NIT: 14 o 9 dígitos.');
  const { puedeGuardar, avisos } = revisarClaveApiMh(clave);
  if (!puedeGuardar) return rehusar(avisos[0] ?? 'Escribe la contraseña de la API.');
  if (!esAmbiente(ambiente)) return rehusar('Elige el ambiente: Pruebas o Producción.');

  const { transaccion, ajustes } = entorno();
  try {
    return await transaccion(async (tx) => {
      const [anteriores] = await tx.consulta(
        'select 1 from privado.credenciales_mh where company_id = $1',
        [empresa.id],
      );
      // The first credentials need no code. Replacing them takes two calls: one without a code
      // answers confirmacionRequerida and writes nothing, and the next one brings the code.
      if (anteriores) {
        if (!cuerpo.codigo) return json({ success: false, confirmacionRequerida: true });
        const error = await comprobarConfirmacion(quien, 'credenciales_mh', cuerpo.codigo, tx);
        if (error) return rehusar(error);
      }
      // Replacing the row also clears the stored ficha, its expiry and the count of rejections, so
      // that nothing tied to the old credentials carries over to the new ones.
      await tx.consulta(
        `insert into privado.credenciales_mh (company_id, usuario, clave_cifrada)
         values ($1, $2, $3)
         on conflict (company_id) do update set usuario = excluded.usuario,
           clave_cifrada = excluded.clave_cifrada, ficha_cifrada = null, ficha_vence = null,
           rechazos = 0, guardada_en = now()`,
        [empresa.id, sinGuiones(usuario), cifrar(ajustes, clave)],
      );
      // This copy keeps the user as typed, hyphens included, while the private row holds it
      // without them. Both writes share the transaction, so the flag cannot be set without the
      // row.
      await tx.consulta(
        `update public.companies set has_mh_credentials = true, mh_username = $2,
           mh_environment = $3, mh_password_encrypted_at = now() where id = $1`,
        [empresa.id, usuario, ambiente],
      );
      return json({ success: true });
    });
  } catch (error) {
    // Only a database refusal that has a sentence of its own reaches the user; the rest is thrown
    // again.
    const frase = rechazoDeLaBase(error);
    if (frase) return rehusar(frase);
    throw error;
  }
}
