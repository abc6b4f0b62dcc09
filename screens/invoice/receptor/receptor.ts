import type { Cliente } from '@/lib/api/filas';
import {
  limpiarDocumento,
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { isGrandesContribuyente } from '@/lib/fiscal/catalogos/grandesContribuyentes';
import { lugarEnNombres } from '@/lib/fiscal/territorio/lugarEnNombres';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { buscarTexto } from '@/lib/utils/texto/buscarTexto';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { type Borrador, borradorNuevo } from '@/stores/factura/borrador';
import { RECEPTOR } from '../porTipo';
import type { DireccionDelDocumento } from '../referencias/servidor';

const CAMPOS = [
  'client_name',
  'client_tipo_documento',
  'client_nit',
  'client_dui',
  'client_nrc',
  'client_cod_actividad',
  'client_desc_actividad',
  'client_phone',
  'client_email',
  'client_departamento',
  'client_municipio',
  'client_distrito',
  'client_direccion',
] as const satisfies readonly (keyof Borrador)[];

/** What the second step holds until its button is pressed: the draft's fields under their names. */
export type Receptor = Pick<Borrador, (typeof CAMPOS)[number]>;

/** The receptor of a draft, with an identity document that its type admits. */
export function receptorDe(borrador: Borrador): Receptor {
  const receptor = Object.fromEntries(CAMPOS.map((campo) => [campo, borrador[campo]])) as Receptor;
  const admitidos: readonly string[] = tiposDte[borrador.document_type].identidades;
  return admitidos.includes(receptor.client_tipo_documento)
    ? receptor
    : { ...receptor, client_tipo_documento: admitidos[0]! };
}

export const numeroDe = (receptor: Receptor): string =>
  receptor.client_tipo_documento === TIPO_DOC_DUI ? receptor.client_dui : receptor.client_nit;

export const conNumero = ({ client_tipo_documento }: Receptor, numero: string) =>
  client_tipo_documento === TIPO_DOC_DUI ? { client_dui: numero } : { client_nit: numero };

/** Another kind of document has another number, and only a NIT goes with an NRC. */
export const conTipoDeDocumento = (tipo: string): Partial<Receptor> => ({
  client_tipo_documento: tipo,
  client_nit: '',
  client_dui: '',
  ...(tipo !== TIPO_DOC_NIT && { client_nrc: '' }),
});

/** The authority's list decides, and it goes by NIT. */
export const esGrande = ({ client_tipo_documento, client_nit }: Receptor): boolean =>
  client_tipo_documento === TIPO_DOC_NIT && isGrandesContribuyente(client_nit);

/** Eight digits, whatever dashes or country code came with them; abroad there are other forms. */
export const telefonoPara = (tipo: TipoDte, texto: string): string =>
  RECEPTOR[tipo].extranjero
    ? texto.slice(0, 50)
    : soloDigitos(texto)
        .replace(/^503(?=\d{8})/, '')
        .slice(0, 8);

/** The whole receptor again; its kind of document stays where the type admits no NIT. */
export function datosDeCliente(
  tipo: TipoDte,
  cliente: Cliente,
): Omit<Receptor, 'client_tipo_documento'> & Partial<Receptor> {
  const { departamento, municipio, distrito } = lugarEnNombres(cliente);
  const admitidos: readonly string[] = tiposDte[tipo].identidades;
  return {
    ...(admitidos.includes(TIPO_DOC_NIT) && { client_tipo_documento: TIPO_DOC_NIT }),
    client_name: cliente.name,
    client_nit: limpiarDocumento(TIPO_DOC_NIT, cliente.nit),
    client_dui: '',
    client_nrc: cliente.nrc ?? '',
    client_cod_actividad: cliente.cod_actividad ?? '',
    client_desc_actividad: cliente.desc_actividad ?? '',
    client_phone: telefonoPara(tipo, cliente.phone ?? ''),
    client_email: cliente.email ?? '',
    client_departamento: departamento,
    client_municipio: municipio,
    client_distrito: distrito,
    client_direccion: cliente.address ?? '',
  };
}

/** The receptor of a document that a note refers to, as that document and its row keep it. */
export interface ReceptorReferido {
  name?: string | null;
  nit?: string | null;
  nrc?: string | null;
  email?: string | null;
  phone?: string | null;
  codActividad?: string | null;
  descActividad?: string | null;
  direccion?: DireccionDelDocumento | null;
}

/** The whole receptor: what the document doesn't know is emptied, since it was somebody else's. */
export function datosReferidos(tipo: TipoDte, referido: ReceptorReferido): Receptor {
  const digitos = soloDigitos(referido.nit);
  const { direccion } = referido;
  const { departamento, municipio, distrito } = lugarEnNombres({
    department: direccion?.departamento,
    municipality: direccion?.municipio,
    distrito: direccion?.distrito,
  });
  return {
    client_name: referido.name ?? '',
    client_tipo_documento: TIPO_DOC_NIT,
    client_nit: digitos.length >= 14 ? nitConGuiones(digitos.slice(0, 14)) : (referido.nit ?? ''),
    client_dui: '',
    client_nrc: referido.nrc ?? '',
    client_cod_actividad: referido.codActividad ?? '',
    client_desc_actividad: referido.descActividad ?? '',
    client_phone: telefonoPara(tipo, referido.phone ?? ''),
    client_email: referido.email ?? '',
    client_departamento: departamento,
    client_municipio: municipio,
    client_distrito: distrito,
    client_direccion: direccion?.complemento ?? '',
  };
}

/** Whether leaving the step would lose anything, typed on it or on a later one. */
export function hayAlgoEscrito(receptor: Receptor, borrador: Borrador): boolean {
  const nuevo = borradorNuevo(borrador.document_type, borrador.dte_id);
  const escrito = (uno: object) => JSON.stringify({ ...uno, client_tipo_documento: null });
  return escrito({ ...borrador, ...receptor }) !== escrito(nuevo);
}

const SUGERENCIAS_DE_ENTRADA = 10;
const SUGERENCIAS = 8;

/**
 * Saved clients that the name may mean; the usual ones before anything is written. Whoever bears that very
 * name is offered while `faltaSuNumero`: the document has nothing else of them.
 */
export function clientesSugeridos(
  clientes: readonly Cliente[],
  nombre: string,
  faltaSuNumero = false,
): Cliente[] {
  const escrito = nombre.trim().toLowerCase();
  if (!escrito) return clientes.slice(0, SUGERENCIAS_DE_ENTRADA);
  return buscarTexto(clientes, nombre, ({ name }) => name)
    .filter(({ name }) => faltaSuNumero || name.trim().toLowerCase() !== escrito)
    .slice(0, SUGERENCIAS);
}
