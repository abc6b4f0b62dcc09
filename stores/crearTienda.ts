import { create, type StateCreator } from 'zustand';
import { alVaciarLaMemoria } from './vaciarLaMemoria';

/** A shared store that goes back to its initial state when the person signs out. */
export function crearTienda<T>(crear: StateCreator<T>) {
  const tienda = create<T>()(crear);
  alVaciarLaMemoria(() => tienda.setState(tienda.getInitialState(), true));
  return tienda;
}
