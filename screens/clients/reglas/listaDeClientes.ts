import type { Cliente } from '@/lib/api/filas';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { sinTildes } from '@/lib/utils/texto/buscarTexto';
import { claveDeOrden } from '@/lib/utils/texto/claveDeOrden';
import type { Resumenes } from '@/lib/ventas/historialDelCliente';
import { idFiscal } from '@/lib/ventas/historialDelCliente';

/** A client with what searching and sorting compare, made once and not at every key. */
export interface ClientePreparado {
  cliente: Cliente;
  texto: string;
  numeros: string;
  orden: string;
}

export const prepararClientes = (clientes: readonly Cliente[]): ClientePreparado[] =>
  clientes.map((cliente) => ({
    cliente,
    texto: sinTildes(
      [cliente.name, cliente.commercial_name, cliente.email].filter(Boolean).join('\n'),
    ),
    numeros: `${idFiscal(cliente.nit)}\n${idFiscal(cliente.nrc)}`,
    orden: claveDeOrden(cliente.name),
  }));

/** By name, trade name or e-mail, and by the digits of NIT and NRC when some were typed. */
export function buscarClientes(
  preparados: readonly ClientePreparado[],
  consulta: string,
): readonly ClientePreparado[] {
  const clave = sinTildes(consulta.trim());
  if (!clave) return preparados;
  const digitos = idFiscal(clave);
  return preparados.filter(
    ({ texto, numeros }) => texto.includes(clave) || (!!digitos && numeros.includes(digitos)),
  );
}

const comparar = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);

/** Favourites first, then those who bought last, then by name. */
export function ordenarClientes(
  preparados: readonly ClientePreparado[],
  resumenes: Resumenes | null,
): ClientePreparado[] {
  const ultima = ({ cliente }: ClientePreparado) => resumenes?.[cliente.id]?.ultima ?? '';
  return [...preparados].sort(
    (a, b) =>
      Number(b.cliente.is_favorite) - Number(a.cliente.is_favorite) ||
      comparar(ultima(b), ultima(a)) ||
      comparar(a.orden, b.orden),
  );
}

/** Clients saved today or in the seven days before. */
export function nuevosDeLaSemana(clientes: readonly Cliente[], ahora: Date): number {
  const desde = diaSV(ahora.getTime() - 7 * 86_400_000);
  const hoy = diaSV(ahora);
  return clientes.filter(({ created_at }) => {
    const dia = diaSV(created_at);
    return dia >= desde && dia <= hoy;
  }).length;
}
