import { PorConstruir } from '@/ui/PorConstruir';

export function PhoneInputScreen() {
  return <PorConstruir ruta="PhoneInput" />;
}
