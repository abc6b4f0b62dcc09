import { showAlert } from '@/lib/device/showAlert';
import { useProfileStore } from '@/stores/useProfileStore';
import { type FormularioDeEmpresa, filaDeEmpresa } from './reglas/formulario';

export const SIN_GUARDAR = 'No se pudo guardar la información. Por favor intenta de nuevo.';

export const alFallar = (mensaje: string) => showAlert('Error', mensaje);

const tienda = () => useProfileStore.getState();

/** Stores a new business; one that exists already is changed. Throws unless the app then has it. */
export async function registrarEmpresa(datos: FormularioDeEmpresa): Promise<void> {
  const fila = filaDeEmpresa(datos);
  if (tienda().company) return tienda().updateCompany(fila);
  try {
    await tienda().createCompany(fila, datos.logoUrl);
  } catch (error) {
    // Its answer may have been lost: then the business exists, and the backend takes no second one.
    await tienda().loadCompany();
    if (!tienda().company) throw error;
    await tienda().updateCompany(fila);
  }
  const { company, error } = tienda();
  if (!company) throw new Error(error ?? SIN_GUARDAR);
  if (datos.logoUrl && !company.logo_url)
    showAlert('Tu logo no se subió', 'Todo lo demás quedó guardado. Súbelo después desde Ajustes.');
}
