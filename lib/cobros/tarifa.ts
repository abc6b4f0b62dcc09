export interface Tarifa {
  /** Of each completed card charge: 1 is 1 %. */
  porciento: number;
}

/** A setting that the app's build and the backend both read: the rate accepted is the rate billed. */
export const TARIFA_DE_COBROS: Tarifa = {
  porciento: Number(process.env.EXPO_PUBLIC_PORCIENTO_DE_COBROS || 1),
};

export const CONSENTIMIENTO_DE_COBROS = { tipo: 'wompi_terms_v1', version: '1.0' } as const;

export const porcientoEscrito = ({ porciento }: Tarifa): string => `${porciento.toFixed(2)}%`;

export const loQueSeAcepta = (tarifa: Tarifa): string =>
  `Al activar aceptas la tarifa de Quintavela: ${porcientoEscrito(tarifa)} de cada cobro con tarjeta que se complete, sin cargo fijo, sumada a tu factura mensual. La comisión de Wompi la cobra tu banco aparte.`;
