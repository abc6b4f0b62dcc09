import type { PDFFont } from 'pdf-lib';

interface Signo {
  /** Its glyph as a text operator takes it. */
  codigo: string;
  /** For a body of one point. */
  ancho: number;
}

/** Widths are sums of fractions: what was measured to fit must fit. */
const HOLGURA = 0.01;
const DIBUJITOS = /[\p{Extended_Pictographic}\p{M}\p{Cf}\p{Regional_Indicator}]/gu;

/** What a face can print of a text: no control characters, no pictures. */
const imprimible = (texto: string): string =>
  texto.normalize('NFC').replace(DIBUJITOS, '').replace(/\s+/gu, ' ');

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
    let codigo = '';
    for (const caracter of imprimible(texto)) codigo += this.signo(caracter).codigo;
    return codigo;
  }

  ancho(texto: string, cuerpo: number): number {
    let ancho = 0;
    for (const caracter of imprimible(texto)) ancho += this.signo(caracter).ancho;
    return ancho * cuerpo;
  }

  /** The text in lines no wider than that; a word that is too long is cut. */
  partir(texto: string, cuerpo: number, ancho: number): string[] {
    const lineas: string[] = [];
    for (const parrafo of texto.split(/\r?\n/)) {
      let linea = '';
      for (let palabra of imprimible(parrafo).trim().split(' ')) {
        const junta = linea ? `${linea} ${palabra}` : palabra;
        if (this.ancho(junta, cuerpo) <= ancho + HOLGURA) {
          linea = junta;
          continue;
        }
        if (linea) lineas.push(linea);
        while (this.ancho(palabra, cuerpo) > ancho + HOLGURA && palabra.length > 1) {
          let cabe = palabra.length - 1;
          while (cabe > 1 && this.ancho(palabra.slice(0, cabe), cuerpo) > ancho) cabe--;
          lineas.push(palabra.slice(0, cabe));
          palabra = palabra.slice(cabe);
        }
        linea = palabra;
      }
      lineas.push(linea);
    }
    return lineas;
  }
}
