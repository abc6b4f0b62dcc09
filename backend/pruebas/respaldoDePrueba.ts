import type { SupabaseClient } from '@supabase/supabase-js';
import { abrirSesion, crearPersona } from '@/backend/seed/crear';
import type { Persona } from '../server/base';
import { arrancarServidor, type OpcionesDelServidor, type Servidor } from '../server/servidor';
import { FRECUENTES } from '../server/tareas';
import { clienteComo } from './clienteDePrueba';

export interface PersonaDePrueba {
  id: string;
  email: string;
  /** Signed in, as the app's own client would be. */
  cliente: SupabaseClient;
  /** For `base.como`. */
  persona: Persona;
}

export interface Respaldo extends Servidor {
  /** Somebody new with an open session; an address made up when none is given. */
  persona(datos?: { email?: string }): Promise<PersonaDePrueba>;
}

let cuantas = 0;

/**
 * For tests that call the clock's functions themselves: now and then a pass of the server's own would just have
 * their work in hand, and the call would return before it is done.
 */
export function pararElReloj(): void {
  for (const tarea of Object.values(FRECUENTES)) tarea.segundos = 3600;
}

/** A fresh backend of one's own on a free port, with an empty database in memory. */
export async function respaldoDePrueba(opciones: OpcionesDelServidor = {}): Promise<Respaldo> {
  const servidor = await arrancarServidor(opciones);
  return {
    ...servidor,
    async persona({ email = `persona${++cuantas}@ejemplo.test` } = {}) {
      const { id } = await crearPersona(servidor.base, { correo: email });
      const persona = await abrirSesion(servidor.base, { id, correo: email });
      return { id, email, persona, cliente: clienteComo(servidor, persona) };
    },
  };
}
