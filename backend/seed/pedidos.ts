/*
 * Describes a demo order and lists about a month of them as plain data. An order gives only what
 * sets it apart; solicitudDelPedido fills in the rest from the catalogue, the clients and its
 * defaults, and then lays the order's `solicitud` on top. References between orders go by position
 * in the list, counted from 1, so inserting, removing or moving one shifts the targets of all
 * later references. Times are relative to the day of seeding, which keeps the month recent
 * whenever it is run.
 */
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import type { TipoDte } from '@/lib/fiscal/tiposDte';

/** What became of a document; most were simply accepted. */
export type Desenlace =
  'borrador' | 'nrcRechazado' | 'numeroTomado' | 'anulado' | 'retorno' | 'contingencia';

/**
 * Without `cliente` the buyer is 'Consumidor Final', unless `solicitud` names somebody. `sobre`
 * must point to an order higher up, since only a document already issued can be quoted: the credit
 * note of 22 days ago has 5, the fifth entry, a type '03' for the same client 2.
 */
export interface Pedido {
  /** Days before today, and the hour in El Salvador. */
  hace: number;
  /**
   * A decimal fraction of the hour, not minutes: 8.2 is 08:12 and 13.8 is 13:48. Orders of the
   * same day are listed with rising hours.
   */
  hora: number;
  /**
   * Also decides the price: solicitudDelPedido looks the type up in tiposDte to know whether unit
   * prices go with VAT or without.
   */
  tipo: TipoDte;
  /** Row of the demo's clients, from 1. */
  cliente?: number;
  /** Rows of its products, from 1, with their quantities. */
  lineas?: [producto: number, cantidad: number][];
  /** Earlier document of this list that it corrects or settles. */
  sobre?: number;
  /**
   * Can only be true or absent; when absent, the order belongs to the main shop.
   */
  enSucursal?: true;
  /**
   * The two with 'contingencia' are dated nine days back at 09:12 and 09:48, inside the outage
   * from 08:30 to 11:30 that sembrarVentas stores. Move one and the other has to follow.
   */
  desenlace?: Desenlace;
  /**
   * Wins over everything derived from the other fields; `items` here replaces the lines, and its
   * prices are used as written, with no VAT taken off. Figures typed by hand must agree among
   * themselves. In the liquidation, 500 plus 65 of VAT is 565; less 10 withheld, 25 of commission
   * (5% of 500) and 3.25 of VAT on it, 526.75 remains to be paid.
   */
  solicitud?: Partial<DTERequest>;
}

/**
 * Replaces both payment defaults of solicitudDelPedido, condition 1 and method '01'. Several
 * orders share this one object, so whoever reads an order must not change it in place.
 */
const A_CREDITO = { paymentCondition: 2, paymentMethod: '13' };
/**
 * Only the method changes; the payment condition stays at its default of 1.
 */
const TARJETA = { paymentMethod: '02' };
/**
 * Brings its reference along with the method, so every order paid this way carries the same one.
 */
const TRANSFERENCIA = { paymentMethod: '05', paymentReference: '0098812' };

/**
 * For goods and services that are not in the catalogue: the item has no code or product_id, and
 * the price is taken as given.
 */
const articulo = (description: string, quantity: number, unitPrice: number): DTERequestItem => ({
  description,
  quantity,
  unitPrice,
});

/**
 * A seller who is not among the demo's clients, so the whole identity is written here. The orders
 * of type '14' use it unchanged; the one of type '15' spreads it and then puts another name and
 * DUI over it, keeping the address and activity.
 */
const AGRICULTOR: Partial<DTERequest> = {
  clientName: 'Miguel Ángel Portillo',
  clientTipoDocumento: '13',
  clientDui: '02876541-9',
  clientCodActividad: '01111',
  clientDescActividad: 'Cultivo de cereales excepto arroz y para forrajes',
  clientPhone: '74556677',
  clientDepartamento: 'Chalatenango',
  clientMunicipio: 'Chalatenango Sur',
  clientDistritoName: 'Chalatenango',
  clientDireccion: 'Cantón Guarjila',
};

/** A month of a bakery's documents, oldest first: each type once at least, each ending too. */
export const PEDIDOS: readonly Pedido[] = [
  {
    hace: 29,
    hora: 8.2,
    tipo: '01',
    lineas: [
      [1, 30],
      [9, 2],
    ],
    // For the client whom the liquidation is for.
    solicitud: {
      ventaTercero: { nit: '0511-220510-101-9', nombre: 'Restaurante La Ceiba, S.A. de C.V.' },
    },
  },
  {
    hace: 28,
    hora: 10.5,
    tipo: '03',
    cliente: 1,
    lineas: [
      [2, 60],
      [3, 80],
    ],
    solicitud: A_CREDITO,
  },
  {
    hace: 27,
    hora: 16.1,
    tipo: '01',
    cliente: 5,
    lineas: [
      [5, 1],
      [12, 1],
    ],
    solicitud: TARJETA,
  },
  {
    hace: 26,
    hora: 9.4,
    tipo: '14',
    solicitud: { ...AGRICULTOR, items: [articulo('Leña para el horno, carga', 12, 6)] },
  },
  {
    hace: 25,
    hora: 11.7,
    tipo: '03',
    cliente: 2,
    lineas: [
      [6, 24],
      [7, 30],
    ],
    solicitud: TRANSFERENCIA,
  },
  { hace: 23, hora: 7.3, tipo: '01', lineas: [[1, 12]], enSucursal: true },
  {
    hace: 22,
    hora: 15.2,
    tipo: '05',
    cliente: 2,
    sobre: 5,
    solicitud: { items: [articulo('Porción de tres leches, devuelta', 4, 1.99)] },
  },
  {
    hace: 21,
    hora: 8.8,
    tipo: '04',
    cliente: 3,
    lineas: [[2, 25]],
    solicitud: { bienTitulo: '03', observaciones: 'Consignación para la cafetería del hotel.' },
  },
  {
    hace: 20,
    hora: 12.4,
    tipo: '01',
    cliente: 6,
    lineas: [
      [8, 3],
      [10, 2],
    ],
    desenlace: 'anulado',
  },
  {
    hace: 19,
    hora: 9.9,
    tipo: '03',
    cliente: 3,
    lineas: [
      [2, 25],
      [4, 12],
    ],
    solicitud: A_CREDITO,
  },
  {
    hace: 18,
    hora: 14.6,
    tipo: '11',
    solicitud: {
      clientName: 'Salvadoran Sweets LLC',
      clientTipoDocumento: '37',
      clientNit: '84-2210457',
      clientCodPais: 'US',
      clientNombrePais: 'ESTADOS UNIDOS',
      clientDireccion: '1420 Columbia Rd NW, Washington, DC',
      clientDescActividad: 'Importación de alimentos',
      clientEmail: 'orders@salvadoransweets.test',
      clientPhone: '+1 202 555 0134',
      codIncoterms: '09',
      descIncoterms: 'Franco a Bordo (puerto de carga)',
      flete: 85,
      seguro: 12.5,
      items: [articulo('Semita alta empacada al vacío, caja de 24', 15, 21.6)],
      ...TRANSFERENCIA,
    },
  },
  {
    hace: 17,
    hora: 10.1,
    tipo: '01',
    cliente: 5,
    lineas: [
      [5, 2],
      [14, 1],
    ],
    solicitud: TARJETA,
    desenlace: 'retorno',
  },
  {
    hace: 16,
    hora: 11.3,
    tipo: '06',
    cliente: 3,
    sobre: 10,
    solicitud: { items: [articulo('Ajuste de precio del pan integral', 12, 0.25)] },
  },
  {
    hace: 15,
    hora: 17.2,
    tipo: '07',
    cliente: 4,
    solicitud: {
      clientDistritoName: 'San Salvador',
      retentionItems: [
        {
          montoSujetoGrav: 350,
          ivaRetenido: 3.5,
          tipoDte: '03',
          numDocumento: '5B0F3D1E-7C52-4F0A-9C2B-8E6D1A40F311',
          descripcion: 'Servicios contables del mes',
        },
      ],
    },
  },
  {
    hace: 14,
    hora: 8.1,
    tipo: '03',
    cliente: 1,
    lineas: [
      [2, 60],
      [3, 80],
      [7, 40],
    ],
    solicitud: A_CREDITO,
  },
  { hace: 12, hora: 13.5, tipo: '08', cliente: 2, sobre: 1 },
  {
    hace: 11,
    hora: 16.9,
    tipo: '09',
    cliente: 2,
    solicitud: {
      dclSummary: {
        cantidadDoc: 14,
        valorOperaciones: 565,
        subTotal: 565,
        iva: 65,
        montoSujetoPercepcion: 500,
        ivaPercibido: 10,
        comision: 25,
        porcentComision: 5,
        ivaComision: 3.25,
        liquidoApagar: 526.75,
      },
      extensionEntrega: { nombEntrega: 'Luis Encargado', docuEntrega: '012345678' },
    },
  },
  {
    hace: 9,
    hora: 9.2,
    tipo: '01',
    lineas: [
      [1, 24],
      [11, 3],
    ],
    desenlace: 'contingencia',
  },
  { hace: 9, hora: 9.8, tipo: '01', cliente: 7, lineas: [[6, 4]], desenlace: 'contingencia' },
  {
    hace: 8,
    hora: 15.7,
    tipo: '15',
    solicitud: {
      ...AGRICULTOR,
      clientName: 'Carmen Flores',
      clientDui: '03456789-8',
      clientCodPais: 'SV',
      items: [
        {
          ...articulo('Batidora industrial de 20 litros, usada', 1, 280),
          tipo_donacion: 2,
          depreciacion: 120,
        },
      ],
    },
  },
  {
    hace: 7,
    hora: 10.4,
    tipo: '03',
    cliente: 2,
    lineas: [
      [6, 20],
      [9, 40],
    ],
    solicitud: TRANSFERENCIA,
  },
  {
    hace: 6,
    hora: 18.1,
    tipo: '01',
    lineas: [
      [7, 6],
      [10, 6],
    ],
    solicitud: {
      pagos: [
        { codigo: '01', monto: 10 },
        { codigo: '02', monto: 8.6, referencia: '4471' },
      ],
    },
  },
  {
    hace: 5,
    hora: 9.3,
    tipo: '03',
    cliente: 4,
    lineas: [[5, 2]],
    solicitud: { clientNrc: '2500', clientDistritoName: 'San Salvador' },
    desenlace: 'nrcRechazado',
  },
  {
    hace: 4,
    hora: 11.1,
    tipo: '01',
    cliente: 6,
    lineas: [
      [3, 12],
      [9, 6],
    ],
    enSucursal: true,
  },
  { hace: 3, hora: 14.2, tipo: '01', cliente: 7, lineas: [[8, 2]], desenlace: 'numeroTomado' },
  {
    hace: 2,
    hora: 8.6,
    tipo: '03',
    cliente: 1,
    lineas: [
      [2, 70],
      [3, 90],
    ],
    solicitud: A_CREDITO,
  },
  {
    hace: 2,
    hora: 12.2,
    tipo: '01',
    lineas: [
      [13, 4],
      [1, 20],
    ],
  },
  {
    hace: 1,
    hora: 10.9,
    tipo: '01',
    cliente: 5,
    lineas: [
      [5, 12],
      [14, 2],
    ],
    solicitud: {
      ...TARJETA,
      observaciones: 'Para la boda del sábado: entregar a las 2 de la tarde.',
    },
  },
  {
    hace: 1,
    hora: 17.4,
    tipo: '14',
    solicitud: {
      ...AGRICULTOR,
      enableRetencionRenta: true,
      items: [articulo('Reparación del horno', 1, 90)],
    },
  },
  {
    hace: 0,
    hora: 7.5,
    tipo: '01',
    lineas: [
      [1, 16],
      [9, 3],
    ],
  },
  {
    hace: 0,
    hora: 13.8,
    tipo: '03',
    cliente: 2,
    lineas: [
      [6, 18],
      [7, 12],
    ],
    solicitud: TRANSFERENCIA,
  },
  { hace: 0, hora: 19.2, tipo: '03', cliente: 3, lineas: [[2, 30]], desenlace: 'borrador' },
];
