import { useState } from 'react';
import { esTexto, validateField } from './reglas/companySchema';
import {
  type ClaveDelFormulario,
  type FormularioDeEmpresa,
  problemasDe,
} from './reglas/formulario';

export interface Formulario {
  datos: FormularioDeEmpresa;
  cambiar: (cambios: Partial<FormularioDeEmpresa>) => void;
  /** The person has left a field: from now on its fault shows. */
  dejar: (clave: ClaveDelFormulario) => void;
  errorDe: (clave: ClaveDelFormulario) => string | null;
  problemas: ReturnType<typeof problemasDe>;
  /** The field that the person came to fill in: the keyboard opens on it. */
  buscado?: ClaveDelFormulario;
}

/** What the fields of a group get. */
export interface PropsDeGrupo {
  formulario: Formulario;
  /** The keyboard opens on the first of them. */
  enfocar?: boolean;
}

/** The company form while it is filled. What is stored later changes nothing under the person's hands. */
export function useFormulario(inicial: () => FormularioDeEmpresa): Formulario {
  const [datos, setDatos] = useState(inicial);
  const [dejados, setDejados] = useState<ReadonlySet<string>>(new Set());
  const problemas = problemasDe(datos);
  return {
    datos,
    problemas,
    cambiar: (cambios) => {
      setDatos((antes) => ({ ...antes, ...cambios }));
      setDejados((antes) => new Set([...antes].filter((clave) => !(clave in cambios))));
    },
    dejar: (clave) => setDejados((antes) => new Set(antes).add(clave)),
    errorDe: (clave) => {
      const problema = dejados.has(clave) && problemas[clave];
      if (!problema) return null;
      return esTexto(clave) ? validateField(clave, datos[clave]) : problema;
    },
  };
}
