export const AMBIENTE_PRUEBAS = '00';
/** The only environment whose documents count legally. */
export const AMBIENTE_PRODUCCION = '01';
export const AMBIENTES = [AMBIENTE_PRUEBAS, AMBIENTE_PRODUCCION] as const;
export type Ambiente = (typeof AMBIENTES)[number];

/** Of those that leave in the other one. */
export const SIN_VALOR_LEGAL = 'Los documentos de prueba no tienen valor legal.';

/** Column of `dtes` and `cierres_caja` that holds the environment. */
export const COLUMNA_AMBIENTE = 'environment';

type EmpresaConAmbiente = { mh_environment?: string | null } | null | undefined;

export type Coherencia = { ok: true; ambiente: Ambiente } | { ok: false; motivo: string };

export const esAmbiente = (valor: unknown): valor is Ambiente =>
  (AMBIENTES as readonly unknown[]).includes(valor);

/** Null when the company has none: no environment is ever assumed. */
export function ambienteDeLaEmpresa(empresa: EmpresaConAmbiente): Ambiente | null {
  const ambiente = empresa?.mh_environment;
  return esAmbiente(ambiente) ? ambiente : null;
}

export function nombreDeAmbiente(ambiente: unknown): string {
  if (ambiente === AMBIENTE_PRODUCCION) return 'Producción';
  return ambiente === AMBIENTE_PRUEBAS ? 'Pruebas' : 'Sin configurar';
}

/** Whether a document built for one environment may leave from this company. */
export function verificarCoherencia(
  delDocumento: unknown,
  empresa: EmpresaConAmbiente,
): Coherencia {
  const deLaEmpresa = ambienteDeLaEmpresa(empresa);
  if (!deLaEmpresa) {
    return {
      ok: false,
      motivo:
        'La empresa no tiene ambiente configurado (`mh_environment`). No se puede emitir: asumir pruebas dejaría al negocio sin factura legal, y asumir producción transmitiría sin autorización.',
    };
  }
  if (!esAmbiente(delDocumento)) {
    const llego = JSON.stringify(delDocumento ?? null);
    const esperados = AMBIENTES.map((ambiente) => `"${ambiente}"`).join(' o ');
    return {
      ok: false,
      motivo: `El documento no declara un ambiente válido del MH (llegó ${llego}; se espera ${esperados}).`,
    };
  }
  if (delDocumento === deLaEmpresa) return { ok: true, ambiente: deLaEmpresa };
  const consecuencia =
    deLaEmpresa === AMBIENTE_PRODUCCION
      ? 'Emitirlo en pruebas dejaría la venta sin documento legal.'
      : 'Emitirlo en producción sería transmitir sin estar autorizado.';
  return {
    ok: false,
    motivo: `El documento se armó para ${nombreDeAmbiente(delDocumento)} y la empresa está en ${nombreDeAmbiente(deLaEmpresa)}. ${consecuencia}`,
  };
}
