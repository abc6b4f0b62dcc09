import { expect, test } from 'vitest';
import { azar } from '@/emission/builders/pruebas/alAzar';
import { totalesDe } from '@/emission/builders/totalesDe';
import { round2 } from '@/lib/utils/dinero/round2';
import { type Borrador, borradorNuevo, conTotal } from './borrador';
import { enOtroDocumento } from './enOtroDocumento';
import { difiereDeLoPagado } from './loPagado';
import { solicitudDelBorrador } from './solicitudDelBorrador';

const totalizado = (borrador: Borrador): Borrador => ({
  ...borrador,
  ...totalesDe(solicitudDelBorrador(borrador)),
});

test('whatever a basket comes to, its other document says no less than what was paid, nor much more', () => {
  const entero = azar(3);
  for (let vez = 0; vez < 300; vez += 1) {
    const [antes, despues] = vez % 2 ? (['01', '03'] as const) : (['03', '01'] as const);
    const items = Array.from({ length: 1 + entero(5) }, (_, i) =>
      conTotal(
        {
          id: `${i}`,
          description: 'Pan',
          quantity: 1 + entero(6),
          price: (1 + entero(2000)) / 100,
        },
        antes,
      ),
    );
    const entera = totalizado({ ...borradorNuevo(antes, 'vieja'), client_nrc: '1-1', items });
    const monto = entera.total;
    const partes = [
      { codigo: '01', monto: 0.01 },
      { codigo: '02', monto: round2(monto - 0.01) },
    ];
    const rechazado = { ...entera, pagos_divididos: vez % 3 ? null : partes };
    const dinero = {
      dte: 'vieja',
      monto,
      devuelto: 0,
      pagos: ['p'],
      desde: '',
      lugar: null,
      en: null,
    };
    const nuevo = totalizado(enOtroDocumento(rechazado, despues, dinero));
    expect([nuevo.total >= monto, nuevo.total < monto + 0.25]).toEqual([true, true]);
    expect(difiereDeLoPagado(nuevo)).toBeNull();
    expect(difiereDeLoPagado({ ...nuevo, total: monto - 0.01 })).toMatch(/justa los ítems/);
    const enPartes = nuevo.pagos_divididos?.reduce((suma, parte) => suma + parte.monto, 0);
    expect(round2(enPartes ?? nuevo.total)).toBe(nuevo.total);
    expect(solicitudDelBorrador(nuevo)).toMatchObject({ cierre: { cobrada: false, pagos: ['p'] } });
    expect(nuevo.client_nrc).toBe('');
  }
});
