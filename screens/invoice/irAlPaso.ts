import type { NavegacionApp } from '@/lib/navegacion';

const PASOS = ['InvoiceType', 'ClientInfo', 'AddItems', 'ReviewInvoice'] as const;
type Paso = (typeof PASOS)[number];

export const esPaso = (ruta: string | undefined): boolean =>
  (PASOS as readonly (string | undefined)[]).includes(ruta);

/** Back to a step that is still open, as it was left; otherwise on to it. */
export const irAlPaso = (navigation: NavegacionApp, paso: Paso) =>
  navigation.navigate(paso, undefined, { pop: true, merge: true });

type Lista = ReactNavigation.RootParamList;

const sinLosPasos = (navigation: NavegacionApp) =>
  navigation
    .getState()
    .routes.filter(({ name }) => !esPaso(name))
    .map(({ key, name, params }) => ({ key, name, params }));

/** Closes all steps, so that nothing leads back to a button that sends a document that is out. */
function cerrarLosPasos(
  navigation: NavegacionApp,
  siguiente: { name: keyof Lista; params?: object }[],
  quedan = sinLosPasos(navigation),
) {
  const nuevas = [...quedan, ...siguiente];
  navigation.reset({ index: nuevas.length - 1, routes: nuevas });
}

/** Shows the finished document in place of all steps. */
export const salirConExito = (navigation: NavegacionApp, params: Lista['InvoiceSuccess']) =>
  cerrarLosPasos(navigation, [{ name: 'InvoiceSuccess', params }]);

/** The next customer's turn at the till. The sale that was there waits on this phone, and what was under it stays. */
export function salirALaSiguienteVenta(navigation: NavegacionApp): void {
  const quedan = sinLosPasos(navigation);
  const caja = quedan.findLastIndex(({ name }) => name === 'PuntoDeVenta');
  cerrarLosPasos(navigation, [{ name: 'PuntoDeVenta' }], quedan.slice(0, caja));
}

/** Back to where the sale began, or to its document. */
export const salirSinEnviar = (navigation: NavegacionApp, verDocumento?: string) =>
  cerrarLosPasos(
    navigation,
    verDocumento ? [{ name: 'InvoiceDetail', params: { invoiceId: verDocumento } }] : [],
  );
