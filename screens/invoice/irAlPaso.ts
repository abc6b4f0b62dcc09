import type { NavegacionApp } from '@/lib/navegacion';

const PASOS = ['InvoiceType', 'ClientInfo', 'AddItems', 'ReviewInvoice'] as const;
type Paso = (typeof PASOS)[number];

/** Back to a step that is still open, as it was left; otherwise on to it. */
export const irAlPaso = (navigation: NavegacionApp, paso: Paso) =>
  navigation.navigate(paso, undefined, { pop: true, merge: true });

/** Shows the finished document in place of all steps: nothing leads back to a button that sends it. */
export function salirConExito(
  navigation: NavegacionApp,
  params: ReactNavigation.RootParamList['InvoiceSuccess'],
) {
  const { routes } = navigation.getState();
  const quedan = routes
    .filter(({ name }) => !(PASOS as readonly string[]).includes(name))
    .map(({ key, name, params }) => ({ key, name, params }));
  navigation.reset({
    index: quedan.length,
    routes: [...quedan, { name: 'InvoiceSuccess', params }],
  });
}
