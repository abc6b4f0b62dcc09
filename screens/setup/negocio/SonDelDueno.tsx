import { Aviso } from '@/ui';

/** What a member of the team reads above settings that are shown but not theirs to change. */
export const SonDelDueno = () => (
  <Aviso tono="neutro" icono="candado" titulo="Sólo lectura" style={{ marginTop: 18 }}>
    Estos ajustes los cambia únicamente el dueño del negocio.
  </Aviso>
);
