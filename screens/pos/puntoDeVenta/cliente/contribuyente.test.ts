/*
 * Checks which clients can take a credit document and in what order they are offered. Four clients
 * go through `candidatosDe` with no issuer NIT, and the result is read back as names beside the
 * short text of what each one lacks. It then looks at the fields built for one of them.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/lib/api/filas';
import { candidatosDe, faltanEnCorto } from './contribuyente';

/**
 * Complete by default, so a test names just the fields it breaks.
 */
const cliente = (name: string, cambios: Partial<Cliente> = {}) =>
  ({
    name,
    nit: '0614-100798-103-1',
    nrc: '1234-5',
    cod_actividad: '47111',
    desc_actividad: 'Venta en supermercados',
    department: '06',
    municipality: '23',
    distrito: '14',
    address: 'Calle 5',
    ...cambios,
  }) as Cliente;

test('complete clients come first, and the others tell what they lack', () => {
  const candidatos = candidatosDe(
    [
      cliente('Ana', { nrc: null }),
      cliente('Beto', { nit: null, desc_actividad: null, distrito: null }),
      cliente('Ñandú'),
      cliente('Nora', { department: 'San Salvador', municipality: 'San Salvador Centro' }),
    ],
    null,
  );
  // Nora comes before Ñandú although given after it, and Beto, who keeps an NRC, goes ahead of
  // Ana, who has none.
  expect(candidatos.map(({ cliente, faltas }) => [cliente.name, faltanEnCorto(faltas)])).toEqual([
    ['Nora', ''],
    ['Ñandú', ''],
    ['Beto', 'NIT, actividad, distrito'],
    ['Ana', 'NRC'],
  ]);
  // The NIT loses its dashes and the municipality code becomes a name; Nora, stored with names
  // already, passes as well.
  expect(candidatos[1]!.receptor).toMatchObject({
    client_nit: '06141007981031',
    client_municipio: 'San Salvador Centro',
  });
});
