import {
  DONDE_SE_CAMBIA_LA_CLAVE_API_MH,
  LARGO_CLAVE_API_MH,
  revisarClaveApiMh,
} from '@/lib/fiscal/emisor/revisarClaveApiMh';

interface Ayuda {
  texto: string;
  tono: 'ok' | 'aviso' | null;
}

/** What stands under the field of the API password while it is typed; `cual` begins it when empty. */
export function ayudaDeLaClave(clave: string, cual = 'La contraseña de la API que creaste'): Ayuda {
  const { minimo, maximo } = LARGO_CLAVE_API_MH;
  if (!clave)
    return {
      texto: `${cual} en ${DONDE_SE_CAMBIA_LA_CLAVE_API_MH}: de ${minimo} a ${maximo} caracteres, con mayúscula y un carácter especial.`,
      tono: null,
    };
  const { puedeGuardar, avisos } = revisarClaveApiMh(clave);
  if (!avisos.length)
    return { texto: `${clave.length} caracteres, con mayúscula y carácter especial.`, tono: 'ok' };
  const igual = puedeGuardar ? ' Si así la creaste en el portal, guárdala igual.' : '';
  return { texto: avisos.join(' ') + igual, tono: 'aviso' };
}
