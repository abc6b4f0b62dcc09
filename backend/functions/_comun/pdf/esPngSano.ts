import { inflateSync } from 'node:zlib';

/** More than a phone's screen; the app sends its pictures far smaller. */
const PIXELES_MAXIMOS = 5_000_000;
/** Four channels of sixteen bits, and what each row adds. */
const BYTES_POR_PIXEL = 10;

/**
 * A PNG is unpacked whole to be printed, and a few kilobytes can stand for gigabytes: by its size, by
 * further frames, or by more data than its size needs.
 */
export function esPngSano(bytes: Uint8Array): boolean {
  const png = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  const datos: Uint8Array[] = [];
  let pixeles = 0;
  try {
    for (let en = 8; en + 8 <= png.length; en += png.readUInt32BE(en) + 12) {
      const trozo = png.toString('latin1', en + 4, en + 8);
      if (trozo === 'IEND') break;
      if (trozo === 'acTL' || trozo === 'fcTL' || (trozo === 'IHDR') !== (en === 8)) return false;
      if (trozo === 'IHDR') pixeles = png.readUInt32BE(en + 8) * png.readUInt32BE(en + 12);
      if (trozo === 'IDAT') datos.push(png.subarray(en + 8, en + 8 + png.readUInt32BE(en)));
    }
    if (pixeles > PIXELES_MAXIMOS) return false;
    inflateSync(Buffer.concat(datos), { maxOutputLength: pixeles * BYTES_POR_PIXEL });
    return true;
  } catch {
    return false;
  }
}
