import { PORCIENTO_DE_COBROS } from '../config';

export interface Tarifa {
  /** Of each completed card charge: 1 is 1 %. */
  porciento: number;
}

export const TARIFA_DE_COBROS: Tarifa = { porciento: PORCIENTO_DE_COBROS };

export const CONSENTIMIENTO_DE_COBROS = { tipo: 'wompi_terms_v1', version: '1.0' } as const;

export const porcientoEscrito = ({ porciento }: Tarifa): string => `${porciento.toFixed(2)}%`;

export const loQueSeAcepta = (tarifa: Tarifa): string =>
  `Al activar aceptas la tarifa de Quintavela: ${porcientoEscrito(tarifa)} de cada cobro con tarjeta que se complete, sin cargo fijo, sumada a tu factura mensual. La comisión de Wompi la cobra tu banco aparte.`;
