/** What the profile and company store asks of the backend. A missing row is null, a failure throws. */
import {
  COLUMNAS_EMPRESA,
  COLUMNAS_LUGAR,
  COLUMNAS_MIEMBRO,
  COLUMNAS_PERFIL,
  type Empresa,
  type Lugar,
  type Miembro,
  type Nueva,
  type Perfil,
} from '@/lib/api/filas';
import { llamar } from '@/lib/api/invocar';
import { datosDe, filaDe, yaExiste } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';

const ahora = () => new Date().toISOString();

/** False once another tab has let somebody else in: what was read since is not this person's. */
export async function sigueAdentro(usuario: string): Promise<boolean> {
  const { data } = await supabase.auth.getSession();
  return data.session?.user.id === usuario;
}

const leerPerfil = (usuario: string) =>
  filaDe<Perfil>(
    supabase
      .from('profiles')
      .select(COLUMNAS_PERFIL)
      .eq('id', usuario)
      // A lost connection is told at once: the client would try for seven seconds first.
      .retry(false)
      .maybeSingle(),
  );

async function crearPerfil(usuario: string): Promise<Perfil> {
  const { data: acceso } = await supabase.auth.getUser();
  if (!acceso.user) throw new Error('Tu sesión se cerró. Vuelve a entrar.');
  const respuesta = await supabase
    .from('profiles')
    .insert({
      id: usuario,
      phone: acceso.user.phone ?? '',
      full_name: null,
      onboarding_completed: false,
      onboarding_step: 'company_info',
    })
    .select(COLUMNAS_PERFIL)
    .maybeSingle();
  // Two first loads at once: the other one has created it.
  if (yaExiste(respuesta.error)) {
    const perfil = await leerPerfil(usuario);
    if (perfil) return perfil;
  }
  return datosDe(respuesta);
}

export const leerOCrearPerfil = async (usuario: string): Promise<Perfil> =>
  (await leerPerfil(usuario)) ?? crearPerfil(usuario);

export const cambiarPerfil = async (id: string, cambios: Partial<Perfil>): Promise<Perfil> =>
  datosDe(
    await supabase
      .from('profiles')
      .update({ ...cambios, updated_at: ahora() })
      .eq('id', id)
      .select('*')
      .maybeSingle(),
  );

export const leerEmpresa = (donde: { id: string } | { owner_id: string }) =>
  filaDe<Empresa>(
    supabase.from('companies').select(COLUMNAS_EMPRESA).match(donde).retry(false).maybeSingle(),
  );

export const crearEmpresa = async (campos: Partial<Empresa>): Promise<Empresa> =>
  datosDe(
    await supabase
      .from('companies')
      .insert(campos as Nueva<'companies'>)
      .select(COLUMNAS_EMPRESA)
      .maybeSingle(),
  );

export const cambiarEmpresa = async (id: string, cambios: Partial<Empresa>): Promise<Empresa> =>
  datosDe(
    await supabase
      .from('companies')
      .update({ ...cambios, updated_at: ahora() })
      .eq('id', id)
      .select(COLUMNAS_EMPRESA)
      .maybeSingle(),
  );

/** The person's own row in a team. */
export const leerMiembro = (usuario: string) =>
  filaDe<Miembro>(
    supabase
      .from('company_users')
      .select(COLUMNAS_MIEMBRO)
      .eq('user_id', usuario)
      .eq('is_active', true)
      .order('created_at', { ascending: false })
      .limit(1)
      .maybeSingle(),
  );

/** Teams that wrote the address which the sign-in has proven, and have had no answer yet. */
export const leerInvitaciones = async () =>
  datosDe(await supabase.rpc('mis_invitaciones').retry(false));

export type Invitacion = Awaited<ReturnType<typeof leerInvitaciones>>[number];

/** Touches no row when the invitation was taken back, or an earlier try got through. */
export async function aceptarInvitacion(id: string, usuario: string): Promise<void> {
  datosDe(
    await supabase.from('company_users').update({ user_id: usuario }).eq('id', id).select('id'),
  );
}

export async function rechazarInvitaciones(ids: string[]): Promise<void> {
  const { error } = await supabase.rpc('rechazar_invitaciones', { p_invitaciones: ids });
  if (error) throw error;
}

export const leerLugares = (empresa: string) =>
  filaDe<Lugar[]>(
    supabase
      .from('locations')
      .select(COLUMNAS_LUGAR)
      .eq('company_id', empresa)
      .eq('is_active', true)
      .order('is_main', { ascending: false })
      .order('created_at', { ascending: true }),
  );

/** The backend sends one welcome to each company, to its owner's address. */
export async function mandarBienvenida(empresa: Empresa, ownerName: string): Promise<void> {
  const { data } = await supabase.auth.getSession();
  const { error } = await llamar('send-welcome-email', {
    companyId: empresa.id,
    ownerEmail: empresa.email || data.session?.user.email || '',
    ownerName,
    companyName: empresa.legal_name || '',
  });
  if (error) throw error;
}
