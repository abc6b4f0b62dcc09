/** One whole day of the bakery through its controls, and what every screen then says about it. */
import { strict as assert } from 'node:assert';
import type { Page } from 'playwright-core';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { pagarCobro, ultimoCobro } from '@/backend/pruebas/cobrosDePrueba';
import { sembrarCatalogo } from '@/backend/seed/catalogo';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { sembrarMesas } from '@/backend/seed/mesas';
import { mesDeHoy } from '@/lib/utils/fechas/mes';
import { conNegocios, enElTablero, enRuta, entrarComo } from '../entrar';
import { hastaQue, manos } from '../manos';
import { porLaManana } from '../reloj';
import type { Viaje } from '../viaje';

/**
 * The owner signs in with this address twice: into the app at the start of the day, and into the
 * VAT books at its end.
 */
const DUENA = 'duena@ejemplo.test';
const SIN_CORREO = 'Consumidor final — seguir sin correo';

/*
 * Worked out by hand. A Factura's VAT is rounded line by line.
 *
 *                                                   total    paid by              VAT
 *   Ana    keypad, a simplified invoice              3.50    cash                0.40
 *   Ana    2 cakes, in two parts                    37.00    cash and transfer   4.26
 *   Ana    Crédito fiscal: 4 loaves, 5.00 exempt    14.40    transfer            1.08
 *   Ana    2 semitas, a link paid later              2.50    card                0.29
 *   Ana    a table's 6.83 and its tip of 0.68        7.51    cash                0.78 = 0.25 + 0.40 + 0.13
 *   Ana    3 horchatas, without the authority        3.00    cash                0.35
 *   Marta  15 coffees                               16.50    on credit           1.90
 *   Ana    a chocolate, invalidated and paid back   (1.34)   cash
 *   Ana    a credit note on the Crédito fiscal      −2.26                       −0.26
 *   Marta  a return on the cakes                    −4.52                       −0.52
 *
 * The float is 50.00. Marta withdraws 10.00: the return's 4.52, and 5.48 for the gas.
 */
const EFECTIVO = '32.51'; // 3.50 + 18.50 + 7.51 + 3.00
const TRANSFERENCIA = '32.90'; // 18.50 + 14.40
const TARJETA = '2.50';
const BANCO = '35.40'; // 32.90 + 2.50
const AL_CREDITO = '16.50';
/**
 * Money received, so Marta's 16.50 on credit stays out although it counts as billed. The
 * invalidated chocolate is out too, while RECIBIDO still holds its 1.34.
 */
const COBRADO = '67.91'; // 32.51 + 35.40
const EN_EL_CAJON = '72.51'; // 50.00 + 32.51 − 10.00
/**
 * Documents other than the keypad's simplified invoice. The credit note lowers this figure, but
 * the return of 4.52 does not; the return shows up in DEBITO and in the consumers' book.
 */
const FACTURADO = '78.65'; // 37.00 + 14.40 + 2.50 + 7.51 + 3.00 + 16.50 − 2.26
const VENDIDO = '82.15'; // 78.65 + 3.50
const DE_ANA = '62.15'; // 78.65 − 16.50
const COMISION = '0.62'; // 1 % of 62.15
const EFECTIVO_RECIBIDO = '33.85'; // 32.51 + 1.34
const RECIBIDO = '69.25'; // 67.91 + 1.34
const IVA_FACTURADO = '8.40'; // 4.26 + 1.08 + 0.29 + 0.78 + 0.35 + 1.90 − 0.26
const DEBITO = '8.28'; // 8.40 + 0.40 − 0.52
/** The books' totals: exempt, not subject, taxed without VAT, VAT, other taxes, and on. */
const A_CONTRIBUYENTES = '5.00 0.00 6.32 0.82 0.00 12.14 0.00'; // 14.40 − 2.26; VAT 1.08 − 0.26
/**
 * The book leaves out the table's tip of 0.68, so it stays below what was sold. As a check, 57.35
 * taxed and 7.46 of VAT make 64.81.
 */
const A_CONSUMIDORES = '0.00 0.00 57.35 7.46 0.00 0.00 64.81'; // 82.15 − 12.14 − 4.52 − 0.68; VAT 8.28 − 0.82
const EXISTENCIAS = [
  'Pastel de tres leches $18.50 GRAV Quedan 4', // 6 − 2: a return brings nothing back
  'Pan de caja $2.35 GRAV 20 en stock', // 24 − 4
  'Canasta básica de la alcaldía $5.00 EXEN 19 en stock', // 20 − 1
  'Semita alta $1.25 GRAV 38 en stock', // 40 − 2
  'Horchata $1.00 GRAV 57 en stock', // 60 − 3
  'Chocolate caliente $1.35 GRAV 79 en stock', // 80 − 1: nor does an invalidation
  'Café de olla $1.10 GRAV 85 en stock', // 100 − 15: a table's dishes lower none
];

type Persona = ReturnType<typeof persona>;

/**
 * Ties the helpers to one page, so that the owner and the cashier can act at the same time without
 * sharing a screen. The helpers are closures and don't use `this`, which is why callers can
 * destructure them.
 */
function persona(pagina: Page, { foto }: Viaje) {
  const { boton, campo, texto } = manos(pagina);
  // Presses strictly in the order given and waits for one click before the next, so a list of
  // names can be a path through several screens.
  const pulsar = async (...nombres: (string | RegExp)[]) => {
    for (const nombre of nombres) await boton(nombre).click();
  };
  return {
    pagina,
    boton,
    campo,
    texto,
    pulsar,
    // The exact match keeps a short name such as 'Transferencia' from also matching a longer one
    // that contains it.
    elegir: (name: string) => pagina.getByRole('radio', { name, exact: true }).click(),
    // Matches the start of the tab's name, so whatever follows it doesn't matter. 'Tesmo' also
    // waits for its panel, because the steps after it read or press things there.
    async pestana(nombre: string) {
      await pagina.getByRole('tab', { name: new RegExp(`^${nombre}`) }).click();
      if (nombre === 'Tesmo') await enElTablero(pagina);
    },
    // Waits for the words before dismissing, so a notice with another text fails here and isn't
    // closed unread.
    async aviso(dice: string | RegExp) {
      await texto(dice).waitFor();
      await pulsar('OK');
    },
    foto: (nombre: string) => foto(nombre, pagina),
    /** Waits until the screen reads each of these, whatever breaks its lines. */
    async lee(...frases: string[]) {
      // Kept outside the polling so that the failure message can quote the last text read,
      // together with the phrases it lacks.
      let leido = '';
      const faltan = () => frases.filter((frase) => !leido.includes(frase));
      await hastaQue(async () => {
        // Line breaks, tabs and runs of spaces become one space. A label and its amount on
        // separate lines thus read as "Banco $32.90", which is how the expected phrases are
        // written.
        leido = (await pagina.locator('body').innerText()).replace(/\s+/g, ' ');
        // The phrases must be found in one and the same reading, though their order on the screen
        // is not checked.
        return faltan().length === 0;
      }).catch(() => assert.fail(`Not on the screen: ${faltan().join(' | ')}\nIt reads: ${leido}`));
    },
  };
}

async function entrarAlTurno(ana: Persona) {
  await ana.pestana('Tesmo');
  await ana.pulsar('Iniciar turno');
  // This button appearing shows that the shift has started. The return to 'Inicio' then leaves Ana
  // where her first sale begins.
  await ana.boton(/Terminar turno/).waitFor();
  await ana.foto('01-turno');
  await ana.pestana('Inicio');
}

async function abrirLaCaja(duena: Persona) {
  await duena.pestana('Tesmo');
  await duena.pulsar(/^En tu caja/);
  // The 50 typed here comes back as $50.00 in the notice, and later as part of the 72.51 expected
  // in the drawer.
  await duena.campo('Fondo inicial').fill('50');
  await duena.pulsar('Iniciar día');
  await duena.aviso('Caja abierta con $50.00 de fondo.');
  await duena.foto('02-fondo');
  await duena.pulsar('Volver');
}

/**
 * Maps a product's name to its number of taps: { 'Pan de caja': 4 } clicks that button four times.
 * The name goes into a regular expression unescaped, so one with special characters would not
 * match literally.
 */
async function alTicket(ana: Persona, productos: Record<string, number>) {
  await ana.pulsar('Punto de Venta');
  for (const [nombre, clickCount] of Object.entries(productos))
    await ana.boton(new RegExp(`^${nombre}, \\$`)).click({ clickCount });
}

async function terminar(quien: Persona, foto: string) {
  // Waiting for the route keeps the picture from showing the payment screen. Going back to the
  // start matters as well, since the next sale opens from there.
  await enRuta(quien.pagina, 'InvoiceSuccess');
  await quien.foto(foto);
  await quien.pulsar('Volver al inicio');
}

async function vender(ana: Persona) {
  const { pulsar, elegir, foto } = ana;
  // The digits fill the amount from the cents up: 3, 5, 0 reads as 3.50, which the next button's
  // name confirms.
  await pulsar('Venta Rápida', '3', '5', '0', 'Cobrar $3.50', 'Cobrar en efectivo');
  await ana.boton('Nueva venta').waitFor();
  await foto('03-teclado');
  await pulsar('Cerrar');

  await alTicket(ana, { 'Pastel de tres leches': 2 });
  await pulsar('Cobrar', SIN_CORREO);
  await elegir('Pago dividido');
  // 37.00 in two equal parts is 18.50 each. The first goes to cash and the second to transfer, so
  // one sale feeds both totals.
  await pulsar('Dividir en 2 partes iguales', 'Cobrar la parte 1, $18.50', 'Cobrado en efectivo');
  await foto('04-partes');
  await pulsar(/^Cobrar (la )?parte 2/);
  await elegir('Transferencia');
  await pulsar('Transferencia recibida');
  await terminar(ana, '05-partes');

  // 4 × 2.35 is 9.40 taxed, and the basket adds 5.00 exempt: 14.40, with 1.08 of VAT inside the
  // 9.40.
  await alTicket(ana, { 'Pan de caja': 4, 'Canasta básica de la alcaldía': 1 });
  await pulsar('Ver ticket');
  await elegir('Crédito fiscal');
  await pulsar(/^Cobrar CCF/, /Restaurante La Ceiba/, 'Continuar al cobro');
  // The second tap of a double one finds another control there, and presses nothing.
  await ana.pagina.getByRole('radio', { name: 'Transferencia' }).dblclick();
  await foto('06-ccf');
  await pulsar('Transferencia recibida');
  await terminar(ana, '07-ccf');

  await alTicket(ana, { 'Semita alta': 2 });
  // Sending the link may call window.open. The stub returns null and opens nothing, so the run
  // stays on this page; it lasts until the page is loaded anew.
  await ana.pagina.evaluate('window.open = () => null');
  await pulsar('Cobrar', SIN_CORREO);
  await elegir('Tarjeta');
  await pulsar(/^Mandar link/);
  await ana.texto('Esperando que te pague').waitFor();
  // The sale is left unpaid on purpose. pagarElLink pays it later, once the owner's panel has been
  // read without it.
  await pulsar('Seguir vendiendo');
  await ana.texto('Quedó como cuenta por cobrar.').waitFor();
  await foto('08-link');
  await pulsar('Seguir vendiendo');

  await pulsar('Salón', /^Mesa 2,/, 'Ver las cuentas', '10% de propina de Mamá');
  // 10 % of 6.83 is 0.683, rounded to 0.68, and 6.83 + 0.68 = 7.51.
  await ana.texto('+ $0.68 de propina · entrega $7.51').waitFor();
  await foto('09-mesa');
  await pulsar('Cobrar una cuenta', /^Cobrar a Mamá/, /^Cobrar FC/, SIN_CORREO);
  await pulsar('Cobrado en efectivo');
  await terminar(ana, '10-mesa');
}

/**
 * A Crédito fiscal that the authority refuses, and the Factura that the customer gets for the same money: a
 * chocolate of 1.35 comes to 1.19 and 0.15 of VAT.
 */
async function venderOtraVez(ana: Persona, { respaldo: { base } }: Viaje) {
  const { pulsar, elegir } = ana;
  await alTicket(ana, { 'Chocolate caliente': 1 });
  await pulsar('Ver ticket');
  await elegir('Crédito fiscal');
  await pulsar(/^Cobrar CCF/, /Restaurante La Ceiba/, 'Continuar al cobro');
  // Placed just before the charge and good for one document, so the Crédito fiscal is refused and
  // the Factura after it gets through. Another document sent in between would use up the refusal.
  await insertar(base, 'simulador.hacienda', { modo: 'rechaza', codigo_msg: '020', veces: 1 });
  await pulsar('Cobrado en efectivo', 'OK', 'Volver', 'Ver ticket', 'Vaciar');
  await ana.foto('11-rechazada');
  await pulsar('Hacer otro documento', /^Factura\./, /^Continuar a/, /^Revisar/);
  await pulsar('Enviar a Hacienda');
  await terminar(ana, '13-error');
}

async function fiar(duena: Persona) {
  await duena.pulsar(/^Crear factura/, /^Factura\. /, /^Usar a Doña Tita/, /^Continuar a/);
  await duena.pulsar(/^Agregar Café de olla/);
  // 15 × 1.10 = 16.50, the day's one sale on credit. It raises what is billed and leaves the money
  // received as it was.
  await duena.campo('Cantidad').fill('15');
  await duena.pulsar('Agregar item');
  await duena.elegir('Crédito');
  await duena.pulsar(/^Revisar/);
  await duena.foto('11-credito');
  await duena.pulsar('Enviar a Hacienda');
  await terminar(duena, '12-credito');
  // Leaves the owner on the panel that pagarElLink and sinHacienda then read without her pressing
  // anything.
  await duena.pestana('Tesmo');
}

/** On the owner's untouched panel, a link is money only once it is paid. */
async function pagarElLink(duena: Persona, { respaldo }: Viaje) {
  // Read before the payment to show that the open link isn't counted: 18.50 + 14.40. Once paid,
  // its 2.50 by card joins the bank's money as well.
  await duena.lee(`Banco $${TRANSFERENCIA}`);
  // Pays the latest charge on record, so no other may be created between Ana's link and this step.
  await pagarCobro(respaldo, (await ultimoCobro(respaldo))!);
  await duena.lee(`Banco $${BANCO}`);
  // Its Factura goes out before the authority falls silent.
  const sellada = `select from dtes where total = ${TARJETA} and status = 'accepted'`;
  // The row count is 0, and so falsy, until the Factura is accepted; the polling goes on until
  // then.
  await hastaQue(async () => (await respaldo.base.consulta(sellada)).length, "the link's Factura");
}

async function sinHacienda(duena: Persona, ana: Persona, { respaldo: { base } }: Viaje) {
  // No number of times is given here, unlike the single refusal earlier. The silence lasts until
  // the row is deleted, which has to come before transmitting, as that needs an answer.
  await insertar(base, 'simulador.hacienda', { modo: 'sin_respuesta' });
  await alTicket(ana, { Horchata: 3 });
  await ana.pulsar('Cobrar', SIN_CORREO, 'Cobrado en efectivo');
  await terminar(ana, '14-sin-hacienda');
  // Without a seal it is money all the same.
  await duena.lee(`Al crédito $${AL_CREDITO} $${EFECTIVO_RECIBIDO}`);
  await duena.pestana('Contingencia');
  await duena.boton('Finalizar y transmitir').waitFor();
  await duena.foto('15-contingencia');
  await base.consulta('delete from simulador.hacienda');
  await duena.pulsar('Finalizar y transmitir', 'Transmitir');
  await duena.texto(/^Hacienda aceptó el informe y selló el documento/).waitFor();
  await duena.foto('16-informada');
  await duena.pulsar('Entendido');
  await duena.pestana('Inicio');
}

async function devolverYAnular(duena: Persona) {
  const { pulsar, campo, aviso, foto } = duena;
  await pulsar(/^Mis facturas/);
  // The name must end in 'Aceptada', so this also waits until the cakes' Factura shows as
  // accepted.
  await duena.boton(/\$37\.00, Aceptada$/).waitFor();
  await foto('17-lista');
  await pulsar(/\$37\.00, Aceptada$/, 'Registrar un retorno', /^Una devolución o un ajuste/);
  await pulsar(/^Retorno de bienes/);
  // The locator has no name and would fail on two checkboxes. It works because the cakes are a
  // single line of this Factura.
  await duena.pagina.getByRole('checkbox').click();
  // 4.52 is 4.00 and 0.52 of VAT. Stock stays at 4 cakes, as EXISTENCIAS expects.
  await campo('Monto a devolver').fill('4.52');
  await foto('18-retorno');
  await pulsar('Enviar el retorno a Hacienda');
  await aviso('Retorno registrado');
  await foto('19-retornada');

  await pulsar('Volver', /\$1\.34, Aceptada$/, 'Anular esta factura');
  await campo('Nombre completo o empresa').fill('Marta Ejemplo');
  await campo('Número de documento').fill('012345678');
  await foto('20-anular');
  await pulsar('Anular factura');
  await aviso('Tu documento (Factura) quedó anulado ante Hacienda.');
  await pulsar('Volver', 'Volver');
}

async function acreditar(ana: Persona) {
  await ana.pulsar(/^Crear factura/, /^Nota de crédito\. /);
  await ana.pagina.getByRole('checkbox', { name: /La Ceiba/ }).click();
  await ana.pulsar(/^Continuar a/);
  await ana.campo('Descripción').fill('Descuento por pan golpeado');
  await ana.campo('Cantidad').fill('1');
  // The price goes in without VAT: 1 × 2.00 plus 0.26 gives the note's 2.26.
  await ana.campo('Precio unit.').fill('2');
  await ana.pulsar('Agregar item', /^Revisar/);
  await ana.foto('21-nota');
  await ana.pulsar('Emitir nota de crédito');
  await terminar(ana, '22-nota');
}

async function cortar(ana: Persona) {
  await ana.pestana('Tesmo');
  await ana.pulsar('Cerrar mi turno');
  // With the invalidated chocolate; the cakes' two payments are one sale.
  await ana.lee(
    `Vendiste $${RECIBIDO} en 7 ventas.`,
    `Efectivo $${EFECTIVO_RECIBIDO} Tarjeta $${TARJETA} Transferencia $${TRANSFERENCIA}`,
  );
  await ana.texto('Con $1.34 de ventas anuladas: si ya los devolviste, entregas menos.').waitFor();
  // She hands over 32.51 of the 33.85 received, because the chocolate's 1.34 went back to the
  // customer.
  await ana.campo('¿Cuánto efectivo entregas? (opcional)').fill(EFECTIVO);
  await ana.foto('23-corte');
  await ana.pulsar('Confirmar cierre de turno');
  await ana.aviso('Turno cerrado');
  await ana.lee(`Con $1.34 de ventas anuladas $${RECIBIDO} −1.34`);
  await ana.pulsar(/Terminar turno/, 'Terminar');
  await ana.boton('Iniciar turno').waitFor();
  await ana.pestana('Inicio');
}

async function retirar(duena: Persona) {
  await duena.pestana('Tesmo');
  // 'Registrar retiro' is pressed twice in this function: here to open the form, and after the
  // amount to send it.
  await duena.pulsar(/^En tu caja/, 'Registrar retiro');
  await duena.campo('Monto').fill('10');
  await duena.pulsar('Registrar retiro');
  await duena.lee(
    `Total de ventas hoy $ ${COBRADO} No incluye $${AL_CREDITO} vendidos al crédito`,
    'Las notas de crédito ($2.26) bajan lo vendido',
    `$${EFECTIVO} En tu banco`,
    `$${BANCO} Transferencia`,
    `Todavía no lo cobras $${AL_CREDITO}`,
    'Aceptadas 7 Simplificadas 1 Pendientes 0 Anuladas 1',
    `Ana de Caja 6 ventas $${COBRADO}`,
    `Efectivo esperado en caja $${EN_EL_CAJON}`,
  );
  await duena.foto('24-caja');
}

/** What the night would have stored is tried first and taken back: the owner's close says the same. */
async function cerrar(duena: Persona, { respaldo: { base } }: Viaje) {
  const { pulsar, lee, foto } = duena;
  // Joins the columns into one string, so a stored row can be compared at a glance. concat_ws
  // skips nulls, so a missing figure shortens the text and fails the comparison.
  const cifras = `concat_ws(' ', cantidad, venta_gravada + venta_exenta + venta_no_sujeta, efectivo,
    tarjeta, transferencia, credito, fondo_inicial, retiros, doc_del, doc_al) as cifras`;
  const cierre = {
    cifras: `7 ${COBRADO} ${EFECTIVO} ${TARJETA} ${TRANSFERENCIA} ${AL_CREDITO} 50.00 10.00 1 1`,
  };
  await base.consulta('select privado.cerrar_dias(privado.dia_sv(now()))');
  // Deletes without a condition and returns what it deleted, so the check also proves that there
  // was exactly one row. The owner's own close needs the day open again.
  assert.deepEqual(await base.consulta(`delete from cierres_caja returning ${cifras}`), [cierre]);

  await pulsar('Historial');
  await lee(`$${COBRADO} hasta ahora`);
  await pulsar('Volver', 'Hacer el cierre de hoy', 'Siguiente');
  await lee(`Total $${COBRADO}`);
  await pulsar('Siguiente', 'Escribir el total');
  // Counting exactly what is expected, 50.00 + 32.51 − 10.00, is what makes the close balance.
  await duena.campo('Contaste').fill(EN_EL_CAJON);
  await lee(`Debería haber $${EN_EL_CAJON}`, 'La caja cuadra exacto');
  await foto('25-contado');
  await pulsar('Cerrar la caja');
  await duena.aviso('Caja cerrada');
  assert.deepEqual(await base.consulta(`select ${cifras} from cierres_caja`), [cierre]);

  await pulsar('Historial');
  await lee(`7 documentos · Marta Ejemplo $${COBRADO} Cuadra`);
  await pulsar(/Casa matriz/);
  // The four cash payments are the keypad's 3.50, half the cakes at 18.50, the table's 7.51 and
  // the horchatas' 3.00.
  await lee(
    `$ ${COBRADO} Total del día · 7 ventas`,
    `Efectivo · 4 cobros $${EFECTIVO}`,
    `Tarjeta · 1 cobro verificado con Wompi $${BANCO}`,
    `No incluye $${AL_CREDITO} vendidos al crédito`,
    `Efectivo esperado $${EN_EL_CAJON}`,
    'La caja cuadra exacto',
  );
  await foto('26-detalle');
  await pulsar('Volver', 'Volver', 'Volver');
}

const VENTAS_DE_HOY = `$ ${VENDIDO} 7 ventas Facturas $${FACTURADO} Simplificadas $3.50`;

async function loQueVeAna(ana: Persona) {
  await ana.lee(VENTAS_DE_HOY, `$${DE_ANA} Mi facturado este mes`);
  await ana.pulsar(/^Catálogo/);
  await ana.lee(...EXISTENCIAS);
}

async function loQueVeLaDuena(duena: Persona, viaje: Viaje) {
  const { pulsar, lee, foto } = duena;
  await pulsar(/^Comisiones/);
  // Five documents: cakes, Crédito fiscal, link, table and horchatas. The credit note lowers the
  // amount without adding to the count, and 1 % of 62.15 is 0.6215, shown as 0.62.
  await lee(`Ana de Caja $${DE_ANA} en 5 documento(s) · % de ventas $${COMISION}`);
  await pulsar('Volver');
  await duena.pestana('Inicio');
  await lee(VENTAS_DE_HOY, `6 Facturas este mes $${FACTURADO} Facturado este mes`);
  await foto('27-inicio');

  await pulsar('Reportes');
  // The shares are of 67.91: 32.90 is 48.4 %, 32.51 is 47.9 % and 2.50 is 3.7 %, shown as 48, 48
  // and 4.
  await lee(
    `IVA 13% $${IVA_FACTURADO} Total facturado $${FACTURADO} Documentos emitidos 6`,
    `IVA a pagar $${DEBITO}`,
    `Transferencia 48% $${TRANSFERENCIA} Efectivo 48% $${EFECTIVO} Tarjeta 4% $${TARJETA}`,
    `Ana de Caja Ventas $${DE_ANA} · tasa 1% $${COMISION}`,
    `De todas tus cajas $${COBRADO}`,
  );
  await foto('28-reportes');
  // The wait starts before the press; a tab that opened sooner than the listener would be missed.
  const pestana = duena.pagina.context().waitForEvent('page');
  await pulsar('Libros de IVA');
  await leerLosLibros(persona(await pestana, viaje), viaje);
}

async function leerLosLibros({ pulsar, campo, lee, foto }: Persona, { respaldo }: Viaje) {
  await campo('Correo').fill(DUENA);
  await pulsar('Mandarme el código');
  await campo('Código de 6 dígitos').waitFor();
  // The code is looked up after its field appears, that is, once the page has asked for one to be
  // sent.
  await campo('Código de 6 dígitos').fill(await codigoPara(respaldo, DUENA));
  await pulsar('Entrar');
  await campo('Mes').selectOption(mesDeHoy());
  await lee(`IVA a pagar $${DEBITO}`, `Totales ${A_CONTRIBUYENTES}`, `Totales ${A_CONSUMIDORES}`);
  await foto('29-libros');
}

/**
 * Runs the day in stages. Within a Promise.all the two people work side by side on things that
 * don't depend on each other; a stage begins when the one before it has ended, because its figures
 * build on it.
 */
export async function unDiaUnaCifra(viaje: Viaje) {
  const { pagina, respaldo } = viaje;
  const duena = persona(pagina, viaje);
  // A second browser lets Ana stay signed in while the owner is too.
  const ana = persona((await viaje.otroNavegador()).pagina, viaje);
  await porLaManana([duena.pagina, ana.pagina], async () => {
    await conNegocios(respaldo);
    await sembrarCatalogo(respaldo.base);
    await sembrarMesas(respaldo.base);
    // The range starts unused at 1, and the close later expects 1 and 1 in doc_del and doc_al.
    await insertar(respaldo.base, 'correlative_authorizations', {
      company_id: DEMO.panaderia,
      tipo_documento: '02',
      resolucion: '15012-RES-CR-48213-2026',
      rango_desde: 1,
      rango_hasta: 500,
      siguiente: 1,
    });
    await Promise.all([
      entrarComo(duena.pagina, respaldo, DUENA),
      entrarComo(ana.pagina, respaldo, 'caja@ejemplo.test'),
    ]);
    await Promise.all([abrirLaCaja(duena), entrarAlTurno(ana)]);
    await Promise.all([fiar(duena), vender(ana)]);
    // Runs alone: a sale going on elsewhere could take the one refusal meant for Ana's Crédito
    // fiscal.
    await venderOtraVez(ana, viaje);
    await pagarElLink(duena, viaje);
    await sinHacienda(duena, ana, viaje);
    await Promise.all([devolverYAnular(duena), acreditar(ana)]);
    // Both read totals that already count the return, the invalidation and the credit note, so
    // those have to be finished.
    await Promise.all([retirar(duena), cortar(ana)]);
    await cerrar(duena, viaje);
    // Comes last because these screens show the finished day, and nothing changes the figures
    // while they are read.
    await Promise.all([loQueVeLaDuena(duena, viaje), loQueVeAna(ana)]);
  });
}
