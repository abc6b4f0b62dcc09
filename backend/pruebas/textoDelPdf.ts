/*
 * Turns the drawn glyph codes of a PDF back into text. For each page it reads the fonts' ToUnicode
 * tables into maps, then runs through the page's drawing and looks up each code in the map of the
 * font chosen just before it.
 */
import { inflateSync } from 'node:zlib';
import { PDFDict, PDFDocument, PDFName, type PDFObject, type PDFRawStream } from 'pdf-lib';

/** What a reader copies out of a PDF that `Imprenta` made, a text in each line. */
export async function textoDelPdf(bytes: Uint8Array): Promise<string> {
  const pdf = await PDFDocument.load(bytes);
  // Latin-1 keeps one character for each byte, so the patterns below can search the stream.
  const leer = (objeto: PDFObject | undefined) =>
    inflateSync((pdf.context.lookup(objeto) as PDFRawStream).contents).toString('latin1');

  const lineas: string[] = [];
  for (const { node } of pdf.getPages()) {
    const letras = new Map<string, Map<string, string>>();
    const fuentes = node.Resources()!.lookup(PDFName.of('Font'), PDFDict);
    for (const nombre of fuentes.keys()) {
      const fuente = fuentes.lookup(nombre, PDFDict);
      const signos = leer(fuente.get(PDFName.of('ToUnicode'))).matchAll(
        /<([0-9A-F]{4})>\s*<([0-9A-F]+)>/gi,
      );
      // The table's hex is big-endian and Node decodes little-endian, hence the swap: 00E1 becomes
      // E1 00, read as "á".
      letras.set(
        nombre.asString(),
        new Map(
          [...signos].map(([, codigo, unicode]) => [
            codigo!.toUpperCase(),
            Buffer.from(unicode!, 'hex').swap16().toString('utf16le'),
          ]),
        ),
      );
    }
    const dibujo = leer(node.get(PDFName.of('Contents')));
    for (const [, fuente, texto] of dibujo.matchAll(/(\/\w+) [\d.]+ Tf[^<]*<([0-9A-F]*)> Tj/gi))
      lineas.push(
        (texto!.match(/.{4}/g) ?? [])
          .map((codigo) => letras.get(fuente!)?.get(codigo.toUpperCase()) ?? '�')
          .join(''),
      );
  }
  return lineas.join('\n');
}
