/*
 * Judges a request to void a document against the record kept of that document, and yields what it
 * objects to. The lookup comes first and ends the check if nothing in force is found, because the
 * later steps read the stored contents. Copied data, the two terms and the replacement follow, and
 * last come the later documents that refer to this one.
 */
import { type Recordado, recordar, relacionadosCon } from '../memoria';
import { decimoHabilDelMesSiguiente, diaDe } from './calendario';
import { esFactura, plazoDeFactura } from './plazos';
import { estaVigente, type Json, numeroDe, objecion, type Revision, tipoDe } from './Revision';

/** CAT-024. */
const TIPOS = { error: 1, rescindir: 2, otro: 3 };
/** These are withdrawn first, and issued anew afterwards. */
const SIN_REEMPLAZO = ['05', '08', '17', '18'];
/** Notes and returns stand in the way of the document that they name; a remission does not. */
const LO_IMPIDEN = ['05', '06', '18'];

function* revisarDatos({ documento: dicho }: Json, { documento, sello }: Recordado) {
  // The default turns an absent number into null; the strict comparison below would tell undefined
  // from null.
  const { numeroControl = null, fecEmi } = documento.identificacion;
  const suyos = {
    tipoDte: tipoDe(documento),
    selloRecibido: sello,
    numeroControl,
    fecEmi,
    numDocumento: numeroDe(documento.receptor ?? documento.documento),
  };
  for (const [campo, suyo] of Object.entries(suyos))
    if (dicho[campo] !== suyo) yield objecion(`documento.${campo}`, 'NO ES EL DEL DOCUMENTO');
}

/** Two terms: of the event's date against the document's, and of its arrival against the seal. */
function* revisarPlazos({ identificacion }: Json, { documento, recibido_en }: Recordado) {
  // For a document sealed on 2026-03-19 that isn't a factura, the event must bear the document's
  // own date and may arrive until 2026-04-20.
  const { fecEmi } = documento.identificacion;
  const sellado = diaDe(recibido_en);
  const [ultimaFecha, ultimoEnvio] = esFactura(documento)
    ? [plazoDeFactura(documento, fecEmi), plazoDeFactura(documento, sellado)]
    : [fecEmi, decimoHabilDelMesSiguiente(sellado)];
  if (diaDe() > ultimoEnvio)
    yield objecion('documento.selloRecibido', 'EL PLAZO PARA INVALIDAR VENCIÓ');
  // Dates compare as text, and both ends are allowed. An event of the document's own date skips
  // the comparison with today.
  if (identificacion.fecEmi < fecEmi || identificacion.fecEmi > ultimaFecha)
    yield objecion(
      'identificacion.fecEmi',
      'NO CORRESPONDE A LA FECHA DE GENERACIÓN DEL DOCUMENTO',
    );
  else if (identificacion.fecEmi > fecEmi && identificacion.fecEmi > diaDe())
    yield objecion('identificacion.fecEmi', 'ES POSTERIOR A LA FECHA DE TRANSMISIÓN');
}

const revisarReemplazo: Revision = async function* (tx, de, { documento, motivo }) {
  const { tipoDte, codigoGeneracion, codigoGeneracionR } = documento;
  const no = (texto: string) => objecion('documento.codigoGeneracionR', texto);
  // A replacement is refused here rather than ignored, and the return keeps the requirement below
  // from applying.
  if (motivo.tipoAnulacion === TIPOS.rescindir || SIN_REEMPLAZO.includes(tipoDte)) {
    if (codigoGeneracionR) yield no('DEBE SER NULL');
    return;
  }
  if (!codigoGeneracionR) return yield no('ES REQUERIDO CUANDO EL TIPO DE INVALIDACIÓN ES 1 O 3');
  const reemplazo = await recordar(tx, de, codigoGeneracionR);
  // The document being voided is still in force at this point, so without the second condition it
  // could replace itself.
  if (!estaVigente(reemplazo) || codigoGeneracionR === codigoGeneracion)
    yield no('NO EXISTE OTRO DOCUMENTO VIGENTE CON ESE VALOR');
  else if (tipoDe(reemplazo.documento) !== tipoDte) yield no('ES DE OTRO TIPO DE DOCUMENTO');
};

/** VII. */
export const revisarInvalidacion: Revision = async function* (tx, de, evento) {
  const { codigoGeneracion } = evento.documento;
  const { tipoAnulacion, motivoAnulacion } = evento.motivo;
  const recordado = await recordar(tx, de, codigoGeneracion);
  if (!estaVigente(recordado))
    return yield objecion(
      'documento.codigoGeneracion',
      'NO EXISTE UN DOCUMENTO VIGENTE CON ESE VALOR',
    );
  if (tipoAnulacion === TIPOS.otro && !motivoAnulacion)
    yield objecion('motivo.motivoAnulacion', 'ES REQUERIDO CUANDO EL TIPO ES 3');
  yield* revisarDatos(evento, recordado);
  yield* revisarPlazos(evento, recordado);
  yield* revisarReemplazo(tx, de, evento);
  // Only the types in LO_IMPIDEN block; other related documents are passed over.
  const posteriores = await relacionadosCon(tx, de, codigoGeneracion);
  if (posteriores.some((otro) => LO_IMPIDEN.includes(tipoDe(otro)!)))
    yield objecion(
      'documento.codigoGeneracion',
      'ESTÁ RELACIONADO CON OTRO DOCUMENTO O EVENTO VIGENTE',
    );
};
