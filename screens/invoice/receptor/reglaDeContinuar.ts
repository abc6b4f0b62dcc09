import type { Cliente } from '@/lib/api/filas';
import { getCountryByCode } from '@/lib/fiscal/catalogos/paises';
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import { esNrc } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import type { Borrador } from '@/stores/factura/borrador';
import { validateClientInfo } from '@/validation/reglasDeEntrada';
import { hasValidDocument } from '@/validation/validateDraft';
import { RECEPTOR } from '../porTipo';
import type { NombreDeCampo } from '../porTipo/receptor';
import type { Receptor } from './datosDelReceptor';

/** Whether a field has been filled in; those that always hold a choice are left out. */
const LLENO: Partial<Record<NombreDeCampo, (receptor: Receptor, borrador: Borrador) => boolean>> = {
  nrc: (r) => esNrc(r.client_nrc),
  actividad: (r) => r.client_cod_actividad.length === 5 && r.client_desc_actividad !== '',
  correo: (r) => r.client_email.includes('@'),
  departamento: (r) => r.client_departamento !== '',
  municipio: (r) => r.client_municipio !== '',
  distrito: (r) => r.client_distrito !== '',
  direccion: (r) => r.client_direccion.trim() !== '',
  pais: (_, borrador) => !!getCountryByCode(borrador.client_cod_pais),
};

/** Enables the step's button: everything that its labels call required is there. */
export function sePuedeContinuar(receptor: Receptor, borrador: Borrador): boolean {
  const { anonimo, referencia, campos } = RECEPTOR[borrador.document_type];
  const nombre = receptor.client_name.trim();
  if (anonimo ? nombre.length === 1 || nombre.length === 2 : nombre.length < 3) return false;
  if (!anonimo && !hasValidDocument(receptor)) return false;
  if (referencia && borrador.documentos_relacionados.length === 0) return false;
  return Object.entries(campos).every(
    ([campo, { exigido }]) =>
      !exigido || (LLENO[campo as NombreDeCampo]?.(receptor, borrador) ?? true),
  );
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
