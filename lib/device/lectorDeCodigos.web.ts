import lector from 'zxing-wasm/reader/zxing_reader.wasm';

/**
 * A browser without a reader of its own reads with WebAssembly, which the library would fetch from a
 * public host: it gets the app's own copy. Call it before the camera shows.
 */
export async function prepararLector(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { prepareZXingModule } = await import('barcode-detector');
  await prepareZXingModule({ overrides: PROPIO, fireImmediately: true });
}

const PROPIO = { locateFile: () => lector };

/** Where the zeros stand that a UPC-E leaves out, and its six digits without them. */
const SIN_CEROS: [RegExp, string][] = [
  [/^(\d\d)([012])0000(\d{3})$/, '$1$3$2'],
  [/^(\d{3})00000(\d\d)$/, '$1$23'],
  [/^(\d{4})00000(\d)$/, '$1$24'],
  [/^(\d{5})0000(\d)$/, '$1$2'],
];

/** The text that a phone reads: here both kinds of UPC arrive filled up to thirteen digits. */
export function textoDelCodigo({ type, data }: { type: string; data: string }): string {
  if (!['ean13', 'upc_a', 'upc_e'].includes(type) || !/^0\d{12}$/.test(data)) return data;
  const cuerpo = data.slice(2, 12);
  const corto = type === 'upc_e' && SIN_CEROS.find(([forma]) => forma.test(cuerpo));
  return corto ? `${data[1]}${cuerpo.replace(...corto)}${data[12]}` : data.slice(1);
}
