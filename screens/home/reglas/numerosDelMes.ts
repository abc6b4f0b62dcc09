import type { NumerosDelNegocio } from '../servidor';

export interface NumerosDelMes {
  documentos: number;
  facturado: number;
  /** A member of the team sees their own. */
  propios: boolean;
}

/** The month's figures that concern whoever looks. The backend says who that is. */
export const numerosDelMes = (numeros: NumerosDelNegocio): NumerosDelMes =>
  numeros.callerRole === 'employee'
    ? { documentos: numeros.personalInvoices, facturado: numeros.personalBilled, propios: true }
    : {
        documentos: numeros.businessInvoicesThisMonth,
        facturado: numeros.totalBilled,
        propios: false,
      };
