/*
 * Draws one month of simplified invoices as a page to check before declaring it. The caller hands
 * over the month and what `leerMesDelLibro` read. `estadoDelMes` turns these into the banner at
 * the top, and the rest of the page comes from `libro.resumen`: total, document numbers, warnings,
 * tax split and payment methods. Nothing is fetched, kept or sent from here, so a figure that
 * looks wrong has to be traced to the summary, not to this page.
 */
import { agruparMontos } from '@/lib/caja/agruparMontos';
import { MES_SIN_TERMINAR } from '@/lib/caja/declaracion';
import { revisionAntesDeDeclarar } from '@/lib/caja/resumirEOE';
import { eoeDeadline } from '@/lib/fiscal/plazos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { formatFechaSV } from '@/lib/utils/fechas/formatFechaSV';
import { type Mes, mesDeHoy, partesDelMes } from '@/lib/utils/fechas/mes';
import { Aviso, Carta, Chico, Cifra, Fila, Lista, Raya, Renglon, Sec, Sobre, Stats } from '@/ui';
import { e } from '../estilos';
import type { MesDelLibro } from './servidor';

/**
 * Keyed by the `destino` of a payment method. A key added here is picked up by the lookup in the
 * list below without further changes.
 */
const DESTINOS = {
  caja: { icono: 'efectivo', color: 'verde' },
  banco: { icono: 'banco', color: 'azul' },
} as const;
/**
 * Stands in when `destino` is neither `caja` nor `banco`, so such a row still gets an icon and a
 * colour.
 */
const OTRO_DESTINO = { icono: 'tarjeta', color: 'violeta' } as const;

/**
 * The order of the checks matters: a declared month returns first, so it reads as done even when
 * its deadline has passed. The result is spread onto `Aviso`, which is why the text travels under
 * `children` and the keys must stay valid props of it.
 */
function estadoDelMes(mes: Mes, declarada: MesDelLibro['declarada']) {
  if (declarada)
    return {
      tono: 'ok',
      icono: 'check',
      titulo: 'Ya declarado este mes',
      children: `Lo declaraste el ${diaEnPalabras(diaSV(declarada.created_at), false)}.`,
    } as const;
  const plazo = eoeDeadline(...partesDelMes(mes));
  // Compared as instants in milliseconds. The exact moment of the deadline still counts as on
  // time; one millisecond later is overdue.
  if (Date.now() > plazo.getTime())
    return {
      tono: 'error',
      icono: 'calendario',
      titulo: `Venció el ${formatFechaSV(plazo)}`,
      children:
        'Declara cuanto antes: el plazo son los primeros 10 días hábiles del mes siguiente.',
    } as const;
  // Only an undeclared month still within its deadline gets here. Months compare as year-first
  // text, so in November 2026 "2026-11" and later ones are told that the month isn't over, while
  // "2026-10" is invited to confirm.
  return {
    tono: 'warn',
    icono: 'calendario',
    titulo: `Vence el ${formatFechaSV(plazo)}`,
    children:
      mes >= mesDeHoy()
        ? MES_SIN_TERMINAR
        : 'Tu reporte ya está armado con el libro: revísalo y confírmalo.',
  } as const;
}

/**
 * Only null turns into a dash; a number 0 would be printed as such.
 */
const numero = (correlativo: number | null) => (correlativo === null ? '—' : `N.º ${correlativo}`);

/** A month's simplified invoices as they will be declared. */
export function LibroPorDeclarar({ mes, libro }: { mes: Mes; libro: MesDelLibro }) {
  const { cantidad, rango, tramos, totalBruto, baseGravada, iva, porMetodo } = libro.resumen;
  const porRevisar = revisionAntesDeDeclarar(libro.resumen);
  // Debit and credit cards have two codes and one name.
  const formas = agruparMontos(porMetodo, ({ etiqueta }) => etiqueta);
  // With two or more ranges, their count replaces the from and to numbers and each range gets its
  // own line, since one pair can't show a break: 1 to 10 and 15 to 20 would read as 1 to 20. In
  // the payment list, methods that share a label are one row, and the first of the group lends its
  // code as the key and its `destino` for the icon.
  return (
    <>
      <Aviso {...estadoDelMes(mes, libro.declarada)} style={e.bloque} />
      <Sobre style={[e.titulo, e.centrado]}>Ventas simplificadas a declarar</Sobre>
      <Cifra monto={totalBruto} style={e.bajada} />

      <Sec titulo="Revisa antes de declarar" />
      <Stats
        datos={[
          { valor: String(cantidad), etiqueta: cantidad === 1 ? 'Comprobante' : 'Comprobantes' },
          ...(tramos.length > 1
            ? [{ valor: String(tramos.length), etiqueta: 'Rangos' }]
            : [
                { valor: numero(rango.desde), etiqueta: 'Del número' },
                { valor: numero(rango.hasta), etiqueta: 'Al número' },
              ]),
        ]}
      />
      {tramos.length > 1 && (
        <Carta style={e.junto}>
          {tramos.map((tramo) => (
            <Renglon
              key={tramo.desde}
              concepto={`Del ${numero(tramo.desde)} al ${numero(tramo.hasta)}`}
              monto={formatCurrency(tramo.totalBruto)}
            />
          ))}
        </Carta>
      )}
      {porRevisar.length > 0 && (
        <Aviso tono="warn" icono="alerta" titulo="Antes de declarar, revisa esto" style={e.bloque}>
          {porRevisar.join('\n\n')}
        </Aviso>
      )}

      <Sec chica titulo="Desglose fiscal" />
      <Carta>
        <Renglon concepto="Venta gravada (sin IVA)" monto={formatCurrency(baseGravada)} />
        <Renglon concepto="IVA 13%" monto={formatCurrency(iva)} />
        <Raya style={e.raya} />
        <Renglon total concepto="Total a declarar" monto={formatCurrency(totalBruto)} />
      </Carta>

      {porMetodo.length > 0 && <Sec chica titulo="De dónde vino" />}
      <Lista>
        {formas.map(({ primera: { codigo, etiqueta, destino }, monto }) => (
          <Fila
            key={codigo}
            {...(DESTINOS[destino as keyof typeof DESTINOS] ?? OTRO_DESTINO)}
            titulo={etiqueta}
            monto={formatCurrency(monto)}
          />
        ))}
      </Lista>

      <Sec chica titulo="Documento" />
      <Chico>
        El EOE declara los documentos de tu libro: Facturas Simplificadas (Art. 107 inc. 4°) y
        comprobantes de control interno (Art. 113). El rango sale del libro, no se teclea. Los
        precios se reportan sin IVA, como exige el MH. Tus facturas electrónicas ya fueron
        reportadas y no se incluyen aquí (sin doble declaración).
      </Chico>
    </>
  );
}
