/*
 * Loads the demo's categories, products, clients and barcodes from the constant lists below, one
 * insert for each entry. An entry's place in its list decides its fixed id, and products find
 * their category by place as well, so the categories are inserted first. Barcodes are the
 * exception: they carry neither a fixed id nor a company.
 */
import type { Consultable } from '@/backend/server/base';
import { insertar } from './crear';
import { DEMO } from './ids';

/**
 * `PRODUCTOS` refers to these by index, from 0. Putting a name in between would move products to
 * another category; a new one belongs at the end.
 */
const CATEGORIAS = ['Pan', 'Repostería', 'Bebidas', 'Otros'];

/** Category, name, price with VAT, stock, and what differs from a taxed good. */
const PRODUCTOS: [number, string, number, number, Record<string, unknown>?][] = [
  [0, 'Pan francés', 0.15, 320, { is_favorite: true, sku: 'PAN-01' }],
  [0, 'Pan de caja', 2.35, 24, { sku: 'PAN-02' }],
  [0, 'Semita alta', 1.25, 40, { is_favorite: true, sku: 'PAN-03' }],
  [0, 'Pan integral con ajonjolí', 2.85, 3, { sku: 'PAN-04' }],
  [1, 'Pastel de tres leches', 18.5, 6, { is_favorite: true, sku: 'REP-01' }],
  [1, 'Porción de tres leches', 2.25, 18, { sku: 'REP-02' }],
  [1, 'Quesadilla', 1.75, 30, { sku: 'REP-03' }],
  [1, 'Galletas surtidas, libra', 4.5, 15, { discount_active: true, discount_percent: 10 }],
  [2, 'Café de olla', 1.1, 100, { sku: 'BEB-01' }],
  [2, 'Chocolate caliente', 1.35, 80, { sku: 'BEB-02' }],
  [2, 'Horchata', 1, 60, { sku: 'BEB-03' }],
  [3, 'Caja para pastel', 0.9, 45],
  [3, 'Canasta básica de la alcaldía', 5, 20, { tax_type: 'EXENTO' }],
  [3, 'Decorado de pastel a domicilio', 12, 0, { type: 'S', uni_medida: 99 }],
];

/**
 * The keys are column names and go into the insert as they stand. Entries may have different keys,
 * since each is a statement of its own and a column left out gets the table's default. Codes are
 * strings to keep their leading zero, as in '06'.
 */
const CLIENTES: Record<string, unknown>[] = [
  {
    name: 'Supermercados El Buen Precio, S.A. de C.V.',
    commercial_name: 'El Buen Precio',
    nit: '0614-100798-103-1',
    nrc: '98765-4',
    cod_actividad: '47111',
    desc_actividad: 'Venta en supermercados',
    email: 'compras@buenprecio.test',
    phone: '22109000',
    department: '06',
    municipality: '23',
    distrito: '14',
    address: 'Bulevar de los Héroes 1200',
    is_grande_contribuyente: true,
    is_favorite: true,
  },
  {
    name: 'Restaurante La Ceiba, S.A. de C.V.',
    commercial_name: 'La Ceiba',
    nit: '0511-220510-101-9',
    nrc: '203311-8',
    cod_actividad: '56101',
    desc_actividad: 'Restaurantes',
    email: 'pagos@laceiba.test',
    phone: '22284040',
    department: '05',
    municipality: '28',
    distrito: '11',
    address: 'Paseo El Carmen, local 8',
    is_favorite: true,
  },
  {
    name: 'Hotel Volcán, S.A. de C.V.',
    nit: '0210-050603-102-7',
    nrc: '154020-2',
    cod_actividad: '55102',
    desc_actividad: 'Hoteles',
    email: 'administracion@hotelvolcan.test',
    phone: '24411212',
    department: '02',
    municipality: '15',
    distrito: '10',
    address: '1a. Avenida Sur 10',
  },
  {
    // Its address is not complete: a Crédito fiscal has to ask for the district.
    name: 'Contadores Asociados',
    nit: '0614-301215-104-4',
    nrc: '250077-1',
    cod_actividad: '69200',
    desc_actividad:
      'Actividades de contabilidad, teneduría de libros y auditoría; asesoramiento en materia de impuestos',
    email: 'hola@contadores.test',
    phone: '22330101',
    department: '06',
    municipality: '23',
    address: 'Colonia Escalón, Calle 5',
  },
  { name: 'Carmen Flores', nit: '034567898', email: 'carmen@ejemplo.test', phone: '70112233' },
  { name: 'José Antonio Rivas', nit: '045678903', phone: '71223344' },
  { name: 'Doña Tita', phone: '72334455', is_favorite: true },
  { name: 'Iglesia San José', email: 'parroquia@ejemplo.test', phone: '22225566' },
];

/**
 * Barcode, name, brand, category and price, in the order in which the last loop unpacks them.
 */
const CODIGOS_DE_BARRAS: [string, string, string, string, number][] = [
  ['7411000310014', 'Leche entera 1 L', 'Del Valle', 'Lácteos', 1.65],
  ['7411000320013', 'Harina suave 5 lb', 'La Espiga', 'Abarrotes', 3.1],
  ['7411000330012', 'Azúcar blanca 1 kg', 'Cañal', 'Abarrotes', 1.2],
  ['7411000340011', 'Agua purificada 600 ml', 'Manantial', 'Bebidas', 0.5],
  ['7411000350010', 'Mantequilla 454 g', 'Del Valle', 'Lácteos', 3.75],
];

/** What the demo's bakery sells, and to whom. */
export async function sembrarCatalogo(tx: Consultable) {
  const company_id = DEMO.panaderia;
  for (const [i, name] of CATEGORIAS.entries()) {
    // Ids count from 1 while `sort_order` counts from 0: "Pan" is `DEMO.categoria(1)` with order
    // 0.
    const fila = { id: DEMO.categoria(i + 1), company_id, name, sort_order: i };
    await insertar(tx, 'public.product_categories', fila);
  }
  for (const [i, [categoria, name, price, stock, mas]] of PRODUCTOS.entries()) {
    // The fifth product, "Pastel de tres leches", has index 4 and category 1, so it becomes
    // `DEMO.producto(5)` in `DEMO.categoria(2)`. `mas` is spread last so that it can replace the
    // defaults: the cake decoration turns from type 'B' into 'S', and the "Canasta básica" from
    // GRAVADO into EXENTO. Where an entry has no fifth element, spreading undefined adds nothing.
    await insertar(tx, 'public.products', {
      id: DEMO.producto(i + 1),
      company_id,
      category_id: DEMO.categoria(categoria + 1),
      name,
      price,
      stock,
      type: 'B',
      tax_type: 'GRAVADO',
      ...mas,
    });
  }
  for (const [i, cliente] of CLIENTES.entries()) {
    // The id follows the place in the list, so reordering the clients gives each id to somebody
    // else.
    await insertar(tx, 'public.clients', { id: DEMO.cliente(i + 1), company_id, ...cliente });
  }
  for (const [barcode, name, brand, category, default_price] of CODIGOS_DE_BARRAS) {
    // `category` is plain text here, such as "Lácteos", and not the id of one of the categories
    // above.
    const fila = { barcode, name, brand, category, default_price };
    await insertar(tx, 'public.barcode_products', fila);
  }
}
