import { expect, test } from 'vitest';
import { evaluarAnulacion } from './evaluarAnulacion';

const fsv = { correlativo: 7, fecha_sv: '2026-01-15', eoe_event_id: 'declarada' };

test.each([
  [{}, 'Error', '2026-03-14', /te quedan 2 meses/],
  [{}, 'Error', '2026-04-14', /te quedan 1 mes /],
  [{}, 'Error', '2026-04-15', /pasaron más de 3 meses/],
  [{}, ' mal  ', '2026-01-15', /^Escribe por qué/],
  [{ anulado_at: '2026-01-15' }, 'Error', '2026-01-15', /ya está anulada/],
])('a declared receipt %o, for "%s", on %s', (cambios, motivo, dia, dicho) => {
  const veredicto = evaluarAnulacion({ fsv: { ...fsv, ...cambios }, motivo, ahora: new Date(dia) });
  expect(veredicto.impedimento ?? veredicto.advertencias[1]).toMatch(dicho);
});
