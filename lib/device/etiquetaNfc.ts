import { NativeModules } from 'react-native';

/** Makes the phone answer a reader as a read-only tag that holds one address. */
export interface EtiquetaNfc {
  encender(url: string): Promise<void>;
  apagar(): Promise<void>;
}

/** The library throws as it loads unless its native half is there. */
export const hayEtiquetaNfc = (): boolean => !!NativeModules.Hce;

/** Null on a phone that cannot be a tag. */
export async function abrirEtiquetaNfc(): Promise<EtiquetaNfc | null> {
  if (!hayEtiquetaNfc()) return null;
  const { hasPlatformFeatureAsync } = await import('expo-device');
  if (!(await hasPlatformFeatureAsync('android.hardware.nfc.hce'))) return null;
  const { HCESession, NFCTagType4, NFCTagType4NDEFContentType } = await import('react-native-hce');
  const sesion = await HCESession.getInstance();
  return {
    async encender(content) {
      const type = NFCTagType4NDEFContentType.URL;
      await sesion.setApplication(new NFCTagType4({ type, content, writable: false }));
      await sesion.setEnabled(true);
    },
    apagar: () => sesion.setEnabled(false),
  };
}
