import Constants from 'expo-constants';
import { createdAt, isEnabled, runtimeVersion } from 'expo-updates';

/** What the update facility says of the running build. */
export const estaApp = () => ({
  /** Development builds run without the facility. */
  instalada: isEnabled,
  /** Version of the installed package. */
  version: runtimeVersion,
  declarada: Constants.expoConfig?.version ?? null,
  actualizada: createdAt,
});
