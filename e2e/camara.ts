/** The browser's camera: it shows one frame, which a journey draws. */
import { rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const ARCHIVO = join(tmpdir(), `quintavela-camara-${process.pid}.y4m`);
process.on('exit', () => rmSync(ARCHIVO, { force: true }));

export const CON_CAMARA = [
  '--use-fake-device-for-media-stream',
  '--use-fake-ui-for-media-stream',
  `--use-file-for-fake-video-capture=${ARCHIVO}`,
];

const IMPARES =
  '0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011'.split(' ');
/** The first digit has no bars: it decides which of the next six are written backwards. */
const AL_REVES = '000000 001011 001101 001110 010011 011001 011100 010101 010110 011010'.split(' ');
const [ANCHO, ALTO, MODULO] = [640, 480, 3];

function barrasDe(ean13: string): string {
  const [primero, ...digitos] = [...ean13].map(Number);
  const barras = digitos.map((digito, i) => {
    const inverso = [...IMPARES[digito]!].map((barra) => (barra === '1' ? '0' : '1'));
    if (i >= 6) return inverso.join('');
    return AL_REVES[primero!]![i] === '1' ? inverso.reverse().join('') : IMPARES[digito];
  });
  return `101${barras.slice(0, 6).join('')}01010${barras.slice(6).join('')}101`;
}

/** Holds an EAN-13 before the camera, from its next opening on. */
export function mostrarCodigo(ean13: string): void {
  const barras = barrasDe(ean13);
  const margen = (ANCHO - barras.length * MODULO) >> 1;
  const luz = Buffer.alloc(ANCHO * ALTO, 235);
  for (let y = 180; y < 300; y += 1)
    for (let x = 0; x < barras.length * MODULO; x += 1)
      if (barras[Math.floor(x / MODULO)] === '1') luz[y * ANCHO + margen + x] = 16;
  const cabeza = Buffer.from(`YUV4MPEG2 W${ANCHO} H${ALTO} F10:1 Ip A1:1 C420jpeg\nFRAME\n`);
  writeFileSync(ARCHIVO, Buffer.concat([cabeza, luz, Buffer.alloc((ANCHO * ALTO) / 2, 128)]));
}
