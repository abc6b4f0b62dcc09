import { deCorrido } from '@/lib/utils/deCorrido';
import type { Ambiente } from '../fiscal/ambientes';
import {
  Cuentas,
  type DocumentoDeCliente,
  idFiscal,
  POR_PARTE,
  seMuestra,
} from './historialDelCliente';

interface Cliente {
  id: string;
  nit?: string | null;
  nrc?: string | null;
}

export type ResumenDeCliente = Pick<Cuentas, 'facturado' | 'documentos' | 'compras' | 'ultima'>;
export type Resumenes = ReadonlyMap<string, ResumenDeCliente>;

/** Several clients may hold the same number. */
function indice(clientes: readonly Cliente[], numero: (cliente: Cliente) => string) {
  const ids = new Map<string, string[]>();
  for (const cliente of clientes) {
    const clave = numero(cliente);
    if (!clave) continue;
    const iguales = ids.get(clave);
    if (iguales) iguales.push(cliente.id);
    else ids.set(clave, [cliente.id]);
  }
  return ids;
}

/**
 * The figures of every client in one pass over the documents. It pauses after each part, so that
 * whoever runs it on a phone can let the screen answer in between.
 */
export function* resumenPorPartes(
  documentos: readonly DocumentoDeCliente[],
  clientes: readonly Cliente[],
  ambiente: Ambiente | null,
): Generator<undefined, Resumenes> {
  const porNit = indice(clientes, ({ nit }) => idFiscal(nit));
  yield;
  const porNrc = indice(clientes, ({ nrc }) => idFiscal(nrc));
  const cuentas = new Map(clientes.map(({ id }) => [id, new Cuentas()]));
  for (let i = 0; i < documentos.length; i++) {
    if (i % POR_PARTE === 0) yield;
    const documento = documentos[i]!;
    if (!seMuestra(documento, ambiente)) continue;
    const quienes = new Set([
      ...(porNit.get(idFiscal(documento.client_nit)) ?? []),
      ...(porNit.get(idFiscal(documento.client_dui)) ?? []),
      ...(porNrc.get(idFiscal(documento.client_nrc)) ?? []),
    ]);
    for (const id of quienes) cuentas.get(id)!.agregar(documento);
  }
  return cuentas;
}

export const resumenDeClientes = (...datos: Parameters<typeof resumenPorPartes>): Resumenes =>
  deCorrido(resumenPorPartes(...datos));
