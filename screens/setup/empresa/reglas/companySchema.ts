import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { esTelefono } from '@/lib/utils/texto/esTelefono';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** The company form's texts: places and the activity by their names, the phone as its 8 digits. */
export interface TextosDeEmpresa {
  legalName: string;
  nit: string;
  nrc: string;
  commercialName: string;
  giro: string;
  department: string;
  municipality: string;
  distrito: string;
  address: string;
  phone: string;
  email: string;
}
export type ClaveDeTexto = keyof TextosDeEmpresa;

type Regla = readonly [cumple: (valor: string) => boolean, mensaje: string];

const desde = (largo: number) => (valor: string) => valor.length >= largo;
const hasta = (largo: number) => (valor: string) => valor.length <= largo;
const elegido = desde(1);

/** Limits are those of the tax documents on which these texts will stand. */
export const companySchema: Record<ClaveDeTexto, readonly Regla[]> = {
  legalName: [
    [desde(3), 'El nombre legal debe tener al menos 3 caracteres'],
    [hasta(200), 'El nombre legal es demasiado largo'],
  ],
  nit: [
    [
      (valor) => /^(\d{4}-\d{6}-\d{3}-\d|\d{14}|\d{9})$/.test(valor),
      'Formato de NIT inválido. Use: 0000-000000-000-0 (14 díg.) o 9 dígitos',
    ],
  ],
  nrc: [
    [(valor) => soloDigitos(valor).length >= 2, 'El NRC debe tener al menos 2 dígitos'],
    [(valor) => soloDigitos(valor).length <= 8, 'El NRC es demasiado largo'],
    [(valor) => /^[0-9-]*$/.test(valor), 'El NRC solo puede contener números y guiones'],
  ],
  commercialName: [[hasta(150), 'El nombre comercial es demasiado largo']],
  giro: [[elegido, 'Selecciona una actividad económica']],
  department: [[elegido, 'Selecciona un departamento']],
  municipality: [[elegido, 'Selecciona un municipio']],
  distrito: [[elegido, 'Selecciona un distrito']],
  address: [
    [desde(10), 'La dirección debe tener al menos 10 caracteres'],
    [hasta(200), 'La dirección es demasiado larga'],
  ],
  phone: [
    [esTelefono, 'Formato de teléfono inválido. Debe iniciar con 2, 6 o 7 y tener 8 dígitos'],
  ],
  email: [
    [(valor) => !valor || esCorreo(valor), 'Formato de correo electrónico inválido'],
    [hasta(100), 'El correo es demasiado largo'],
  ],
};

export const esTexto = (clave: string): clave is ClaveDeTexto =>
  Object.hasOwn(companySchema, clave);

/** Blanks at the ends don't count: they are not stored. */
const incumplidas = (clave: ClaveDeTexto, valor: string): string[] =>
  companySchema[clave].filter(([cumple]) => !cumple(valor.trim())).map(([, mensaje]) => mensaje);

/** The first thing that is wrong with a value, or null. */
export const validateField = (clave: string, valor: string): string | null =>
  esTexto(clave) ? (incumplidas(clave, valor)[0] ?? null) : 'Error de validación';

/** Each broken key with the last of its messages. An informal business has no NRC to check. */
export function validateCompanyForm(
  textos: TextosDeEmpresa,
  { informal }: { informal: boolean },
): { success: boolean; errors: Partial<Record<ClaveDeTexto, string>> } {
  const errors: Partial<Record<ClaveDeTexto, string>> = {};
  for (const clave of Object.keys(companySchema) as ClaveDeTexto[]) {
    const mensaje = incumplidas(clave, textos[clave]).at(-1);
    if (mensaje && !(informal && clave === 'nrc')) errors[clave] = mensaje;
  }
  return { success: !Object.keys(errors).length, errors };
}
