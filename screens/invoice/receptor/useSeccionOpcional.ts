/*
 * Decides when the optional fields open: on entering if the type says so or the draft already has
 * client data, 300 ms after the name reaches 3 characters, or by a button. Nothing here sets
 * `abierta` or `conNombre` back to false, so shortening the name closes nothing.
 */
import { useEffect, useRef, useState } from 'react';
import { pulsoDe } from '@/lib/device/haptica';
import type { Borrador } from '@/stores/factura/borrador';
import { RECEPTOR } from '../porTipo';

const NOMBRE_SUFICIENTE = 3;
const ESPERA_MS = 300;

/** When the fields below the name show. Once open they stay. */
export function useSeccionOpcional(borrador: Borrador, nombre: string) {
  const { seAbre } = RECEPTOR[borrador.document_type];
  const [abierta, setAbierta] = useState(
    () =>
      seAbre === 'alEntrar' ||
      !!(
        borrador.client_nit ||
        borrador.client_dui ||
        borrador.client_nrc ||
        borrador.client_phone ||
        borrador.client_email ||
        borrador.client_departamento
      ),
  );
  const [conNombre, setConNombre] = useState(nombre.length >= NOMBRE_SUFICIENTE);
  // False when the name was long enough at the start, so a draft that is opened again gives no
  // pulse.
  const primera = useRef(!conNombre);
  if (!conNombre && nombre.length >= NOMBRE_SUFICIENTE) setConNombre(true);

  useEffect(() => {
    if (!conNombre || !primera.current) return;
    primera.current = false;
    pulsoDe('exito');
  }, [conNombre]);
  useEffect(() => {
    if (!conNombre || seAbre !== 'alEscribir') return;
    const espera = setTimeout(() => setAbierta(true), ESPERA_MS);
    return () => clearTimeout(espera);
  }, [conNombre, seAbre]);

  return {
    abierta,
    abrir: () => setAbierta(true),
    /** The button that opens it by hand is due. */
    seOfrece: conNombre && !abierta && seAbre === 'aPedido',
  };
}
