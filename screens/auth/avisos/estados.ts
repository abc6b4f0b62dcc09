/*
 * Maps each state that this device's notices can be in to the words, icon and optional button that
 * present it. The table is keyed by the state type itself, so a state added to that type stops
 * this from compiling until it has an entry here.
 */
import type { EstadoDeAvisos } from '@/lib/push/avisos';
import type { NombreDeIcono } from '@/ui/iconos/trazos';

interface FichaDeEstado {
  titulo: string;
  texto: string;
  icono: NombreDeIcono;
  /**
   * Set for `activos` alone; the other entries leave it out instead of saying false.
   */
  bien?: boolean;
  /** What the button offers that turns notices on. */
  boton?: string;
}

export const ESTADOS: Record<EstadoDeAvisos, FichaDeEstado> = {
  activos: {
    titulo: 'Este aparato recibe avisos',
    texto: 'Te llegan aunque Quintavela esté cerrado.',
    icono: 'campana',
    bien: true,
  },
  apagados: {
    titulo: 'Este aparato todavía no recibe avisos',
    texto: 'Actívalos para enterarte al momento de lo que pasa en tu negocio.',
    icono: 'campana',
    boton: 'Activar avisos en este aparato',
  },
  bloqueados: {
    titulo: 'Los avisos están bloqueados',
    texto:
      'Los bloqueaste en el teléfono. Toca el botón para abrir los ajustes y permitir las notificaciones de Quintavela.',
    icono: 'candado',
    boton: 'Abrir los ajustes del teléfono',
  },
  'no-disponible': {
    titulo: 'Este aparato no puede recibir avisos',
    texto:
      'Pasa en los navegadores y en los emuladores. En la app de Quintavela para Android sí llegan.',
    icono: 'alerta',
  },
};
