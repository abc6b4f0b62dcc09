/*
 * Sends a signed document by mail through the deployed functions and reads the stored letters back
 * from privado.buzon. One backend and one business serve the whole file, so letters count towards
 * the same daily limit from start to end.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { documentoFirmado } from '@/backend/pruebas/documentoDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { type Respaldo, respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
});
afterAll(() => respaldo.cerrar());

const llamar = async (nombre: string, body: object) =>
  (await negocio.duena.cliente.functions.invoke(nombre, { body })).data;
const cartasPara = (correo: string) =>
  respaldo.base.consulta('select asunto, datos from privado.buzon where para = $1', [correo]);

test('a business writes no header of its own into a mail, and mails only so many a day', async () => {
  const { id: dteId } = await documentoFirmado(negocio);
  await llamar('submit-to-mh', { dteId, companyId: negocio.empresa.id, ambiente: '00' });
  await negocio.duena.cliente
    .from('companies')
    .update({ commercial_name: 'Pan\r\nBcc: a@b.test', email: 'pan@b.test\nBcc: c@d.test' })
    .eq('id', negocio.empresa.id);
  const mandar = (recipientEmail: string) =>
    llamar('send-invoice-email', { dteId, recipientEmail });

  expect(await mandar('uno,dos@ejemplo.test')).toMatchObject({ success: false });
  await mandar('cliente@ejemplo.test');
  // The line break in the commercial name has become one space, so the second "Bcc:" stays plain
  // subject text.
  expect(await cartasPara('cliente@ejemplo.test')).toEqual([
    { asunto: 'Factura de Pan Bcc: a@b.test', datos: { dte: dteId } },
  ]);

  let mandados = 1;
  while (mandados < 100 && (await mandar(`c${mandados}@ejemplo.test`)).success) mandados++;
  expect(mandados).toBe(50);
}, 60_000);
