/*
 * Turns stored clients into receivers for a document of type '03' and ranks them by how ready they
 * are for it. Each client is converted once, the draft validation runs on the result, and the
 * issues it reports give both the rank and the short text of what is missing.
 */
import type { Cliente } from '@/lib/api/filas';
import { porNombre } from '@/lib/utils/texto/claveDeOrden';
import { datosDeCliente } from '@/screens/invoice/receptor/receptor';
import { type DraftIssue, validateDraft } from '@/validation/validateDraft';
import type { Contribuyente } from '../../venta/borradorDeLaVenta';

/**
 * A null or absent large-taxpayer flag becomes false, so the field is a plain boolean.
 */
export const receptorDeContribuyente = (cliente: Cliente): Contribuyente => ({
  ...datosDeCliente('03', cliente),
  client_is_gc: !!cliente.is_grande_contribuyente,
});

/** By the same rules that the last look at a document applies. */
export const loQueFaltaParaElCredito = (
  receptor: Contribuyente,
  emisorNit: string | null,
): DraftIssue[] =>
  validateDraft({ ...receptor, document_type: '03' }, { emisorNit }).filter(
    ({ step }) => step === 'cliente',
  );

/**
 * Two fields share 'NIT' and two share 'actividad', since the cashier sees each pair as one thing
 * to ask for.
 */
const EN_CORTO: Partial<Record<string, string>> = {
  client_name: 'nombre',
  client_document: 'NIT',
  client_tipo_documento: 'NIT',
  client_nrc: 'NRC',
  client_cod_actividad: 'actividad',
  client_desc_actividad: 'actividad',
  client_departamento: 'departamento',
  client_municipio: 'municipio',
  client_distrito: 'distrito',
  client_direccion: 'dirección',
};

/**
 * The set drops repeated labels: issues on both activity fields give one 'actividad'. A field
 * outside the table reads 'un dato', so no issue goes unmentioned.
 */
export const faltanEnCorto = (faltas: readonly DraftIssue[]): string =>
  [...new Set(faltas.map(({ field }) => EN_CORTO[field] ?? 'un dato'))].join(', ');

export interface Candidato {
  cliente: Cliente;
  receptor: Contribuyente;
  faltas: DraftIssue[];
}

/**
 * With no issues the NRC is not looked at here; it splits just the incomplete ones.
 */
const grupoDe = ({ cliente, faltas }: Candidato) => (faltas.length === 0 ? 0 : cliente.nrc ? 1 : 2);

/** Complete ones first, then those with an NRC; by name within each group. */
export const candidatosDe = (clientes: readonly Cliente[], emisorNit: string | null): Candidato[] =>
  porNombre(clientes)
    .map((cliente) => {
      const receptor = receptorDeContribuyente(cliente);
      // The sort is stable, so the name order from `porNombre` survives inside each group; sorting
      // by name afterwards would undo the groups.
      return { cliente, receptor, faltas: loQueFaltaParaElCredito(receptor, emisorNit) };
    })
    .sort((uno, otro) => grupoDe(uno) - grupoDe(otro));
