import { useEffect, useState } from 'react';
import { escucharRed } from '@/lib/device/red';

/** Whether documents go out or wait: "espera" only when the device knows that it is not connected. */
export type Senal = 'ok' | 'espera';

export function useSenalDeRed(): Senal {
  const [senal, setSenal] = useState<Senal>('ok');
  useEffect(() => escucharRed(({ desconectado }) => setSenal(desconectado ? 'espera' : 'ok')), []);
  return senal;
}
