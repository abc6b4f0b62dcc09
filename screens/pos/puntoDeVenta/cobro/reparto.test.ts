/*
 * Follows a split payment through dividing, collecting and summing up, with totals in cents that
 * do not divide evenly. The helper cobrar collects the part at an index, and each call returns a
 * new Reparto that feeds the next one, so an index refers to the order the previous call left.
 */
import { expect, test } from 'vitest';
import {
  conOtraParte,
  conParteCobrada,
  dividir,
  loQueResta,
  type ParteCobrada,
  pagoDelReparto,
  porCobrar,
  type Reparto,
  SIN_REPARTIR,
} from './reparto';

const montos = ({ partes }: Reparto) => partes.map(({ centavos }) => centavos);
const cobrar = (
  reparto: Reparto,
  total: number,
  i: number,
  cambios: Partial<ParteCobrada> = {},
) => {
  const parte = reparto.partes[i]!;
  return conParteCobrada(reparto, total, { ...parte, pagoId: `pago-${parte.id}`, ...cambios });
};

test('what a part leaves is shared among the others, which keep their ids and forms', () => {
  // 1001 in three gives 334, 334 and 333: the odd cents go to the first parts.
  const antes = dividir(SIN_REPARTIR, 1001, 3);
  expect(montos(antes)).toEqual([334, 334, 333]);
  antes.partes[2]!.method = '05';
  // Taking 400 leaves 601 for two parts, so 301 and 300. The collected part moves to the front.
  const despues = cobrar(antes, 1001, 1, { centavos: 400 });
  expect(montos(despues)).toEqual([400, 301, 300]);
  expect(porCobrar(despues)).toMatchObject([
    { id: antes.partes[0]!.id, method: '01' },
    { id: antes.partes[2]!.id, method: '05' },
  ]);
  expect(montos(dividir(despues, 1001, 4))).toEqual([400, 151, 150, 150, 150]);
});

test('a last part that falls short leaves a new one, and one that covers the rest drops the others', () => {
  const una = cobrar(dividir(SIN_REPARTIR, 1000, 2), 1000, 0, { centavos: 300 });
  expect(montos(cobrar(una, 1000, 1, { centavos: 699 }))).toEqual([300, 699, 1]);
  // The two added parts sit at 2 and 3 with no amount. Collecting the last for 700 leaves 0, so
  // the other two open ones are dropped.
  const entera = cobrar(conOtraParte(conOtraParte(una)), 1000, 3, { centavos: 700 });
  expect([montos(entera), loQueResta(entera, 1000)]).toEqual([[300, 700], 0]);
});

test('the document lists the parts as they were collected, under the form of the first largest', () => {
  let reparto = dividir(SIN_REPARTIR, 1200, 3);
  // Taking 200 of 1200 leaves 1000, so the two open parts become 500 each. Collected parts move
  // ahead, which is why index 2 is open again each time.
  reparto = cobrar(reparto, 1200, 2, { centavos: 200, pagoId: 'a' });
  const tarjeta = { method: '02', referencia: 'R-1', correo: 'ana@ejemplo.test', pagoId: 'b' };
  reparto = cobrar(cobrar(reparto, 1200, 2, tarjeta), 1200, 2, { method: '05', pagoId: 'c' });
  expect(pagoDelReparto(reparto)).toEqual({
    paymentMethod: '02',
    paymentReference: 'R-1',
    paymentIds: ['a', 'b', 'c'],
    pagos: [
      { codigo: '01', monto: 2, referencia: null },
      { codigo: '02', monto: 5, referencia: 'R-1' },
      { codigo: '05', monto: 5, referencia: null },
    ],
    correo: 'ana@ejemplo.test',
  });
});
