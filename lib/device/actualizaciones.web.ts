import Constants from 'expo-constants';

/** A browser always runs what the server has; nothing is installed. */
export const estaApp = () => ({
  instalada: false,
  version: null as string | null,
  declarada: Constants.expoConfig?.version ?? null,
  actualizada: null as Date | null,
});
