import { lineasDelDocumento } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { impuestosDelRetorno, sumarDevueltos } from '@/lib/fiscal/documentos/impuestosDelRetorno';
import { lista, texto } from '@/lib/fiscal/documentos/lectura';
import type { PlazoDelDocumento } from '@/lib/fiscal/plazos';
import { vaEnSuLinea } from '@/lib/fiscal/precios/tributos';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { contar } from '@/lib/utils/texto/contar';
import type { Documento } from '../detalle/servidor';

/** A line of the document in the return sheet. Its text outlives its mark. */
export interface LineaPorDevolver {
  numItem: number | null;
  descripcion: string;
  cantidad: number;
  monto: number;
  marcada: boolean;
  escrito: string;
  /** Of an article: its tax is another line of the document. */
  tributoAparte?: boolean;
}

/** The document's articles stand first in it, in the order in which they were asked for. */
export const lineasPorDevolver = (documento: Documento): LineaPorDevolver[] =>
  lineasDelDocumento(documento).map((linea) => {
    const pedida = linea.numItem ? lista(documento.items)[linea.numItem - 1] : undefined;
    const tributoAparte = lista(pedida?.tributos_especificos).some(({ codigo }) =>
      vaEnSuLinea(texto(codigo)),
    );
    return { ...linea, marcada: false, escrito: '', tributoAparte };
  });

export const montoEscrito = ({ escrito }: LineaPorDevolver): number => leerMonto(escrito) ?? 0;

/** What the marked lines come to, with their taxes, against what earlier returns leave of the document. */
export function cuentaDelRetorno(
  lineas: readonly LineaPorDevolver[],
  queda: number,
  dte_json: Parameters<typeof impuestosDelRetorno>[0],
  anteriores: readonly unknown[],
) {
  const enTotal = lineas.map(({ numItem, monto }) => ({ numItem, monto: aCentavos(monto) }));
  const montos = lineas
    .filter(({ marcada }) => marcada)
    .map((linea) => ({ numItem: linea.numItem, monto: aCentavos(montoEscrito(linea)) }));
  const impuestos = impuestosDelRetorno(dte_json, montos, anteriores);
  const deLasLineas = sumarDevueltos([...enTotal, ...impuestosDelRetorno(dte_json, enTotal, [])]);
  const disponible = Math.min(aCentavos(queda), deLasLineas);
  const total = sumarDevueltos([...montos, ...impuestos]);
  return {
    montos,
    impuestos,
    total: aDolares(total),
    disponible: aDolares(disponible),
    excede: total > disponible,
    recortado: disponible < deLasLineas,
    sePuede: total > 0 && total <= disponible,
  };
}

export function plazoEnPalabras({
  dias,
  vencido,
  dosAnios,
}: PlazoDelDocumento & { dosAnios: boolean }) {
  const limite = dosAnios ? '2 años (farmacéutico)' : '3 meses';
  const cuantos = contar(Math.abs(dias), 'día', 'días');
  return vencido
    ? {
        titulo: 'El plazo para un retorno ya venció',
        texto: `Venció hace ${cuantos}: el límite es de ${limite} desde el sello. Para corregir la operación, consulta a tu contador.`,
      }
    : {
        titulo: `Te quedan ${cuantos} para registrarlo`,
        texto: `El plazo es de ${limite} desde el sello.`,
      };
}
