import { Component, type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { enReposo } from '@/lib/device/enReposo';

/** A notice that fails is put out for the rest of the run; the app behind it goes on. */
class SinRomperLaApp extends Component<{ children: ReactNode }, { apagado: boolean }> {
  state = { apagado: false };

  static getDerivedStateFromError() {
    return { apagado: true };
  }

  componentDidCatch(error: Error) {
    console.warn('[actualizacion] el aviso falló y se apagó:', error.message);
  }

  render() {
    return this.state.apagado ? null : this.props.children;
  }
}

/** Over every screen, and loaded once the first of them has drawn. */
export function AvisoDeActualizacion() {
  const [Aviso, setAviso] = useState<ComponentType | null>(null);
  useEffect(
    () =>
      enReposo(() => {
        import('./actualizacion/Aviso').then(
          (modulo) => setAviso(() => modulo.Aviso),
          () => undefined,
        );
      }),
    [],
  );
  return <SinRomperLaApp>{Aviso && <Aviso />}</SinRomperLaApp>;
}
