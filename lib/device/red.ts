import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

export interface EstadoDeRed {
  conectado: boolean;
  /** The device says so; false while the state is still unknown. */
  desconectado: boolean;
  /** Connected, but the device says that nothing can be reached. */
  sinInternet: boolean;
}

const leer = ({ isConnected, isInternetReachable }: NetworkState): EstadoDeRed => ({
  conectado: isConnected === true,
  desconectado: isConnected === false,
  sinInternet: isInternetReachable === false,
});

/** Reports the state of the network now and at each change. Answers the function that stops it. */
export function escucharRed(alCambiar: (estado: EstadoDeRed) => void): () => void {
  let escuchando = true;
  const avisar = (estado: NetworkState) => {
    if (escuchando) alCambiar(leer(estado));
  };
  getNetworkStateAsync().then(avisar, () => undefined);
  const suscripcion = addNetworkStateListener(avisar);
  return () => {
    escuchando = false;
    suscripcion.remove();
  };
}

export const hayRed = (siNoSeSabe = false): Promise<boolean> =>
  getNetworkStateAsync().then(
    (estado) => leer(estado).conectado,
    () => siNoSeSabe,
  );
