/**
 * Draws the app's icons from the seal: `npx tsx scripts/dibujarIconos.ts`, after the seal or the
 * ground's colour has changed.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { LETRA, SELLO } from '../ui/onboarding/laminaDelSello';
import { navegador, RAIZ } from './preparar.mjs';

const FONDO = '#050807';

interface Icono {
  lado: number;
  /** Of the seal, as part of the side. */
  sello: number;
  /** Where the seal's top stands, as part of the side; in the middle by default. */
  arriba?: number;
  conFondo?: boolean;
  xml?: string;
}

const BLANCA = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 -8 100 100"><path fill="#fff" fill-rule="evenodd" d="${LETRA}"/></svg>`;

const ICONOS: Record<string, Icono> = {
  icono: { lado: 1024, sello: 0.76, conFondo: true },
  // Android's masks leave two thirds of the side, and always the middle 61 %.
  'icono-adaptable': { lado: 1024, sello: 0.6 },
  // 154 points wide: the seal where the first screen draws it, with its name still to come.
  arranque: { lado: 616, sello: 104 / 154, arriba: 0 },
  // In Android's status bar only the shape counts.
  aviso: { lado: 96, sello: 0.92, xml: BLANCA },
};

const LUZ = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><defs>
<radialGradient id="g"><stop offset="0" stop-color="#35C872" stop-opacity="0.5"/><stop offset="1" stop-color="#35C872" stop-opacity="0"/></radialGradient>
<linearGradient id="h" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#35C872" stop-opacity="0"/><stop offset="0.5" stop-color="#A6FFC8" stop-opacity="0.55"/><stop offset="1" stop-color="#35C872" stop-opacity="0"/></linearGradient></defs>
<rect width="100" height="100" fill="${FONDO}"/><circle cx="50" cy="50" r="62" fill="url(#g)"/>
<g transform="rotate(45 50 50)"><rect x="-25" y="43" width="150" height="14" fill="url(#h)"/><rect x="-25" y="49.5" width="150" height="1" fill="#F4FFF8"/></g></svg>`;

const imagen = (xml: string, estilo: string) =>
  `<img src="data:image/svg+xml,${encodeURIComponent(xml)}" style="position:absolute;${estilo}">`;

const carpeta = join(RAIZ, 'assets');
await mkdir(carpeta, { recursive: true });
await writeFile(join(RAIZ, 'public/sello.svg'), `${SELLO.xml}\n`);
const navegante = await chromium.launch({
  executablePath: navegador() ?? undefined,
  args: ['--no-sandbox'],
});
for (const [nombre, icono] of Object.entries(ICONOS)) {
  const { lado, sello, arriba = (1 - sello) / 2, conFondo, xml = SELLO.xml } = icono;
  const pagina = await navegante.newPage({ viewport: { width: lado, height: lado } });
  const ancho = sello * lado;
  await pagina.setContent(
    (conFondo ? imagen(LUZ, 'inset:0;width:100%') : '') +
      imagen(xml, `width:${ancho}px;left:${(lado - ancho) / 2}px;top:${arriba * lado}px`),
  );
  await pagina.screenshot({ path: join(carpeta, `${nombre}.png`), omitBackground: true });
  await pagina.close();
}
await navegante.close();
