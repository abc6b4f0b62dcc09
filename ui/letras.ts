/*
 * Loads five font faces and registers each under its `FAMILIA` name, the name that styles use as
 * `fontFamily`. Text in these faces has to wait for the promise of `ponerLetras`.
 */
import { Geist_400Regular } from '@expo-google-fonts/geist/400Regular';
import { Geist_500Medium } from '@expo-google-fonts/geist/500Medium';
import { Geist_600SemiBold } from '@expo-google-fonts/geist/600SemiBold';
import { InstrumentSerif_400Regular } from '@expo-google-fonts/instrument-serif/400Regular';
import { InstrumentSerif_400Regular_Italic } from '@expo-google-fonts/instrument-serif/400Regular_Italic';
import { loadAsync } from 'expo-font';
import { FAMILIA } from './familia';

const CARAS = {
  [FAMILIA.sans]: Geist_400Regular,
  [FAMILIA.sansMedia]: Geist_500Medium,
  [FAMILIA.sansFuerte]: Geist_600SemiBold,
  [FAMILIA.serif]: InstrumentSerif_400Regular,
  [FAMILIA.serifItalica]: InstrumentSerif_400Regular_Italic,
};

/**
 * If a face fails to load, the promise rejects, so the caller has to handle that.
 */
export const ponerLetras = (): Promise<void> => loadAsync(CARAS);

export const letrasPuestas = (): boolean => false;
