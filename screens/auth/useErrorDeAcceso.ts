import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';
import { useAuthStore } from '@/stores/useAuthStore';

/**
 * The sign-in's last failure, told by the screen in front and not by the doors behind it too.
 * `columna` goes to the screen's body: on a small phone the keyboard would cover the sentence.
 */
export function useErrorDeAcceso() {
  const ultimo = useAuthStore((s) => s.error);
  const error = useIsFocused() ? ultimo : null;
  const columna = useRef<ScrollView>(null);
  useEffect(() => {
    if (error) columna.current?.scrollToEnd();
  }, [error]);
  return { error, columna };
}
