/**
 * Settings of the build, each read from an `EXPO_PUBLIC_…` variable (see `.env.example`).
 * The names are written out because the bundler replaces them one by one.
 */
const enElNavegador = typeof window !== 'undefined' && typeof document !== 'undefined';
const propio = enElNavegador ? window.location.origin : 'http://localhost:8090';

/** The backend; a browser build served by the backend itself needs no setting. */
export const BACKEND_URL = process.env.EXPO_PUBLIC_BACKEND_URL || propio;
export const BACKEND_ANON_KEY = process.env.EXPO_PUBLIC_BACKEND_ANON_KEY || 'quintavela-anon-local';
/** Host of the public pages: receipts, pay links, certificate, download. */
export const WEB_HOST = process.env.EXPO_PUBLIC_WEB_HOST || BACKEND_URL;
export const SENTRY_DSN = process.env.EXPO_PUBLIC_SENTRY_DSN || '';
export const POSTHOG_KEY = process.env.EXPO_PUBLIC_POSTHOG_KEY || '';
export const POSTHOG_HOST = process.env.EXPO_PUBLIC_POSTHOG_HOST || '';
/** Empty: no human check before a code is sent. */
export const TURNSTILE_SITE_KEY = process.env.EXPO_PUBLIC_TURNSTILE_SITE_KEY || '';
export const PUSH_PROJECT_ID = process.env.EXPO_PUBLIC_PUSH_PROJECT_ID || '';
export const CORREO_DE_SOPORTE =
  process.env.EXPO_PUBLIC_CORREO_DE_SOPORTE || 'soporte@ejemplo.test';
/** Opens a chat on WhatsApp; the phone number follows. */
export const CHAT_DE_WHATSAPP = process.env.EXPO_PUBLIC_CHAT_DE_WHATSAPP || 'https://wa.me/';
/** Host of the tax authority's site for issuers, where the API password is made. */
export const PORTAL_DE_HACIENDA =
  process.env.EXPO_PUBLIC_PORTAL_DE_HACIENDA || 'admin.factura.gob.sv';
/** The tax authority's support: mailbox, public site, and two numbers as they are shown ("2222-0000"). */
export const CORREO_DE_HACIENDA =
  process.env.EXPO_PUBLIC_CORREO_DE_HACIENDA || 'facturaelectronica@mh.gob.sv';
export const SITIO_DE_HACIENDA = process.env.EXPO_PUBLIC_SITIO_DE_HACIENDA || 'factura.gob.sv';
export const WHATSAPP_DE_HACIENDA = process.env.EXPO_PUBLIC_WHATSAPP_DE_HACIENDA || '';
export const TELEFONO_DE_HACIENDA = process.env.EXPO_PUBLIC_TELEFONO_DE_HACIENDA || '';
/** Where the Android package may be downloaded from: hosts, and the build service's artifacts. */
export const APK_HOSTS = (
  process.env.EXPO_PUBLIC_APK_HOSTS || WEB_HOST.replace(/^https?:\/\//, '')
).split(',');
export const APK_ARTEFACTOS =
  process.env.EXPO_PUBLIC_APK_ARTEFACTOS || 'https://expo.dev/artifacts/eas/';
/** SHA-256 of the certificate that signs the package, 64 lower-case hexadecimal digits. */
export const HUELLA_DE_FIRMA_ANDROID = process.env.EXPO_PUBLIC_HUELLA_DE_FIRMA_ANDROID || '';
/** Mail providers that complete an address typed at the counter, each with its "@". */
export const DOMINIOS_DE_CORREO: string[] = (
  process.env.EXPO_PUBLIC_DOMINIOS_DE_CORREO ||
  '@gmail.com,@hotmail.com,@outlook.com,@yahoo.com,@icloud.com'
).split(',');
