/*
 * Gives the app's segmented control the dark onboarding look and leaves its behaviour as it is.
 */
import { StyleSheet } from 'react-native';
import { Segmento as DeLaApp, type PropsDeSegmento } from '../controles/Segmento';
import { FAMILIA } from '../familia';
import { noche } from './tokens';

/**
 * vista and apretado are left out of the props, so a caller can't replace this look. T passes
 * through and keeps the values typed.
 */
export function Segmento<T>(props: Omit<PropsDeSegmento<T>, 'vista' | 'apretado'>) {
  return <DeLaApp {...props} vista={e} />;
}

/**
 * The keys are those the shared control expects in its vista, so they can't be renamed here alone.
 */
const e = StyleSheet.create({
  pista: {
    flexDirection: 'row',
    gap: 4,
    padding: 4,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: noche.linea,
    backgroundColor: noche.fondo2,
  },
  tramo: {
    flex: 1,
    minWidth: 0,
    height: 46,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
  },
  elegido: {
    backgroundColor: 'rgba(242,246,243,0.1)',
    boxShadow: 'inset 0px 1px 0px rgba(255,255,255,0.06), 0px 6px 14px -8px rgba(0,0,0,0.7)',
  },
  texto: { fontFamily: FAMILIA.sansMedia, fontSize: 15, color: noche.texto2 },
  textoElegido: { color: noche.texto },
});
