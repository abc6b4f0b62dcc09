import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

/** Tells whether the device is connected, now and at every change; undefined while it is unknown. */
export function observarRed(alCambiar: (conectada: boolean | undefined) => void): () => void {
  let vivo = true;
  const contar = ({ isConnected }: NetworkState) => {
    if (vivo) alCambiar(isConnected);
  };
  const escucha = addNetworkStateListener(contar);
  getNetworkStateAsync()
    .then(contar)
    .catch(() => {});
  return () => {
    vivo = false;
    escucha.remove();
  };
}
