import type { TextRecognitionResult } from '@react-native-ml-kit/text-recognition';
import { NativeModules } from 'react-native';

async function reconocer(foto: string): Promise<TextRecognitionResult> {
  const { default: reconocedor } = await import('@react-native-ml-kit/text-recognition');
  return reconocedor.recognize(foto);
}

/** Reads the text in a photo, on the phone. Null without the native half, which no import tells. */
export const reconocerTexto = NativeModules.TextRecognition ? reconocer : null;
