/*
 * Asks somebody whose address was written into one or more teams whether they join. Accepting
 * sends the chosen invitation, then opens the account again, and the destination that comes back
 * decides between staying here with a fresh list and leaving for another screen. Refusing turns
 * down the whole list and goes on to registering a business. Each button is off while the other's
 * action runs, so a yes and a no never overlap.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { aceptarInvitacion, rechazarInvitaciones } from '@/stores/servidorDePerfil';
import { useInvitacionesStore } from '@/stores/useInvitacionesStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Ayuda,
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Eleccion,
  Pantalla,
  Pie,
  Titulo,
} from '@/ui/onboarding';
import { abrirCuenta } from './abrirCuenta';
import { useSalir } from './eliminacion/useSalir';

/** Anybody may write any address into a team: nobody joins one without having said yes. */
export function InvitacionScreen({ navigation, route }: PropsDe<'Invitacion'>) {
  const prefillEmail = route.params?.prefillEmail;
  const usuario = useProfileStore((s) => s.profile?.id);
  // As they were on opening: the store lets go of them before this screen has left.
  const [invitaciones, setInvitaciones] = useState(
    () => useInvitacionesStore.getState().invitaciones,
  );
  // Id of the invitation tapped; it counts only when there are several to choose from.
  const [marcada, setMarcada] = useState<string>();
  const varias = invitaciones.length > 1;
  // One invitation is chosen without a tap. With two, nothing is chosen until a tap, so the join
  // button stays off; an empty list, or a marked id that a refreshed list no longer holds, also
  // gives undefined.
  const elegida = varias ? invitaciones.find(({ id }) => id === marcada) : invitaciones[0];
  const salir = useSalir(navigation);

  const unirse = useAccion(
    async () => {
      if (elegida && usuario) await aceptarInvitacion(elegida.id, usuario);
      // Has to follow the acceptance: it reloads the profile and picks the destination from the
      // company and role found then.
      return abrirCuenta(prefillEmail);
    },
    {
      alTerminar: (destino) => {
        // The list here is a copy, so staying on this screen needs the store's new one put in by
        // hand. Any other destination replaces the whole stack, and going back cannot return to
        // this question.
        if (destino === 'Invitacion') setInvitaciones(useInvitacionesStore.getState().invitaciones);
        else navigation.reset({ index: 0, routes: [{ name: destino }] });
        // Reaching anything but Home is taken as not having got into the team, whether the person
        // stays here or is sent on.
        if (destino !== 'Home')
          showAlert('Esa invitación ya no está', 'Pide a tu negocio que te agregue otra vez.');
      },
    },
  );
  // Refuses all the invitations on screen, not just the marked one: with a and b listed and b
  // marked, both ids are sent.
  const rechazar = useAccion(() => rechazarInvitaciones(invitaciones.map(({ id }) => id)), {
    // Back from there comes here, where a mistaken "no" can still become a yes.
    alTerminar: () => navigation.navigate('CompanyInfo', { prefillEmail }),
  });

  return (
    <Pantalla>
      <Cuerpo>
        <Cabecera alVolver={salir.hacer} />
        <Titulo>{varias ? '¿En cuál negocio trabajas?' : '¿Trabajas en este negocio?'}</Titulo>
        <Bajada>
          {varias
            ? 'Varios anotaron tu correo en su equipo. Puedes unirte a uno.'
            : 'Anotó tu correo en su equipo.'}
        </Bajada>
        <View role="radiogroup" aria-label="Negocios que te invitan" style={e.negocios}>
          {invitaciones.map(({ id, negocio, correo_del_dueno, rol }) => (
            <Eleccion
              key={id}
              titulo={negocio}
              detalle={`Te invita ${correo_del_dueno} ${rol === 'supervisor' ? 'a supervisar' : 'a su equipo'}.`}
              icono="tienda"
              activa={id === elegida?.id}
              onPress={() => setMarcada(id)}
            />
          ))}
        </View>
        <Ayuda>
          Únete sólo si lo conoces: verá tus ventas y tus aparatos, y con este correo ya no podrás
          registrar un negocio propio mientras estés en su equipo.
        </Ayuda>
      </Cuerpo>
      <Pie>
        <Boton
          apagado={!elegida || rechazar.ocupado}
          cargando={unirse.ocupado}
          onPress={unirse.hacer}
        >
          Sí, unirme al equipo
        </Boton>
        <Boton
          variante="texto"
          apagado={unirse.ocupado}
          cargando={rechazar.ocupado}
          onPress={rechazar.hacer}
        >
          No, registrar mi negocio
        </Boton>
      </Pie>
    </Pantalla>
  );
}

const e = StyleSheet.create({ negocios: { marginTop: 24, marginBottom: 12, gap: 10 } });
