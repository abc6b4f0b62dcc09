import { StyleSheet } from 'react-native';

/** Spacing that the cash screens share. */
export const e = StyleSheet.create({
  todo: { flex: 1 },
  titulo: { marginTop: 22 },
  bajada: { marginTop: 6 },
  bloque: { marginTop: 18 },
  vacio: { marginTop: 32 },
  junto: { marginTop: 12 },
  raya: { marginVertical: 8 },
  centrado: { textAlign: 'center' },
});
