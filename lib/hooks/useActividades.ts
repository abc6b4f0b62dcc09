import { useEffect, useState } from 'react';
import { avisarPaginaVieja } from '../actualizacion/avisarPaginaVieja';

type Catalogo = typeof import('@/lib/fiscal/catalogos/actividades');

let cargado: Catalogo | null = null;

/** The economic activities with their look-ups; null while the list is on its way. */
export function useActividades(): Catalogo | null {
  const [catalogo, setCatalogo] = useState(cargado);
  useEffect(() => {
    if (catalogo) return;
    let vigente = true;
    let espera: ReturnType<typeof setTimeout>;
    const cargar = () =>
      import('@/lib/fiscal/catalogos/actividades').then(
        (modulo) => {
          cargado = modulo;
          if (vigente) setCatalogo(modulo);
        },
        // In the browser the list comes over the network, which may be away for a moment.
        (error) => {
          if (vigente && !avisarPaginaVieja(error)) espera = setTimeout(cargar, 3_000);
        },
      );
    void cargar();
    return () => {
      vigente = false;
      clearTimeout(espera);
    };
  }, [catalogo]);
  return catalogo;
}
