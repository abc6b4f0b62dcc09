import { randomBytes } from 'node:crypto';
import type { Ambiente } from '@/lib/fiscal/ambientes';

/** Settings of the backend. Locally `npm start` makes the secrets once and keeps them with the data. */
export interface Ajustes {
  /** Address of this backend as others reach it; also the host of the public pages. */
  webHost: string;
  claveAnonima: string;
  claveDeServicio: string;
  /** Signs the access tokens (HS256). */
  secretoDeFichas: string;
  /** Encrypts what lies in schema `privado`; 32 bytes in hex. */
  claveMaestra: string;
  verificacionHumana: boolean;
  /** Prints sign-in codes, so that somebody who just started the system can enter. */
  codigosEnConsola: boolean;
  porcentajeDeCobros: number;
  correoDeSoporte: string;
  /** The tax authority's service by environment; locally both are the simulator. */
  haciendaUrl: Record<Ambiente, string>;
  /**
   * Where anybody sees what became of a document; printed as a code on each. The real one is
   * https://admin.factura.gob.sv/consultaPublica.
   */
  consultaPublicaUrl: string;
  /** The card gateway's login and API: https://id.wompi.sv/connect/token and https://api.wompi.sv. */
  wompiEntradaUrl: string;
  wompiApiUrl: string;
  /** Where the gateway reaches the function `wompi-aviso`. */
  wompiAvisoUrl: string;
}

/** `aqui` is how this backend reaches its own simulator. */
export function ajustesLocales(
  webHost: string,
  propios: Partial<Ajustes> = {},
  aqui = webHost,
): Ajustes {
  return {
    webHost,
    claveAnonima: 'quintavela-anon-local',
    claveDeServicio: randomBytes(24).toString('hex'),
    secretoDeFichas: randomBytes(32).toString('hex'),
    claveMaestra: randomBytes(32).toString('hex'),
    verificacionHumana: false,
    codigosEnConsola: false,
    porcentajeDeCobros: Number(process.env.EXPO_PUBLIC_PORCIENTO_DE_COBROS || 1),
    correoDeSoporte: 'soporte@ejemplo.test',
    haciendaUrl: { '00': `${aqui}/simulador/mh`, '01': `${aqui}/simulador/mh` },
    consultaPublicaUrl: `${webHost}/simulador/mh/consultaPublica`,
    wompiEntradaUrl: `${aqui}/simulador/wompi/connect/token`,
    wompiApiUrl: `${aqui}/simulador/wompi/api`,
    wompiAvisoUrl: `${aqui}/functions/v1/wompi-aviso`,
    ...propios,
  };
}
