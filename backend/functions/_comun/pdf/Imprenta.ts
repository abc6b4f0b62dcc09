import { setImmediate as otraVuelta } from 'node:timers/promises';
import { promisify } from 'node:util';
import { deflate } from 'node:zlib';
import fontkit from '@pdf-lib/fontkit';
import { PDFDocument, type PDFImage, PDFName, type PDFPage } from 'pdf-lib';
import { create as crearQr } from 'qrcode';
import { bytesDeCara, type Cara, NOMBRES_DE_CARAS } from './caras';
import { esPngSano } from './esPngSano';
import { Letra } from './Letra';

/** How long others wait for the processor. */
const TRAMO_MS = 10;
/** In a thread of its own. */
const comprimir = promisify<string, Uint8Array>(deflate);

/** Red, green and blue, 0 to 1. */
export type Color = readonly [number, number, number];

export interface Estilo {
  cara?: Cara;
  cuerpo: number;
  color?: Color;
  /** Where `x` is: at the start, the end or the middle of the text. */
  desde?: 'inicio' | 'fin' | 'centro';
  /** Room between letters. */
  aire?: number;
}

interface Rectangulo {
  x: number;
  y: number;
  ancho: number;
  alto: number;
}

export const TINTA: Color = [0.043, 0.078, 0.063];

/** Hundredths of a point are finer than any printer. */
const n = (valor: number) => String(Math.round(valor * 100) / 100);
const color = (tinta: Color) => tinta.map(n).join(' ');

/** How far a quarter circle's control points stand from its ends, for a radius of 1. */
const CURVA = 0.5523;

interface Pagina {
  hoja: PDFPage;
  /** As it was opened. */
  alto: number;
  trazos: string[];
}

/**
 * A document of drawn pages. Lengths are points, and `y` counts from the top, as the eye goes. What
 * is drawn becomes page operators at once: in a document of thousands of lines little else matters.
 */
export class Imprenta {
  private readonly paginas: Pagina[] = [];
  private actual = 0;
  private desde = performance.now();

  private constructor(
    private readonly pdf: PDFDocument,
    private readonly letras: Record<Cara, Letra>,
  ) {}

  static async abrir(titulo: string, autor: string): Promise<Imprenta> {
    const pdf = await PDFDocument.create();
    pdf.registerFontkit(fontkit);
    pdf.setTitle(titulo, { showInWindowTitleBar: true });
    pdf.setAuthor(autor);
    pdf.setCreator('Quintavela');
    pdf.setProducer('Quintavela');
    pdf.setLanguage('es-SV');
    const letras = {} as Record<Cara, Letra>;
    for (const cara of NOMBRES_DE_CARAS) {
      // Figures of one width, so that amounts stand below each other.
      letras[cara] = new Letra(
        await pdf.embedFont(bytesDeCara(cara), { subset: true, features: { tnum: true } }),
      );
    }
    return new Imprenta(pdf, letras);
  }

  /** Lets other requests through, when it is time: to be awaited at each row, of which there may be thousands. */
  async darPaso(): Promise<void> {
    if (performance.now() - this.desde < TRAMO_MS) return;
    await otraVuelta();
    this.desde = performance.now();
  }

  get numeroDePaginas(): number {
    return this.paginas.length;
  }

  paginaNueva(ancho: number, alto: number): void {
    const hoja = this.pdf.addPage([ancho, alto]);
    for (const cara of NOMBRES_DE_CARAS)
      hoja.node.setFontDictionary(PDFName.of(cara), this.letras[cara].fuente.ref);
    this.actual = this.paginas.push({ hoja, alto, trazos: [] }) - 1;
  }

  /** Cuts the page off below what is drawn, like a till roll. */
  cortar(y: number): void {
    const { hoja, alto } = this.paginas[this.actual]!;
    hoja.setMediaBox(0, alto - y, hoja.getWidth(), y);
  }

  /** Goes back over what is drawn: page numbers know their total only at the end. */
  enCadaPagina(dibujar: (numero: number) => void): void {
    for (this.actual = 0; this.actual < this.paginas.length; this.actual++)
      dibujar(this.actual + 1);
    this.actual--;
  }

  private trazar(...trazos: string[]): void {
    this.paginas[this.actual]!.trazos.push(...trazos);
  }

  private desdeAbajo(y: number): number {
    return this.paginas[this.actual]!.alto - y;
  }

  medir(texto: string, { cara = 'normal', cuerpo, aire = 0 }: Estilo): number {
    return this.letras[cara].ancho(texto, cuerpo) + aire * texto.length;
  }

  partir(texto: string, { cara = 'normal', cuerpo }: Estilo, ancho: number): string[] {
    return this.letras[cara].partir(texto, cuerpo, ancho);
  }

  /** `y` is the line that the letters stand on. */
  escribir(texto: string, x: number, y: number, estilo: Estilo): void {
    const { cara = 'normal', cuerpo, color: tinta = TINTA, desde = 'inicio', aire = 0 } = estilo;
    const corrido =
      desde === 'inicio' ? 0 : this.medir(texto, estilo) * (desde === 'fin' ? 1 : 0.5);
    this.trazar(
      `BT /${cara} ${n(cuerpo)} Tf ${color(tinta)} rg ${n(aire)} Tc ${n(x - corrido)} ${n(this.desdeAbajo(y))} Td <${this.letras[cara].codigo(texto)}> Tj ET`,
    );
  }

  raya(x: number, y: number, largo: number, tinta: Color, grosor = 0.5): void {
    const alto = this.desdeAbajo(y);
    this.trazar(
      `${color(tinta)} RG ${n(grosor)} w ${n(x)} ${n(alto)} m ${n(x + largo)} ${n(alto)} l S`,
    );
  }

  /** A rectangle with round corners, filled, outlined or both. */
  caja(
    { x, y, ancho, alto }: Rectangulo,
    { fondo, borde, radio = 0 }: { fondo?: Color; borde?: Color; radio?: number },
  ): void {
    const abajo = this.desdeAbajo(y + alto);
    const [derecha, arriba, c] = [x + ancho, abajo + alto, radio * (1 - CURVA)];
    const punto = (...coordenadas: number[]) => coordenadas.map(n).join(' ');
    this.trazar(
      ...(fondo ? [`${color(fondo)} rg`] : []),
      ...(borde ? [`${color(borde)} RG 0.6 w`] : []),
      `${punto(x + radio, abajo)} m ${punto(derecha - radio, abajo)} l`,
      `${punto(derecha - c, abajo, derecha, abajo + c, derecha, abajo + radio)} c`,
      `${punto(derecha, arriba - radio)} l`,
      `${punto(derecha, arriba - c, derecha - c, arriba, derecha - radio, arriba)} c`,
      `${punto(x + radio, arriba)} l`,
      `${punto(x + c, arriba, x, arriba - c, x, arriba - radio)} c`,
      `${punto(x, abajo + radio)} l`,
      `${punto(x, abajo + c, x + c, abajo, x + radio, abajo)} c h`,
      fondo && borde ? 'B' : fondo ? 'f' : 'S',
    );
  }

  /** A word across the whole page, through which everything stays readable. */
  marca(palabra: string, tinta: Color): void {
    const { hoja } = this.paginas[this.actual]!;
    const { y: abajo, width, height } = hoja.getMediaBox();
    const velo = hoja.node.newExtGState('Velo', this.pdf.context.obj({ ca: 0.13 }));
    const giro = Math.atan2(height, width) * 0.82;
    const letra = this.letras.fuerte;
    const [cos, sen] = [Math.cos(giro), Math.sin(giro)];
    const largo = Math.min(Math.hypot(width, height) * 0.68, (width * 0.86) / cos);
    const cuerpo = Math.min(largo / letra.ancho(palabra, 1), 150);
    const medio = letra.ancho(palabra, cuerpo) / 2;
    const x = width / 2 - medio * cos + cuerpo * 0.35 * sen;
    const y = abajo + height / 2 - medio * sen - cuerpo * 0.35 * cos;
    this.trazar(
      `q ${velo} gs BT /fuerte ${n(cuerpo)} Tf ${color(tinta)} rg 0 Tc`,
      `${cos.toFixed(4)} ${sen.toFixed(4)} ${(-sen).toFixed(4)} ${cos.toFixed(4)} ${n(x)} ${n(y)} Tm`,
      `<${letra.codigo(palabra)}> Tj ET Q`,
    );
  }

  /** PNG or JPEG; null for a file that is neither, or too large to unpack. */
  async imagen(bytes: Uint8Array): Promise<PDFImage | null> {
    const esPng = bytes[0] === 0x89;
    if (esPng && !esPngSano(bytes)) return null;
    const leer = esPng ? this.pdf.embedPng(bytes) : this.pdf.embedJpg(bytes);
    return leer.catch(() => null);
  }

  pegar(imagen: PDFImage, { x, y, ancho, alto }: Rectangulo): void {
    const nombre = this.paginas[this.actual]!.hoja.node.newXObject('Imagen', imagen.ref);
    this.trazar(
      `q ${n(ancho)} 0 0 ${n(alto)} ${n(x)} ${n(this.desdeAbajo(y + alto))} cm ${nombre} Do Q`,
    );
  }

  /** A code that phones read, drawn as lines: sharp at any size. */
  qr(texto: string, x: number, y: number, lado: number): void {
    const { modules } = crearQr(texto, { errorCorrectionLevel: 'M' });
    const paso = lado / modules.size;
    const trazos: string[] = [];
    for (let fila = 0; fila < modules.size; fila++) {
      for (let desde = 0; desde < modules.size; desde++) {
        if (!modules.get(fila, desde)) continue;
        let hasta = desde;
        while (hasta < modules.size && modules.get(fila, hasta)) hasta++;
        const abajo = this.desdeAbajo(y + (fila + 1) * paso);
        trazos.push(
          `${(x + desde * paso).toFixed(3)} ${abajo.toFixed(3)} ${((hasta - desde) * paso).toFixed(3)} ${(paso * 1.01).toFixed(3)} re`,
        );
        desde = hasta;
      }
    }
    this.trazar('0 0 0 rg', ...trazos, 'f');
  }

  async cerrar(): Promise<Uint8Array> {
    const { context } = this.pdf;
    for (const { hoja, trazos } of this.paginas) {
      const contenido = context.stream(await comprimir(trazos.join('\n')), {
        Filter: 'FlateDecode',
      });
      hoja.node.set(PDFName.of('Contents'), context.register(contenido));
    }
    return this.pdf.save();
  }
}
