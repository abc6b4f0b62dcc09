import { expect, test } from 'vitest';
import { dosNegocios, intentar } from '../dosNegocios';

test('a ticket stands in one cut of its place and register, and a cut stays as it is', async () => {
  const { base, empresa, lugar, empleado, duena } = await dosNegocios();
  const guardar = `insert into cortes_z (company_id, location_id, caja, doc_del, doc_al, cantidad, fecha, venta_gravada, veredicto)
    values ($1, $2, $3, $4, $4::bigint + 9, 10, '2026-08-19', 5, 'revisar')`;
  await base.consulta(guardar, [empresa, null, null, 1]);
  await base.consulta(guardar, [empresa, lugar, '01', 1]);
  const solape = expect.stringContaining('cortes_z_sin_solape');
  for (const [cual, esperado] of [
    [[null, null, 10], solape],
    [[lugar, '01', 10], solape],
    [[lugar, '01', 11], []],
    [[lugar, '02', 1], []],
    [[null, '01', 1], []],
  ] as const)
    expect(await intentar(base, empleado, guardar, [empresa, ...cual])).toEqual(esperado);
  for (const cambio of ['update cortes_z set cantidad = 1', 'delete from cortes_z'])
    expect(await intentar(base, duena, cambio)).toMatch(/^permission denied/);
  await base.cerrar();
});
