import { randomUUID } from 'node:crypto';
import { entornoActual } from '@/backend/functions/_comun/entorno';
import { firmarFila } from '@/backend/functions/_comun/firma/firmarFila';
import { transmitir } from '@/backend/functions/_comun/hacienda/transmitir';
import anularDte from '@/backend/functions/anular-dte';
import eventoRetorno from '@/backend/functions/evento-retorno';
import type { Consultable, Fila } from '@/backend/server/base';
import { type ClaimsDeFicha, firmarFicha } from '@/backend/server/fichas';
import type { Servidor } from '@/backend/server/servidor';
import { columnasDeLaSolicitud, columnasDelDocumento } from '@/emission/builders/fila';
import { generateNumeroControl, segmentoDe } from '@/emission/builders/numeroControl';
import {
  conIdentificacion,
  type EmisorDelDocumento,
  prepararDocumento,
} from '@/emission/builders/prepararDocumento';
import type { DTERequest } from '@/emission/builders/solicitud';
import { CONTINGENCIA } from '@/lib/fiscal/contingencia';
import { empresaConIdentidad } from '@/lib/fiscal/identidadDelEmisor';
import { lugarEnNombres } from '@/lib/fiscal/lugarEnNombres';
import { type BaseDePrecio, tiposDte } from '@/lib/fiscal/tiposDte';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/diaSV';
import { round2 } from '@/lib/utils/round2';
import { soloDigitos } from '@/lib/utils/soloDigitos';
import { abrirSesion, insertar } from './crear';
import { DEMO } from './ids';
import { type Desenlace, PEDIDOS, type Pedido } from './pedidos';

const HORA = 3_600_000;
const DIA = 24 * HORA;
const NIT_DE_LA_PANADERIA = '06141503121015';
const QUIEN_ANULA = {
  tipo_anulacion: 2,
  motivo: 'El cliente cambió su pedido y se facturó de nuevo.',
  nombre_responsable: 'Marta Ejemplo',
  tip_doc_responsable: '13',
  num_doc_responsable: '034567898',
  nombre_solicita: 'José Antonio Rivas',
  tip_doc_solicita: '13',
  num_doc_solicita: '045678903',
};

/** The authority and the backend noted the moment of the demo's making: back to that of each sale. */
const A_SU_DIA = [
  `update public.dtes set mh_submitted_at = created_at + interval '2 seconds',
      mh_responded_at = created_at + interval '4 seconds',
      invalidation_date = case when invalidation_date is not null then created_at + interval '3 hours' end
    where company_id = $1 and mh_responded_at is not null`,
  `update public.dte_events e set created_at = d.created_at + interval '3 hours'
     from public.dtes d where d.id = e.dte_id and e.company_id = $1`,
  `update public.dte_events e set created_at = c.end_time from public.contingency_events c
    where c.company_id = $1 and e.company_id = $1 and e.event_type = 'contingencia'`,
  `update public.contingency_events set sello_recibido_at = end_time where company_id = $1`,
  `update simulador.documentos s set recibido_en = d.created_at + interval '4 seconds'
     from public.dtes d where d.generation_code = s.codigo_generacion and d.company_id = $1`,
];

interface Hecho {
  tipo: string;
  codigo: string;
  dia: string;
  total: number;
}

/** A client's row in the words of a request. */
function comprador(cliente: Fila | undefined): Partial<DTERequest> {
  if (!cliente) return { clientName: 'Consumidor Final' };
  const dato = (clave: string) => (cliente[clave] ?? null) as string | null;
  const lugar = lugarEnNombres(cliente);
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

interface Negocio {
  empresa: EmisorDelDocumento;
  lugares: Map<unknown, Fila>;
  clientes: Map<unknown, Fila>;
  productos: Map<unknown, Fila>;
}

async function leerNegocio(base: Consultable): Promise<Negocio> {
  const filas = async (tabla: string) =>
    new Map(
      (
        await base.consulta(`select * from public.${tabla} where company_id = $1`, [DEMO.panaderia])
      ).map((fila) => [fila.id, fila]),
    );
  const [empresa] = await base.consulta('select * from public.companies where id = $1', [
    DEMO.panaderia,
  ]);
  return {
    empresa: empresa as unknown as EmisorDelDocumento,
    lugares: await filas('locations'),
    clientes: await filas('clients'),
    productos: await filas('products'),
  };
}

function solicitudDe(
  { tipo, cliente, lineas = [], sobre, solicitud, enSucursal }: Pedido,
  { clientes, productos }: Negocio,
  hechos: Hecho[],
): DTERequest {
  return {
    documentType: tipo,
    companyId: DEMO.panaderia,
    locationId: enSucursal ? DEMO.sucursal : DEMO.casaMatriz,
    ambiente: '00',
    paymentCondition: 1,
    paymentMethod: '01',
    items: lineas.map(([producto, quantity]) => {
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
  };
}

/** What the authority is told to do with the next document. */
async function preparar(base: Consultable, desenlace: Desenlace | undefined, numero: string) {
  if (desenlace === 'nrcRechazado')
    await insertar(base, 'simulador.hacienda', {
      company_id: DEMO.panaderia,
      modo: 'rechaza',
      codigo_msg: '020',
      descripcion_msg: '[receptor.nrc] NO CORRESPONDE AL NIT DEL RECEPTOR',
      observaciones: ['[receptor.nrc] NO CORRESPONDE AL NIT DEL RECEPTOR'],
      veces: 1,
    });
  if (desenlace === 'numeroTomado')
    await insertar(base, 'simulador.documentos', {
      nit: NIT_DE_LA_PANADERIA,
      numero_control: numero,
    });
}

/**
 * Issues a month of documents as the app would: built by the same rules, numbered, signed and sent to
 * the simulated authority, one after the other. Then everything moves to the day it tells of.
 */
export async function sembrarDocumentos(servidor: Servidor, ahora = Date.now()): Promise<void> {
  const { base, ajustes, entorno } = servidor;
  const negocio = await leerNegocio(base);
  const duena = await abrirSesion(base, { id: DEMO.duena, correo: 'duena@ejemplo.test' }, 'Demo');
  const ficha = await firmarFicha(ajustes, duena.claims as ClaimsDeFicha);
  const hoy = inicioDelDiaSV(diaSV(ahora)).getTime();
  const hechos: Hecho[] = [];

  const pedir = async (funcion: (pedido: Request) => Promise<Response>, cuerpo: object) => {
    const respuesta = await funcion(
      new Request(servidor.url, {
        method: 'POST',
        headers: { authorization: `Bearer ${ficha}` },
        body: JSON.stringify(cuerpo),
      }),
    );
    const { error } = await respuesta.json();
    if (error) throw new Error(error);
  };

  /** Handed over without their seal: one report names them all. */
  const sinSello: string[] = [];

  async function enviar(dteId: string, seAcepta = true): Promise<void> {
    const envio = await transmitir({ dteId, companyId: DEMO.panaderia, ambiente: '00' });
    if (envio.success !== seAcepta)
      throw new Error(`${dteId}: ${envio.success ? 'accepted' : envio.error}`);
  }

  async function emitir(pedido: Pedido, id: string): Promise<void> {
    const { hace, hora, tipo, desenlace } = pedido;
    // Today is only as long as it has lasted.
    const cuando = new Date(
      hace ? hoy - hace * DIA + hora * HORA : hoy + ((ahora - hoy) * hora) / 24,
    );
    const pedida = solicitudDe(pedido, negocio, hechos);
    const solicitud: DTERequest = {
      ...pedida,
      dclSummary: pedida.dclSummary && {
        periodoLiquidacionFechaInicio: diaSV(cuando.getTime() - 15 * DIA),
        periodoLiquidacionFechaFin: diaSV(cuando),
        ...pedida.dclSummary,
      },
    };
    const { empresa, lugares } = negocio;
    const emisor = empresaConIdentidad(empresa, lugares.get(solicitud.locationId));
    const contingencia =
      desenlace === 'contingencia'
        ? { tipo_contingencia: CONTINGENCIA.internet, id: DEMO.contingencia }
        : null;
    const codigo = randomUUID().toUpperCase();
    const listo = await prepararDocumento(solicitud, emisor, codigo, contingencia, cuando);
    const deLaFila = {
      id,
      company_id: DEMO.panaderia,
      location_id: solicitud.locationId,
      created_by_user_id: hora < 14 ? DEMO.caja : DEMO.duena,
      created_at: cuando,
      ...columnasDeLaSolicitud(solicitud),
    };
    if (desenlace === 'borrador') {
      const { dte_json, control_number, generation_code, emission_date, emission_time, ...montos } =
        columnasDelDocumento(listo);
      await insertar(base, 'public.dtes', { ...deLaFila, ...montos });
      return;
    }

    const segmento = segmentoDe(emisor);
    const [tomado] = await base.como(duena, (tx) =>
      tx.consulta<{ numero: string }>('select public.next_dte_number($1, $2) as numero', [
        DEMO.panaderia,
        segmento,
      ]),
    );
    const numeroControl = generateNumeroControl(tipo, segmento, tomado!.numero);
    const documento = conIdentificacion(listo, { numeroControl });
    const columnas = columnasDelDocumento(documento);
    await insertar(base, 'public.dtes', {
      ...deLaFila,
      ...columnas,
      ...(contingencia && {
        status: 'transitorio',
        is_contingency: true,
        contingency_event_id: contingencia.id,
        tipo_contingencia: contingencia.tipo_contingencia,
        transitorio_desde: cuando,
      }),
    });
    const firma = await firmarFila({ dteId: id, companyId: DEMO.panaderia });
    if ('error' in firma) throw new Error(firma.error);
    await base.consulta('update public.dtes set signature = $2 where id = $1', [
      id,
      firma.signature,
    ]);
    const rechazado = desenlace === 'nrcRechazado' || desenlace === 'numeroTomado';
    if (contingencia) sinSello.push(id);
    else {
      await preparar(base, desenlace, numeroControl);
      await enviar(id, !rechazado);
    }
    const { fecEmi } = documento.identificacion;
    const total = columnas.total ?? 0;
    hechos.push({ tipo, codigo, dia: fecEmi, total });

    if (!rechazado && tiposDte[tipo].cobra && solicitud.paymentCondition === 1)
      await insertar(base, 'public.payments', {
        id,
        company_id: DEMO.panaderia,
        location_id: solicitud.locationId,
        amount: total,
        payment_method: solicitud.paymentMethod,
        channel: 'directo',
        dte_id: id,
        payer_email: solicitud.clientEmail,
        payer_name: solicitud.clientName,
        created_by: deLaFila.created_by_user_id,
        payment_date: fecEmi,
        created_at: cuando,
      });
    if (desenlace === 'anulado') await pedir(anularDte, { dte_id: id, ...QUIEN_ANULA });
    if (desenlace === 'retorno')
      await pedir(eventoRetorno, {
        dte_id: id,
        motivo: 'retorno_bienes',
        items: [{ codigoGeneracion: codigo, compra: 12, ivaItem: 1.38 }],
      });
  }

  await entornoActual.run(entorno, async () => {
    for (const [i, pedido] of PEDIDOS.entries()) await emitir(pedido, DEMO.documento(i + 1));
    for (const id of sinSello) await enviar(id);
  });
  await base.transaccion(async (tx) => {
    for (const sentencia of A_SU_DIA) await tx.consulta(sentencia, [DEMO.panaderia]);
    await tx.consulta('delete from simulador.hacienda');
    await tx.consulta('delete from auth.sessions where id = $1', [duena.claims.session_id]);
  });
}
