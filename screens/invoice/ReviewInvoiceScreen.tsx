/*
 * Shows the review of the current draft, and nothing while there is none. Revision is keyed by
 * dte_id, so another draft mounts it afresh.
 */
import type { PropsDe } from '@/lib/navegacion';
import { Revision } from './revisar/Revision';
import { useBorrador } from './useBorrador';
import { usePreguntarPorLaFactura } from './usePreguntarPorLaFactura';

/** Last step: a look at the whole, and the button that sends it. */
export function ReviewInvoiceScreen({ navigation, route }: PropsDe<'ReviewInvoice'>) {
  const borrador = useBorrador(navigation);
  // The question is off without a draft and once the draft is submitted.
  usePreguntarPorLaFactura(!!borrador && borrador.status !== 'submitted');
  return (
    borrador && (
      <Revision
        key={borrador.dte_id}
        borrador={borrador}
        navigation={navigation}
        autoEmitir={route.params?.autoEmitir === true}
        deCaja={route.params?.deCaja}
      />
    )
  );
}
