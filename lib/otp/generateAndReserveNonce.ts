import { BACKEND_ANON_KEY, BACKEND_URL } from '@/lib/config';
import { guardarSecreto } from '@/lib/device/almacenSeguro';
import { bytesAlAzar, sha256 } from '@/lib/device/azar';
import { enHexadecimal } from '@/lib/utils/enHexadecimal';

const LIMITE_MS = 5_000;

/** Ties a code by SMS to this device: the backend learns only the digest of a secret kept here. */
export async function generateAndReserveNonce(phone: string): Promise<string> {
  const nonce = enHexadecimal(bytesAlAzar(32));
  const nonce_hash = await sha256(nonce);
  await guardarSecreto(`quintavela_otp_nonce_${phone.replace(/\+/g, '')}`, nonce);
  const corte = new AbortController();
  const plazo = setTimeout(() => corte.abort(), LIMITE_MS);
  try {
    await fetch(`${BACKEND_URL}/functions/v1/reserve-otp-nonce`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', apikey: BACKEND_ANON_KEY },
      body: JSON.stringify({ phone, nonce_hash }),
      signal: corte.signal,
    });
  } catch (error) {
    console.warn('[acceso] no se reservó el nonce:', error);
  } finally {
    clearTimeout(plazo);
  }
  return nonce;
}
