import type { PDFFont } from 'pdf-lib';

interface Signo {
  /** Its glyph as a text operator takes it. */
  codigo: string;
  /** For a body of one point. */
  ancho: number;
}

/** Widths are sums of fractions: what was measured to fit must fit. */
const HOLGURA = 0.01;
/** The longest text that the authority's schemas admit. */
const TEXTO_MAXIMO = 3000;
const DIBUJITOS = /[\p{Extended_Pictographic}\p{M}\p{Cf}\p{Regional_Indicator}]/gu;

/** What a face can print of a text: no control characters, no pictures. */
const imprimible = (texto: string): string =>
  texto.slice(0, TEXTO_MAXIMO).normalize('NFC').replace(DIBUJITOS, '').replace(/\s+/gu, ' ');

/**
 * One face in a document. Every sign is looked up once: laying out each text anew takes most of the
 * time of a long document.
 */
export class Letra {
  private readonly signos = new Map<string, Signo>();
  private readonly tiene: Set<number>;

  constructor(readonly fuente: PDFFont) {
    this.tiene = new Set(fuente.getCharacterSet());
  }

  private signo(caracter: string): Signo {
    const conocido = this.signos.get(caracter);
    if (conocido) return conocido;
    const suyo = this.tiene.has(caracter.codePointAt(0)!) ? caracter : '?';
    const signo = {
      codigo: this.fuente.encodeText(suyo).asString(),
      ancho: this.fuente.widthOfTextAtSize(suyo, 1),
    };
    this.signos.set(caracter, signo);
    return signo;
  }

  codigo(texto: string): string {
    // Added up sign by sign, each line would take up ten times its length until the end.
    return Array.from(imprimible(texto), (caracter) => this.signo(caracter).codigo).join('');
  }

  ancho(texto: string, cuerpo: number): number {
    return this.sumar(imprimible(texto)) * cuerpo;
  }

  /** How wide a line gets with this behind it, for a body of one point. */
  private sumar(texto: string, linea = 0): number {
    let ancho = linea;
    for (const caracter of texto) ancho += this.signo(caracter).ancho;
    return ancho;
  }

  /** A word in pieces no wider than that, each of one sign at least. */
  private cortar(palabra: string, cuerpo: number, ancho: number): string[] {
    const trozos: string[] = [];
    let [trozo, ocupa] = ['', 0];
    for (const caracter of palabra) {
      const suyo = this.signo(caracter).ancho * cuerpo;
      if (trozo && ocupa + suyo > ancho + HOLGURA) {
        trozos.push(trozo);
        [trozo, ocupa] = ['', 0];
      }
      trozo += caracter;
      ocupa += suyo;
    }
    return [...trozos, trozo];
  }

  /** The text in lines no wider than that; a word that is too long is cut. */
  partir(texto: string, cuerpo: number, ancho: number): string[] {
    const lineas: string[] = [];
    for (const parrafo of texto.slice(0, TEXTO_MAXIMO).split(/\r?\n/)) {
      let [linea, ocupa] = ['', 0];
      for (const palabra of imprimible(parrafo).trim().split(' ')) {
        const sigue = linea ? ` ${palabra}` : palabra;
        const junta = this.sumar(sigue, ocupa);
        if (junta * cuerpo <= ancho + HOLGURA) {
          linea += sigue;
          ocupa = junta;
          continue;
        }
        if (linea) lineas.push(linea);
        const trozos = this.cortar(palabra, cuerpo, ancho);
        linea = trozos.pop()!;
        ocupa = this.sumar(linea);
        lineas.push(...trozos);
      }
      lineas.push(linea);
    }
    return lineas;
  }
}
