/*
 * Sends product analytics through one PostHog client, created on first use and shared by the whole
 * module. The `track` entries, `identifyUser` and `resetPostHogUser` all go through `con`, which
 * drops the call when there is no project key and otherwise queues it on the client's promise.
 * Callers get nothing back and see no failure.
 */
import type { PostHog } from 'posthog-react-native';
import { POSTHOG_HOST, POSTHOG_KEY } from './config';
import { almacen } from './device/almacen';
import { enReposo } from './device/enReposo';

/**
 * Holds the promise and not the client, so calls made while it loads share one load. A failed load
 * stays here too, and later calls then do nothing.
 */
let cliente: Promise<PostHog> | undefined;

async function crearCliente() {
  // The import at the top is type-only and vanishes at build; this one loads the library.
  const { PostHog } = await import('posthog-react-native');
  return new PostHog(POSTHOG_KEY, {
    host: POSTHOG_HOST || undefined,
    flushAt: 20,
    flushInterval: 30_000,
    customStorage: almacen,
    // Only the events below are sent, and nothing is asked of the service.
    captureAppLifecycleEvents: false,
    preloadFeatureFlags: false,
    disableRemoteConfig: true,
    disableSurveys: true,
  });
}

/** Without a project key the client is not even loaded; with one it comes after the first screen. */
function con(hacer: (posthog: PostHog) => void): void {
  if (!POSTHOG_KEY) return;
  cliente ??= new Promise<void>(enReposo).then(crearCliente);
  // Callbacks run in the order they were queued, so an `identifyUser` made before an event also
  // reaches the client before it. The catch covers a failed load and a throw inside `hacer`.
  cliente.then(hacer).catch(() => undefined);
}

type Propiedades = Record<string, string | number | boolean | null>;

const evento = (nombre: string, propiedades?: Propiedades): void =>
  con((posthog) => posthog.capture(nombre, propiedades));

/** Every event that the app sends for product analytics. */
export const track = {
  screenViewed: (routeName: string) => evento('$screen', { $screen_name: routeName }),
  dteCreated: (documentType: string, status: string) =>
    evento('dte_created', { document_type: documentType, status }),
  onboardingCompleted: () => evento('onboarding_completed'),
  dteTypeSelected: (documentType: string) =>
    evento('dte_type_selected', { document_type: documentType }),
  posSaleCompleted: (paymentMethod: string) =>
    evento('pos_sale_completed', { payment_method: paymentMethod }),
  payrollGenerated: (employeeCount: number) =>
    evento('payroll_generated', { employee_count: employeeCount }),
  certificateUploaded: (success: boolean) => evento('certificate_uploaded', { success }),
  userLoggedOut: () => evento('user_logged_out'),
  dteSubmissionFailed: (documentType: string, errorCode: string | null = null) =>
    evento('dte_submission_failed', { document_type: documentType, error_code: errorCode }),
  contingenciaActivated: (documentType: string) =>
    evento('contingencia_activated', { document_type: documentType }),
  barcodeScanUsed: () => evento('barcode_scan_used'),
  whatsappShared: () => evento('whatsapp_shared'),
};

export const identifyUser = (
  userId: string,
  companyId: string,
  role: string,
  companyName?: string | null,
): void => {
  // `||` lets the id stand in for an empty name as well as for null.
  const name = companyName || companyId;
  con((posthog) =>
    posthog.identify(userId, {
      name,
      $name: name,
      company_id: companyId,
      company_name: companyName ?? companyId,
      role,
    }),
  );
};

export const resetPostHogUser = (): void => con((posthog) => posthog.reset());
