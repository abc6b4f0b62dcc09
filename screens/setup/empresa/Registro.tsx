/*
 * Walks a new business through the groups one step at a time, with a preview of the invoice head
 * below the fields. All steps share a single form, so going back keeps what was typed. Nothing is
 * sent until the last step, whose button stores the business and opens the credentials screen.
 * That screen is pushed on top, so the user can return here, change something and continue again;
 * registrarEmpresa then updates the business instead of creating another.
 */
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { usePreguntarAlSalir } from '@/screens/comunes/usePreguntarAlSalir';
import { useProfileStore } from '@/stores/useProfileStore';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { nativo } from '@/ui/movimiento/nativo';
import { Bajada, Cabecera, Cuerpo, Pantalla, Titulo } from '@/ui/onboarding';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { GRUPOS } from './grupos';
import { alFallar, registrarEmpresa, SIN_GUARDAR } from './guardarEmpresa';
import { LoQueFalta } from './LoQueFalta';
import { PieDeEmpresa } from './PieDeEmpresa';
import { formularioDe, mismosDatos, tieneTextos } from './reglas/formulario';
import { useFormulario } from './useFormulario';
import { VistaPrevia } from './VistaPrevia';

/**
 * Taken from the list itself, so adding or removing a group moves the final step with it.
 */
const ULTIMO = GRUPOS.length - 1;

/** A new business in five steps, beside the head of its invoices. */
export function Registro({ navigation, route }: PropsDe<'CompanyInfo'>) {
  // The store is read once through getState, not subscribed to: a later change in the profile
  // doesn't overwrite what is being typed.
  const formulario = useFormulario(() => {
    const { company, profile } = useProfileStore.getState();
    return formularioDe(company, {
      correo: route.params?.prefillEmail,
      telefono: profile?.phone,
    });
  });
  const { datos, problemas } = formulario;
  const [paso, setPaso] = useState(0);
  useCederElPaso(paso);
  // Null means nothing is stored yet, so whatever has been typed counts as unsaved. With a company
  // in the store, the form's first data is the baseline.
  const [guardados, setGuardados] = useState(() =>
    useProfileStore.getState().company ? datos : null,
  );
  const cuerpo = useRef<ScrollView>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step begins at its top.
  useEffect(() => cuerpo.current?.scrollTo({ y: 0, animated: false }), [paso]);

  // Leaving is confirmed when the form has texts and they differ from the saved copy, or there is
  // no such copy. An untouched empty form can be left without a question.
  usePreguntarAlSalir(tieneTextos(datos) && !(guardados && mismosDatos(datos, guardados)), {
    titulo: 'Descartar cambios',
    mensaje: '¿Estás seguro? Se perderá la información ingresada.',
    quedarse: 'Cancelar',
    salir: 'Descartar',
  });
  // Goes one step back first and leaves the screen just from step 0. With no screen to return to,
  // Welcome replaces this one.
  const atras = () => {
    if (paso > 0) setPaso(paso - 1);
    else if (navigation.canGoBack()) navigation.goBack();
    else navigation.replace('Welcome');
  };
  // In a browser Escape would ask about leaving.
  useBotonAtras(paso > 0 || nativo, atras);

  const guardar = useAccion(
    async () => {
      await registrarEmpresa(datos);
      return datos;
    },
    {
      alTerminar: (enviados) => {
        // Has to come with the move to the next screen: from here on the sent data is the
        // baseline, and leaving without further edits asks nothing.
        setGuardados(enviados);
        navigation.push('MHCredentials');
      },
      alFallar,
      siFalla: SIN_GUARDAR,
    },
  );

  // The index stays in range because atras stops at 0 and the button moves on just below ULTIMO.
  const { titulo, bajada, avance, Campos, claves } = GRUPOS[paso]!;
  // Looks at the keys of the current step alone: a problem with the phone does not hold up step 0,
  // but it does disable the button on step 4.
  const listo = !claves.some((clave) => problemas[clave]);
  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo ref={cuerpo}>
          <Cabecera seccion="Tu negocio" alVolver={atras} progreso={{ paso: 2, avance }} />
          <Titulo>{titulo}</Titulo>
          <Bajada>{bajada}</Bajada>
          <View key={paso} style={e.campos}>
            <Campos formulario={formulario} enfocar />
          </View>
          {paso === ULTIMO && listo && <LoQueFalta datos={datos} />}
          <VistaPrevia datos={datos} paso={paso} />
        </Cuerpo>
        <PieDeEmpresa
          texto="Continuar"
          listo={listo}
          guardando={guardar.ocupado}
          onPress={() => (paso < ULTIMO ? setPaso(paso + 1) : guardar.hacer())}
        />
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 }, campos: { marginTop: 28, gap: 20 } });
