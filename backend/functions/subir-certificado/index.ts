import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { comprobarConfirmacion, pedirConfirmacion } from '../_comun/confirmaciones';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { entorno } from '../_comun/entorno';
import { leerCertificadoMH } from '../_comun/firma/certificadoMH';
import { guardarCertificado } from '../_comun/firma/guardarCertificado';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';

/** The authority's file has some six thousand characters. */
const LARGO_MAXIMO = 32_000;

/**
 * Takes the authority's certificate file as the caller's business signature. Without a code it checks
 * the file and mails one, so that nobody fetches a code for a file that doesn't serve.
 */
export default async function subirCertificado(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { archivo, clave, codigo } = await cuerpoDe(request);
  const { consulta, transaccion, ajustes } = entorno();
  const [empresa] = await consulta<{ id: string; nit: string }>(
    'select id, nit from public.companies where owner_id = $1',
    [quien.id],
  );
  if (!empresa) return rehusar('La firma la sube el dueño del negocio, con su propio correo.');

  const lectura = leerCertificadoMH(
    String(archivo ?? '').slice(0, LARGO_MAXIMO),
    String(clave ?? ''),
  );
  if (!lectura.ok) return rehusar(lectura.error, { faltaClave: lectura.faltaClave });
  const { certificado } = lectura;
  if (certificado.nit !== soloDigitos(empresa.nit))
    return rehusar('Ese certificado es de otro NIT.');
  if (certificado.hasta <= new Date())
    return rehusar('Ese certificado ya venció. Descarga el nuevo del portal de Hacienda.');

  if (!codigo) {
    const error = await pedirConfirmacion(quien, 'certificado', empresa.id);
    return error ? rehusar(error) : json({ success: false, confirmacionRequerida: true });
  }
  return transaccion(async (tx) => {
    const error = await comprobarConfirmacion(quien, 'certificado', codigo, tx);
    if (error) return rehusar(error);
    await guardarCertificado(tx, ajustes, empresa.id, certificado);
    return json({ success: true, validoHasta: certificado.hasta.toISOString() });
  });
}
