import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen';

/** Keeps the phone's own start picture up until the app has drawn. */
export const retenerSplash = (): void => void preventAutoHideAsync().catch(() => undefined);
export const quitarSplash = (): void => void hideAsync().catch(() => undefined);

/** Browsers show the brand before the app has loaded; a phone has its start picture. */
export const marcaEnLaPagina = (): boolean => false;
export const quitarMarcaDeLaPagina = (): void => {};
