/** What the detail says about a document, worked out from its row. */
import { CONDICIONES_DE_PAGO } from '@/lib/fiscal/catalogos/condicionesDePago';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import type { LineaDelDocumento } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { cifra, lista, registro, texto } from '@/lib/fiscal/documentos/lectura';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaDeOperacion, diaSV, type Instante } from '@/lib/utils/fechas/diaSV';
import { diaAbreviado, diaEnPalabras, hora12, horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { conPuntos } from '@/lib/utils/texto/conPuntos';
import type { Detalle, Documento } from './servidor';

/** "5 mar · 3:07 p. m.", with its year when that is not this one. */
export const momento = (instante: Instante, ahora: Instante): string =>
  conPuntos(diaAbreviado(diaSV(instante), diaSV(ahora)), horaSV(instante));

/**
 * The date and time written inside the document win over the row's columns, and created_at is
 * handed along with the date for diaDeOperacion to use.
 */
export function fechaDeEmision({
  dte_json,
  emission_date,
  emission_time,
  created_at,
}: Documento): string {
  const { fecEmi, horEmi } = dte_json?.identificacion ?? {};
  // "14:05:33" yields "14" and "05". Without a match the empty list leaves hora undefined, and the
  // text keeps only the day.
  const [, hora, minutos] = /^(\d{1,2}):(\d{2})/.exec(horEmi || emission_time || '') ?? [];
  return conPuntos(
    diaEnPalabras(diaDeOperacion(fecEmi || emission_date, created_at)),
    hora && hora12(Number(hora), Number(minutos)),
  );
}

/**
 * One unit without a discount needs no unit price, since the line's amount already tells it. Three
 * units at 2 add "$2.00 c/u", and a discount brings the price back even for one. The base is
 * compared with null so that a base of 0 is still mentioned.
 */
export const notaDeLaLinea = ({ cantidad, precio, descuento, base }: LineaDelDocumento): string =>
  conPuntos(
    base !== null && `retenido sobre ${formatCurrency(base)}`,
    (cantidad !== 1 || !!descuento) && `${formatCurrency(precio)} c/u`,
    descuento && `descuento ${descuento.porciento}% (-${formatCurrency(descuento.monto)})`,
  );

/**
 * The entry for 3 comes after the spread, so it wins over one of the same key in the catalogue.
 */
const CONDICIONES: Partial<Record<number, string>> = {
  ...CONDICIONES_DE_PAGO,
  3: 'Otra condición',
};

/** "Contado · Efectivo $10.00 + Tarjeta $5.00" */
export function comoSePago(resumen: unknown): string {
  const { condicionOperacion, pagos: todos } = registro(resumen);
  const condicion = CONDICIONES[cifra(condicionOperacion)];
  // Entries without a code go before the counting. One real payment beside an empty one therefore
  // still counts as a sole payment and reads without its amount, which is written only to tell a
  // split apart.
  const pagos = lista(todos).filter(({ codigo }) => codigo);
  const formas = pagos
    .map(({ codigo, montoPago }) => {
      const forma = etiquetaDe(texto(codigo));
      return pagos.length > 1 ? `${forma} ${formatCurrency(cifra(montoPago))}` : forma;
    })
    .join(' + ');
  // Credit paid "Al crédito" would say the same thing twice, so the form is left out there; any
  // other form stays beside the condition.
  return conPuntos(condicion, !(condicion === 'Crédito' && formas === 'Al crédito') && formas);
}

interface Paso {
  titulo: string;
  detalle?: string;
  estado: 'hecha' | 'ahora' | 'falta';
}

const hecho = (titulo: string, detalle: string): Paso => ({ titulo, detalle, estado: 'hecha' });

/** A longer wait says nothing about the authority's speed. */
const RESPUESTA_LENTA_S = 120;

/**
 * Picks the authority's step from the status. Accepted and voided documents have it behind them,
 * 'transitorio' waits for the seal, 'pending' and 'signed' wait for an answer, and the rest, such
 * as a draft or a refused one, still have it ahead.
 */
function pasoDeHacienda(
  { status, seal, mh_submitted_at, mh_responded_at }: Documento,
  ahora: Instante,
): Paso {
  if (status === 'accepted' || estaAnulado(status)) {
    // A missing timestamp makes this NaN, which fails both comparisons below, so the duration is
    // left out. Sent at 10:00:00 and answered at 10:00:04 gives "en 4 s"; 0.4 seconds round to 0
    // and go unmentioned, as do 120 or more.
    const segundos = Math.round(
      (Date.parse(mh_responded_at ?? '') - Date.parse(mh_submitted_at ?? '')) / 1000,
    );
    return hecho(
      seal ? 'Sellada por Hacienda' : 'Aceptada por Hacienda',
      conPuntos(
        momento(mh_responded_at, ahora),
        segundos >= 1 && segundos < RESPUESTA_LENTA_S && `en ${segundos} s`,
      ),
    );
  }
  if (status === 'transitorio')
    return { titulo: 'Esperando el sello de Hacienda', estado: 'ahora' };
  if (status !== 'pending' && status !== 'signed')
    return { titulo: 'Sellada por Hacienda', estado: 'falta' };
  // If this comes out empty it stays empty, instead of leaving "Enviada el" with nothing after it.
  const enviada = momento(mh_submitted_at, ahora);
  return {
    titulo: 'Esperando la respuesta de Hacienda',
    detalle: enviada && `Enviada el ${enviada}`,
    estado: 'ahora',
  };
}

/** What has happened to a document so far, oldest first. */
export function recorrido(
  { documento: d, retornos }: Detalle,
  negocio: string,
  ahora: Instante,
): Paso[] {
  // Gives a list so that it can be spread below: one step if the delivery has a time, none if it
  // doesn't.
  const entrega = (titulo: string, cuando: string | null, a: string | null) =>
    cuando ? [hecho(titulo, conPuntos(a, momento(cuando, ahora)))] : [];
  // A signature, or any status past draft, counts as signed. The returns come newest first and are
  // reversed; map has already made a new array, so the caller's list keeps its order. Unreadable
  // returns, which are null, just add no steps.
  return [
    hecho('Creada', momento(d.created_at, ahora)),
    {
      titulo: 'Firmada',
      detalle: `Con el certificado de ${negocio}`,
      estado: d.signature || d.status !== 'draft' ? 'hecha' : 'falta',
    },
    pasoDeHacienda(d, ahora),
    ...entrega('Enviada por correo', d.email_sent_at, d.email_sent_to),
    ...entrega('Enviada por WhatsApp', d.whatsapp_sent_at, d.whatsapp_sent_to),
    ...(retornos ?? [])
      .map(({ monto, creado }) =>
        hecho(`Retorno de ${formatCurrency(monto)}`, momento(creado, ahora)),
      )
      .reverse(),
    ...(estaAnulado(d.status)
      ? [hecho('Anulada ante Hacienda', diaEnPalabras(diaSV(d.invalidation_date)))]
      : []),
  ];
}
