/*
 * Runs whole drafts through `validateDraft` and compares every issue, in order, as "field:
 * message". Each row changes a small valid draft by a few fields, so that what it expects comes
 * from those changes alone. Two further tests look at what the table does not show: the legal
 * reference of an issue, and the amount from which a Factura must name its buyer.
 */
import { expect, test } from 'vitest';
import { nombreDeReceptorRequerido } from '@/lib/fiscal/montoLegal';
import { type BorradorPorRevisar, validateDraft } from './validateDraft';

/**
 * The NIT and the NRC are written with hyphens, so the complete drafts also show that hyphens are
 * accepted.
 */
const conReceptor = {
  client_name: 'Ferretería El Clavo',
  client_tipo_documento: '36',
  client_nit: '0614-010190-101-3',
  client_nrc: '123456-7',
  client_cod_actividad: '47521',
  client_desc_actividad: 'Venta al por menor de ferretería',
  client_departamento: 'San Salvador',
  client_municipio: 'San Salvador Centro',
  client_distrito: 'San Salvador',
  client_direccion: 'Calle Arce 12',
};
/**
 * Valid without a receptor, because type 01 with a total of 50 stays below the threshold. The
 * price of 0 is meant to pass: only a negative one is an issue.
 */
const unBorrador = (cambios: Partial<BorradorPorRevisar>): BorradorPorRevisar => ({
  document_type: '01',
  total: 50,
  payment_method: '01',
  items: [{ description: 'Martillo', quantity: 1, price: 0 }],
  ...cambios,
});
const ccf = { ...conReceptor, document_type: '03' };
/**
 * The NRC is emptied because type 14 refuses a receptor that has one.
 */
const vendedor = { ...conReceptor, document_type: '14', client_nrc: '' };

// The chosen document type decides which field is read: a good NIT in `client_nit` does not help
// when the type says DUI. For a passport, "AB1" passes with just three characters. The row of the
// company as its own principal writes the NIT with blanks and a hyphen, and it must still match
// the issuer's. In the row of faults, 1500 characters pass and 1501 do not, and the third product,
// which has no price, gets no message about it.
test.each<[string, Partial<BorradorPorRevisar>, string[]]>([
  ['01 below the threshold needs no receptor', { total: 199.99 }, []],
  [
    '01 from the threshold on names and identifies it',
    { total: 200 },
    [
      'client_name: Agrega el nombre del cliente.',
      'client_tipo_documento: Elige el tipo de documento del cliente (venta de $200+).',
      'client_document: Ingresa un DUI o NIT válido del cliente para ventas de $200 o más.',
    ],
  ],
  [
    '01 to a DUI, whose check digit is no matter',
    { total: 200, client_name: 'Ana', client_tipo_documento: '13', client_dui: '12345678-9' },
    [],
  ],
  [
    '01 whose NIT stands where a DUI is said',
    { ...conReceptor, total: 200, client_tipo_documento: '13' },
    ['client_document: Ingresa un DUI o NIT válido del cliente para ventas de $200 o más.'],
  ],
  [
    '01 to a passport of three characters',
    { total: 200, client_name: 'Ana', client_tipo_documento: '03', client_nit: 'AB1' },
    [],
  ],
  ['03 complete', ccf, []],
  [
    '03 without a receptor',
    { document_type: '03' },
    [
      'client_name: Agrega el nombre del cliente.',
      'client_document: El Crédito Fiscal exige el NIT del cliente.',
      'client_nrc: El Crédito Fiscal exige el NRC del cliente.',
      'client_cod_actividad: Indica la actividad económica del cliente.',
      'client_departamento: El Crédito Fiscal exige el departamento del cliente.',
      'client_municipio: El Crédito Fiscal exige el municipio del cliente.',
      'client_distrito: El Crédito Fiscal exige el distrito del cliente.',
      'client_direccion: El Crédito Fiscal exige la dirección del cliente.',
    ],
  ],
  [
    '03 with numbers that are none',
    { ...ccf, client_nit: '123', client_nrc: '123456789', client_desc_actividad: ' ' },
    [
      'client_document: NIT inválido: debe tener 9 o 14 dígitos.',
      'client_nrc: NRC inválido: solo dígitos (máximo 8).',
      'client_cod_actividad: Indica la actividad económica del cliente.',
    ],
  ],
  ['14 complete', vendedor, []],
  [
    '14 to somebody registered for VAT',
    { ...vendedor, client_tipo_documento: '13', client_dui: '123456789', client_nrc: '15-4' },
    [expect.stringMatching(/^client_nrc: Este receptor tiene NRC/)],
  ],
  [
    '14 without a number',
    { ...vendedor, client_tipo_documento: '37', client_nit: '' },
    [
      'client_document: Elige el tipo de documento del sujeto excluido (DUI o NIT) y escríbelo sin guiones.',
    ],
  ],
  [
    '14 with half a DUI',
    { ...vendedor, client_tipo_documento: '13', client_dui: '1234' },
    ['client_document: El DUI del sujeto excluido debe tener 9 dígitos, sin guiones.'],
  ],
  ['07 lists no products', { document_type: '07', client_name: 'Ana', items: [] }, []],
  [
    'any other type names its receptor',
    { document_type: '15' },
    ['client_name: Agrega el nombre del cliente.'],
  ],
  [
    'a principal that nobody named',
    { venta_tercero: { nit: ' ', nombre: '' } },
    [
      'venta_tercero.nombre: Agrega el nombre del tercero por cuya cuenta vendes.',
      'venta_tercero.nit: Agrega el NIT del tercero por cuya cuenta vendes.',
    ],
  ],
  [
    'half a principal',
    { venta_tercero: { nit: '', nombre: 'Ingenio' } },
    ['venta_tercero.nit: Agrega el NIT del tercero por cuya cuenta vendes.'],
  ],
  [
    'the company as its own principal',
    { venta_tercero: { nit: '0614 010190 101-9', nombre: 'Nosotros' } },
    [expect.stringMatching(/^venta_tercero\.nit: El NIT del tercero no puede ser el de tu propia/)],
  ],
  [
    'a payment form outside the catalogue, told once',
    { pagos_divididos: [{ codigo: '01' }, { codigo: 'XX' }, { codigo: 'XX' }, { codigo: ' ' }] },
    [
      'payment_method: Hay que volver a elegir cómo se pagó: «XX» no es una forma de pago del catálogo de Hacienda.',
    ],
  ],
  ['no products', { items: [] }, ['items: Agrega al menos un producto o servicio.']],
  [
    'products with faults, by their place',
    {
      items: [
        { description: 'a'.repeat(1500), quantity: 1, price: -0.01 },
        { description: 'a'.repeat(1501), quantity: 0, price: 1 },
        { description: ' ', quantity: null },
      ],
    },
    [
      'items.0.price: El precio del artículo 1 no puede ser negativo.',
      'items.1.description: La descripción del artículo 2 supera los 1500 caracteres.',
      'items.1.quantity: La cantidad del artículo 2 debe ser mayor a cero.',
      'items.2.description: El artículo 3 necesita una descripción.',
      'items.2.quantity: La cantidad del artículo 3 debe ser mayor a cero.',
    ],
  ],
])('%s', (_, cambios, esperados) => {
  // All rows have the same issuer, although only those with a principal make use of it.
  const problemas = validateDraft(unBorrador(cambios), { emisorNit: '06140101901019' });
  // Order is compared too, because the wizard goes to the step of the first issue.
  expect(problemas.map(({ field, message }) => `${field}: ${message}`)).toEqual(esperados);
  // The step must follow from the field: the buyer's fields belong to "cliente", and the
  // principal, the payment and the products to "items".
  for (const { field, step } of problemas) {
    expect(step).toBe(field.startsWith('client_') ? 'cliente' : 'items');
  }
});

// An empty Crédito Fiscal gives the name first and the document second. The name has no reference,
// and then the key is absent instead of being there with nothing in it.
test('the reference leads to the law, where there is one', () => {
  const [nombre, documento] = validateDraft(unBorrador({ document_type: '03' }));
  expect(nombre).not.toHaveProperty('campoRef');
  expect(documento?.campoRef).toBe('Anexo IV, campo 40');
});

// The total may come as a text or as a number: "199.99" is below, 200 and "250" are not, and null
// asks for no name. Type 14 needs the name even with a total of 0.
test('the threshold counts from its own amount on, for a Factura alone', () => {
  expect(['199.99', 200, '250', null].map((t) => nombreDeReceptorRequerido('01', t))).toEqual([
    false,
    true,
    true,
    false,
  ]);
  expect(nombreDeReceptorRequerido('14', 0)).toBe(true);
});
