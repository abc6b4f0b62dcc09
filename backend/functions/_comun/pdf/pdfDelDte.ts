/*
 * Lays out a tax document on Letter pages as a chain of blocks. Each block takes the y where it
 * may begin and answers the y from which the next one goes on, so they must be drawn in reading
 * order. Blocks that can reach the bottom ask hayLugar for room, and the table turns its own pages
 * through the same pasarPagina. Sums and short notes share a strip side by side, while long notes
 * follow at full width. Footers and marks come last, once the number of pages is known.
 */
import type { Aviso, Dato, Parte, Representacion, Suma } from '../representacion/Representacion';
import { type Color, type Estilo, Imprenta, TINTA } from './Imprenta';
import { dibujarTabla } from './tabla';
import { AMBAR, BLANCO, FONDO, GRIS, RAYA, ROJO, TENUE, VERDE } from './tintas';

// Letter: what printers here hold.
const ANCHO = 612;
const ALTO = 792;
const MARGEN = 36;
const UTIL = ANCHO - 2 * MARGEN;
const DERECHA = ANCHO - MARGEN;
/**
 * Content stops at 746; the footer's rule at 754 and its text at 765 lie below.
 */
const FONDO_DE_PAGINA = ALTO - 46;
const QR = 80;
const CALLE = 22;

const ROTULO: Estilo = { cara: 'fuerte', cuerpo: 6.4, color: GRIS, aire: 0.45 };
const NOMBRE: Estilo = { cuerpo: 7.6, color: GRIS };
const VALOR: Estilo = { cuerpo: 8.2 };
const RENGLON = 10.6;

const TINTA_DEL_AVISO: Record<Aviso['clase'], Color> = {
  borrador: GRIS,
  rechazado: ROJO,
  sinSello: AMBAR,
  anulado: ROJO,
};

/** Names in one column, values beside them in as many lines as they need. Answers where it ends. */
function listar(
  imprenta: Imprenta,
  datos: Dato[],
  { x, y, ancho, sangria }: { x: number; y: number; ancho: number; sangria: number },
): number {
  for (const { nombre, valor } of datos) {
    const nombres = imprenta.partir(nombre, NOMBRE, sangria - 6);
    const valores = imprenta.partir(valor, VALOR, ancho - sangria);
    // Name and value both start at the same height and wrap apart; the one with more lines decides
    // how far y moves.
    for (const [i, linea] of nombres.entries())
      imprenta.escribir(linea, x, y + 8 + i * RENGLON, NOMBRE);
    for (const [i, linea] of valores.entries())
      imprenta.escribir(linea, x + sangria, y + 8 + i * RENGLON, VALOR);
    y += Math.max(nombres.length, valores.length) * RENGLON + 1.2;
  }
  return y;
}

/** In as few lines as the width allows, none of them much shorter than the others. */
function equilibrar(imprenta: Imprenta, texto: string, estilo: Estilo, ancho: number): string[] {
  let lineas = imprenta.partir(texto, estilo, ancho);
  // Narrows the width by 8 points at a time and keeps the last layout that needs no more lines. If
  // a title takes two lines from 210 down to 146 and three at 138, the layout for 146 stays. The
  // search ends at a third of the width.
  for (let justo = ancho - 8; justo > ancho / 3; justo -= 8) {
    const otras = imprenta.partir(texto, estilo, justo);
    if (otras.length > lineas.length) break;
    lineas = otras;
  }
  return lineas;
}

/** The logo, or the name where there is none; the type; the code that leads to the authority. */
async function encabezar(
  imprenta: Imprenta,
  { titulo, marca, dePrueba, consulta }: Representacion,
  logo: Uint8Array | null,
): Promise<number> {
  const arriba = MARGEN - 4;
  const imagen = logo && (await imprenta.imagen(logo));
  if (imagen) {
    const { width: ancho, height: alto } = imagen.scaleToFit(190, 62);
    imprenta.pegar(imagen, { x: MARGEN, y: arriba + (QR - alto) / 2, ancho, alto });
  } else {
    const estilo: Estilo = { cara: 'fuerte', cuerpo: 17, color: VERDE };
    // At most three lines of the name are printed, as the header is only 80 points high.
    const lineas = equilibrar(imprenta, marca, estilo, 210).slice(0, 3);
    // Centres the lines on the height of the code: two lines give 32 + 40 - 20 + 15 = 67 for the
    // first baseline and 87 for the second.
    const primera = arriba + QR / 2 - (lineas.length * 20) / 2 + 15;
    for (const [i, linea] of lineas.entries())
      imprenta.escribir(linea, MARGEN, primera + i * 20, estilo);
  }

  if (consulta) imprenta.qr(consulta, DERECHA - QR, arriba, QR);
  // Without a code to show, the title block moves to the right margin and takes its place.
  const fin = consulta ? DERECHA - QR - 16 : DERECHA;
  const estilo: Estilo = { cara: 'fuerte', cuerpo: 17, desde: 'fin' };
  const lineas = equilibrar(imprenta, titulo, estilo, 220);
  const nota = dePrueba
    ? 'Ambiente de pruebas: sin validez tributaria'
    : consulta && 'Compruébalo en Hacienda con este código';
  // Label, title lines and note are centred as one block. One title line with a note makes 14 + 20
  // + 9 = 43, so the label's baseline falls at 32 + 18.5 + 6 = 56.5.
  const alto = 14 + lineas.length * 20 + (nota ? 9 : 0);
  let y = arriba + (QR - alto) / 2 + 6;
  imprenta.escribir('DOCUMENTO TRIBUTARIO ELECTRÓNICO', fin, y, { ...ROTULO, desde: 'fin' });
  for (const linea of lineas) imprenta.escribir(linea, fin, (y += 19), estilo);
  if (nota)
    imprenta.escribir(nota, fin, y + 13, {
      cara: dePrueba ? 'fuerte' : 'normal',
      cuerpo: 7.2,
      color: dePrueba ? AMBAR : GRIS,
      desde: 'fin',
    });
  return arriba + QR + 12;
}

function avisar(imprenta: Imprenta, { clase, titulo, texto }: Aviso, y: number): number {
  const color = TINTA_DEL_AVISO[clase];
  const lineas = imprenta.partir(texto, VALOR, UTIL - 24);
  // The text is wrapped before the box is drawn because its lines set the height: two of them give
  // 25 + 21.2 = 46.2.
  const alto = 25 + lineas.length * RENGLON;
  imprenta.caja({ x: MARGEN, y, ancho: UTIL, alto }, { borde: color, radio: 6 });
  imprenta.escribir(titulo, MARGEN + 12, y + 15, { cara: 'fuerte', cuerpo: 9.6, color });
  for (const [i, linea] of lineas.entries())
    imprenta.escribir(linea, MARGEN + 12, y + 27 + i * RENGLON, VALOR);
  return y + alto + 10;
}

function identificar(imprenta: Imprenta, datos: Dato[], y: number): number {
  // Two data to a row, and an odd last one still gets its own: five make three rows and a box of 3
  // × 23 + 9 = 78. Values are not wrapped here.
  const filas = Math.ceil(datos.length / 2);
  const alto = filas * 23 + 9;
  imprenta.caja({ x: MARGEN, y, ancho: UTIL, alto }, { fondo: FONDO, radio: 7 });
  for (const [i, { nombre, valor }] of datos.entries()) {
    // Even positions go to x = 48 and odd ones to 48 + 269 = 317, which is also where presentar
    // starts its second column.
    const x = MARGEN + 12 + (i % 2) * ((UTIL + CALLE) / 2 - 12);
    const linea = y + 13 + Math.floor(i / 2) * 23;
    imprenta.escribir(nombre, x, linea, { cuerpo: 6.8, color: GRIS });
    imprenta.escribir(valor, x, linea + 10, { cara: 'fuerte', cuerpo: 8.2 });
  }
  return y + alto + 13;
}

function presentar(imprenta: Imprenta, partes: Parte[], y: number): number {
  const ancho = (UTIL - CALLE) / 2;
  // Every party starts from the same y and moves its own cursor, so a long name on one side does
  // not push the other down. There is width for two.
  const finales = partes.map(({ papel, nombre, datos }, i) => {
    const x = MARGEN + i * (ancho + CALLE);
    imprenta.escribir(papel.toUpperCase(), x, y + 5, ROTULO);
    const estilo: Estilo = { cara: 'fuerte', cuerpo: 9.8 };
    let suya = y + 18;
    for (const linea of imprenta.partir(nombre, estilo, ancho)) {
      imprenta.escribir(linea, x, suya, estilo);
      suya += 12.5;
    }
    // Seven points are taken back because listar puts its first baseline 8 below the y it gets.
    return listar(imprenta, datos, { x, y: suya - 7, ancho, sangria: 78 });
  });
  return Math.max(...finales) + 9;
}

/** Related documents and third parties: each in a line of its own, the unused ones named in one. */
function relacionar(
  imprenta: Imprenta,
  { secciones }: Representacion,
  desde: number,
  hayLugar: (y: number, alto: number) => number,
): number {
  let y = desde;
  for (const { titulo, renglones } of secciones.filter((s) => s.renglones.length)) {
    // Room for the heading and a first line, 10 + 10.6, so that a heading is not left alone at the
    // foot of a page. The answer may be a y on a new page and has to replace the old one.
    y = hayLugar(y, 30);
    imprenta.escribir(titulo.toUpperCase(), MARGEN, y + 5, ROTULO);
    y += 10;
    for (const datos of renglones) {
      const lineas = imprenta.partir(
        datos.map(({ nombre, valor }) => `${nombre}: ${valor}`).join('  ·  '),
        VALOR,
        UTIL,
      );
      // Asks for all the wrapped lines together, so an entry is not split between pages.
      y = hayLugar(y, lineas.length * RENGLON);
      for (const linea of lineas) imprenta.escribir(linea, MARGEN, (y += RENGLON) - 2, VALOR);
    }
    y += 9;
  }
  const vacias = secciones.filter((s) => !s.renglones.length);
  if (!vacias.length) return y;
  const estilo: Estilo = { cuerpo: 7, color: TENUE };
  imprenta.escribir(
    vacias.map(({ titulo }) => `${titulo}: –`).join('  ·  '),
    MARGEN,
    y + 4,
    estilo,
  );
  return y + 14;
}

const ANCHO_DE_SUMAS = 222;
const ALTO_DE_SUMA = 12;

/** A tribute's official name may take several lines. */
const lineasDeSuma = (imprenta: Imprenta, { nombre, valor }: Suma): string[] =>
  imprenta.partir(nombre, VALOR, ANCHO_DE_SUMAS - 30 - imprenta.medir(valor, VALOR));

/**
 * Has to stay in step with sumar: 12 for each wrapped line, and 34 that cover its gap of 5 and its
 * total box of 27. Two sums, one of them on two lines, need 3 × 12 + 34 = 70.
 */
const altoDeSumas = (imprenta: Imprenta, sumas: Suma[]): number =>
  sumas.reduce((alto, suma) => alto + lineasDeSuma(imprenta, suma).length * ALTO_DE_SUMA, 34);

function sumar(imprenta: Imprenta, { sumas, total }: Representacion, desde: number): number {
  const x = DERECHA - ANCHO_DE_SUMAS;
  let y = desde;
  for (const suma of sumas) {
    const estilo: Estilo = { ...VALOR, color: suma.esCero ? TENUE : TINTA };
    // The amount goes first, while y is still at the first line of the name; the loop below moves
    // it.
    imprenta.escribir(suma.valor, DERECHA - 10, y + 9, { ...estilo, desde: 'fin' });
    for (const linea of lineasDeSuma(imprenta, suma)) {
      imprenta.escribir(linea, x + 10, y + 9, estilo);
      y += ALTO_DE_SUMA;
    }
  }
  y += sumas.length ? 5 : 0;
  imprenta.caja({ x, y, ancho: ANCHO_DE_SUMAS, alto: 27 }, { fondo: VERDE, radio: 7 });
  const estilo: Estilo = { cara: 'fuerte', cuerpo: 9.2, color: BLANCO };
  imprenta.escribir(total.nombre, x + 10, y + 17, estilo);
  imprenta.escribir(`$${total.valor}`, DERECHA - 10, y + 18, {
    ...estilo,
    cuerpo: 13,
    desde: 'fin',
  });
  return y + 27;
}

/**
 * What the sums leave free: 540 - 222 - 22 = 296, of which 212 are for the values of the notes.
 */
const ANCHO_DE_NOTAS = UTIL - ANCHO_DE_SUMAS - CALLE;
const SANGRIA_DE_NOTAS = 84;
/** A longer note gets the whole width, below, and may go on over the next page. */
const esLarga = (imprenta: Imprenta, { valor }: Dato) =>
  imprenta.partir(valor, VALOR, ANCHO_DE_NOTAS - SANGRIA_DE_NOTAS).length > 6;

/** A document on paper, with its issuer's logo (PNG or JPEG) where there is one. */
export async function pdfDelDte(
  representacion: Representacion,
  logo: Uint8Array | null,
): Promise<Uint8Array> {
  const { titulo, aviso, identificacion, emisor, receptor, detalle, notas } = representacion;
  // Taken by position: the generation code must come first and the control number second. Both are
  // read without a check.
  const [generacion, control] = identificacion;
  const imprenta = await Imprenta.abrir(`${titulo} ${control!.valor}`, emisor.nombre);
  // Repeats title and control number on each further page, and answers 52 as the start of its
  // content.
  const pasarPagina = () => {
    imprenta.paginaNueva(ANCHO, ALTO);
    imprenta.escribir(titulo, MARGEN, MARGEN + 6, { cara: 'fuerte', cuerpo: 9 });
    imprenta.escribir(control!.valor, DERECHA, MARGEN + 6, { ...VALOR, desde: 'fin' });
    return MARGEN + 16;
  };
  // With y at 730, a block of 30 would end at 760, past 746, so it goes to 58 on a new page. One
  // that ends exactly at 746 stays.
  const hayLugar = (y: number, alto: number) =>
    y + alto > FONDO_DE_PAGINA ? pasarPagina() + 6 : y;

  imprenta.paginaNueva(ANCHO, ALTO);
  let y = await encabezar(imprenta, representacion, logo);
  if (aviso) y = avisar(imprenta, aviso, y);
  y = identificar(imprenta, identificacion, y);
  y = presentar(imprenta, [emisor, receptor], y);
  y = relacionar(imprenta, representacion, y, hayLugar);
  if (detalle.filas.length)
    y = await dibujarTabla(imprenta, detalle, {
      x: MARGEN,
      ancho: UTIL,
      y,
      hasta: FONDO_DE_PAGINA,
      pasarPagina,
    });
  else imprenta.raya(MARGEN, y, UTIL, RAYA);

  // Sums are kept whole: sumar does not turn pages, so all their height is asked for beforehand.
  y = hayLugar(y + 10, altoDeSumas(imprenta, representacion.sumas));
  const largas = notas.filter((nota) => esLarga(imprenta, nota));
  const alLado = listar(
    imprenta,
    notas.filter((nota) => !largas.includes(nota)),
    { x: MARGEN, y, ancho: ANCHO_DE_NOTAS, sangria: SANGRIA_DE_NOTAS },
  );
  // The sums get the same y as the short notes, and whatever follows starts below the longer of
  // the two columns.
  y = Math.max(alLado, sumar(imprenta, representacion, y)) + 12;
  for (const { nombre, valor } of largas) {
    // Two lines keep the name together with the start of its text. After that each line asks for
    // its own room, which lets a long note run over several pages.
    y = hayLugar(y, 2 * RENGLON);
    imprenta.escribir(nombre, MARGEN, (y += RENGLON) - 2, NOMBRE);
    for (const linea of imprenta.partir(valor, VALOR, UTIL)) {
      y = hayLugar(y, RENGLON);
      imprenta.escribir(linea, MARGEN, (y += RENGLON) - 2, VALOR);
    }
  }

  // Read only after all the content is placed, because a page added later would make "de N" wrong
  // on every footer.
  const total = imprenta.numeroDePaginas;
  imprenta.enCadaPagina((numero) => {
    const pie: Estilo = { cuerpo: 6.8, color: GRIS };
    imprenta.raya(MARGEN, ALTO - 38, UTIL, RAYA);
    imprenta.escribir(`Código de generación ${generacion!.valor}`, MARGEN, ALTO - 27, pie);
    imprenta.escribir(`Página ${numero} de ${total}`, DERECHA, ALTO - 27, { ...pie, desde: 'fin' });
    if (aviso?.marca) imprenta.marca(aviso.marca, TINTA_DEL_AVISO[aviso.clase]);
  });
  return imprenta.cerrar();
}
