import { useEffect, useState } from 'react';
import { mensajeDe } from '@/lib/api/respuestas';
import { esTelefono } from '@/lib/utils/texto/esTelefono';
import { type Reconocimiento, reconocer } from './reglas/reconocer';
import { consultarNumero } from './servidor';

/** Asks who a number belongs to as soon as it is complete. An answer for an earlier number is dropped. */
export function useReconocimiento(digitos: string) {
  const [reconocimiento, setReconocimiento] = useState<Reconocimiento>({ estado: 'idle' });
  const [vez, setVez] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks again.
  useEffect(() => {
    if (!esTelefono(digitos)) return setReconocimiento({ estado: 'idle' });
    setReconocimiento({ estado: 'checking' });
    let vigente = true;
    const responder = (r: Reconocimiento) => vigente && setReconocimiento(r);
    consultarNumero(`+503${digitos}`).then(
      (numero) => responder(reconocer(numero)),
      (error) =>
        responder({
          estado: 'sin_respuesta',
          motivo: mensajeDe(error, 'No pudimos revisar tu número.'),
        }),
    );
    return () => {
      vigente = false;
    };
  }, [digitos, vez]);
  return { reconocimiento, preguntarOtraVez: () => setVez(vez + 1) };
}
