import { expect, test } from 'vitest';
import { descifrar } from '@/backend/functions/_comun/cifrar';
import { ajustesLocales } from '@/backend/server/ajustes';
import { abrirBase } from '@/backend/server/base';
import { abrirSesion } from './crear';
import { sembrarDemo } from './demo';
import { DEMO } from './ids';

test('the demo is loaded once and seen by its people, each as far as it goes', async () => {
  const base = await abrirBase();
  const ajustes = ajustesLocales('http://localhost:1');
  expect(await sembrarDemo({ base, ajustes })).toBe(true);
  expect(await sembrarDemo({ base, ajustes })).toBe(false);

  const contar = async (id: string) => {
    const persona = await abrirSesion(base, { id, correo: '' });
    const [cuenta] = await base.como(persona, (tx) =>
      tx.consulta(`select (select count(*) from companies) as empresas,
        (select count(*) from company_users) as equipo, (select count(*) from products) as productos,
        (select count(*) from fsv_documentos) as recibos,
        (select count(*) from payments where created_at <= now()) as pagos`),
    );
    return cuenta;
  };
  expect(await contar(DEMO.duena)).toEqual({
    empresas: 1,
    equipo: 3,
    productos: 14,
    recibos: 11,
    pagos: 11,
  });
  expect(await contar(DEMO.caja)).toMatchObject({ equipo: 1, productos: 14 });
  expect(await contar(DEMO.vecino)).toMatchObject({ empresas: 1, productos: 1, recibos: 0 });

  const [clave] = await base.consulta<{ clave_cifrada: string }>(
    'select clave_cifrada from privado.credenciales_mh',
  );
  expect(clave!.clave_cifrada).not.toContain('pruebas');
  expect(descifrar(ajustes, clave!.clave_cifrada)).toContain('pruebas');
  expect(() => descifrar(ajustesLocales(''), clave!.clave_cifrada)).toThrow();
  await base.cerrar();
});
