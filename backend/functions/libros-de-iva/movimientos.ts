import { signoDeVenta } from '@/lib/fiscal/tiposDte';
import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { entorno } from '../_comun/entorno';
import { cifra, lista, type Registro, registro } from '../_comun/representacion/lectura';

export type Montos = Record<
  'exentas' | 'noSujetas' | 'gravadas' | 'exportaciones' | 'excluidos' | 'iva' | 'otros' | 'retenido' | 'total',
  Centavos
>;

/** A document, a simplified invoice, a return or a purchase, as a book takes it. */
export interface Movimiento {
  clase: 'dte' | 'simplificada' | 'retorno' | 'compra';
  /** Of a return: the type of the document that it goes back on. */
  tipo: string | null;
  dia: string;
  numero: string | null;
  codigo: string | null;
  sello: string | null;
  nombre: string | null;
  nit: string | null;
  nrc: string | null;
  anulado: boolean;
  /** Net of VAT; negative where it subtracts, and nothing where it was invalidated. */
  montos: Montos;
}

type Fila = Omit<Movimiento, 'montos'> & { iva: number; resumen: Registro | null };

const DEL_MES = `
  select m.clase, m.tipo, m.dia, m.anulado, m.iva, coalesce(d.control_number, f.correlativo::text) as numero,
         coalesce(e.event_code, d.generation_code) as codigo, coalesce(e.seal, d.seal) as sello,
         coalesce(d.client_name, p.supplier_name) as nombre, coalesce(d.client_nit, d.client_dui) as nit,
         d.client_nrc as nrc,
         case m.clase when 'dte' then d.dte_json -> 'resumen' when 'retorno' then e.event_json -> 'resumen'
           else json_build_object('totalGravada', coalesce(f.total, p.total)) end as resumen
    from privado.movimientos_de_iva($1, $2) m
    left join public.dte_events e on m.clase = 'retorno' and e.id = m.id
    left join public.dtes d on d.id = coalesce(e.dte_id, m.id)
    left join public.fsv_documentos f on m.clase = 'simplificada' and f.id = m.id
    left join public.purchases p on m.clase = 'compra' and p.id = m.id
   order by m.dia, f.correlativo, d.control_number, m.id`;

function montosDe({ clase, tipo, anulado, iva: deLaFila, resumen }: Fila): Montos {
  const r = registro(resumen);
  const subtrae = clase === 'retorno' || signoDeVenta(tipo) < 0;
  const suma = (...valores: unknown[]) =>
    anulado ? 0 : valores.reduce<number>((s, valor) => s + (subtrae ? -1 : 1) * aCentavos(cifra(valor)), 0);
  const iva = suma(deLaFila);
  const ivaAdentro = clase !== 'dte' || tipo === '01';
  const esExportacion = tipo === '11';
  const partes = {
    exentas: suma(r.totalExenta) - suma(r.descuExenta),
    noSujetas: suma(r.totalNoSuj) - suma(r.descuNoSuj),
    gravadas: esExportacion ? 0 : suma(r.totalGravada) - suma(r.descuGravada) - (ivaAdentro ? iva : 0),
    exportaciones: esExportacion ? suma(r.montoTotalOperacion) : 0,
    excluidos: tipo === '14' ? suma(r.totalCompraExcluidos ?? r.subTotal) : 0,
    iva,
    otros: suma(...lista(r.tributos).map(({ codigo, valor }) => (codigo === '20' ? 0 : valor))),
  };
  const total = Object.values(partes).reduce((uno, otro) => uno + otro);
  return { ...partes, retenido: suma(r.ivaRete, r.reteRenta), total };
}

/** `mes` is the month's first day. */
export async function movimientosDelMes(companyId: string, mes: string): Promise<Movimiento[]> {
  const filas = await entorno().consulta<Fila>(DEL_MES, [companyId, mes]);
  return filas.map((fila) => ({ ...fila, montos: montosDe(fila) }));
}
