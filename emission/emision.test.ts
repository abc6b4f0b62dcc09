import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { CODIGOS_DTE } from '@/lib/fiscal/tiposDte';
import { unaSolicitud } from './builders/pruebas/ejemplos';
import type { DTERequest } from './builders/solicitud';
import { negocioConectado } from './pruebas/negocioConectado';

const red = vi.hoisted(() => ({ hay: true }));
vi.mock('@/lib/device/red', () => ({ hayRed: async () => red.hay }));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let emision: typeof import('./index');
beforeAll(async () => {
  mundo = await negocioConectado();
  emision = await import('./index');
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(async () => {
  red.hay = true;
  await mundo.sql('delete from simulador.hacienda');
  await mundo.sql('update privado.credenciales_mh set rechazos = 0');
});

const pedido = (tipo = '01', cambios: Partial<DTERequest> = {}) =>
  unaSolicitud(tipo, {
    ambiente: '00',
    companyId: mundo.negocio.empresa.id,
    certificateId: mundo.negocio.certificateId,
    ...cambios,
  });

const SELLO = expect.stringMatching(/^[0-9A-Z]{40}$/);

test.each(CODIGOS_DTE)('a "%s" goes from its request to its seal', async (tipo) => {
  const resultado = await emision.createAndSubmitInvoice(pedido(tipo));
  expect(resultado, JSON.stringify(resultado)).toMatchObject({
    success: true,
    selloRecibido: SELLO,
  });
  expect(await mundo.filaDe(resultado.invoiceId)).toMatchObject({
    status: 'accepted',
    control_number: resultado.controlNumber,
    seal: resultado.selloRecibido,
  });
});
