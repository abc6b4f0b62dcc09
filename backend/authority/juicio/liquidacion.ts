import { fueLiquidado, recordar } from '../memoria';
import { ESPECIFICOS, VENTAS } from './cuentas';
import { cuadra, cuadraElTributo, sumaDe, valorDeTributos } from './holgura';
import {
  estaVigente,
  hayRepetidos,
  type Json,
  mandanteDe,
  numeroDe,
  objecion,
  type Revision,
  tipoDe,
} from './Revision';

/**
 * What a sale came to before its specific tributes: a Factura holds the VAT in its prices, and an export
 * charges freight and insurance.
 */
const vendidoEn = ({ resumen }: Json): number =>
  sumaDe([resumen], 'totalNoSuj', 'totalExenta', 'totalGravada', 'seguro', 'flete') +
  valorDeTributos(resumen.tributos, ['20']);

/** XVII: sales on the receptor's account, each once and with all that it was charged. */
export const revisarLiquidados: Revision = async function* (tx, de, documento) {
  const { cuerpoDocumento, receptor, resumen } = documento;
  const lineas: Json[] = cuerpoDocumento;
  if (hayRepetidos(lineas.map(({ numeroDocumento }) => numeroDocumento)))
    yield objecion('cuerpoDocumento.numeroDocumento', 'ESTÁ REPETIDO');
  const conocidos: Json[] = [];
  for (const linea of lineas) {
    const no = (campo: string, texto: string) =>
      objecion(`cuerpoDocumento.${linea.numItem}.${campo}`, texto);
    const recordado = await recordar(tx, de, linea.numeroDocumento);
    // Of what was sold on paper, or by another system, nothing is known.
    if (!estaVigente(recordado)) continue;
    const venta = recordado.documento;
    conocidos.push(venta);
    if (mandanteDe(venta) !== numeroDe(receptor))
      yield no('numeroDocumento', 'NO SE EMITIÓ POR CUENTA DEL RECEPTOR');
    if (await fueLiquidado(tx, de, linea.numeroDocumento))
      yield no('numeroDocumento', 'YA FUE LIQUIDADO');
    if (linea.tipoDte !== tipoDe(venta)) yield no('tipoDte', 'NO ES EL DEL DOCUMENTO');
    if (linea.fechaEmision !== venta.identificacion.fecEmi)
      yield no('fechaEmision', 'NO ES LA DEL DOCUMENTO');
    yield* cuadra(
      `cuerpoDocumento.${linea.numItem}.ventaGravada`,
      sumaDe([linea], ...VENTAS, 'exportaciones', 'ivaItem'),
      vendidoEn(venta),
    );
  }
  if (conocidos.length === lineas.length)
    for (const codigo of ESPECIFICOS)
      yield* cuadraElTributo(
        resumen,
        codigo,
        conocidos.reduce(
          (suma, venta) => suma + valorDeTributos(venta.resumen.tributos, [codigo]),
          0,
        ),
      );
};
