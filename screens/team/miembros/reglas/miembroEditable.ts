/** A member's row as the sheet holds it while it is edited, and back. */
import type { Leida } from '@/lib/api/filas';
import { duiChecksumValido } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { escribirFecha } from '@/lib/utils/fechas/fechaEscrita';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { camposDeLaInvitacion, leerFechaDeIngreso, validarInvitacion } from './invitacion';

export const COLUMNAS_PARA_EDITAR =
  'id, full_name, dui, phone, email, role, is_active, can_cancel_dtes, user_id, assigned_locations, avatar_url, created_at, hire_date, department, monthly_salary, hourly_rate, pay_type, afp_id, isss_id';
export type MiembroEditable = Leida<'company_users', typeof COLUMNAS_PARA_EDITAR>;

export const PARA_QUE_LA_FECHA =
  'Con ella se calculan el aguinaldo (15, 19 o 21 días según su antigüedad), las vacaciones y la prestación por renuncia.';

export const montoEscrito = (monto: number | null | undefined): string =>
  monto ? formatNumber(monto) : '';

export const formularioDe = (miembro: MiembroEditable | null) => ({
  full_name: miembro?.full_name ?? '',
  email: miembro?.email ?? '',
  phone: miembro?.phone?.replace('+503', '') ?? '',
  dui: miembro?.dui ?? '',
  role: miembro?.role ?? 'employee',
  can_cancel_dtes: miembro?.can_cancel_dtes ?? false,
  assigned_location_id: miembro?.assigned_locations[0] ?? '',
  department: miembro?.department ?? '',
  hire_date: escribirFecha(miembro?.hire_date),
  pay_type: miembro?.pay_type ?? 'monthly',
  monthly_salary: montoEscrito(miembro?.monthly_salary),
  hourly_rate: montoEscrito(miembro?.hourly_rate),
  afp_id: miembro?.afp_id ?? '',
  isss_id: miembro?.isss_id ?? '',
});
export type Formulario = ReturnType<typeof formularioDe>;

/** The columns to write, or the first problem as an alert. */
export function leerFormulario(f: Formulario, ahora: Date) {
  const alerta = (titulo: string, mensaje: string) => ({ ok: false, titulo, mensaje }) as const;
  const invitacion = { nombre: f.full_name, correo: f.email, telefono: f.phone };
  const veredicto = validarInvitacion(invitacion);
  if (!veredicto.ok) return alerta('Falta algo', veredicto.problema);
  if (f.dui && !duiChecksumValido(soloDigitos(f.dui)))
    return alerta(
      'DUI inválido',
      'Ese número no pasa el dígito verificador. Revisa que esté completo y bien tecleado: son 9 dígitos.',
    );
  const ingreso = leerFechaDeIngreso(f.hire_date, ahora);
  if (!ingreso.ok) return alerta('Fecha de ingreso', ingreso.motivo);
  if (!ingreso.iso && (f.monthly_salary.trim() || f.hourly_rate.trim()))
    return alerta('Falta la fecha de ingreso', `${PARA_QUE_LA_FECHA} Escríbela como día/mes/año.`);
  const columnas = {
    ...camposDeLaInvitacion(invitacion),
    dui: textoONull(f.dui),
    role: f.role,
    can_cancel_dtes: f.can_cancel_dtes,
    assigned_locations: f.assigned_location_id ? [f.assigned_location_id] : [],
    department: textoONull(f.department),
    hire_date: ingreso.iso,
    pay_type: f.pay_type,
    monthly_salary: leerMonto(f.monthly_salary),
    hourly_rate: leerMonto(f.hourly_rate),
    afp_id: textoONull(f.afp_id),
    isss_id: textoONull(f.isss_id),
  };
  return { ok: true, columnas } as const;
}
