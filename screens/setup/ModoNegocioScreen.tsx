/*
 * Leads the owner from how the business sells to saving that mode. The current step decides both
 * the body and the buttons; a mode without a tipo is saved straight from the choice, while the
 * others go on to enter and activate a range of numbers. Sign-up and later visits share the steps,
 * but differ in the starting mode, the ways out and the closing view. A member gets a view of the
 * current mode that can't be changed.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { Bajada, Boton, Cabecera, Cuerpo, Pantalla, Pie, Titulo } from '@/ui/onboarding';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { AsiEstaTuCaja } from './modo/AsiEstaTuCaja';
import { CajaLista, FinDelAlta } from './modo/Listo';
import { PasoDelRango } from './modo/PasoDelRango';
import { Guia, Intro, Modos, Tiene } from './modo/Pasos';
import { leerRango } from './modo/reglas/leerRango';
import { type ModoDeNegocio, modoDeLaEmpresa } from './modo/reglas/modos';
import { activarRango } from './servidor';

/**
 * Both 'guia' and 'rango' go back to 'tiene', so going back from the range skips the guide even
 * for those who came through it. 'listo' has no entry because it is drawn before this table is
 * read.
 */
const PASOS = {
  intro: { avance: 0.08, anterior: null },
  modo: { avance: 0.3, anterior: 'intro' },
  tiene: { avance: 0.55, anterior: 'modo' },
  guia: { avance: 0.7, anterior: 'tiene' },
  rango: { avance: 0.85, anterior: 'tiene' },
} as const;

/** How the business sells, and the numbers that the authority authorised for that. */
export function ModoNegocioScreen({ navigation, route }: PropsDe<'ModoNegocio'>) {
  const enElAlta = route.params?.fromOnboarding === true;
  const empresa = useProfileStore((s) => s.company);
  const { esMiembro } = useRol();
  const [paso, setPaso] = useState<keyof typeof PASOS | 'listo'>('intro');
  useCederElPaso(paso);
  // Sign-up starts with nothing chosen, which keeps "Continuar" disabled until the person picks; a
  // later visit starts from the stored mode.
  const [modo, setModo] = useState(enElAlta ? null : modoDeLaEmpresa(empresa));
  // Set only after a successful save. Someone who puts it off during sign-up reaches 'listo' with
  // null here, and FinDelAlta receives that.
  const [guardado, setGuardado] = useState<ModoDeNegocio | null>(null);
  // The id belongs to one exact set of values: a second try after a failure sends the same id,
  // while each edit of the range step makes a new one.
  const [escrito, setEscrito] = useState(() => ({
    id: uuid(),
    resolucion: '',
    desde: '',
    hasta: '',
  }));
  // Read again at each render; its ok both enables the button and guards the save.
  const lectura = leerRango(escrito.desde, escrito.hasta);

  const guardar = useAccion(
    async () => {
      if (!empresa || !modo) return;
      const { updateCompany, loadCompany } = useProfileStore.getState();
      if (!modo.tipo) await updateCompany({ fiscal_profile: modo.perfil });
      else if (lectura.ok) {
        const resolucion = textoONull(escrito.resolucion);
        await activarRango(empresa.id, {
          id: escrito.id,
          tipo: modo.tipo,
          resolucion,
          ...lectura.rango,
        });
        // activarRango doesn't go through the store, so the company is loaded again before the
        // closing view appears.
        await loadCompany();
      } else return;
      // Reached only when the save went through: an error thrown above leaves the step and the
      // typed values as they were, ready for another try.
      setGuardado(modo);
      setPaso('listo');
    },
    {
      alFallar: (mensaje) => showAlert('Error', mensaje),
      siFalla: 'No se pudo guardar. Intenta de nuevo.',
    },
  );
  // The reset empties the history, so going back from Home can't reopen the sign-up.
  const salir = () =>
    enElAlta ? navigation.reset({ index: 0, routes: [{ name: 'Home' }] }) : navigation.goBack();

  // A company without a profile is shown as 'solo_dte'. Modos gets no alElegir here, so the list
  // only displays.
  if (esMiembro) {
    const perfil = empresa?.fiscal_profile ?? 'solo_dte';
    return (
      <Pantalla>
        <Cuerpo>
          <Cabecera seccion="Tu caja" alVolver={salir} />
          <Titulo>Lo decide el dueño</Titulo>
          <Bajada>
            Así vende hoy el negocio. Sólo el dueño puede cambiarlo o cargar un rango nuevo de
            correlativos.
          </Bajada>
          <Modos elegido={modoDeLaEmpresa({ fiscal_profile: perfil })} />
        </Cuerpo>
      </Pantalla>
    );
  }
  // Has to precede the look-up in PASOS, which knows no 'listo'.
  if (paso === 'listo')
    return enElAlta ? (
      <FinDelAlta
        modo={guardado}
        numeracionLista={route.params?.numeracion === 'lista'}
        alSalir={salir}
      />
    ) : (
      <CajaLista modo={guardado} alSalir={salir} />
    );

  const { avance, anterior } = PASOS[paso];
  // On the first step, sign-up offers no way back, while a later visit leaves the screen.
  const volver = anterior ? () => setPaso(anterior) : enElAlta ? undefined : salir;
  // Putting it off saves nothing: sign-up jumps to its closing view, a later visit just leaves.
  const dejar = (texto: string) => (
    <Boton variante="texto" onPress={enElAlta ? () => setPaso('listo') : salir}>
      {texto}
    </Boton>
  );
  // The key remounts the body at each step, so it starts afresh; modo and escrito live above it
  // and survive. conRango compares modes by identity, so it relies on modoDeLaEmpresa handing out
  // the same objects as the list of modes.
  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo key={paso}>
          <Cabecera
            seccion="Tu caja"
            alVolver={volver}
            progreso={enElAlta ? { paso: 4, avance } : undefined}
          />
          {paso === 'intro' && <Intro enElAlta={enElAlta} />}
          {paso === 'intro' && !enElAlta && empresa && <AsiEstaTuCaja empresa={empresa} />}
          {paso === 'modo' && (
            <>
              <Titulo>¿Cómo vendes hoy?</Titulo>
              <Bajada>Elige lo que más se parece a tu negocio. Adaptamos todo a tu caso.</Bajada>
              <Modos elegido={modo} alElegir={setModo} />
            </>
          )}
          {modo?.tipo && paso === 'tiene' && <Tiene modo={modo} ir={setPaso} />}
          {modo?.tipo && paso === 'guia' && <Guia modo={modo} />}
          {modo?.tipo && paso === 'rango' && (
            <PasoDelRango
              modo={modo}
              conRango={modo === modoDeLaEmpresa(empresa)}
              escrito={escrito}
              alCambiar={(cambios) => setEscrito({ ...escrito, ...cambios, id: uuid() })}
            />
          )}
        </Cuerpo>
        <Pie>
          {paso === 'intro' && <Boton onPress={() => setPaso('modo')}>Empezar</Boton>}
          {paso === 'intro' && enElAlta && dejar('Lo configuro después')}
          {paso === 'modo' && (
            <Boton
              apagado={!modo}
              cargando={guardar.ocupado}
              onPress={modo?.tipo ? () => setPaso('tiene') : guardar.hacer}
            >
              Continuar
            </Boton>
          )}
          {paso === 'guia' && (
            <Boton onPress={() => setPaso('rango')}>Ya tengo mi Resolución</Boton>
          )}
          {paso === 'guia' && dejar('Lo tramito y vuelvo')}
          {paso === 'rango' && (
            <Boton apagado={!lectura.ok} cargando={guardar.ocupado} onPress={guardar.hacer}>
              Activar mi caja
            </Boton>
          )}
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 } });
