import { mandarCorreo } from '../_comun/correo';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { correoDe } from '../_comun/destinos';
import { empresaDe } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { cabe, type Limite } from '../_comun/limites';
import { quienLlama } from '../_comun/persona';
import { json } from '../_comun/respuesta';

const LARGO = 5000;
const texto = (valor: unknown, largo = 200) =>
  (typeof valor === 'string' ? valor.trim() : '').slice(0, largo);

/**
 * Brings a person's question to support. What cannot be sent has a failure's status: the app then opens
 * a mail instead.
 */
export default async function supportRequest(request: Request): Promise<Response> {
  const llamada = await quienLlama(request);
  // Whoever cannot sign in needs help the most.
  const quien = llamada instanceof Response ? null : llamada;
  const { message, userEmail, companyName, companyId, phone, version } = await cuerpoDe(request);
  const mensaje = texto(message, LARGO);
  const responderA = correoDe(userEmail);
  if (!mensaje || !responderA)
    return json(
      { success: false, error: 'Escribe tu consulta y un correo donde podamos responderte.' },
      400,
    );
  const limites: Limite[] = quien
    ? [[`soporte:${quien.id}`, 10, '1 day']]
    : [
        [`soporte:${request.headers.get('x-forwarded-for')}`, 5, '1 day'],
        ['soporte:sin-cuenta', 300, '1 day'],
      ];
  if (!(await cabe(entorno(), ...limites)))
    return json({ success: false, error: 'Ya recibimos varias consultas tuyas hoy.' }, 429);
  const empresa = quien && (await empresaDe(quien, companyId));
  const quienEs = [
    ['Negocio', texto(companyName)],
    ['Cuenta', quien ? [quien.email, quien.id].filter(Boolean).join(' · ') : 'Sin iniciar sesión'],
    // Only what was checked: the rest is what the request says about itself.
    ['Empresa', empresa && `${empresa.id} (${empresa.rol})`],
    ['Teléfono', texto(phone, 30)],
    ['Versión', texto(version, 60)],
  ].flatMap(([nombre, valor]) => (valor ? [`${nombre}: ${valor}`] : []));
  await mandarCorreo({
    para: entorno().ajustes.correoDeSoporte,
    responderA,
    asunto: `Soporte Quintavela — ${texto(companyName) || 'Usuario'}`,
    texto: [mensaje, '—', ...quienEs].join('\n'),
    datos: { persona: quien?.id },
  });
  return json({ success: true });
}
