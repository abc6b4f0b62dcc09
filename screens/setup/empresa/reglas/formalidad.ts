import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';

/** A formal business is registered for VAT, which its NRC shows. */
export type Formalidad = 'formal' | 'informal';

type Texto = string | null | undefined;

export const tieneNrc = (nrc: Texto): boolean => soloDigitos(nrc) !== '';

export const formalidadDeEmpresa = (empresa: { nrc?: Texto } | null | undefined): Formalidad =>
  tieneNrc(empresa?.nrc) ? 'formal' : 'informal';

/** What is stored of the NRC: an informal business has none, whatever its form still holds. */
export const camposDeFormalidad = (identidad: Formalidad, nrc: string) => ({
  nrc: identidad === 'formal' ? textoONull(nrc) : null,
});
