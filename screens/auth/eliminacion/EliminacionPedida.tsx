/*
 * Tells the person that the account now has a deletion date, where the mail about it went and how
 * to keep the account before then. What it shows comes from the props, and its one action is to
 * leave, through `useSalir`.
 */
import { StyleSheet } from 'react-native';
import type { NavegacionApp } from '@/lib/navegacion';
import { Aviso, Bajada, Boton, Cuerpo, Disco, Pantalla, Pie } from '@/ui';
import { SeEliminaEl } from './SeEliminaEl';
import type { ModoDeEliminacion } from './textos';
import { useSalir } from './useSalir';

interface Props {
  navigation: NavegacionApp;
  /**
   * An instant, not a finished date: `SeEliminaEl` turns it into a day and falls back to a
   * headline without one.
   */
  seBorraEl: string;
  /**
   * May be empty: the sentence then reads "Te mandamos un correo con la fecha", with no gap where
   * the address would be.
   */
  correo: string;
  modo: ModoDeEliminacion;
}

/** The deletion has a date. */
export function EliminacionPedida({ navigation, seBorraEl, correo, modo }: Props) {
  const salir = useSalir(navigation);
  return (
    <Pantalla>
      <Cuerpo conPie style={e.centro}>
        <Disco icono="reloj" color="rojo" tamano="g" />
        <SeEliminaEl instante={seBorraEl} />
        <Bajada style={e.texto}>
          {`Te mandamos un correo${correo && ` a ${correo}`} con la fecha. Si cambias de opinión, entra con tu correo antes de ese día y toca «Conservar mi cuenta».`}
        </Bajada>
        {modo === 'dueno' && (
          <Aviso tono="warn" titulo="Desde hoy tu negocio no emite" style={e.aviso}>
            Ni documentos nuevos ni cobros. Lo que ya emitiste sigue en Hacienda.
          </Aviso>
        )}
      </Cuerpo>
      <Pie>
        <Boton cargando={salir.ocupado} onPress={salir.hacer}>
          Salir
        </Boton>
      </Pie>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  centro: { justifyContent: 'center', alignItems: 'center' },
  texto: { marginTop: 12, textAlign: 'center' },
  aviso: { marginTop: 24, alignSelf: 'stretch' },
});
