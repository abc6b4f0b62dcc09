import { aDolares, type Centavos, proporcion } from '@/lib/utils/dinero/centavos';
import { round2 } from '@/lib/utils/dinero/round2';
import { AMBIENTE_PRUEBAS } from '../ambientes';

/** In production a document declares the consumption alone; the tip stays on the table's account. */
export const AMBIENTE_QUE_ADMITE_PROPINA = AMBIENTE_PRUEBAS;

export const laPropinaViajaEnElDocumento = (ambiente: unknown): boolean =>
  ambiente === AMBIENTE_QUE_ADMITE_PROPINA;

export function propinaEnCentavos(base: Centavos, porcentaje: number): Centavos {
  const entera = Math.round(base);
  const hay =
    Number.isFinite(entera) && entera > 0 && Number.isFinite(porcentaje) && porcentaje > 0;
  return hay ? proporcion(entera, porcentaje, 100) : 0;
}

/** The tip as a line of the document's body, keys in the schema's order; null when there is none. */
export function lineaDePropina(
  numItem: number,
  propina: Centavos | null | undefined,
  tipoDte: string,
  descripcion = 'Propina',
) {
  const centavos = Math.round(Number(propina ?? 0));
  if (!Number.isFinite(centavos) || centavos <= 0) return null;
  return {
    numItem,
    tipoItem: 2,
    numeroDocumento: null,
    codigo: null,
    codTributo: null,
    descripcion,
    cantidad: 1,
    uniMedida: 99,
    precioUni: 0,
    montoDescu: 0,
    ventaNoSuj: 0,
    ventaExenta: 0,
    ventaGravada: 0,
    tributos: null,
    psv: 0,
    noGravado: aDolares(centavos),
    ...(tipoDte === '01' ? { ivaItem: 0 } : {}),
  };
}

/** What the body charges outside of every tax, in dollars. */
export function totalNoGravadoDelCuerpo(cuerpo: unknown): number {
  if (!Array.isArray(cuerpo)) return 0;
  return round2(cuerpo.reduce((suma, linea) => suma + (Number(linea?.noGravado) || 0), 0));
}
