import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { useLasQueEsperan } from '@/screens/pos/enEspera/EnEspera';
import { loQueEspera } from '@/screens/pos/enEspera/loQueEspera';
import { useAuthStore } from '@/stores/useAuthStore';
import { Aviso, Bajada, Boton, Disco, Em, Hoja, Titular } from '@/ui';

interface Props {
  visible: boolean;
  alCerrar: () => void;
  navigation: NavegacionApp;
}

/** Asks before the person leaves on this device. */
export function HojaDeSalida({ visible, alCerrar, navigation }: Props) {
  const [fallo, setFallo] = useState(false);
  const salir = useAccion(
    async () => {
      setFallo(false);
      await useAuthStore.getState().signOut();
    },
    {
      alTerminar: () => navigation.reset({ index: 0, routes: [{ name: 'Welcome' }] }),
      alFallar: () => setFallo(true),
    },
  );
  const { ventas, salieron } = useLasQueEsperan();
  const espera = ventas.length > 0 ? loQueEspera(ventas, salieron) : null;
  const cerrar = () => {
    if (salir.ocupado) return;
    setFallo(false);
    alCerrar();
  };
  return (
    <Hoja visible={visible} alCerrar={cerrar}>
      <Disco icono="salir" color="rojo" tamano="g" style={e.centro} />
      <Titular style={e.titulo}>
        ¿Cerrar <Em>sesión?</Em>
      </Titular>
      <Bajada style={e.texto}>
        Saldrás de Quintavela en este aparato. En tus otros aparatos la sesión sigue abierta.
      </Bajada>
      {espera?.faltan && (
        <Aviso tono="warn" icono="candado" titulo={espera.titulo} style={e.fallo}>
          Lo que falta espera en este aparato, sólo para ti. Emítelo desde Inicio antes de salir, o
          cuando vuelvas a entrar.
        </Aviso>
      )}
      {fallo && (
        <Aviso tono="error" titulo="No se pudo cerrar sesión" style={e.fallo}>
          Intenta de nuevo.
        </Aviso>
      )}
      <Boton variante="peligro" cargando={salir.ocupado} onPress={salir.hacer} style={e.boton}>
        Cerrar sesión
      </Boton>
      <Boton variante="texto" apagado={salir.ocupado} onPress={cerrar}>
        Cancelar
      </Boton>
    </Hoja>
  );
}

const e = StyleSheet.create({
  centro: { alignSelf: 'center', marginTop: 12 },
  titulo: { marginTop: 16, textAlign: 'center' },
  texto: { marginTop: 8, textAlign: 'center' },
  fallo: { marginTop: 18 },
  boton: { marginTop: 24 },
});
