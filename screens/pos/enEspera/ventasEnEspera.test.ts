import { beforeEach, expect, test, vi } from 'vitest';
import type { Empresa, Fila } from '@/lib/api/filas';
import type { PartePagada } from '@/lib/api/leerPartesCobradas';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { almacen } from '@/lib/device/almacen';
import type { Encargo } from '../encargos/servidor';

const leerVentas = vi.fn(async (): Promise<Partial<EstadoDeVenta>[]> => []);
const leerEncargos = vi.fn(async (): Promise<Partial<Encargo>[]> => []);
const anotarEncargo = vi.fn(async () => undefined);
const leerPartesCobradas = vi.fn(async (): Promise<Partial<PartePagada>[]> => []);
let espera: typeof import('./ventasEnEspera');
let tiendas: typeof import('@/stores/vaciarLaMemoria') & typeof import('@/stores/useProfileStore');

/** Another run of the app: memory is gone, the store stays. */
async function otraCorrida() {
  vi.resetModules();
  vi.doMock('@/lib/device/almacen', () => ({ almacen }));
  vi.doMock('@/lib/api/leerVentas', async (real) => ({
    ...(await real<typeof import('@/lib/api/leerVentas')>()),
    leerVentas,
  }));
  vi.doMock('../encargos/servidor', () => ({ leerEncargos, anotarEncargo }));
  vi.doMock('@/lib/api/leerPartesCobradas', () => ({ leerPartesCobradas }));
  espera = await import('./ventasEnEspera');
  tiendas = {
    ...(await import('@/stores/vaciarLaMemoria')),
    ...(await import('@/stores/useProfileStore')),
  };
}
beforeEach(otraCorrida);

/** Whose sales this phone shows once they are signed in. */
async function lasDe(
  persona: string,
  empresa = 'e1',
  mh_environment: Empresa['mh_environment'] = '01',
) {
  tiendas.useProfileStore.setState({
    profile: { id: persona } as Fila<'profiles'>,
    company: { id: empresa, mh_environment } as Empresa,
  });
  await espera.revisarLasQueEsperan();
  const { ventas, salieron } = espera.useVentasEnEspera.getState();
  return { ventas: ventas.map(({ dteId }) => dteId), salieron };
}

const cobrar = (dteId: string, centavos = 500) =>
  espera.ponerEnEspera({
    clase: 'rapida',
    dteId,
    total: centavos,
    cobrado: centavos,
    venta: { dteId, centavos } as never,
  });

test('a paid sale outlives the app and a sign-out, for its own person, business and environment', async () => {
  await lasDe('ana');
  await cobrar('a');
  await cobrar('b');
  await cobrar('a', 700);
  espera.quitarDeEspera('b');
  tiendas.vaciarLaMemoria();
  expect(espera.useVentasEnEspera.getState().ventas).toEqual([]);

  expect((await lasDe('luis')).ventas).toEqual([]);
  expect((await lasDe('ana', 'e2')).ventas).toEqual([]);
  expect((await lasDe('ana', 'e1', '00')).ventas).toEqual([]);
  await otraCorrida();
  expect((await lasDe('ana')).ventas).toEqual(['a']);
  expect(espera.ventaEnEspera('a')?.total).toBe(700);
});

test('it is kept by a business without an environment too, and on a full device, where views give way', async () => {
  await lasDe('sol', 'e1', null);
  await almacen.setItem('quintavela:vista:x:sol:e1', '{}');
  const ponerla = almacen.setItem;
  const lleno = vi.spyOn(almacen, 'setItem').mockImplementation(async (clave, valor) => {
    if ((await almacen.getAllKeys()).some((una) => una.includes(':vista:')))
      throw new Error('full');
    return ponerla(clave, valor);
  });
  await cobrar('d');
  lleno.mockRestore();
  await otraCorrida();
  expect((await lasDe('sol', 'e1', null)).ventas).toEqual(['d']);
});

test('what a phone without a line sold as tests is not lost when the business went live meanwhile', async () => {
  await lasDe('tere', 'e1', '00');
  await cobrar('t');
  expect((await lasDe('tere')).ventas).toEqual(['t']);
  expect(espera.ventaEnEspera('t')).toMatchObject({ cobrado: 500, dePrueba: true });
  espera.quitarDeEspera('t');
  await otraCorrida();
  expect((await lasDe('tere')).ventas).toEqual([]);
});

test('one whose document came out says so, also after a look that failed; one that was handed back goes', async () => {
  await lasDe('eva');
  await cobrar('c');
  leerVentas.mockRejectedValueOnce(new Error('Network request failed'));
  expect(await lasDe('eva')).toEqual({ ventas: ['c'], salieron: [] });
  const documento = { id: 'd', tipo: '01', numero: null, salio: true, cierre: null };
  leerVentas.mockResolvedValueOnce([{ venta: 'c', documento }]);
  expect(await lasDe('eva')).toEqual({ ventas: ['c'], salieron: ['c'] });
  leerVentas.mockResolvedValueOnce([{ venta: 'c', documento: null, monto: 0, devuelto: 5 }]);
  expect((await lasDe('eva')).ventas).toEqual([]);
});

test('a sale whose first part was paid by QR with the app closed has that money', async () => {
  await lasDe('rita');
  const ticket = { dteId: 'q', reparto: null } as never;
  await espera.ponerEnEspera({
    clase: 'ticket',
    dteId: 'q',
    ticket,
    borrador: null,
    total: 1000,
    cobrado: 0,
  });
  await otraCorrida();
  await lasDe('rita');
  expect(espera.ventaEnEspera('q')?.cobrado).toBe(0);
  leerPartesCobradas.mockResolvedValueOnce([{ id: 'p', amount: 4, payment_method: '02' }]);
  await lasDe('rita');
  expect(espera.ventaEnEspera('q')).toMatchObject({
    cobrado: 400,
    ticket: { reparto: { cobradas: [{ pagoId: 'p' }] } },
  });
});

test('an order is the backend’s once a part of it has its document; not knowing so, the phone keeps it', async () => {
  await lasDe('lupe');
  const ticket = { dteId: 'p', reparto: null } as never;
  const aMedias = { clase: 'ticket', dteId: 'p', ticket, borrador: null } as const;
  await espera.ponerEnEspera({ ...aMedias, total: 6000, cobrado: 3000 });
  const documento = { id: 'p', tipo: '01', numero: null, salio: true, cierre: null };
  leerVentas.mockResolvedValue([{ venta: 'p', documento }]);
  leerEncargos.mockRejectedValueOnce(new Error('Network request failed'));
  expect(await lasDe('lupe')).toEqual({ ventas: ['p'], salieron: [] });
  leerEncargos.mockResolvedValueOnce([{ ventas: ['p', 'resto'], resto: 'resto' }]);
  expect(await lasDe('lupe')).toEqual({ ventas: [], salieron: [] });
  expect(anotarEncargo).toHaveBeenLastCalledWith('e1', ticket, 6000);
  leerVentas.mockResolvedValue([]);

  await otraCorrida();
  await (await import('@/lib/db/vistas')).precargarVistas('lupe');
  leerEncargos.mockRejectedValueOnce(new Error('Network request failed'));
  await lasDe('lupe');
  expect(espera.useVentasEnEspera.getState().encargos).toHaveLength(1);
});
