import type { ComponentType } from 'react';
import { CampoDeActividad } from './CampoDeActividad';
import { CamposDeContacto } from './CamposDeContacto';
import { CamposDeHacienda } from './CamposDeHacienda';
import { CamposDelLugar } from './CamposDelLugar';
import { CamposDelNombre } from './CamposDelNombre';
import type { ClaveDelFormulario } from './reglas/formulario';
import type { PropsDeGrupo } from './useFormulario';

interface Grupo {
  titulo: string;
  bajada: string;
  Campos: ComponentType<PropsDeGrupo>;
  /** What has to be right before the next step. */
  claves: readonly ClaveDelFormulario[];
  /** How much of the journey's section is done while this step shows. */
  avance: number;
}

/** The company form: the steps of the registration, and the parts of the page that edits it. */
export const GRUPOS: readonly Grupo[] = [
  {
    titulo: '¿Cómo se llama tu negocio?',
    bajada: 'Tal como aparece en tu tarjeta de NIT.',
    Campos: CamposDelNombre,
    claves: ['legalName', 'commercialName'],
    avance: 0.18,
  },
  {
    titulo: 'Tus números de Hacienda',
    bajada: 'Los encuentras en tu tarjeta de NIT y en tu registro de IVA.',
    Campos: CamposDeHacienda,
    claves: ['nit', 'nrc'],
    avance: 0.38,
  },
  {
    titulo: '¿A qué se dedica?',
    bajada: 'La actividad económica con la que te registraste.',
    Campos: CampoDeActividad,
    claves: ['giro'],
    avance: 0.58,
  },
  {
    titulo: '¿Dónde está tu negocio?',
    bajada: 'Es la dirección que va en tus facturas.',
    Campos: CamposDelLugar,
    claves: [
      'department',
      'municipality',
      'distrito',
      'address',
      'codEstablecimiento',
      'codEstablecimientoMh',
      'codPuntoVenta',
      'codPuntoVentaMh',
    ],
    avance: 0.78,
  },
  {
    titulo: '¿Cómo te contactan?',
    bajada: 'Tus clientes ven estos datos en cada factura.',
    Campos: CamposDeContacto,
    claves: ['phone', 'email'],
    avance: 0.94,
  },
];
