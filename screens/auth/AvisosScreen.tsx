/*
 * Shows the notice state of this device and offers the action that fits it. A single value,
 * estado, drives the screen: it is read on opening, read again on request, and replaced by
 * whatever activating returns. ESTADOS turns it into the icon, the texts and the optional button
 * of the row. The trial notice is offered only while the state is 'activos', and the team's
 * section only to an owner with a session.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { activarAvisos, type EstadoDeAvisos, estadoDeAvisos } from '@/lib/push/avisos';
import { useAuthStore } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import {
  Aviso,
  Bajada,
  Boton,
  Cab,
  Cargando,
  Chico,
  Cuerpo,
  Fila,
  Grupo,
  Pantalla,
  Sec,
} from '@/ui';
import { DeTuEquipo } from './avisos/DeTuEquipo';
import { EJEMPLO } from './avisos/ejemplo';
import { ESTADOS } from './avisos/estados';
import { pedirAvisoDePrueba } from './avisos/servidor';

/** Whether this device gets notices, and which ones. */
export function AvisosScreen() {
  const userId = useAuthStore((s) => s.user?.id);
  const company = useProfileStore((s) => s.company);
  const { esDueno } = useRol();
  // Null means not read yet, and a placeholder stands where the row will be. That keeps an unread
  // state apart from 'apagados', which would show the warning.
  const [estado, setEstado] = useState<EstadoDeAvisos | null>(null);
  // Kept stable so that the effect below runs on opening and not after each render. The button for
  // somebody who changed the setting elsewhere calls the same function, since nothing here listens
  // for such a change.
  const revisar = useCallback(() => estadoDeAvisos().then(setEstado), []);
  useEffect(() => {
    revisar();
  }, [revisar]);
  // What activarAvisos resolves to is the new state and goes straight into estado, so the row
  // changes without a second read.
  const activar = useAccion(() => activarAvisos(company?.id ?? ''), { alTerminar: setEstado });
  // There are three outcomes: a truthy answer means the notice is on its way, a falsy one that too
  // many were asked for, and a failed call ends in alFallar. The second is an answer, not an
  // error, and so asks for patience instead of blaming the connection.
  const probar = useAccion(pedirAvisoDePrueba, {
    alTerminar: (enviado) =>
      enviado
        ? showAlert(
            'Aviso en camino',
            'En unos segundos te llega a este y a todos los aparatos donde activaste los avisos.',
          )
        : showAlert(
            'Espera un momento',
            'Ya mandamos varios avisos de prueba. Prueba de nuevo en unos minutos.',
          ),
    alFallar: () => showAlert('No se pudo mandar', 'Revisa tu conexión e inténtalo de nuevo.'),
  });
  // Null as long as estado is, which is what the placeholder checks. Its boton decides whether
  // both buttons, activate and check again, are there at all.
  const ficha = estado && ESTADOS[estado];
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Avisos" />
        <Bajada style={e.entrada}>
          Entérate al momento de lo que pasa en tu negocio, aunque Quintavela esté cerrado.
        </Bajada>
        <Grupo style={e.ejemplo}>
          <Fila icono="campana" color="verde" {...EJEMPLO} valor="ahora" />
        </Grupo>
        <Sec chica titulo="En este aparato" />
        {!ficha ? (
          <Cargando alto={58} />
        ) : (
          <Grupo>
            <Fila
              icono={ficha.icono}
              color={ficha.bien ? 'verde' : 'gris'}
              titulo={ficha.titulo}
              tituloLibre
              detalle={ficha.texto}
              detalleLibre
              estado={ficha.bien ? { tono: 'ok', texto: 'Activos', vivo: true } : null}
            />
          </Grupo>
        )}
        {ficha?.boton && (
          <>
            <Boton tamano="m" cargando={activar.ocupado} onPress={activar.hacer} style={e.boton}>
              {ficha.boton}
            </Boton>
            <Boton variante="texto" tamano="m" onPress={revisar}>
              Ya lo cambié — revisar de nuevo
            </Boton>
          </>
        )}
        {esDueno && !!userId && <DeTuEquipo userId={userId} />}
        {estado === 'activos' && (
          <Boton
            variante="suave"
            tamano="m"
            cargando={probar.ocupado}
            onPress={probar.hacer}
            style={e.prueba}
          >
            Mandarme un aviso de prueba
          </Boton>
        )}
        {estado === 'apagados' && (
          <Aviso
            tono="warn"
            icono="campana"
            titulo="Este aparato no recibe avisos"
            style={e.prueba}
          >
            {ESTADOS.apagados.texto}
          </Aviso>
        )}
        <Chico style={e.pie}>
          Los avisos viajan cifrados hasta tu aparato. Al cerrar sesión, este aparato deja de
          recibirlos.
        </Chico>
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  entrada: { marginTop: 18 },
  ejemplo: { marginTop: 18 },
  boton: { marginTop: 12 },
  prueba: { marginTop: 22 },
  pie: { marginTop: 26, textAlign: 'center' },
});
