import { useIsFocused } from '@react-navigation/native';
import { useAuthStore } from '@/stores/useAuthStore';

/** The sign-in's last failure, told by the screen in front and not by the doors behind it too. */
export function useErrorDeAcceso(): string | null {
  const error = useAuthStore((s) => s.error);
  return useIsFocused() ? error : null;
}
