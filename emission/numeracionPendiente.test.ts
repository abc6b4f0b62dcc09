import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Empresa } from '@/lib/api/filas';
import { lineaQueSeCorta, negocioConectado } from './pruebas/negocioConectado';

const alerta = vi.hoisted(() => vi.fn());
vi.mock('@/lib/device/showAlert', () => ({ showAlert: alerta }));

let mundo: Awaited<ReturnType<typeof negocioConectado>>;
let numeracion: typeof import('./numeracionPendiente');
const linea = lineaQueSeCorta();
const RPC = /estado_de_la_numeracion/;

beforeAll(async () => {
  mundo = await negocioConectado();
  numeracion = await import('./numeracionPendiente');
});
afterAll(() => mundo.respaldo.cerrar());
beforeEach(async () => {
  await mundo.sql('delete from privado.numeracion_respuestas');
  alerta.mockClear();
  linea.reparar();
  numeracion.olvidarLoSabidoDeLaNumeracion();
});

async function cobrar(cambios: Partial<Empresa> = {}) {
  const seguir = vi.fn();
  const contestar = vi.fn();
  const empresa = {
    ...mundo.negocio.empresa,
    numeracion_respondida_en: null,
    ...cambios,
  } as unknown as Empresa;
  const usuarioId = mundo.negocio.duena.id;
  await numeracion.antesDeCobrar({ empresa, usuarioId, seguir, contestar });
  return { seguir, contestar };
}

test('the owner is asked before each charge until the question is answered', async () => {
  for (let vez = 1; vez <= 2; vez += 1) {
    const { seguir } = await cobrar();
    expect(seguir).not.toHaveBeenCalled();
    expect(alerta).toHaveBeenCalledTimes(vez);
  }
  const [titulo, mensaje, botones] = alerta.mock.calls[0]!;
  expect([titulo, mensaje]).toEqual([
    'Antes de tu primera factura',
    expect.stringContaining('tampoco en pruebas'),
  ]);
  expect(botones).toMatchObject([
    { text: 'Contestar ahora' },
    { text: 'Seguir sin contestar', style: 'cancel' },
  ]);
});

test.each<[string, Partial<Empresa>]>([
  ['somebody else', { owner_id: 'otra' }],
  ['an owner who has answered', { numeracion_respondida_en: '2026-01-02T00:00:00Z' }],
])('%s goes on without a call', async (_, cambios) => {
  linea.cortar(RPC, 'antes', 1);
  expect((await cobrar(cambios)).seguir).toHaveBeenCalledOnce();
  // The cut is still waiting for its request.
  expect((await cobrar()).seguir).toHaveBeenCalledOnce();
  expect(alerta).not.toHaveBeenCalled();
});

test('a state that cannot be read lets the charge through, and the next one asks again', async () => {
  linea.cortar(RPC, 'antes', 1);
  expect((await cobrar()).seguir).toHaveBeenCalledOnce();
  expect((await cobrar()).seguir).not.toHaveBeenCalled();
});

test('what is over stays over without asking the backend again', async () => {
  await mundo.sql(
    `insert into privado.numeracion_respuestas (company_id, ambiente, origen) values ($1, '00', 'desde_cero')`,
    mundo.negocio.empresa.id,
  );
  await cobrar();
  await mundo.sql('delete from privado.numeracion_respuestas');
  expect((await cobrar()).seguir).toHaveBeenCalledOnce();
  expect(alerta).not.toHaveBeenCalled();
});
