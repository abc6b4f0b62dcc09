import { strict as assert } from 'node:assert';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { conNegocios, enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import { enElInstante } from '../reloj';
import type { Viaje } from '../viaje';

const EN_CASA = { company_id: DEMO.panaderia, location_id: DEMO.casaMatriz };

/**
 * One night of a bar: the evening's drawer runs on past midnight, is proposed and exact when it is counted at ten past
 * one, and stays so. The next evening begins without what the small hours took.
 */
export async function unBarCierraALaUna({ pagina, respaldo, foto }: Viaje) {
  const { boton, campo, texto } = manos(pagina);
  const lee = async (...frases: string[]) => {
    const dicho = async () => (await pagina.locator('body').innerText()).replace(/\s+/g, ' ');
    for (const frase of frases) await hastaQue(async () => (await dicho()).includes(frase), frase);
  };
  const alTablero = async () => {
    await pagina.goto('/');
    await enRuta(pagina, 'Home');
    await irA(pagina, 'QuintavelaTesmo', { vista: 'caja' });
  };
  const a = (cuando: string) => Date.parse(`2027-03-${cuando}-06:00`);
  await enElInstante([pagina], a('05T17:00'), async (saltarA) => {
    const movimiento = async (cuando: string, amount: number, payment_method = '01') => {
      await saltarA(a(cuando));
      await insertar(respaldo.base, 'payments', { ...EN_CASA, amount, payment_method });
    };
    await conNegocios(respaldo);
    await movimiento('05T17:00', 50, 'fondo_inicial');
    await movimiento('05T23:30', 356.15);
    await movimiento('06T00:15', 12, '02');
    await movimiento('06T01:05', 25.75);
    await saltarA(a('06T01:10'));
    await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
    await enRuta(pagina, 'Home');
    await alTablero();
    await lee('es la de anoche', 'Efectivo esperado en caja $431.90');
    await foto('tablero');
    await boton('Hacer el cierre de anoche').click();
    await boton(/Fecha del cierre.*5 Mar 2027/).waitFor();
    await boton('Siguiente').click();
    await boton('Siguiente').click();
    await boton('Escribir el total').click();
    await campo('Contaste').fill('431.90');
    await lee('Con $25.75 que entraron hasta la 1:05 a. m. Debería haber $431.90');
    await texto('La caja cuadra exacto').waitFor();
    await foto('cierre');
    await boton('Cerrar la caja').click();
    await boton('OK').click();

    await movimiento('06T17:00', 50, 'fondo_inicial');
    await movimiento('06T20:00', 100);
    await saltarA(a('06T20:30'));
    await alTablero();
    await lee('Total de ventas hoy $ 137.75', 'Efectivo esperado en caja $150.00');
    await foto('otra-noche');
    await irA(pagina, 'CierresHistorial');
    await boton(/^Viernes 5 mar.*\$356\.15.*Cuadra$/s).click();
    await lee('Con $25.75 que entraron hasta la 1:05 a. m. = Efectivo esperado $431.90');
    await texto('La caja cuadra exacto').waitFor();
    assert.equal(await pagina.getByText(/Al cerrar/).count(), 0);
    await foto('detalle');
  });
}
