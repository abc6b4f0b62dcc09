/*
 * Tries the delivery functions against a test backend with a connected business, where only the
 * device's file functions are mocked. `linea.cortar` makes chosen requests fail, which shows the
 * path that is taken without them, and the line is repaired before each test. The tests share one
 * `mundo`, so each makes its own document.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { documentoFirmado } from '@/backend/pruebas/documentoDePrueba';
import { insertar } from '@/backend/seed/crear';
import { lineaQueSeCorta, negocioConectado } from '@/emission/pruebas/negocioConectado';

vi.mock('@/lib/device/archivos', () => ({
  sePuedeCompartir: async () => true,
  // The fake address holds the first five bytes of the file, so a test can see that it got a PDF.
  guardarArchivo: (nombre: string, bytes: Uint8Array) =>
    `${nombre}:${new TextDecoder().decode(bytes.subarray(0, 5))}`,
  compartirArchivo: async () => true,
}));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let entrega: Awaited<ReturnType<typeof cargar>>;
const linea = lineaQueSeCorta();

/**
 * Loaded by a call from `beforeAll`, once the business is set up; static imports would load before
 * that.
 */
const cargar = async () => ({
  ...(await import('./getOrGeneratePDF')),
  ...(await import('./entregarPorCorreo')),
  ...(await import('./compartirFSV')),
});

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  mundo = await negocioConectado();
  entrega = await cargar();
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(linea.reparar);

/**
 * Adds a new row at each call; the random `correlativo` makes a clash between rows unlikely.
 */
const simplificada = () =>
  insertar<{ id: string }>(mundo.respaldo.base, 'fsv_documentos', {
    company_id: mundo.negocio.empresa.id,
    correlativo: Math.floor(Math.random() * 1e9),
    total: 5,
    fecha_sv: '2026-03-01',
    documento: JSON.stringify({
      emisor: { nombre: 'Tienda' },
      items: [{ descripcion: 'Venta', cantidad: 1, precioUnitario: 5 }],
      totales: { total: 5, gravada: 4.42, iva: 0.58 },
      metodoPago: '01',
      version: 1,
    }),
  });

test('a stored PDF gets a fresh link; only a link of others has it drawn again', async () => {
  const { id } = await documentoFirmado(mundo.negocio);
  // The link of another host does not have the storage path, so it can't be signed again and the
  // PDF is drawn.
  const hecho = await entrega.getOrGeneratePDF(id, 'https://otro.test/1.pdf');
  if (!hecho.success) throw new Error(hecho.error);
  // From here on nothing can be drawn, so a success must come from signing the stored file again.
  linea.cortar(/generate-pdf/);
  // Spoils the token but keeps bucket and path, the two parts that signing reads from a link.
  const vencido = hecho.pdfUrl.replace(/token=.*/, 'token=x');
  const otra = await entrega.getOrGeneratePDF(id, vencido);
  if (!otra.success) throw new Error(otra.error);
  expect((await fetch(vencido)).ok).toBe(false);
  expect(await (await fetch(otra.pdfUrl)).text()).toMatch(/^%PDF-/);
  // Without a stored link only drawing is left, and the cut line turns that into a sentence for
  // the person.
  expect(await entrega.getOrGeneratePDF(id)).toEqual({
    success: false,
    error: 'No hay conexión. Revisa tu internet e inténtalo de nuevo.',
  });
});

test('a mailed receipt is noted, and stays sent when the note fails', async () => {
  const { id } = await simplificada();
  const mandar = (correo: string) => entrega.entregarPorCorreo({ tipo: 'fsv', id }, correo);
  const nota = async () =>
    (await mundo.sql('select entregado_via, entregado_a from fsv_documentos where id = $1', id))[0];
  // A blank address is trimmed to nothing and refused before any request.
  expect(await mandar(' ')).toEqual({ ok: false, motivo: 'No hay correo a dónde mandarlo.' });
  expect(await mandar(' Ana@Cliente.test ')).toMatchObject({ destinatario: 'ana@cliente.test' });
  expect(await nota()).toEqual({ entregado_via: 'correo', entregado_a: 'ana@cliente.test' });
  // The mail still goes out; only the update of the row fails, so the note keeps Ana's address.
  linea.cortar(/PATCH .*fsv_documentos/);
  expect(await mandar('luis@cliente.test')).toMatchObject({ ok: true });
  expect(await nota()).toMatchObject({ entregado_a: 'ana@cliente.test' });
});

test('a receipt is shared in the best form there is', async () => {
  const { id: fsvId } = await simplificada();
  // `compartirTexto` resolves to undefined, which counts as shared: only an explicit false means
  // that the person gave up.
  const compartir = (capturarImagen?: () => Promise<string>) =>
    entrega.compartirFSV({ fsvId, correlativo: 7, capturarImagen, compartirTexto: async () => {} });
  expect(await entrega.descargarPdfFSV(fsvId, 7)).toBe('Factura-Simplificada-7.pdf:%PDF-');
  expect(await compartir()).toEqual({ compartido: true, formato: 'pdf' });
  // Without its PDF the receipt falls back to the picture, and to the text when the capture
  // rejects.
  linea.cortar(/generate-fsv-pdf/);
  expect(await compartir(async () => 'tiquete.png')).toMatchObject({ formato: 'imagen' });
  expect(await compartir(() => Promise.reject(new Error()))).toMatchObject({ formato: 'texto' });
});
