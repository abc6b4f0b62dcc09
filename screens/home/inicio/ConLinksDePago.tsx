/*
 * Shows the payment-links widget over the children it wraps, and keeps the sheet for a new link at
 * hand. The paso of useCobrosConTarjeta decides whether links are asked for, and useLinksDePago
 * brings what the widget draws. The children are mounted from the first render and merely turn
 * transparent and untouchable while the wait lasts, so their own loading is not held back.
 */
import { useNavigation } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Link } from '@/lib/cobros/links';
import type { PropsDe } from '@/lib/navegacion';
import { useCobrosConTarjeta } from '@/screens/pos/cobros/useCobrosConTarjeta';
import { mandarLink } from '@/screens/pos/cobros/useCompartirLink';
import { empezarLink, HojaNuevoLink } from '@/screens/pos/links/HojaNuevoLink';
import { useLinksDePago } from '@/screens/pos/links/useLinksDePago';
import { WidgetDeLinks } from '@/screens/pos/links/WidgetDeLinks';
import { toque } from '@/ui';

const PACIENCIA_MS = 1500;

/**
 * The links widget above its children. On a phone that remembers no links they stay unseen for the
 * moment that the first list takes, so that the widget pushes nothing away from under a finger.
 */
export function ConLinksDePago({ children }: { children: ReactNode }) {
  const navigation = useNavigation<PropsDe<'Home'>['navigation']>();
  const cobros = useCobrosConTarjeta();
  const activo = cobros.paso !== 'conectar';
  const { resumen, ahora, cargando, fallo } = useLinksDePago({ activo });
  const [nuevo, setNuevo] = useState(false);
  const [tarda, setTarda] = useState(false);
  // The wait ends with whichever comes first: the list, a failure or the 1500 ms. Nothing sets
  // tarda back to false, so once patience has run out a later load cannot hide the children again.
  const esperando = cargando && !fallo && !tarda;
  useEffect(() => {
    if (!esperando) return;
    const plazo = setTimeout(() => setTarda(true), PACIENCIA_MS);
    return () => clearTimeout(plazo);
  }, [esperando]);

  const verLinks = (link?: Link) => {
    toque();
    // A link in any estado but 'vivo', or no link at all, opens the screen without parameters, so
    // nothing is opened on arrival.
    navigation.navigate('LinksDePago', link?.estado === 'vivo' ? { abrir: link.id } : undefined);
  };
  return (
    <>
      {activo && !cargando && (
        <WidgetDeLinks
          resumen={resumen}
          ahora={ahora}
          cobros={cobros}
          alVerTodos={() => verLinks()}
          alAbrir={verLinks}
          alNuevoLink={() => setNuevo(true)}
          alReenviar={mandarLink}
        />
      )}
      <View style={esperando && e.sinVer}>{children}</View>
      <HojaNuevoLink
        visible={nuevo}
        alCerrar={() => setNuevo(false)}
        alElegir={(destino) => {
          toque('medio');
          // Closed before moving on, since this screen may stay mounted underneath and would still
          // show the sheet on return.
          setNuevo(false);
          empezarLink(navigation, destino);
        }}
      />
    </>
  );
}

const e = StyleSheet.create({ sinVer: { opacity: 0, pointerEvents: 'none' } });
