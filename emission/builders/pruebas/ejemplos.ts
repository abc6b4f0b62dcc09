/*
 * Supplies the example company, article, request, instant and builder call that the tests share.
 * The record functions lay the caller's changes over valid defaults, and a request also takes what
 * its type needs in between. The last function passes a request and a company to any builder with
 * a fixed generation code, number and clock, so that results can be compared literally.
 */
import type { ConstructorDte } from '@/emission/builders/buildDteJsonForType';
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest, DTERequestItem } from '@/lib/fiscal/documentos/solicitud';

/** Records for the builders' tests: valid as they stand, each test names what it changes. */

export const unaEmpresa = (cambios: Partial<IdentidadDeEmpresa> = {}): IdentidadDeEmpresa => ({
  nit: '0614-280390-112-1',
  nrc: '123456-7',
  legal_name: 'Inversiones Las Flores, S.A. de C.V.',
  commercial_name: 'Las Flores',
  giro_code: '47190',
  giro: 'Venta al por menor',
  phone: '2222-3333',
  email: 'ventas@example.com',
  address: 'Calle Arce 12',
  department: 'San Salvador',
  municipality: 'San Salvador Centro',
  distrito_name: 'San Salvador',
  department_code: '06',
  municipality_code: '23',
  distrito_code: '14',
  cod_establecimiento: 'M001',
  cod_punto_venta: 'P001',
  fiscal_capabilities: { resolucionDonatario: 'DGII-2019-0457' },
  ...cambios,
});

/**
 * At 11.30 with VAT inside, the line is 10.00 net plus 1.30 of VAT at 13%.
 */
export const unArticulo = (cambios: Partial<DTERequestItem> = {}): DTERequestItem => ({
  description: 'Café molido',
  quantity: 1,
  unitPrice: 11.3,
  ...cambios,
});

/**
 * Stands for another document in the lines of types 07 and 08, and differs from the code that
 * construir gives to the document itself.
 */
const CODIGO_DE_OTRO = 'B0B1C2D3-0000-4000-8000-000000000002';
/** On paper: of an electronic one the authority would have to know. */
const RELACIONADO = {
  tipoDocumento: '03',
  tipoGeneracion: 1,
  numeroDocumento: 'S221001345',
  fechaEmision: '2026-02-20',
};

/** What some types ask for besides a receptor and articles. */
const PROPIO_DEL_TIPO: Record<string, Partial<DTERequest>> = {
  '05': { documentosRelacionados: [RELACIONADO] },
  '06': { documentosRelacionados: [RELACIONADO] },
  '07': {
    retentionItems: [
      { montoSujetoGrav: 100, ivaRetenido: 1, tipoDte: '03', numDocumento: CODIGO_DE_OTRO },
    ],
  },
  '08': {
    lcItems: [
      {
        tipoDte: '01',
        tipoGeneracion: 2,
        numeroDocumento: CODIGO_DE_OTRO,
        fechaGeneracion: '2026-02-20',
        ventaGravada: 100,
        ivaItem: 13,
        tributos: ['20'],
      },
    ],
  },
  '09': {
    dclSummary: {
      periodoLiquidacionFechaInicio: '26-02-01',
      periodoLiquidacionFechaFin: '2026-02-28',
      valorOperaciones: 1130,
      subTotal: 1000,
      iva: 130,
      montoSujetoPercepcion: 1000,
      ivaPercibido: 20,
      comision: 50,
      porcentComision: 5,
      ivaComision: 6.5,
      liquidoApagar: 1053.5,
    },
    extensionEntrega: { nombEntrega: 'Ana Rivas', docuEntrega: '012345678' },
  },
  '14': { clientTipoDocumento: '13', clientDui: '01234567-8', clientNit: null, clientNrc: null },
};

/**
 * The later spread wins: type 14 replaces the NIT with null, and a test can still set it again
 * through its changes. The merge is shallow, so a changed list or summary replaces the whole one.
 * Nested records of a type are shared between calls; a test should pass its own and not modify
 * them in place. The type 09 figures agree with each other: 1130 - 20 - 50 - 6.5 = 1053.5, so
 * changing one alone breaks that.
 */
export const unaSolicitud = (
  documentType: string,
  cambios: Partial<DTERequest> = {},
): DTERequest => ({
  documentType,
  ambiente: '01',
  clientName: 'Comercial Los Pinos, S.A. de C.V.',
  clientTipoDocumento: '36',
  clientNit: '0614-010100-101-9',
  clientNrc: '98765-4',
  clientCodActividad: '46900',
  clientDescActividad: 'Venta al por mayor',
  clientPhone: '7777-8888',
  clientEmail: 'compras@example.com',
  clientDepartamento: 'San Salvador',
  clientMunicipio: 'San Salvador Centro',
  clientDistritoName: 'San Salvador',
  clientDireccion: 'Avenida España 5',
  items: [unArticulo()],
  paymentCondition: 1,
  paymentMethod: '01',
  ...PROPIO_DEL_TIPO[documentType],
  ...cambios,
});

/** 28 February 2026, 21:30 in El Salvador; already March in UTC. */
export const AHORA = new Date('2026-03-01T03:30:00Z');

/**
 * The cast keeps the return type of the builder passed in, so a test sees the fields of that
 * document type. The control number takes the type from the request and has fifteen zeros as its
 * sequence, like a document still waiting for its number.
 */
export const construir = <C extends ConstructorDte>(
  armar: C,
  solicitud: DTERequest,
  empresa = unaEmpresa(),
) =>
  armar(
    solicitud,
    empresa,
    'A0B1C2D3-0000-4000-8000-000000000001',
    `DTE-${solicitud.documentType}-M001P001-000000000000000`,
    AHORA,
  ) as ReturnType<C>;
