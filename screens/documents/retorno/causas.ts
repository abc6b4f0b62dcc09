/** Why part of a document went back; the backend knows each by its `motivo`. */
export const CAUSAS = [
  {
    motivo: 'retorno_bienes',
    icono: 'paquete',
    titulo: 'Retorno de bienes',
    detalle: 'El cliente (o un tercero) devolvió bienes amparados en el documento.',
  },
  {
    motivo: 'reembolso_defecto_oculto',
    icono: 'billete',
    titulo: 'Reembolso por defecto oculto',
    detalle:
      'Reembolso por defectos ocultos de bienes suministrados por el proveedor de servicios.',
  },
  {
    motivo: 'deposito_envase',
    icono: 'bolsa',
    titulo: 'Depósito de envase/empaque',
    detalle: 'Recuperación de depósitos de envases o empaques.',
  },
  {
    motivo: 'reimportacion',
    icono: 'refrescar',
    titulo: 'Reimportación',
    detalle: 'Reimportación de bienes provenientes de una exportación definitiva.',
  },
  {
    motivo: 'disminucion_exportacion',
    icono: 'globo',
    titulo: 'Disminución en exportación',
    detalle: 'Disminuyó el valor de lo exportado por pérdida, merma o daño.',
  },
  {
    motivo: 'compra_sujeto_excluido',
    icono: 'persona',
    titulo: 'Compra a sujeto excluido',
    detalle: 'Disminución de la compra documentada en una Factura de Sujeto Excluido.',
  },
] as const;
