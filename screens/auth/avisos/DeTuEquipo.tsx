/*
 * Lets the owner choose which team events send a notice. The saved choices are loaded once per
 * user, and changes made here are laid over them instead of reloading. A change shows first, is
 * then saved, and is turned back with an alert if saving fails.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useCarga } from '@/lib/hooks/useCarga';
import { Ayuda, Fila, Giro, Grupo, Interruptor, NoCargo, Sec } from '@/ui';
import { EJEMPLO } from './ejemplo';
import { type AvisosDelEquipo, elegirAviso, leerAvisosDelEquipo } from './servidor';

/**
 * Each cual is at once the row's key, the field read from the loaded choices and the name sent
 * when saving.
 */
const FILAS: readonly { cual: keyof AvisosDelEquipo; titulo: string; detalle: string }[] = [
  {
    cual: 'acceso_equipo',
    titulo: 'Cuando alguien entra a Quintavela',
    detalle:
      'Con alerta fuerte si entra desde un aparato nuevo: si no fue esa persona, le cierras la sesión.',
  },
  {
    cual: 'entrada_equipo',
    titulo: 'Cuando alguien marca entrada',
    detalle: `«${EJEMPLO.titulo} · ${EJEMPLO.detalle}».`,
  },
  {
    cual: 'salida_equipo',
    titulo: 'Cuando alguien marca salida',
    detalle: 'Con las horas que trabajó.',
  },
];

/** What the owner hears of the team. Each switch changes at once and goes back when it is not saved. */
export function DeTuEquipo({ userId }: { userId: string }) {
  const { datos, error, recargar } = useCarga(() => leerAvisosDelEquipo(userId), [userId]);
  // Only the switches touched here; a row absent from it shows its loaded value.
  const [cambios, setCambios] = useState<Partial<AvisosDelEquipo>>({});
  // Marks rows being saved. Their switch gives way to a spinner, so the same row cannot be changed
  // twice at once, while the others stay usable.
  const [guardando, setGuardando] = useState<Partial<AvisosDelEquipo>>({});

  async function cambiar(cual: keyof AvisosDelEquipo, valor: boolean) {
    setCambios((antes) => ({ ...antes, [cual]: valor }));
    setGuardando((antes) => ({ ...antes, [cual]: true }));
    try {
      await elegirAviso(userId, cual, valor);
    } catch {
      // The value before a flip is its opposite, so no copy of it is kept.
      setCambios((antes) => ({ ...antes, [cual]: !valor }));
      showAlert('No se guardó', 'Revisa tu conexión e inténtalo de nuevo.');
    }
    // Reached after success and failure alike, because the catch does not throw again; otherwise
    // the spinner would stay.
    setGuardando((antes) => ({ ...antes, [cual]: false }));
  }
  // A switch reads the change first, then the loaded value, then false. As ?? skips only null and
  // undefined, a change to false still wins over a loaded true. Until the choices are loaded, the
  // switches are off limits.
  return (
    <>
      <Sec chica titulo="De tu equipo" />
      {error && !datos && (
        <NoCargo titulo="No pudimos leer lo que elegiste" alReintentar={recargar} style={e.aviso} />
      )}
      <Grupo sangria={16}>
        {FILAS.map(({ cual, titulo, detalle }) => (
          <Fila
            key={cual}
            titulo={titulo}
            tituloLibre
            detalle={detalle}
            detalleLibre
            derecha={
              guardando[cual] ? (
                <Giro />
              ) : (
                <Interruptor
                  etiqueta={titulo}
                  apagado={!datos}
                  valor={cambios[cual] ?? datos?.[cual] ?? false}
                  alCambiar={(valor) => cambiar(cual, valor)}
                />
              )
            }
          />
        ))}
      </Grupo>
      <Ayuda>Te avisamos en todos los aparatos donde activaste los avisos.</Ayuda>
    </>
  );
}

const e = StyleSheet.create({ aviso: { marginBottom: 12 } });
