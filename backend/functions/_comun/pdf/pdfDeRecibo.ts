/*
 * Draws a sale on one narrow page, from top to bottom. The local helpers share the cursor y: they
 * move it down and draw there, so the order of the calls is the order on paper. The page is opened
 * 14,000 points long, because the height is known only after the last line is laid out, and is cut
 * to the cursor at the end.
 */
import type { Representacion } from '../representacion/Representacion';
import { type Estilo, Imprenta, TINTA } from './Imprenta';
import { GRIS, RAYA, ROJO } from './tintas';

// A till roll of 80 mm; its length is what the sale needs.
const ANCHO = 226.8;
const ROLLO = 14_000;
const MARGEN = 14;
const DERECHA = ANCHO - MARGEN;
const UTIL = ANCHO - 2 * MARGEN;
const MEDIO = ANCHO / 2;
const QR = 88;

const NORMAL: Estilo = { cuerpo: 8 };
const SUAVE: Estilo = { cuerpo: 7.2, color: GRIS };
const RENGLON = 10.6;

/** A receipt as tills print it, with a code that opens its page. */
export async function pdfDeRecibo(
  representacion: Representacion,
  enlace: string,
  logo: Uint8Array | null,
): Promise<Uint8Array> {
  const { titulo, aviso, dePrueba, identificacion, emisor, receptor, detalle, sumas, total } =
    representacion;
  const imprenta = await Imprenta.abrir(
    `${titulo} ${identificacion[0]?.valor ?? ''}`,
    emisor.nombre,
  );
  imprenta.paginaNueva(ANCHO, ROLLO);
  let y = 20;
  const alCentro = (texto: string, estilo: Estilo, interlinea = RENGLON) => {
    for (const linea of imprenta.partir(texto, estilo, UTIL)) {
      y += interlinea;
      imprenta.escribir(linea, MEDIO, y, { ...estilo, desde: 'centro' });
    }
  };
  const aLosLados = (nombre: string, valor: string, estilo: Estilo = NORMAL) => {
    // The value is measured first and the name wraps in what it leaves: with a value 40 points
    // wide, 198.8 - 40 - 8 = 150.8. Only the first line of the name carries the value.
    const sitio = UTIL - imprenta.medir(valor, estilo) - 8;
    for (const [i, linea] of imprenta.partir(nombre, estilo, sitio).entries()) {
      y += RENGLON;
      imprenta.escribir(linea, MARGEN, y, estilo);
      if (i === 0) imprenta.escribir(valor, DERECHA, y, { ...estilo, desde: 'fin' });
    }
  };
  const separar = () => {
    y += 9;
    imprenta.raya(MARGEN, y, UTIL, RAYA, 0.7);
    y += 3;
  };

  const imagen = logo && (await imprenta.imagen(logo));
  if (imagen) {
    // Keeps the proportions: a logo of 220 × 54 becomes 110 × 27.
    const { width: ancho, height: alto } = imagen.scaleToFit(110, 54);
    imprenta.pegar(imagen, { x: MEDIO - ancho / 2, y, ancho, alto });
    y += alto + 6;
  }
  alCentro(emisor.nombre, { cara: 'fuerte', cuerpo: 11.5 }, 14);
  y += 3;
  // Short labels such as NIT or NRC, and those that begin with Tel, are printed before their
  // value; the other values stand alone.
  for (const { nombre, valor } of emisor.datos)
    alCentro(/^N[IR][TC]$|^Tel/.test(nombre) ? `${nombre} ${valor}` : valor, SUAVE, 9.6);
  separar();

  alCentro(titulo, { cara: 'fuerte', cuerpo: 10 }, 13);
  if (dePrueba) alCentro('Ambiente de pruebas: sin validez tributaria', SUAVE);
  if (aviso) {
    alCentro(aviso.titulo, { cara: 'fuerte', cuerpo: 9, color: ROJO }, 13);
    alCentro(aviso.texto, SUAVE);
  }
  y += 3;
  for (const { nombre, valor } of identificacion) aLosLados(nombre, valor);
  aLosLados(receptor.papel, receptor.nombre);
  separar();

  // Cells are taken by position, so each row must bring quantity, description, price and amount in
  // this order.
  for (const [cantidad, descripcion, precio, importe] of detalle.filas) {
    await imprenta.darPaso();
    aLosLados(descripcion!, importe!);
    // The comparison is with the text '1': a single unit needs no line for quantity and price, as
    // its amount already says it.
    if (cantidad !== '1') {
      y += 9.4;
      imprenta.escribir(`${cantidad} × ${precio}`, MARGEN, y, SUAVE);
    }
    y += 2;
  }
  separar();

  for (const { nombre, valor } of sumas) aLosLados(nombre, valor, { ...NORMAL, color: GRIS });
  y += 7;
  aLosLados(total.nombre, `$${total.valor}`, { cara: 'fuerte', cuerpo: 13, color: TINTA });
  y += 3;
  for (const { nombre, valor } of representacion.notas) aLosLados(nombre, valor);
  separar();

  y += 8;
  imprenta.qr(enlace, MEDIO - QR / 2, y, QR);
  y += QR + 4;
  alCentro('Guárdalo o descárgalo con este código', SUAVE);
  alCentro('¡Gracias por tu compra!', NORMAL, 14);

  imprenta.cortar(y + 20);
  if (aviso?.marca) imprenta.marca(aviso.marca, ROJO);
  return imprenta.cerrar();
}
