import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Edicion } from './empresa/Edicion';
import { Registro } from './empresa/Registro';
import { SinEmpresa } from './SinEmpresa';

/** Registers a new business step by step, or edits the one there is. */
export function CompanyInfoScreen(props: PropsDe<'CompanyInfo'>) {
  const empresa = useProfileStore((s) => s.company);
  if (props.route.params?.editMode !== true) return <Registro {...props} />;
  // Editing never creates a business.
  if (!empresa) return <SinEmpresa seccion="Información de empresa" {...props} />;
  return <Edicion {...props} empresa={empresa} />;
}
