/*
 * Takes the typed receptor from its checks to the step of the items. Errors go to the caller
 * first, and a single one stops the run. Then related documents of another NIT are dropped, which
 * stops a note but not other types. What is left is whether to offer saving the client. Each path
 * that goes on ends in `seguir`, so the draft has the receptor before the navigation starts.
 */
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { irAlPaso } from '../irAlPaso';
import { RECEPTOR } from '../porTipo';
import { documentosAjenos } from './documentosAjenos';
import { esGrande, type Receptor } from './receptor';
import { clienteConocido, type ErroresDelReceptor, erroresDelReceptor } from './reglaDeContinuar';

interface Opciones {
  borrador: Borrador;
  receptor: Receptor;
  navigation: NavegacionApp;
  /**
   * Gets an empty object when nothing is wrong, so marks from an earlier press can be cleared.
   */
  alHallarErrores: (errores: ErroresDelReceptor) => void;
}

/** Drops the chosen documents that are not of this NIT, and says so. Answers whether there were any. */
export function soltarLoAjeno(nit: string): boolean {
  // Read at the moment of the call: this is a plain function, not a hook, and cannot subscribe to
  // the store.
  const { draft, updateDraftDetails } = useInvoiceStore.getState();
  const ajenos = draft && documentosAjenos(draft, nit);
  if (!ajenos) return false;
  updateDraftDetails(ajenos.sinEllos);
  showAlert('Cambiaste de cliente', ajenos.mensaje, [{ text: 'Entendido' }]);
  return true;
}

/** The step's button: checks what was typed, writes it into the draft and goes on. */
export function useContinuar({ borrador, receptor, navigation, alHallarErrores }: Opciones) {
  // May be undefined; the offer to save is then skipped and the step just goes on.
  const companyId = useProfileStore((s) => s.company?.id);
  const seguir = () => {
    useInvoiceStore.getState().updateClient(receptor);
    irAlPaso(navigation, 'AddItems');
  };
  // `alTerminar` goes on before it looks at the result, so a client that could not be saved costs
  // a notice and not the document.
  const guardar = useAccion(
    (company: string) =>
      useClientStore.getState().createClient(company, {
        name: receptor.client_name.trim(),
        nit: receptor.client_nit,
        nrc: receptor.client_nrc,
        cod_actividad: receptor.client_cod_actividad,
        desc_actividad: receptor.client_desc_actividad,
        phone: receptor.client_phone || null,
        email: receptor.client_email || null,
        department: receptor.client_departamento,
        municipality: receptor.client_municipio,
        distrito: receptor.client_distrito,
        address: receptor.client_direccion,
        is_grande_contribuyente: esGrande(receptor),
      }),
    {
      alTerminar: (guardado) => {
        seguir();
        if (!guardado)
          showAlert(
            'El cliente no se guardó',
            'Tu documento sigue igual. Puedes agregarlo después desde Clientes.',
          );
      },
    },
  );

  const handleContinue = () => {
    const errores = erroresDelReceptor(receptor, borrador.document_type);
    alHallarErrores(errores);
    if (Object.keys(errores).length > 0) return;
    // A note has to name its documents anew on this step; a liquidation does on the next.
    if (soltarLoAjeno(receptor.client_nit) && RECEPTOR[borrador.document_type].referencia) return;
    const { ofreceGuardarlo } = RECEPTOR[borrador.document_type];
    const { clients, loading, error } = useClientStore.getState();
    // One who is saved already would be saved twice.
    const sinLeer = clients.length === 0 && (loading || !!error);
    // An empty list proves nothing while it loads or after an error: 0 clients with `loading` true
    // skip the question, 0 clients read without error lead to it.
    if (!ofreceGuardarlo || !companyId || sinLeer || clienteConocido(clients, receptor))
      return seguir();
    // Both buttons lead on. The cancel style leaves out the saving, not the step.
    showAlert(
      '¿Guardar cliente?',
      'Para agilizar tus próximas facturas, ¿quieres guardar este cliente?',
      [
        { text: 'No guardar', style: 'cancel', onPress: seguir },
        { text: 'Sí, guardar', onPress: () => guardar.hacer(companyId) },
      ],
    );
  };
  return { handleContinue, guardando: guardar.ocupado };
}
