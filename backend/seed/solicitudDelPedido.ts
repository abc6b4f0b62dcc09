/*
 * Turns a demo order into the request that the app would send to issue it. leerNegocio loads the
 * bakery's clients and products once, and solicitudDelPedido then builds each request from those
 * maps without touching the database. Documents already issued come in as `hechos`, in the order
 * of the list, so that a later one can quote an earlier one. The request is built in layers, and a
 * later layer replaces the fields of an earlier one.
 */
import type { Consultable, Fila } from '@/backend/server/base';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { lugarEnNombres } from '@/lib/fiscal/territorio/lugarEnNombres';
import { type BaseDePrecio, tiposDte } from '@/lib/fiscal/tiposDte';
import { round2 } from '@/lib/utils/dinero/round2';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { DEMO } from './ids';
import type { Pedido } from './pedidos';

const QUINCENA_MS = 15 * 86_400_000;

/** An issued document, as later ones refer to it. */
export interface Hecho {
  tipo: string;
  codigo: string;
  dia: string;
  /**
   * Includes VAT: mencion divides it by 1.13 to find the taxed amount.
   */
  total: number;
}

/** A client's row in the words of a request. */
function comprador(cliente: Fila | undefined): Partial<DTERequest> {
  if (!cliente) return { clientName: 'Consumidor Final' };
  // A missing column becomes null, while an empty text stays as it is.
  const dato = (clave: string) => (cliente[clave] ?? null) as string | null;
  const lugar = lugarEnNombres(cliente);
  // The `nit` column may hold either document. Nine digits, as in 02876541-9, make it a DUI, sent
  // as type '13' in clientDui; any other length goes as '36' in clientNit.
  const esDui = soloDigitos(dato('nit')).length === 9;
  return {
    clientName: dato('name'),
    clientTipoDocumento: esDui ? '13' : '36',
    [esDui ? 'clientDui' : 'clientNit']: dato('nit'),
    clientNrc: dato('nrc'),
    clientCodActividad: dato('cod_actividad'),
    clientDescActividad: dato('desc_actividad'),
    clientPhone: dato('phone'),
    clientEmail: dato('email'),
    clientDepartamento: lugar.departamento,
    clientMunicipio: lugar.municipio,
    clientDistritoName: lugar.distrito,
    clientDireccion: dato('address'),
    clientIsGC: Boolean(cliente.is_grande_contribuyente),
  };
}

/** Catalogue prices hold their VAT; some documents want them without. */
const precioPara = (precio: number, base: BaseDePrecio) =>
  base === 'conIva' ? precio : round2(precio / 1.13);

/** What a document says of another one. */
function mencion(otro: Hecho | undefined, tipo: string): Partial<DTERequest> {
  // An order that quotes nothing adds no fields at all.
  if (!otro) return {};
  if (tipo !== '08')
    return {
      documentosRelacionados: [
        {
          tipoDocumento: otro.tipo,
          tipoGeneracion: 2,
          numeroDocumento: otro.codigo,
          fechaEmision: otro.dia,
        },
      ],
    };
  // The tax is what remains after rounding the net, so both always add up to the total: 10.00
  // gives 8.85 and 1.15.
  const ventaGravada = round2(otro.total / 1.13);
  return {
    lcItems: [
      {
        tipoDte: otro.tipo,
        tipoGeneracion: 2,
        numeroDocumento: otro.codigo,
        fechaGeneracion: otro.dia,
        ventaGravada,
        ivaItem: round2(otro.total - ventaGravada),
        tributos: ['20'],
      },
    ],
  };
}

export interface Negocio {
  /**
   * Keyed by row id, the same ids that DEMO.cliente and DEMO.producto produce from a number.
   */
  clientes: Map<unknown, Fila>;
  productos: Map<unknown, Fila>;
}

export async function leerNegocio(base: Consultable): Promise<Negocio> {
  // The table's name goes straight into the SQL, so it must stay one of the fixed names used
  // below.
  const filas = async (tabla: string) =>
    new Map(
      (
        await base.consulta(`select * from public.${tabla} where company_id = $1`, [DEMO.panaderia])
      ).map((fila) => [fila.id, fila]),
    );
  return {
    clientes: await filas('clients'),
    productos: await filas('products'),
  };
}

/** What the app would ask for: the demo's clients and products in the words of a request. */
export function solicitudDelPedido(
  { tipo, cliente, lineas = [], sobre, solicitud, enSucursal }: Pedido,
  { clientes, productos }: Negocio,
  hechos: Hecho[],
  cuando: Date,
): DTERequest {
  // Order matters: defaults, then the client, then the quoted document, then the order's own
  // fields. dclSummary comes last because it is completed, not replaced: its period runs from 15
  // days before `cuando` up to that day, unless the order states its own.
  return {
    documentType: tipo,
    companyId: DEMO.panaderia,
    locationId: enSucursal ? DEMO.sucursal : DEMO.casaMatriz,
    ambiente: '00',
    paymentCondition: 1,
    paymentMethod: '01',
    items: lineas.map(([producto, quantity]) => {
      // A product number that is not in the catalogue fails on the next lines, when its name is
      // read.
      const suyo = productos.get(DEMO.producto(producto))!;
      return {
        description: String(suyo.name),
        quantity,
        unitPrice: precioPara(Number(suyo.price), tiposDte[tipo].precio),
        discount: suyo.discount_active ? Number(suyo.discount_percent) : 0,
        taxable: suyo.tax_type === 'GRAVADO',
        code: String(suyo.sku) || null,
        uniMedida: Number(suyo.uni_medida),
        product_id: String(suyo.id),
      };
    }),
    ...comprador(cliente ? clientes.get(DEMO.cliente(cliente)) : undefined),
    ...mencion(sobre ? hechos[sobre - 1] : undefined, tipo),
    ...solicitud,
    dclSummary: solicitud?.dclSummary && {
      periodoLiquidacionFechaInicio: diaSV(cuando.getTime() - QUINCENA_MS),
      periodoLiquidacionFechaFin: diaSV(cuando),
      ...solicitud.dclSummary,
    },
  };
}
