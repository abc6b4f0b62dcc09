import { llamar } from '@/lib/api/invocar';

/** Hands the keys to the backend, which alone keeps them. Null when they are in, else the sentence to show. */
export async function conectarWompi(company_id: string, app_id: string, api_secret: string) {
  const { cuerpo } = await llamar<{ success?: boolean; code?: string; error?: string }>(
    'wompi-merchant-connect',
    { company_id, app_id, api_secret },
  );
  if (cuerpo?.success === true) return null;
  if (cuerpo?.code === 'invalid_credentials')
    return 'Wompi no reconoció esas llaves. Revisa que el App ID y el API Secret estén completos y sean los de tu cuenta.';
  return cuerpo?.error === 'Forbidden'
    ? 'Sólo el dueño del negocio puede conectar Wompi.'
    : 'No se pudo conectar con Wompi. Revisa tu conexión e inténtalo de nuevo.';
}
