/** A full floor and a long menu beside the demo's, on a processor slowed four times. */
import type { Page } from 'playwright-core';
import { DEMO } from '@/backend/seed/ids';
import { irA } from '@/e2e/irA';
import { manos } from '@/e2e/manos';
import type { Respaldo } from '@/e2e/viaje';
import {
  compararAperturas,
  conDemo,
  conNegocioGrande,
  enInicio,
  peorCuadro,
  recoger,
} from './banco';

/**
 * Loads one business with a full floor, then compares it with the demo: first opening the Salon,
 * then the worst frame while the floor is dragged, a table is moved and the menu is searched. The
 * rows must go in before the first comparison.
 */
const lento = 4;
const [chico, grande] = [await conDemo(), await conNegocioGrande(0)];
// The new tables stand seven to a row, 88 apart: i = 8 lands at 110, 330. Parts of one statement
// do not see each other's inserts in the tables themselves, so the union joins the 54 new ids to
// those that were there.
await grande.base.consulta(
  `with mesas as (
     insert into restaurant_tables (company_id, table_number, position_x, position_y)
     select $1, i + 7, 22 + i % 7 * 88, 242 + i / 7 * 88 from generate_series(0, 53) i returning id),
   cuentas as (
     insert into mesa_cuentas (company_id, table_id, nombre)
     select $1, id, nombre from (select id from mesas union select id from restaurant_tables) m,
       unnest('{Ana,Beto}'::text[]) nombre returning id, table_id)
   insert into mesa_lineas (company_id, table_id, cuenta_id, descripcion, precio_unitario_centavos)
   select $1, table_id, id, 'Plato ' || i, 100 * i from cuentas, generate_series(1, 5) i`,
  [DEMO.panaderia],
);

console.table({
  'abrir el salón: 60 mesas, 120 cuentas, 600 platos': await compararAperturas([chico, grande], {
    ruta: 'Salon',
    lista: (pantalla) => pantalla.getByText(/en total$/),
    lento,
  }),
});

async function arrastrar(pagina: Page, x: number, y: number) {
  await pagina.mouse.move(x, y);
  await pagina.mouse.down();
  await pagina.waitForTimeout(300);
  // Only the movement is measured; the press, its 300 ms of rest and the release stay outside.
  const peor = await peorCuadro(pagina, () => pagina.mouse.move(x - 120, y - 20, { steps: 60 }));
  await pagina.mouse.up();
  return peor;
}

async function cuadros(respaldo: Respaldo) {
  const pagina = await enInicio(respaldo, { lento });
  const { boton, campo, texto } = manos(pagina);
  await irA(pagina, 'Salon');
  await boton('Ver de cerca').click();
  const { x, y, width, height } = (await boton(/^Terraza,/).boundingBox())!;
  const recorrer = await arrastrar(pagina, x + width + 20, y);
  // The box was read before the first drag took the pointer 120 to the left, so this start is set
  // back by 110. With a box at x 200 and 80 wide, the two presses fall at 300 and 130.
  const mover = await arrastrar(pagina, x + width / 2 - 110, y + height / 2);
  await irA(pagina, 'Mesa', { tableId: DEMO.mesa(2), numero: '2' });
  await boton('+ Agregar a la orden').click();
  await texto('Pan francés').waitFor();
  // Lets the menu settle, so that its own opening does not count as a slow frame of the search.
  await pagina.waitForTimeout(1500);
  const buscar = await peorCuadro(pagina, () =>
    campo('Buscar en la carta…').pressSequentially('producto 12', { delay: 150 }),
  );
  await pagina.close();
  return { 'recorrer el piso': recorrer, 'mover una mesa': mover, 'buscar en la carta': buscar };
}

console.log('Peor cuadro, ms');
console.table({ chico: await cuadros(chico), grande: await cuadros(grande) });
await recoger();
