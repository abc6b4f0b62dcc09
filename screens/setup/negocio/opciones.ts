import type { Capacidades } from '@/lib/fiscal/emisor/capacidades';

export const CLASIFICACIONES_FISCALES = [
  { value: 'normal', label: 'Contribuyente normal', detail: 'La mayoría de los negocios' },
  {
    value: 'gran_contribuyente',
    label: 'Gran contribuyente',
    detail: 'Clasificado así por Hacienda',
  },
  {
    value: 'agente_retencion',
    label: 'Agente de retención',
    detail: 'Autorizado para retener IVA',
  },
] as const;

export const CAPACIDADES_DEL_NEGOCIO = [
  {
    key: 'comisionista',
    icono: 'porcentaje',
    color: 'violeta',
    label: 'Vendo por cuenta de terceros',
    detail: 'Habilita el Comprobante de Liquidación',
  },
  {
    key: 'agentePercepcion',
    icono: 'documentoCheck',
    color: 'turquesa',
    label: 'Soy agente de percepción',
    detail: 'Habilita el Documento Contable de Liquidación',
  },
  {
    key: 'exportador',
    icono: 'globo',
    color: 'azul',
    label: 'Exporto bienes o servicios',
    detail: 'Habilita la Factura de Exportación',
  },
  {
    key: 'donatario',
    icono: 'corazon',
    color: 'rosa',
    label: 'Recibo donaciones deducibles',
    detail: 'Habilita el Comprobante de Donación',
  },
] as const satisfies readonly { key: keyof Capacidades; [deLaFila: string]: string }[];
