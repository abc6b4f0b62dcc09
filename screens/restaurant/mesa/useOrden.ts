/*
 * Keeps the chosen payer and the open sheet for one table, and turns touches into calls on
 * `comanda`. Each render judges the choice again against the current accounts and derives the
 * destination and the assignment from that verdict, so the handlers act on what the last render
 * saw. Without a destination, the menu handlers lead to a new account if the verdict allows one,
 * and to an alert otherwise.
 */
import { useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import type { Cuenta } from '../reglas/filas';
import {
  asignacionDeLinea,
  type Destino,
  destinoDeLaOrden,
  type Plato,
  puedeTomarOrden,
} from '../reglas/orden';
import type { Comanda } from './comanda';

const NO_RECIBE = 'Esta mesa no puede recibir más platos.';

type Abierto = { que: 'carta' } | { que: 'cuenta'; problema: string | null } | null;

export type Orden = ReturnType<typeof useOrden>;

/** Where the next dish goes, and what a touch on the menu or on a line does about it. */
export function useOrden(comanda: Comanda, cuentas: readonly Cuenta[]) {
  const [elegido, elegir] = useState<Destino | null>(null);
  const [abierto, abrir] = useState<Abierto>(null);
  const veredicto = puedeTomarOrden(cuentas, elegido);
  const { reciben, abrirCuenta, porQueNo } = veredicto;
  const destino = destinoDeLaOrden(veredicto, elegido);
  // Stays empty while there is no destination; adding and moving read that as a refusal.
  const asignacion = destino && asignacionDeLinea(destino, reciben);
  const pedirCuenta = (problema: string | null = null) => abrir({ que: 'cuenta', problema });

  return {
    veredicto,
    destino,
    /** For a sentence: "Ana", "compartir entre 3". */
    paraQuien:
      destino?.tipo === 'compartir'
        ? `compartir entre ${reciben.length}`
        : (cuentas.find(({ id }) => id === destino?.id)?.nombre ?? ''),
    elegir,
    abierto,
    cerrar: () => abrir(null),
    pedirCuenta,

    abrirLaCarta() {
      if (destino) abrir({ que: 'carta' });
      else if (abrirCuenta) pedirCuenta(porQueNo);
      else showAlert('No se puede agregar', porQueNo ?? NO_RECIBE);
    },
    agregarDeLaCarta(plato: Plato) {
      // The return matters: what follows is for a dish that has nobody to pay for it.
      if (asignacion) return void comanda.agregar(plato, asignacion);
      showAlert(abrirCuenta ? 'Falta una cuenta' : 'No se puede agregar', porQueNo ?? NO_RECIBE);
      if (abrirCuenta) pedirCuenta(porQueNo);
    },
    // Unlike adding, removing goes ahead without a destination and hands over the empty
    // assignment.
    quitarDeLaCarta: (plato: Plato) => void comanda.quitar(plato.id, asignacion),
    moverLinea(id: string) {
      // A stray touch must not hand a dish to whoever happens to be first.
      if (!elegido) return;
      if (asignacion) comanda.mover(id, asignacion);
      else showAlert('No se puede mover', porQueNo ?? 'Esa cuenta ya no recibe platos.');
    },
  };
}
