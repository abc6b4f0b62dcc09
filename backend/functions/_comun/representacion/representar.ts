/*
 * Builds the readable form of a stored document, ready for a PDF or a page. `representar` takes
 * the form of the document's type from `FORMAS` and feeds it the lines and the summary, while
 * `parte` describes the two sides and `avisoDe` gives the notice. The issuer's switches decide
 * which optional facts appear. A fact that is switched off or missing becomes an empty text, and
 * `datos` leaves it out.
 */
import { BIEN_TITULO_OPTIONS } from '@/lib/fiscal/catalogos/bienes';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { INCOTERMS } from '@/lib/fiscal/catalogos/incoterms';
import { nombreDeRecinto } from '@/lib/fiscal/catalogos/recintosFiscales';
import { buscarRegimen } from '@/lib/fiscal/catalogos/regimenesDeExportacion';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import { TIPO_DTE_LABELS } from '@/lib/fiscal/documentos/etiquetasDte';
import { type ConfiguracionDelPdf, OPCIONES_DEL_PDF } from '@/lib/fiscal/documentos/opcionesDelPdf';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { diaEnPalabras, hora12 } from '@/lib/utils/fechas/fechaEnPalabras';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { avisoDe, type EstadoDeLaFila } from './estado';
import { type ColumnaDelDte, FORMAS } from './formas';
import { cifra, datos, fecha, lista, monto, type Registro, registro, texto } from './lectura';
import { establecimiento, parte } from './partes';
import type { Dato, Representacion, Seccion, Tabla } from './Representacion';

/**
 * `tipoContingencia` is left out because the document itself carries it; `representar` adds it
 * before it asks for the notice.
 */
interface PorRepresentar extends Omit<EstadoDeLaFila, 'tipoContingencia'> {
  documento: DocumentoDte;
  /** As typed for the sale; small sales go to the authority without a buyer. */
  client_name: string;
}

interface Preferencias {
  /**
   * Null or empty, and the issuer's registered name is used as the brand.
   */
  commercial_name: string | null;
  pdf_config: ConfiguracionDelPdf | null;
  /** The authority's public look-up page. */
  consulta: string;
}

/**
 * Keyed by the document's `tipoOperacion`; a value that is not here is read as 1, the normal way.
 */
const TRANSMISION: Record<number, [modelo: string, transmision: string]> = {
  1: ['Previo', 'Normal'],
  2: ['Diferido', 'Por contingencia'],
};
const CONDICIONES: Record<number, string> = { 1: 'Contado', 2: 'A crédito', 3: 'Otro' };
const PLAZOS: Record<string, string> = { '01': 'días', '02': 'meses', '03': 'años' };

/** An option that was never touched is as its switch shows it. */
const muestra = (config: ConfiguracionDelPdf | null, clave: keyof ConfiguracionDelPdf): boolean =>
  config?.[clave] ?? OPCIONES_DEL_PDF.some(({ key, porOmision }) => key === clave && porOmision);

function identificacionDe(
  { identificacion }: DocumentoDte,
  { seal, status }: PorRepresentar,
  conInfo: boolean,
): Dato[] {
  const { codigoGeneracion, numeroControl, fecEmi, horEmi, tipoOperacion } = identificacion;
  // Only hour and minutes are used: "14:05:09" gives 14 and 5.
  const [hora, minutos] = horEmi.split(':').map(Number);
  const [modelo, transmision] = TRANSMISION[tipoOperacion] ?? TRANSMISION[1]!;
  return [
    { nombre: 'Código de generación', valor: codigoGeneracion || 'Sin emitir' },
    { nombre: 'Número de control', valor: numeroControl || 'Sin emitir' },
    {
      nombre: 'Sello de recepción',
      valor: seal ?? (status === 'transitorio' ? 'Pendiente' : 'No tiene'),
    },
    {
      nombre: 'Fecha y hora de generación',
      valor: `${diaEnPalabras(fecEmi)}, ${hora12(hora ?? 0, minutos ?? 0)}`,
    },
    // Whoever holds a document without its seal must be able to read why.
    ...(conInfo || tipoOperacion === 2
      ? datos(['Modelo de facturación', modelo], ['Tipo de transmisión', transmision])
      : []),
  ];
}

/**
 * Looks at the printed text and not at the field, so an empty code and a zero discount count alike
 * as nothing. Without lines, all optional columns go.
 */
const columnasUsadas = (columnas: ColumnaDelDte[], lineas: Registro[]): ColumnaDelDte[] =>
  columnas.filter(
    ({ opcional, valor }) =>
      !opcional || lineas.some((linea) => !['', '0.00'].includes(valor(linea))),
  );

/**
 * Head, rows and foot are all made from the same filtered columns, which keeps them aligned. The
 * foot is blank below columns without a sum: type '07' has five blanks and then its two totals. It
 * is null when no column has one.
 */
function tablaDe(tipo: TipoDte, lineas: Registro[], resumen: Registro): Tabla {
  const columnas = columnasUsadas(FORMAS[tipo].columnas, lineas);
  return {
    columnas: columnas.map(({ titulo, clase, que }) => ({ titulo, clase, que })),
    filas: lineas.map((linea) => columnas.map(({ valor }) => valor(linea))),
    pie: columnas.some(({ pie }) => pie)
      ? columnas.map(({ pie }) => (pie ? monto(resumen[pie]) : ''))
      : null,
  };
}

/** Those that the type has, filled or not. */
function seccionesDe(documento: Registro): Seccion[] {
  // A key that is absent means that the type has no such section, and nothing is printed. A key
  // that holds null gives a section without rows, which is printed with a dash. A single record
  // counts as a list of one.
  const seccion = (clave: string, titulo: string, renglon: (r: Registro) => Dato[]): Seccion[] => {
    if (!(clave in documento)) return [];
    const valor = documento[clave];
    const registros = Array.isArray(valor) ? lista(valor) : valor ? [registro(valor)] : [];
    return [{ titulo, renglones: registros.map(renglon) }];
  };
  // Sales name the third party by `nit`, purchases may do it by `numDocumento`; one reader serves
  // both.
  const tercero = (r: Registro) =>
    datos(
      ['Documento', nitConGuiones(texto(r.nit ?? r.numDocumento))],
      ['Nombre', texto(r.nombre)],
    );
  return [
    ...seccion('documentoRelacionado', 'Documentos relacionados', (r) =>
      datos(
        ['Tipo', TIPO_DTE_LABELS[texto(r.tipoDocumento)] ?? texto(r.tipoDocumento)],
        ['Número', texto(r.numeroDocumento)],
        ['Fecha', fecha(r.fechaEmision)],
      ),
    ),
    ...seccion('otrosDocumentos', 'Otros documentos asociados', (r) =>
      datos(
        ['Documento', texto(r.descDocumento)],
        ['Descripción', texto(r.detalleDocumento)],
        ['Transporte', texto(r.placaTrans)],
        ['Conductor', [r.nombreConductor, r.numConductor].map(texto).filter(Boolean).join(', ')],
      ),
    ),
    ...seccion('ventaTercero', 'Venta por cuenta de terceros', tercero),
    ...seccion('compraTercero', 'Compra por cuenta de terceros', tercero),
  ];
}

/**
 * The amount is written only when there are several payments, since a single one would repeat the
 * total. A payment of 10 with reference 77, `plazo` '01' and `periodo` 30, next to another one,
 * reads as its label and then "$10.00 ref. 77 a 30 días".
 */
function pagosDe(resumen: Registro): string {
  const pagos = lista(resumen.pagos);
  return pagos
    .map(({ codigo, montoPago, referencia, plazo, periodo }) =>
      [
        etiquetaDe(texto(codigo)),
        pagos.length > 1 ? `$${monto(montoPago)}` : '',
        texto(referencia) && `ref. ${texto(referencia)}`,
        periodo ? `a ${texto(periodo)} ${PLAZOS[texto(plazo)] ?? ''}` : '',
      ]
        .filter(Boolean)
        .join(' '),
    )
    .join(' · ');
}

/** What customs asks of an export. */
const aduana = ({ recintoFiscal, regimen }: Registro): [string, string][] => [
  ['Recinto fiscal', nombreDeRecinto(recintoFiscal)],
  [
    'Régimen',
    // The name of a regime often begins with its type's, which is there already.
    (buscarRegimen(texto(regimen))?.descripcion ?? texto(regimen)).replace(/^(.+?), (?=\1)/, ''),
  ],
];

const incoterms = ({ codIncoterms, descIncoterms }: Registro): string => {
  const conocido = INCOTERMS.find(({ code }) => code === codIncoterms);
  // The description stored in the document goes before the catalogue's, so an old document keeps
  // the wording it was issued with.
  return [conocido?.name, texto(descIncoterms) || conocido?.description]
    .filter(Boolean)
    .join(' · ');
};

/** A stored document as its issuer wants it read. */
export function representar(
  fila: PorRepresentar,
  { commercial_name, pdf_config, consulta }: Preferencias,
): Representacion {
  const { documento } = fila;
  const { identificacion } = documento;
  const tipo = identificacion.tipoDte as TipoDte;
  const forma = FORMAS[tipo];
  // A stored false is respected; only an option that is absent or null takes its default.
  const se = (clave: keyof ConfiguracionDelPdf) => muestra(pdf_config, clave);
  const emisor = registro(documento.emisor);
  const receptor = registro(documento.receptor);
  const lineas = lista(documento.cuerpoDocumento);
  // The accounting liquidation has one record for both.
  const resumen = registro(documento.resumen ?? documento.cuerpoDocumento);
  // Not every type of document declares an extension, hence the cast; without one the responsible
  // person is left out below.
  const extension = registro((documento as { extension?: unknown }).extension);
  const aviso = avisoDe({ ...fila, tipoContingencia: identificacion.tipoContingencia });
  // Drafts and refused documents get no link, as the authority has nothing to show for them. One
  // that awaits its seal gets it already, and an annulled one keeps it.
  const enHacienda = aviso === null || aviso.clase === 'anulado' || aviso.clase === 'sinSello';

  // Any environment other than '01' marks the document as a test, so an unexpected value never
  // passes for a real one. The look-up address needs environment, code and day together, and is
  // null while the code is empty.
  return {
    titulo: tiposDte[tipo].nombres.oficial,
    marca: commercial_name || texto(emisor.nombre),
    aviso,
    dePrueba: identificacion.ambiente !== '01',
    identificacion: identificacionDe(documento, fila, se('showInfoDocumento')),
    emisor: parte(forma.papeles[0], emisor, [
      ['Establecimiento', se('showTipoEstablecimiento') ? establecimiento(emisor) : ''],
      ...aduana(emisor),
    ]),
    receptor: documento.receptor
      ? parte(forma.papeles[1], receptor, [
          [
            'Bienes a título de',
            // The label carries a picture for the phone.
            (
              BIEN_TITULO_OPTIONS.find(({ value }) => value === receptor.bienTitulo)?.label ?? ''
            ).replace(/^\P{L}+/u, ''),
          ],
        ])
      : {
          papel: forma.papeles[1],
          nombre: 'Consumidor final',
          datos: datos([
            'Cliente',
            /^consumidor final$/i.test(fila.client_name.trim()) ? '' : fila.client_name.trim(),
          ]),
        },
    secciones: seccionesDe(documento as unknown as Registro),
    detalle: tablaDe(tipo, lineas, resumen),
    sumas: forma.sumas(resumen),
    total: forma.total(resumen),
    notas: datos(
      ['Total en letras', se('showTotalLetras') ? texto(resumen.totalLetras) : ''],
      [
        'Período liquidado',
        resumen.periodoLiquidacionFechaInicio
          ? `${fecha(resumen.periodoLiquidacionFechaInicio)} al ${fecha(resumen.periodoLiquidacionFechaFin)}`
          : '',
      ],
      ['Liquidación', texto(resumen.codLiquidacion)],
      ['Documentos liquidados', cifra(resumen.cantidadDoc) ? texto(resumen.cantidadDoc) : ''],
      ['Sin percepción', texto(resumen.descripSinPercepcion)],
      [
        'Condición',
        se('showCondicionOperacion') ? (CONDICIONES[cifra(resumen.condicionOperacion)] ?? '') : '',
      ],
      ['Forma de pago', se('showMetodoPago') ? pagosDe(resumen) : ''],
      ['Incoterms', incoterms(resumen)],
      [
        'Responsable de la liquidación',
        [extension.nombEntrega, nitConGuiones(texto(extension.docuEntrega))]
          .map(texto)
          .filter(Boolean)
          .join(', '),
      ],
      ['Observaciones', se('showObservaciones') ? texto(resumen.observaciones) : ''],
    ),
    consulta:
      enHacienda && identificacion.codigoGeneracion
        ? `${consulta}?${new URLSearchParams({
            ambiente: identificacion.ambiente,
            codGen: identificacion.codigoGeneracion,
            fechaEmi: identificacion.fecEmi,
          })}`
        : null,
  };
}
