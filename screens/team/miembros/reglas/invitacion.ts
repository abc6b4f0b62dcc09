import { diaSV } from '@/lib/utils/fechas/diaSV';
import { leerFecha } from '@/lib/utils/fechas/fechaEscrita';
import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { esTelefono } from '@/lib/utils/texto/esTelefono';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

interface Invitacion {
  nombre: string;
  correo: string;
  telefono?: string;
}

type Veredicto = { ok: true } | { ok: false; campo: keyof Invitacion; problema: string };

/** The first problem only. */
export function validarInvitacion({ nombre, correo, telefono }: Invitacion): Veredicto {
  const mal = (campo: keyof Invitacion, problema: string) =>
    ({ ok: false, campo, problema }) as const;
  const digitos = soloDigitos(telefono);
  if (!nombre.trim()) return mal('nombre', 'Escribe el nombre de la persona.');
  if (!correo.trim())
    return mal('correo', 'El correo es obligatorio: ahí le llega su código para entrar.');
  if (!esCorreo(correo.trim())) return mal('correo', 'Ese correo no parece estar completo.');
  if (digitos && !esTelefono(digitos))
    return mal(
      'telefono',
      'El teléfono debe ser de El Salvador: 8 dígitos y empieza con 2, 6 o 7.',
    );
  return { ok: true };
}

export function camposDeLaInvitacion({ nombre, correo, telefono }: Invitacion) {
  const digitos = soloDigitos(telefono);
  return {
    full_name: nombre.trim(),
    email: correo.trim().toLowerCase(),
    phone: digitos ? `+503${digitos}` : null,
  };
}

export function leerFechaDeIngreso(
  texto: string,
  ahora: Date,
): { ok: true; iso: string | null } | { ok: false; motivo: string } {
  const escrita = texto.trim();
  if (!escrita) return { ok: true, iso: null };
  if (!/^\d\d\/\d\d\/\d{4}$/.test(escrita))
    return { ok: false, motivo: 'Escribe la fecha como día/mes/año: 15/03/2021.' };
  const iso = leerFecha(escrita);
  if (!iso) return { ok: false, motivo: 'Esa fecha no existe en el calendario.' };
  if (iso < '1950') return { ok: false, motivo: 'Revisa el año de ingreso.' };
  if (iso > diaSV(ahora))
    return { ok: false, motivo: 'La fecha de ingreso no puede estar en el futuro.' };
  return { ok: true, iso };
}
