import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { Borrador } from '@/stores/factura/borrador';
import { conReferencias } from '../referencias/conReferencias';

/** What a draft lets go of when its receptor gets another NIT, and how that is told; null for nothing. */
export function documentosAjenos(borrador: Borrador, nit: string) {
  const esOtro = (suyo: string | null | undefined) =>
    !!suyo && soloDigitos(suyo) !== soloDigitos(nit);
  if (borrador.documentos_relacionados.some(({ receptorNit }) => esOtro(receptorNit)))
    return {
      sinEllos: conReferencias(borrador, []),
      mensaje:
        'Los documentos que habías elegido son de otro NIT y se quitaron de la nota. Elige uno de este cliente.',
    };
  if (borrador.lc_items.length > 0 && esOtro(borrador.client_nit))
    return {
      sinEllos: { lc_items: [] },
      mensaje:
        'Los documentos que habías elegido eran de otro mandante y se quitaron de la liquidación. Elige los de este.',
    };
  return null;
}
