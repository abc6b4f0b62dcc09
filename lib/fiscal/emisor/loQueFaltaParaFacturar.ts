import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

type Texto = string | null | undefined;

/** What a business may be stored without, though the authority then takes no invoice of it. */
export const loQueFaltaParaFacturar = ({ nrc, email }: { nrc?: Texto; email?: Texto }): string[] =>
  [
    !soloDigitos(nrc) &&
      'Tu NRC: Hacienda lo exige en cada Factura y Crédito Fiscal. Agrégalo cuando te registres en IVA.',
    !email?.trim() && 'El correo del negocio: va en cada documento.',
  ].filter((falta) => falta !== false);
