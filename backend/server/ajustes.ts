import { randomBytes } from 'node:crypto';
import type { Ambiente } from '@/lib/fiscal/ambientes';

/** Settings of the backend. Locally `npm start` makes the secrets once and keeps them with the data. */
export interface Ajustes {
  /** Address of this backend as others reach it; also the host of the public pages. */
  webHost: string;
  claveAnonima: string;
  claveDeServicio: string;
  /** The local backend makes the keys of its access tokens and of its links from it. */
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
  /** The service that sends mail; without one, mail stays in the outbox page. */
  correo?: { url: string; clave: string; remitente: string };
  /** The same for notices to phones. */
  avisos?: { url: string; clave?: string };
  /** Something outside is real: there is no demo, no test certificate and no outbox page. */
  real: boolean;
  /** A PostgreSQL server, in place of the embedded one. */
  baseUrl?: string;
  /** A hosted project, which then does the sign-in, the tables, the files and the functions. */
  proyectoUrl?: string;
  /** With it the project's sign-in signs what it asks of `mandar-codigo`. */
  secretoDelGancho?: string;
  /** A proxy in front of this server names each caller's address. */
  detrasDeProxy: boolean;
}

/** What is left out is simulated. */
export type AjustesDados = Partial<Omit<Ajustes, 'haciendaUrl'>> & {
  haciendaUrl?: Partial<Ajustes['haciendaUrl']>;
};

/** `aqui` is how this backend reaches its own simulator. */
export function ajustesLocales(
  webHost: string,
  propios: AjustesDados = {},
  aqui = webHost,
): Ajustes {
  const simulada = `${aqui}/simulador/mh`;
  return {
    webHost,
    claveAnonima: 'quintavela-anon-local',
    claveDeServicio: randomBytes(24).toString('hex'),
    secretoDeFichas: randomBytes(32).toString('hex'),
    claveMaestra: randomBytes(32).toString('hex'),
    verificacionHumana: false,
    codigosEnConsola: false,
    porcentajeDeCobros: 1,
    correoDeSoporte: 'soporte@ejemplo.test',
    consultaPublicaUrl: `${webHost}/simulador/mh/consultaPublica`,
    wompiEntradaUrl: `${aqui}/simulador/wompi/connect/token`,
    wompiApiUrl: `${aqui}/simulador/wompi/api`,
    wompiAvisoUrl: `${aqui}/functions/v1/wompi-aviso`,
    real: false,
    detrasDeProxy: false,
    ...propios,
    haciendaUrl: { '00': simulada, '01': simulada, ...propios.haciendaUrl },
  };
}
