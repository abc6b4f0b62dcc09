/*
 * Turns a request into the draft of a refused document, makes it anew as another type over the
 * amount already paid, and checks that the result still says that amount. The first test does so
 * with random requests for each ordered pair of types that charge, and takes every result through
 * the JSON builder, the schema and the simulated authority. The second follows a few sales whose
 * lines can be reckoned by hand.
 */
import { expect, test } from 'vitest';
import { dictaminar } from '@/backend/authority/recepcion';
import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';

import { azar, solicitudAlAzar } from '@/emission/builders/pruebas/alAzar';
import { AHORA, unArticulo, unaEmpresa, unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import { totalesDe } from '@/emission/builders/totalesDe';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { CODIGOS_DTE, type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { round2 } from '@/lib/utils/dinero/round2';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { enOtroDocumento } from './enOtroDocumento';
import { difiereDeLoPagado } from './loPagado';
import { borradorDeLaFila, solicitudDelBorrador } from './solicitudDelBorrador';

/** A refused document, made anew over what its customer paid. */
function rehecho(solicitud: DTERequest, tipo: TipoDte, enPartes = false) {
  const { documentType: document_type, ambiente } = solicitud;
  const rechazado = borradorDeLaFila({ id: 'vieja', document_type, solicitud }, () => 'una')!;
  // What the first document came to stands for what the customer paid.
  const monto = totalesDe(solicitud).total;
  // One cent and the rest, for 24.36 thus 0.01 and 24.35: a very uneven split.
  const partes = [
    { codigo: '01', monto: 0.01 },
    { codigo: '02', monto: round2(monto - 0.01) },
  ];
  const nuevo = enOtroDocumento(
    { ...rechazado, pagos_divididos: enPartes ? partes : null },
    tipo,
    { monto, pagos: ['p'], lugar: null },
    ambiente,
  );
  const suya = solicitudDelBorrador(nuevo, { ambiente });
  // Totalled again from the request, so the tests judge what would be sent and not the totals that
  // the draft brought along.
  return { monto, suya, nuevo: { ...nuevo, ...totalesDe(suya) } };
}

const COBRAN = CODIGOS_DTE.filter((tipo) => tiposDte[tipo].cobra);
/**
 * Both directions count, as '01' to '03' is another case than '03' to '01'; a type is not paired
 * with itself.
 */
const PARES = COBRAN.flatMap((antes) =>
  COBRAN.filter((otro) => otro !== antes).map((otro) => [antes, otro] as const),
);
/**
 * Answers every query with no rows, so the authority knows of no earlier document.
 */
const SIN_MEMORIA = { consulta: async () => [] };

test.each(PARES)(
  'whatever a "%s" came to, made anew as "%s" it says what was paid',
  async (antes, tipo) => {
    const n = azar(45);
    for (let vez = 0; vez < 150; vez += 1) {
      const alAzar = { ...solicitudAlAzar(antes, n), paymentCondition: 1 };
      // Plain rounds drop the specific taxes and the gallons from the lines. With the split in
      // every third round, six rounds in a row mix both: 0 is plain and split, 1 neither, 2 plain
      // only, 3 split only.
      const llana = vez % 2 === 0 || antes === '11';
      const solicitud = llana
        ? {
            ...alAzar,
            items: alAzar.items.map((uno) =>
              unArticulo({ ...uno, tributos_especificos: null, gallons_input: undefined }),
            ),
          }
        : alAzar;
      const enPartes = vez % 3 === 0;
      const { monto, nuevo, suya } = rehecho(solicitud, tipo, enPartes);
      // Of a single cent the split would leave 0 for its second part.
      if (monto < 0.02) continue;
      // A Crédito fiscal can't say one amount in nine; a tax on top of a price skips some too.
      const deMas = aCentavos(nuevo.total) - aCentavos(monto);
      // Never below what was paid. Plain lines must meet it to the cent, except in a '03'; the
      // rest may be one cent over, which the check below has to accept as well.
      expect(deMas, JSON.stringify(solicitud)).toBeOneOf(llana && tipo !== '03' ? [0] : [0, 1]);
      expect(difiereDeLoPagado(nuevo)).toBeNull();
      // The payment taken for the refused document goes along by its id, and the sale is not
      // marked as charged again.
      expect(suya.cierre).toMatchObject({ cobrada: false, pagos: ['p'] });

      // Only these come from the remade request; the buyer and the rest are the example's for that
      // type.
      const { items, pagos, propinaCentavos, ambiente } = suya;
      const documento = await buildDteJsonForType(
        tipo,
        unaSolicitud(tipo, { items, pagos, propinaCentavos, ambiente }),
        unaEmpresa(),
        'A0B1C2D3-0000-4000-8000-000000000001',
        `DTE-${tipo}-M001P001-000000000000001`,
        AHORA,
      );
      // Its result isn't used: it fails the test by throwing.
      compuertaDeEsquema(tipo, documento);
      const dictamen = await dictaminar(
        SIN_MEMORIA,
        { nit: '06142803901121', ambiente: '00' },
        documento,
      );
      expect(dictamen.selloRecibido, JSON.stringify([dictamen, documento])).toBeTruthy();
    }
  },
);

test('cents come off the largest line; what one type charges apart keeps its name, and its principal stays', () => {
  const ventaTercero = { nit: '06140101901019', nombre: 'Ingenio' };
  const items = [unArticulo({ quantity: 24, unitPrice: 1 }), unArticulo({ unitPrice: 0.5 })];
  const { monto, nuevo, suya } = rehecho(unaSolicitud('03', { items, ventaTercero }), '01');
  // The lines add up to 24.50 but 24.36 was paid, so the larger one gives up 0.14, from 24 to
  // 23.86. Its quantity and unit price stay 24 and 1 in the request.
  expect([monto, nuevo.total, nuevo.items.map(({ total }) => total)]).toEqual([
    24.36,
    24.36,
    [23.86, 0.5],
  ]);
  expect(suya).toMatchObject({ ventaTercero, items: [{ quantity: 24, unitPrice: 1 }, {}] });

  const lineas = ({ nuevo }: ReturnType<typeof rehecho>) =>
    nuevo.items.map(({ description, total }) => [description, total]);
  const docenas = rehecho(unaSolicitud('01', { items: items.slice(0, 1) }), '03');
  // Here the amount is reached with a line of its own, 'Redondeo'. Back in a '01' that line has to
  // go, or the lines would add up to 24.13.
  expect(lineas(docenas)).toEqual([
    ['Café molido', 24],
    ['Redondeo', 0.13],
  ]);
  expect(lineas(rehecho(docenas.suya, '01'))).toEqual([['Café molido', 24]]);
  const copias = unArticulo({ quantity: 1000, unitPrice: 0.05 });
  const deCopias = rehecho(unaSolicitud('01', { items: [copias, unArticulo()] }), '03');
  // Still two lines, so this amount is met without an added one.
  expect([deCopias.nuevo.total, deCopias.nuevo.items.length]).toEqual([deCopias.monto, 2]);

  const nombres = (solicitud: DTERequest, tipo: TipoDte) => lineas(rehecho(solicitud, tipo));
  const exportada = unaSolicitud('11', { items: [unArticulo()], flete: 12.5, seguro: 3 });
  // Freight and insurance are fields of the '11'; in a '01' they go on as lines, or 15.50 of what
  // was paid would be lost.
  expect(nombres(exportada, '01')).toEqual([
    ['Café molido', 11.3],
    ['Flete', 12.5],
    ['Seguro', 3],
  ]);
  const noche = unArticulo({ unitPrice: 113, tributos_especificos: [{ codigo: '59' }] });
  // The tax on top of the night becomes a line of 5 beside the 113.
  expect(nombres(unaSolicitud('01', { items: [noche] }), '11')).toEqual([
    ['Café molido', 113],
    [expect.stringMatching(/^Turismo/), 5],
  ]);
});
