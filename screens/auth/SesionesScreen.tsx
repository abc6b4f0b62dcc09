/*
 * Lists where the account is open, with a second tab for the team when there is one. A single load
 * feeds both tabs, and useCierres gets the reload function, as does pulling the page down. The
 * closing state is shared by both lists.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCarga } from '@/lib/hooks/useCarga';
import { Aviso, Cab, Cargando, Cuerpo, H1, Pantalla, Segmento } from '@/ui';
import { MiEquipo } from './sesiones/MiEquipo';
import { MisAparatos } from './sesiones/MisAparatos';
import { leerSesiones } from './sesiones/servidor';
import { useCierres } from './sesiones/useCierres';

/**
 * The literal types from "as const" keep the tab values in line with the two that the state
 * accepts.
 */
const PESTANAS = [
  { valor: 'mios', etiqueta: 'Mis aparatos' },
  { valor: 'equipo', etiqueta: 'Mi equipo' },
] as const;

/** Where the account is open, and the way to close it there. */
export function SesionesScreen() {
  const { datos, error, recargar } = useCarga(leerSesiones, []);
  const cierres = useCierres(recargar);
  const [elegida, setElegida] = useState<'mios' | 'equipo'>('mios');
  const equipo = datos?.equipo ?? [];
  // The chosen tab counts only while there is a team. Should a reload bring an empty one, the tab
  // selector disappears, and without this fallback the person would be stuck on 'equipo'.
  const pestana = equipo.length > 0 ? elegida : 'mios';

  return (
    <Pantalla>
      <Cuerpo alRecargar={recargar}>
        <Cab titulo="Seguridad" />
        <H1 style={e.titulo}>Dónde está abierta tu cuenta</H1>
        {equipo.length > 0 && (
          <Segmento
            etiqueta="De quién son los aparatos"
            opciones={PESTANAS}
            valor={pestana}
            alCambiar={setElegida}
            style={e.pestanas}
          />
        )}
        {!datos && !error && <Cargando alto={74} />}
        {error && (
          <Aviso tono="error" titulo="No pudimos leer tus sesiones" style={e.aviso}>
            {error}
          </Aviso>
        )}
        {pestana === 'mios' ? (
          <MisAparatos sesiones={datos?.sesiones ?? null} sinLeer={!!error} cierres={cierres} />
        ) : (
          <MiEquipo equipo={equipo} cierres={cierres} />
        )}
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  titulo: { marginTop: 22 },
  pestanas: { marginTop: 18 },
  aviso: { marginTop: 18 },
});
