/*
 * Decides when the client form may appear: at once for a new client, or as soon as the client
 * named by the route is found in the store. Until then it asks the store to read the company's
 * clients and shows a spinner, and if the client is still absent after that read, a notice says
 * so.
 */
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import type { PropsDe } from '@/lib/navegacion';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Cab, Cargando, Cuerpo, Pantalla, Vacio } from '@/ui';
import { FormularioDeCliente } from './FormularioDeCliente';

/** A new client, or an edited one once it is known. */
export function ClienteFormScreen(props: PropsDe<'ClienteForm'>) {
  const clientId = props.route.params?.clientId;
  const companyId = useProfileStore((s) => s.company?.id);
  const fetchClients = useClientStore((s) => s.fetchClients);
  const guardado = useClientStore((s) => s.clients.find(({ id }) => id === clientId));
  // The form is filled once: what is read later changes nothing under the person's hands.
  const original = useRef<Cliente>(undefined);
  // Runs at every render, so a client that only arrives with the read below is still caught. The
  // first one found is kept even if the store's list later loses it.
  original.current ??= guardado;
  const [buscado, setBuscado] = useState(false);

  const falta = !!clientId && !original.current;
  useEffect(() => {
    // Without a company id nothing is asked; the effect runs again once the id arrives.
    if (falta && companyId) fetchClients(companyId).then(() => setBuscado(true));
  }, [falta, companyId, fetchClients]);

  if (!falta) return <FormularioDeCliente {...props} original={original.current} />;
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Editar cliente" />
        <View style={{ alignItems: 'center', paddingTop: 80 }}>
          {buscado ? (
            <Vacio arte="dte01" titulo="Este cliente ya no está en tu lista" />
          ) : (
            <Cargando alto={22} />
          )}
        </View>
      </Cuerpo>
    </Pantalla>
  );
}
