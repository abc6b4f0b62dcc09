import { puntoFinal } from '@/lib/utils/texto/puntoFinal';
import { mandarCorreo } from '../_comun/correo';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';

/** Greets the owner of a new business, once. Goes to the proven address, not to one in the request. */
export default async function sendWelcomeEmail(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { companyId, ownerName } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  if (empresa?.rol !== 'owner' || !quien.email) return rehusar(SIN_ACCESO);

  const para = quien.email;
  const nombre = typeof ownerName === 'string' ? ownerName.trim().slice(0, 80) : '';
  const { transaccion, ajustes } = entorno();
  await transaccion(async (tx) => {
    const [negocio] = await tx.consulta<{ nombre: string }>(
      `select coalesce(nullif(commercial_name, ''), legal_name) as nombre
         from public.companies where id = $1 for no key update`,
      [empresa.id],
    );
    // A statement of its own: the one that waited for the lock does not see what was written meanwhile.
    const [saludo] = await tx.consulta(
      `select from privado.buzon where para = $1 and datos ->> 'bienvenida' = $2`,
      [para, empresa.id],
    );
    if (!negocio || saludo) return;
    await mandarCorreo(
      {
        para,
        datos: { bienvenida: empresa.id },
        asunto: 'Te damos la bienvenida a Quintavela',
        texto: `${puntoFinal(nombre ? `Hola, ${nombre}` : 'Hola')}\n\n${negocio.nombre} ya está en Quintavela. El siguiente paso es conectar tus credenciales de Hacienda y subir tu firma electrónica: ${ajustes.webHost}/certificado\n\nSi algo no sale, escríbenos a ${ajustes.correoDeSoporte}.`,
      },
      tx,
    );
  });
  return json({ success: true });
}
