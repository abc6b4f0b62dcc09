/*
 * Describes the second step for each document type as plain data: the question, the fields with
 * their labels, when they unfold, and the notice beside them. Small helpers build the fields, so
 * that the wording of a label and the rule behind it come from one call. The rows of `RECEPTOR`
 * put those fields together, and a component looks up its row by the draft's type, then tests
 * which fields are there. Nothing here holds state or checks input.
 */
import type { TipoDte } from '@/lib/fiscal/tiposDte';

/** A field of the second step. What its label says of it, the continue button holds to. */
export interface CampoDelPaso {
  /**
   * Complete as shown, with the word in brackets already in it.
   */
  etiqueta: string;
  /**
   * Also false for a choice that has a value from the start, since it can't be left empty.
   */
  exigido: boolean;
}

/**
 * Label and rule are made together so that they can't drift apart: `obligatorio('NRC',
 * 'obligatorio para CCF')` gives the label 'NRC (obligatorio para CCF)' with `exigido` true. The
 * second argument changes the wording alone.
 */
const obligatorio = (nombre: string, palabra = 'obligatorio'): CampoDelPaso => ({
  etiqueta: `${nombre} (${palabra})`,
  exigido: true,
});
/**
 * However strong the word, the field stays optional: `opcional('Dirección', 'recomendada para FC >
 * $200')` still has `exigido` false. The amount is only text in the label and is compared with
 * nothing here.
 */
const opcional = (nombre: string, palabra = 'opcional'): CampoDelPaso => ({
  etiqueta: `${nombre} (${palabra})`,
  exigido: false,
});

/** Holds a choice from the start. */
const elegido = (etiqueta: string): CampoDelPaso => ({ etiqueta, exigido: false });

/** Department, municipality and district are asked for alike. */
const lugar = (campo: typeof obligatorio, palabra?: string) => ({
  departamento: campo('Departamento', palabra),
  municipio: campo('Municipio', palabra),
  distrito: campo('Distrito', palabra),
});

/** A field that is absent is not shown. */
interface CamposDelPaso {
  /**
   * Required in '03', '05' and '06', optional in '01', '04' and '07' to '09', and absent from
   * '11', '14' and '15'.
   */
  nrc?: CampoDelPaso;
  /**
   * Like telephone, email and address, it is in every row, and so isn't optional in this type.
   * Only '01', '14' and '15' let it stay empty.
   */
  actividad: CampoDelPaso;
  /**
   * Optional in every row.
   */
  telefono: CampoDelPaso;
  /**
   * Required in '09' alone.
   */
  correo: CampoDelPaso;
  /**
   * Department, municipality and district come together from `lugar`, so they are required or
   * optional as one. Only '11' goes without them, as its buyer lives abroad.
   */
  departamento?: CampoDelPaso;
  municipio?: CampoDelPaso;
  distrito?: CampoDelPaso;
  /**
   * Required exactly where the department is, and in '11', which has no department.
   */
  direccion: CampoDelPaso;
  /**
   * In '08' and '15'. A choice between two values, hence built with `elegido`, whose label has no
   * word in brackets.
   */
  domicilio?: CampoDelPaso;
  /**
   * In '11' and '15', again as a choice.
   */
  persona?: CampoDelPaso;
  /**
   * Required in both rows that have it, '11' and '15'.
   */
  pais?: CampoDelPaso;
  /**
   * Only in '11'. More hangs on it than its own choice: `DatosDelDocumento` also shows INCOTERMS,
   * freight and insurance by its presence, so another row that gets this field gets those as well.
   */
  exportacion?: CampoDelPaso;
  /**
   * Only in '09'.
   */
  establecimiento?: CampoDelPaso;
  /**
   * Only in '04'.
   */
  titulo?: CampoDelPaso;
}
/**
 * Derived from the interface, so that a field added or renamed there needs no second list of
 * names.
 */
export type NombreDeCampo = keyof CamposDelPaso;

/**
 * One row of the table. Its flags are `true` or absent, never `false`, so a row names only what
 * sets it apart and a reader can test them by truth alone.
 */
export interface PasoDelReceptor {
  /** Plain, emphasised, plain. */
  pregunta: readonly [string, string, string];
  /** Above the name, where it is no customer's. */
  nombre?: string;
  /** Whose identity is asked for, after "NIT ". */
  deQuien: string;
  /** The receptor may stay unknown, as long as the sale is small. */
  anonimo?: true;
  /** Lives abroad: telephone and address have forms of their own. */
  extranjero?: true;
  /** A note says first which document it corrects. */
  referencia?: { titulo: string; pide: string };
  /**
   * A field has to be listed here to be asked for; leaving it out is how a row drops it, not
   * `exigido: false`, which keeps it on show.
   */
  campos: CamposDelPaso;
  /** When the fields below the name show: at once, while the name is written, or when asked for. */
  seAbre: 'alEntrar' | 'alEscribir' | 'aPedido';
  /** Offers to keep a new receptor among the clients. */
  ofreceGuardarlo?: true;
  /** A large taxpayer keeps back 1 % of it. */
  leRetienen?: true;
  /**
   * Text of the button, which has to agree with what the next step asks for in that type.
   */
  continuar: string;
  /** Stands there for good, or until the field that it asks for is filled. */
  aviso: { titulo: string; texto: string; pide?: 'client_nrc' } | null;
}

/**
 * Used by all rows but '08' and '09'.
 */
const A_LOS_PRODUCTOS = 'Continuar a los productos';
/**
 * For the two settlements, '08' and '09', whose next step takes documents in place of products.
 */
const A_LOS_DOCUMENTOS = 'Continuar a los documentos';

/**
 * '05' and '06' point to this same object, not to copies, so a change here reaches both notes. If
 * one of them ever needs a field of its own, spread this into a new object in that row.
 */
const DE_UNA_NOTA: CamposDelPaso = {
  nrc: obligatorio('NRC del receptor'),
  actividad: obligatorio('Actividad económica'),
  telefono: opcional('Teléfono'),
  correo: opcional('Email'),
  ...lugar(obligatorio),
  direccion: obligatorio('Dirección'),
};

/**
 * Builds the notice of '08' and '09', which differ only in the document named at the start of the
 * sentence. Without `pide` it waits for no field, and so stays.
 */
const seLiquidaDespues = (documento: string) => ({
  titulo: 'Lo que se liquida va en el siguiente paso',
  texto: `${documento} pide documentar bien a la contraparte. Los documentos y los montos a liquidar se cargan después.`,
});

/**
 * The second step, type by type. What is required follows the authority's schema of the receptor; a
 * Crédito fiscal and the notes about one also need the NRC.
 */
export const RECEPTOR: Readonly<Record<TipoDte, PasoDelReceptor>> = {
  '01': {
    pregunta: ['¿Para ', 'quién', ' es esta factura?'],
    deQuien: 'del cliente',
    anonimo: true,
    campos: {
      nrc: opcional('NRC'),
      actividad: opcional('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(opcional, 'recomendado para FC > $200'),
      direccion: opcional('Dirección', 'recomendada para FC > $200'),
    },
    seAbre: 'aPedido',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Si la factura llega a $200',
      texto:
        'Hacienda pide los datos completos del cliente (NIT, NRC y actividad económica). Te recomendamos llenarlos.',
    },
  },
  '03': {
    pregunta: ['¿A qué ', 'empresa', ' le facturas?'],
    deQuien: 'del cliente',
    campos: {
      nrc: obligatorio('NRC', 'obligatorio para CCF'),
      actividad: obligatorio('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(obligatorio, 'obligatorio para CCF'),
      direccion: obligatorio('Dirección', 'obligatorio para CCF'),
    },
    seAbre: 'alEscribir',
    ofreceGuardarlo: true,
    leRetienen: true,
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'El NRC es obligatorio',
      texto: 'Sin el NRC del cliente no se puede emitir un Crédito fiscal.',
      pide: 'client_nrc',
    },
  },
  '04': {
    pregunta: ['¿A ', 'quién', ' le remites?'],
    deQuien: 'del receptor',
    campos: {
      nrc: opcional('NRC'),
      actividad: obligatorio('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(opcional),
      direccion: opcional('Dirección'),
      titulo: obligatorio('Título de bienes remitidos'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Es un traslado, no una venta',
      texto:
        'La Nota de Remisión documenta el traslado de bienes: quién los recibe, a qué se dedica y a qué título los recibe.',
    },
  },
  '05': {
    pregunta: ['¿Qué documento vas a ', 'acreditar', '?'],
    deQuien: 'del receptor',
    referencia: {
      titulo: 'Elige el documento a acreditar',
      pide: 'Selecciona el documento que deseas acreditar',
    },
    campos: DE_UNA_NOTA,
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: null,
  },
  '06': {
    pregunta: ['¿Qué documento vas a ', 'debitar', '?'],
    deQuien: 'del receptor',
    referencia: {
      titulo: 'Elige el documento a debitar',
      pide: 'Selecciona el documento que deseas debitar',
    },
    campos: DE_UNA_NOTA,
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: null,
  },
  '07': {
    pregunta: ['¿A ', 'quién', ' le retienes?'],
    deQuien: 'del sujeto retenido',
    campos: {
      nrc: opcional('NRC del sujeto retenido'),
      actividad: obligatorio('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(obligatorio),
      direccion: obligatorio('Dirección'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Datos completos del sujeto retenido',
      texto:
        'El Comprobante de Retención pide su identificación, actividad económica, dirección, teléfono y correo.',
    },
  },
  '08': {
    pregunta: ['¿A ', 'quién', ' le liquidas?'],
    deQuien: 'del mandante',
    campos: {
      nrc: opcional('NRC'),
      actividad: obligatorio('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(obligatorio),
      direccion: obligatorio('Dirección'),
      domicilio: elegido('¿El receptor está domiciliado en El Salvador?'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_DOCUMENTOS,
    aviso: seLiquidaDespues('El Comprobante de Liquidación'),
  },
  '09': {
    pregunta: ['¿A ', 'quién', ' le liquidas?'],
    deQuien: 'del mandante',
    campos: {
      nrc: opcional('NRC'),
      actividad: obligatorio('Actividad económica'),
      telefono: opcional('Teléfono'),
      correo: obligatorio('Email'),
      ...lugar(opcional),
      direccion: opcional('Dirección'),
      establecimiento: obligatorio('Tipo de establecimiento del cliente'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_DOCUMENTOS,
    aviso: seLiquidaDespues('El Documento Contable de Liquidación'),
  },
  '11': {
    pregunta: ['¿A ', 'quién', ' le exportas?'],
    deQuien: 'del comprador',
    extranjero: true,
    campos: {
      actividad: obligatorio('Actividad económica del comprador'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      direccion: obligatorio('Dirección del comprador'),
      persona: elegido('Tipo de persona'),
      pais: obligatorio('País del comprador'),
      exportacion: elegido('Tipo de exportación'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Venta al exterior',
      texto:
        'Sin IVA, sin NRC y sin departamento ni municipio. Para clientes internacionales puedes usar Pasaporte u «Otro» como tipo de documento.',
    },
  },
  '14': {
    pregunta: ['¿A ', 'quién', ' le compras?'],
    nombre: 'Nombre del vendedor',
    deQuien: 'del vendedor',
    campos: {
      actividad: opcional('Actividad económica'),
      telefono: opcional('Teléfono del vendedor'),
      correo: opcional('Email'),
      ...lugar(obligatorio),
      direccion: obligatorio('Dirección del vendedor'),
    },
    seAbre: 'alEscribir',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Compras a quien no cobra IVA',
      texto:
        'La Factura de Sujeto Excluido documenta compras a personas no registradas como contribuyentes de IVA. No se aplica IVA. Si compras un servicio, puedes activar la retención de renta del 10% en el siguiente paso.',
    },
  },
  '15': {
    pregunta: ['¿De ', 'quién', ' es la donación?'],
    deQuien: 'del donante',
    campos: {
      actividad: opcional('Actividad económica del donante'),
      telefono: opcional('Teléfono'),
      correo: opcional('Email'),
      ...lugar(opcional),
      direccion: opcional('Dirección'),
      domicilio: elegido('¿El donante está domiciliado en El Salvador?'),
      persona: elegido('Tipo de donante'),
      pais: obligatorio('País del donante'),
    },
    seAbre: 'alEntrar',
    continuar: A_LOS_PRODUCTOS,
    aviso: {
      titulo: 'Los datos son del donante',
      texto:
        'El Comprobante de Donación registra donaciones con beneficio fiscal. Ingresa los datos de quien realiza la donación.',
    },
  },
};
