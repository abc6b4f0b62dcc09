/*
 * Fills in the less common documents by hand, field by field, and compares what the authority
 * accepted with figures worked out beforehand. The journeys share componer, which seeds the demo,
 * signs in as the owner and goes as far as the third step for one known client. It hands back
 * finders limited to that step and emitir, which sends the document and reads its stored row.
 * Along the way the fields are given incomplete, oddly formatted or impossible values, to see that
 * they are corrected or refused before anything is sent.
 */
import { strict as assert } from 'node:assert';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import type { Fila } from '@/backend/server/base';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { RESUMEN } from '@/screens/invoice/porTipo/resumen';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

const CODIGO = '46AE0683-C40F-48B8-964E-A5ED7D6406E9';
const LA_CEIBA = '05112205101019';
const DESIGNADA = {
  agenteRetencion: true,
  agentePercepcion: true,
  comisionista: true,
  donatario: true,
};

/**
 * The body is a list of lines in some types and a single object in others, so each journey casts
 * it to the form its own type has.
 */
interface Documento {
  cuerpoDocumento: Fila | Fila[];
  resumen: Fila;
}

/** The demo's bakery on the third step of a document for a client who is known in full. */
async function componer(
  { pagina, respaldo, foto }: Viaje,
  tipo: TipoDte,
  antes?: () => Promise<void>,
) {
  const { base } = respaldo;
  await sembrarDemo(respaldo);
  // The || merges these keys into the company's existing capabilities and keeps the rest. It has
  // to follow the seeding, which provides the company's row.
  await base.consulta(
    'update public.companies set fiscal_capabilities = fiscal_capabilities || $2 where id = $1',
    [DEMO.panaderia, DESIGNADA],
  );
  // Extra rows go in after the seed they depend on and before signing in, so that the app finds
  // them from its first load.
  await antes?.();
  await entrarComo(pagina, respaldo, 'duena@ejemplo.test');
  await enRuta(pagina, 'Home');
  await irA(pagina, 'InvoiceType', { clientId: DEMO.cliente(2) });
  const { boton } = manos(pagina);
  // The full stop and the space after the name keep a short name from also matching a longer one
  // that begins the same way. The backslash is doubled because the pattern is built from a string.
  await boton(new RegExp(`^${tiposDte[tipo].nombres.corto}\\. `)).click();
  await boton(/^Continuar a/).click();
  await enRuta(pagina, 'AddItems');
  const paso = pagina.getByTestId('ruta-AddItems');

  // Does nothing unless CAPTURAS is set, so no step may count on its pause to let the page settle.
  const quieta = async (nombre: string) => {
    if (!process.env.CAPTURAS) return;
    await pagina.waitForTimeout(900);
    await foto(nombre);
  };
  return {
    paso,
    boton,
    quieta,
    campo: (nombre: string | RegExp) => paso.getByLabel(nombre).last(),
    // The options are looked for in the whole page and not within the step, unlike the fields.
    elegir: async (lista: string, opcion: string) => {
      await boton(new RegExp(`^${lista}`)).click();
      await pagina.getByRole('radio', { name: opcion }).click();
    },
    /** From the step's button to the seal; answers the document that the authority took. */
    emitir: async () => {
      await boton(/^Revisar/).click();
      await enRuta(pagina, 'ReviewInvoice');
      await quieta('revisar');
      await boton(RESUMEN[tipo].emitir).click();
      await enRuta(pagina, 'InvoiceSuccess');
      await pagina.getByText('Sellada por Hacienda.').waitFor();
      await pagina.getByLabel('Entregada a su correo, pagos@laceiba.test: listo').waitFor();
      // Takes the newest accepted row of the type. The order matters: unaLiquidacion inserts an
      // accepted 08 of its own, which must not be mistaken for the one just sent.
      const [fila] = await base.consulta<{ total: number; dte_json: Documento }>(
        `select * from public.dtes where document_type = $1 and status = 'accepted'
          order by created_at desc limit 1`,
        [tipo],
      );
      return fila!;
    },
  };
}

/** Tax withheld on two of a supplier's documents. */
export async function unaRetencion(viaje: Viaje) {
  const { pagina } = viaje;
  const { paso, boton, campo, elegir, quieta, emitir } = await componer(viaje, '07');
  await quieta('vacia');
  await campo('Código de Generación').fill('A1B2');
  // Moving to another field is what brings out the complaint about the unfinished code.
  await campo('Monto sujeto').focus();
  await paso.getByText(/^Está incompleto/).waitFor();
  // Typed in lower case and without hyphens, the code must come back in capitals with its hyphens
  // in place.
  await campo('Código de Generación').fill(CODIGO.toLowerCase().replaceAll('-', ''));
  assert.equal(await campo('Código de Generación').inputValue(), CODIGO);
  // November has thirty days, so the date is complete but impossible.
  await campo('Fecha de emisión del DTE').pressSequentially('31112026');
  await paso.getByText('Ese día no existe').waitFor();
  await campo('Monto sujeto').fill('1234.56');
  // 1% of 1234.56 is 12.3456, rounded to 12.35.
  assert.equal(await campo('Retenido').inputValue(), '12.35');
  await quieta('formulario');
  await pagina.getByText('Falta una fecha válida.').waitFor();
  // A year of two digits is accepted, and the document must carry it as 2026-11-30.
  await campo('Fecha de emisión del DTE').fill('30/11/26');
  // Two clicks must register a single entry, as the (1) on the next line shows.
  await boton('Agregar retención').dblclick();
  await paso.getByText('Retenciones registradas (1)').waitFor();

  await boton('Agregar otra retención').click();
  await elegir('Código de retención', 'Retención IVA 13%');
  // Replacing a string changes only its first match, which is enough to make this a different code
  // from the first entry's.
  await campo('Código de Generación').fill(CODIGO.replace('4', '5'));
  await campo('Fecha de emisión del DTE').fill('30112026');
  await campo('Monto sujeto').fill('50');
  await boton('Agregar retención').click();
  await paso.getByText('CCF — IVA 13%').waitFor();
  await quieta('registradas');
  const { total, dte_json } = await emitir();
  // 12.35 + 13% of 50.00, which is 6.50, makes 18.85.
  assert.equal(Number(total), 18.85);
  assert.deepEqual(
    (dte_json.cuerpoDocumento as Fila[]).map((linea) => [
      linea.codigoRetencionMH,
      linea.fechaEmision,
      linea.ivaRetenido,
    ]),
    [
      ['22', '2026-11-30', 12.35],
      ['C4', '2026-11-30', 6.5],
    ],
  );
}

/** A sale on a principal's account taken in with a touch, and one from elsewhere typed by hand. */
export async function unaLiquidacion(viaje: Viaje) {
  const { respaldo } = viaje;
  const { paso, boton, campo, quieta, emitir } = await componer(viaje, '08', async () => {
    // Both inserts are one statement. The event takes the sale's id from what the first insert
    // returns, because a query cannot yet see in the table the rows that its own statement is
    // adding. The two rows of type 08 name a sale in their body: the accepted one counts as
    // settling it, the rejected one does not.
    await respaldo.base.consulta(
      `with nuevos as (
         insert into public.dtes (company_id, document_type, status, environment, control_number,
           generation_code, venta_tercero_nit, total, seal, emission_date, dte_json)
         select $1, tipo, estado, ambiente, 'DTE-01-M001P001-00000000000090' || i, codigo, $2, 113,
           'SELLO', '2026-12-01', json_build_object('resumen', '{"totalGravada":113,"totalIva":13}'::json,
             'cuerpoDocumento', json_build_array(json_build_object('numeroDocumento', nombra)))
         from (values (1, '01', 'accepted', '00', $3, null),
             (2, '01', 'accepted', '01', 'B6AE0683-C40F-48B8-964E-A5ED7D6406E9', null),
             (3, '01', 'accepted', '00', $4, null),
             (4, '08', 'accepted', '00', 'B6AE0683-C40F-48B8-964E-A5ED7D6406E8', $4),
             (5, '08', 'rejected', '00', 'B6AE0683-C40F-48B8-964E-A5ED7D6406E7', $3))
           as d (i, tipo, estado, ambiente, codigo, nombra)
         returning id, company_id, generation_code)
       insert into public.dte_events (company_id, dte_id, event_type, status, event_code, event_json)
       select company_id, id, '18', 'accepted', 'RETORNO', '{"resumen":{"montoTotalOperacion":35.6}}'
         from nuevos where generation_code = $3`,
      // Of the three sales one is to be settled, though a refused liquidation names it: another is of
      // production, and the last has been.
      [DEMO.panaderia, LA_CEIBA, CODIGO, CODIGO.replace('4', '7')],
    );
  });
  await paso.getByText('Documentos disponibles (1)').waitFor();
  await paso.getByText('Devuelto o acreditado: $35.60').waitFor();
  const disponible = paso.getByRole('checkbox', { name: /Factura/ });
  // Taken in, taken out and taken in again: the touch works both ways, and the sale must end up on
  // the list once.
  await disponible.click();
  await paso.getByText('Documentos liquidados (1)').waitFor();
  await disponible.click();
  await paso.getByText('Documentos liquidados (1)').waitFor({ state: 'detached' });
  await disponible.click();
  await boton(/^Ingresar documento manualmente/).click();
  // The code has to differ from the one already taken in, so one digit is changed.
  await campo('Código de Generación').fill(CODIGO.replace('4', '5'));
  await campo('Fecha de la operación').fill('02122026');
  await campo('Gravado').fill('100');
  await quieta('manual');
  await boton('Agregar documento').click();
  await paso.getByText('Documentos liquidados (2)').waitFor();
  await quieta('liquidados');
  const { total, dte_json } = await emitir();
  // Two sales of 100.00 plus 13.00 of tax, 113.00 each. The 35.60 returned is shown on the screen
  // but is not subtracted from the total.
  assert.equal(Number(total), 226);
  assert.equal(dte_json.resumen.totalGravada, 200);
}

/**
 * Without extra rows the demo holds no sale to settle for this client, and the step must say so.
 * Nothing is sent.
 */
export async function sinNadaQueLiquidar(viaje: Viaje) {
  const { paso, quieta } = await componer(viaje, '08');
  await paso.getByText('No hay documentos para liquidar').waitFor();
  await quieta('nada');
}

/** A period settled with an affiliate; what was typed is still there after a look at the receptor. */
export async function unaLiquidacionContable(viaje: Viaje) {
  const { pagina } = viaje;
  const { paso, boton, campo, quieta, emitir } = await componer(viaje, '09');
  await campo('Fecha Inicio').fill('01112026');
  // With only the start date filled in, the step must refuse to go on and ask for the whole
  // period.
  await boton(/^Revisar/).click();
  await pagina.getByText(/^Completa el período/).waitFor();
  await boton('OK').click();
  await campo('Fecha Fin').fill('30112026');
  await campo('Valor de Operaciones').fill('1000');
  await campo('Comisión ($)').fill('50');
  // The percent sign is typed on purpose: the document must hold the plain number 5.
  await campo('% Comisión').fill('5%');
  // The amount has to match as a whole text, and as it can appear more than once the first is
  // enough.
  await paso.getByText('$925.80', { exact: true }).first().waitFor();
  await quieta('contable');
  await pagina.goBack();
  await boton(/^Continuar a/).click();
  await enRuta(pagina, 'AddItems');
  // Typed as eight digits, the date must survive the trip back to the receptor and show its
  // slashes.
  assert.equal(await campo('Fecha Fin').inputValue(), '30/11/2026');
  await boton(/^Revisar/).scrollIntoViewIfNeeded();
  await paso.getByText('Resumen de Cálculos').scrollIntoViewIfNeeded();
  await quieta('resumen');
  const { total, dte_json } = await emitir();
  assert.equal(Number(total), 925.8);
  assert.equal((dte_json.cuerpoDocumento as Fila).porcentComision, 5);
}

/**
 * Goods given to the bakery, with no tax added: 2 × 35.00 = 70.00.
 */
export async function unaDonacion(viaje: Viaje) {
  const { boton, campo, elegir, quieta, emitir } = await componer(viaje, '15');
  await elegir('Tipo de donación', 'Bienes');
  await campo('Descripción').fill('Quintal de harina');
  await campo('Cantidad').fill('2');
  await campo('Valor unitario').fill('35');
  await quieta('formulario');
  await boton('Agregar item').click();
  const { total } = await emitir();
  assert.equal(Number(total), 70);
}
