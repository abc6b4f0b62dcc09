import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Respaldo, respaldoDePrueba } from '../pruebas/respaldoDePrueba';
import { iniciarTareas } from './tareas';

let respaldo: Respaldo;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
});
afterAll(() => respaldo.cerrar());

test('work that is due is done at start; what fails is logged and keeps nobody', async () => {
  const registro = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { id, cliente } = await respaldo.persona();
  const { base } = respaldo;
  await base.consulta(
    'insert into privado.eliminaciones (user_id, se_borra_el) values ($1, now())',
    [id],
  );
  // Something that a later table forgot to let go of.
  await base.consulta('create table public.olvidada (de uuid references auth.users)');
  await base.consulta('insert into olvidada values ($1)', [id]);
  await iniciarTareas(respaldo).parar();
  expect(registro.mock.calls).toEqual([
    ['Tarea «borrar cuentas»:', expect.objectContaining({ message: expect.stringContaining(id) })],
  ]);
  expect((await cliente.from('profiles').select('id')).data).toEqual([{ id }]);

  await base.consulta('drop table public.olvidada');
  const foto = ['profile-images', `avatars/${id}/1.png`] as const;
  await respaldo.entorno.almacen.guardar(...foto, new Uint8Array(3), 'image/png');
  await iniciarTareas(respaldo).parar();
  expect(await base.consulta('select from auth.users')).toEqual([]);
  expect(await respaldo.entorno.almacen.leer(...foto)).toBeNull();
  expect(registro).toHaveBeenCalledOnce();
});
