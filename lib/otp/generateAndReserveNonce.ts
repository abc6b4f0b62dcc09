import { fetchConLimite } from '@/lib/api/fetchConLimite';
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
  const peticion = {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', apikey: BACKEND_ANON_KEY },
    body: JSON.stringify({ phone, nonce_hash }),
  };
  await fetchConLimite(`${BACKEND_URL}/functions/v1/reserve-otp-nonce`, peticion, LIMITE_MS).catch(
    (error) => console.warn('[acceso] no se reservó el nonce:', error),
  );
  return nonce;
}
