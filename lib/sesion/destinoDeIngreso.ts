export interface Ingreso {
  hayUsuario: boolean;
  hayPerfil: boolean;
  hayEmpresa: boolean;
  esEmpleado: boolean;
  /** A team asks for the person, who has not answered yet. */
  hayInvitacion?: boolean;
  /** The set-up with the tax authority counts as complete; the caller judges it. */
  mhCompleto: boolean;
}

const DESTINOS = [
  { si: (i: Ingreso) => !i.hayUsuario, destino: 'Welcome', porQue: 'No hay sesión.' },
  {
    si: (i: Ingreso) => !i.hayPerfil,
    destino: 'Welcome',
    porQue: 'Hay sesión pero no se pudo cargar el perfil.',
  },
  {
    si: (i: Ingreso) => i.esEmpleado && i.hayEmpresa,
    destino: 'Home',
    porQue: 'Pertenece a una empresa que no es suya: su onboarding es el de su patrón.',
  },
  {
    si: (i: Ingreso) => !i.hayEmpresa && i.hayInvitacion,
    destino: 'Invitacion',
    porQue: 'Un negocio anotó su correo: se le pregunta si trabaja ahí.',
  },
  {
    si: (i: Ingreso) => !i.hayEmpresa,
    destino: 'CompanyInfo',
    porQue: 'No tiene empresa: le toca registrarla.',
  },
  {
    si: (i: Ingreso) => i.mhCompleto,
    destino: 'Home',
    porQue: 'Perfil, empresa y credenciales completos.',
  },
  {
    si: () => true,
    destino: 'MHCredentials',
    porQue: 'Falta terminar las credenciales del MH o el certificado.',
  },
] as const;

export type DestinoDeIngreso = (typeof DESTINOS)[number]['destino'];

/** The first screen of a person, and why, for the log. */
export function destinoDeIngreso(ingreso: Ingreso): { destino: DestinoDeIngreso; porQue: string } {
  const { destino, porQue } = DESTINOS.find(({ si }) => si(ingreso))!;
  return { destino, porQue };
}

export const esEmpleadoDeEmpresaAjena = (esDueno: boolean, esMiembro: boolean): boolean =>
  esMiembro && !esDueno;
