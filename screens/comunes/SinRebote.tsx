import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

const REBOTE_MS = 350;

/**
 * Lies over the screen for a moment and takes the second tap of a double one, which would press
 * whatever has just come under the finger.
 */
export function SinRebote() {
  const [sigue, setSigue] = useState(true);
  useEffect(() => {
    const fin = setTimeout(() => setSigue(false), REBOTE_MS);
    return () => clearTimeout(fin);
  }, []);
  return sigue && <View style={e.capa} />;
}

const e = StyleSheet.create({ capa: { ...StyleSheet.absoluteFill, zIndex: 60 } });
