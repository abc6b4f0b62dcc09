import { PorConstruir } from '@/ui/PorConstruir';

export function OTPVerifyScreen() {
  return <PorConstruir ruta="OTPVerify" />;
}
