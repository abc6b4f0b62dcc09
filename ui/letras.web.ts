import { FAMILIA } from './familia';

/** The page itself names the files; this waits until they are here. */
export async function ponerLetras(): Promise<void> {
  await Promise.all(Object.values(FAMILIA).map((cara) => document.fonts.load(`16px ${cara}`)));
}

/** As a rule they are here before the app's code is. */
export const letrasPuestas = (): boolean =>
  [...document.fonts].every(({ status }) => status === 'loaded');
