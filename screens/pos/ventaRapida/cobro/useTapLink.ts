import { useEffect, useState } from 'react';
import { startTapLink, stopTapLink } from '@/lib/device/tapLink';

/** Offers a pay link over NFC for as long as its charge is on the screen. Answers whether it does. */
export function useTapLink(url: string | null): boolean {
  const [ofrecida, setOfrecida] = useState<string | null>(null);
  useEffect(() => {
    void startTapLink(url).then((activa) => activa && setOfrecida(url));
    return () => void stopTapLink();
  }, [url]);
  return !!url && ofrecida === url;
}
