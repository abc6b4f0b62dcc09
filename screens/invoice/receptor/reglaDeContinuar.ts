import type { Cliente } from '@/lib/api/filas';
import { getCountryByCode } from '@/lib/fiscal/catalogos/paises';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { esNrc } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import type { Borrador } from '@/stores/factura/borrador';
import { validateClientInfo } from '@/validation/reglasDeEntrada';
import { hasValidDocument, validateDraft } from '@/validation/validateDraft';
import { enFrase } from '../enFrase';
import { RECEPTOR } from '../porTipo';
import type { NombreDeCampo } from '../porTipo/receptor';
import { numeroDe, type Receptor } from './receptor';

type Lleno = (receptor: Receptor, borrador: Borrador) => boolean;

/** What each field is called in a sentence, and whether it is filled in; those that always hold a choice are left out. */
const CAMPOS: Partial<Record<NombreDeCampo, [nombre: string, lleno: Lleno]>> = {
  nrc: ['el NRC', (r) => esNrc(r.client_nrc)],
  actividad: [
    'la actividad económica',
    (r) => r.client_cod_actividad.length === 5 && r.client_desc_actividad !== '',
  ],
  correo: ['el correo', (r) => r.client_email.includes('@')],
  departamento: ['el departamento', (r) => r.client_departamento !== ''],
  municipio: ['el municipio', (r) => r.client_municipio !== ''],
  distrito: ['el distrito', (r) => r.client_distrito !== ''],
  direccion: ['la dirección', (r) => r.client_direccion.trim() !== ''],
  pais: ['el país', (_, borrador) => !!getCountryByCode(borrador.client_cod_pais)],
};

/** More would be the form read out. */
const SE_NOMBRAN = 3;

/** What keeps the step's button off, in a sentence: everything that the labels call required. */
export function loQueFaltaDelReceptor(receptor: Receptor, borrador: Borrador): string | null {
  const { anonimo, referencia, campos } = RECEPTOR[borrador.document_type];
  const nombre = receptor.client_name.trim();
  const faltan = [
    referencia && borrador.documentos_relacionados.length === 0 && 'el documento que corriges',
    nombre.length < 3 &&
      !(anonimo && nombre === '') &&
      (nombre ? 'un nombre de 3 letras o más' : 'el nombre'),
    !anonimo &&
      !hasValidDocument(receptor) &&
      (numeroDe(receptor) ? 'el número de documento completo' : 'el número de documento'),
    ...Object.entries(campos).map(([campo, { exigido }]) => {
      const [que, lleno] = CAMPOS[campo as NombreDeCampo] ?? [];
      return exigido && lleno?.(receptor, borrador) === false && que;
    }),
  ].filter((falta) => !!falta);
  if (faltan.length === 0) return null;
  const sobran = faltan.length - SE_NOMBRAN;
  const dichos = sobran > 1 ? [...faltan.slice(0, SE_NOMBRAN), `${sobran} datos más`] : faltan;
  return enFrase(dichos);
}

export type ErroresDelReceptor = Partial<Record<keyof Receptor, string>>;

/** Documents carry an address with its three places or none: half of one would vanish unseen. */
function direccionSuelta(receptor: Receptor, tipo: TipoDte): ErroresDelReceptor {
  const { anonimo, campos } = RECEPTOR[tipo];
  const { client_departamento, client_municipio, client_distrito } = receptor;
  const completa = client_departamento && client_municipio && client_distrito;
  if (anonimo || !campos.departamento || completa || !receptor.client_direccion.trim()) return {};
  return {
    client_direccion:
      'Elige también departamento, municipio y distrito, o deja vacía la dirección.',
  };
}

/** A saved client brings an NRC along that the step does not show, but the document's rules may forbid. */
function inscritoEnIva(receptor: Receptor, tipo: TipoDte): ErroresDelReceptor {
  if (RECEPTOR[tipo].campos.nrc) return {};
  const sobra = validateDraft({ document_type: tipo, ...receptor }).find(
    ({ field }) => field === 'client_nrc',
  );
  return sobra ? { client_nit: sobra.message } : {};
}

/** What is wrong with the forms of what was typed. An empty field is the other rule's matter. */
export function erroresDelReceptor(receptor: Receptor, tipo: TipoDte): ErroresDelReceptor {
  const veredicto = validateClientInfo(receptor, tipo);
  const observaciones = veredicto.success ? [] : veredicto.error.errors;
  return {
    ...Object.fromEntries(
      observaciones
        .map(({ path: [campo], message }) => [campo, message] as const)
        .filter(([campo]) => receptor[campo as keyof Receptor] !== ''),
    ),
    ...direccionSuelta(receptor, tipo),
    ...inscritoEnIva(receptor, tipo),
  };
}

/** The saved client with the same NIT or NRC, whatever dashes they were stored with. */
export function clienteConocido(
  clientes: readonly Cliente[],
  { client_nit, client_nrc }: Receptor,
): Cliente | undefined {
  const mismo = (uno: string | null, otro: string) =>
    sinGuiones(otro) !== '' && sinGuiones(uno) === sinGuiones(otro);
  return clientes.find(({ nit, nrc }) => mismo(nit, client_nit) || mismo(nrc, client_nrc));
}
