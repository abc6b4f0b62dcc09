/*
 * Creates the accounts, then the bakery with its tax and payment connections, its two shops and
 * its first team, and last a neighbouring hardware store with data of its own. Rows go in from the
 * owner outwards: people, company, then what hangs on the company. The ids come from DEMO, so
 * other seeds can refer to the same rows without looking them up.
 */
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable } from '@/backend/server/base';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { crearPersona, EMPRESA, insertar, LUGAR, SAN_SALVADOR } from './crear';
import { conectarConHacienda } from './hacienda';
import { DEMO } from './ids';
import { conectarConWompi } from './wompi';

/** The demo's people and businesses. The neighbour is there to see that nothing crosses. */
export async function sembrarNegocios(tx: Consultable, ajustes: Ajustes) {
  const completo = { onboarding_completed: true, onboarding_step: 'completed' };
  // `paso` is written after the spread and so replaces the step in `completo`. The two owners pass
  // 'completed'; the two employees take the default 'complete'.
  const persona = (id: string, correo: string, full_name: string, paso = 'complete') =>
    crearPersona(tx, { id, correo, full_name, ...completo, onboarding_step: paso });
  await persona(DEMO.duena, 'duena@ejemplo.test', 'Marta Ejemplo', 'completed');
  await persona(DEMO.encargado, 'encargado@ejemplo.test', 'Luis Encargado');
  await persona(DEMO.caja, 'caja@ejemplo.test', 'Ana de Caja');
  await persona(DEMO.vecino, 'vecino@ejemplo.test', 'Óscar Vecino', 'completed');

  // Shared by the company's row and the Hacienda connection, so the test certificate is made for
  // the same NIT and legal name that the company bears.
  const nit = '0614-150312-101-5';
  const nombre = 'Panadería Ejemplo, S.A. de C.V.';
  // SAN_SALVADOR is spread first, so a field written below wins over one of the same name there.
  await insertar(tx, 'public.companies', {
    ...SAN_SALVADOR,
    id: DEMO.panaderia,
    owner_id: DEMO.duena,
    legal_name: nombre,
    commercial_name: 'Panadería Ejemplo',
    nit,
    nrc: '215340-6',
    giro: 'Venta al por menor de productos de panadería, repostería y galletas',
    giro_code: '47215',
    email: 'duena@ejemplo.test',
    phone: '22601234',
    address: 'Avenida España 312, Barrio San José',
    cod_establecimiento: 'M001',
    cod_punto_venta: 'P001',
    cod_establecimiento_mh: 'M001',
    cod_punto_venta_mh: 'P001',
    fiscal_profile: 'simplificada',
    fiscal_capabilities: { resolucionDonatario: 'DGII-2019-0457' },
  });
  // Has to follow the insert above: it ends with an update of this company by id, which would
  // match no row before.
  await conectarConHacienda(tx, ajustes, { id: DEMO.panaderia, nit, nombre });
  await conectarConWompi(tx, ajustes, DEMO.panaderia);

  await insertar(tx, 'public.locations', {
    ...LUGAR,
    id: DEMO.casaMatriz,
    company_id: DEMO.panaderia,
    address: 'Avenida España 312, Barrio San José',
    phone: '22601234',
    cod_establecimiento_mh: 'M001',
    cod_punto_venta_mh: 'P001',
  });
  // Spelled out in full, without LUGAR, because this shop lies in another department. Its point of
  // sale is P001 as in the main shop; the establishment code, S001 against M001, tells the two
  // apart.
  await insertar(tx, 'public.locations', {
    id: DEMO.sucursal,
    company_id: DEMO.panaderia,
    name: 'Sucursal Santa Tecla',
    address: '2a. Calle Oriente 4-5, frente al parque',
    phone: '22285678',
    tipo_establecimiento: '01',
    cod_establecimiento: 'S001',
    cod_punto_venta: 'P001',
    cod_establecimiento_mh: 'S001',
    cod_punto_venta_mh: 'P001',
    department: 'La Libertad',
    department_code: '05',
    municipality: 'La Libertad Sur',
    municipality_code: '28',
    distrito_name: 'Santa Tecla',
    distrito_code: '11',
  });

  // 400 days are more than a year even when it is a leap year, so these members have a full year
  // of service behind them.
  const haceUnAnio = diaSV(Date.now() - 400 * 86_400_000);
  // The last member has no user_id, so the row is not tied to an account; for the other two it
  // links the team row to a person created above.
  const equipo = [
    {
      id: DEMO.miembroEncargado,
      user_id: DEMO.encargado,
      full_name: 'Luis Encargado',
      email: 'encargado@ejemplo.test',
      phone: '+50370001002',
      dui: '01234567-8',
      role: 'supervisor',
      can_cancel_dtes: true,
      assigned_locations: [DEMO.casaMatriz],
      department: 'Producción',
      monthly_salary: 750,
    },
    {
      id: DEMO.miembroCaja,
      user_id: DEMO.caja,
      full_name: 'Ana de Caja',
      email: 'caja@ejemplo.test',
      phone: '+50370001003',
      dui: '02345678-3',
      assigned_locations: [DEMO.casaMatriz],
      department: 'Ventas',
      monthly_salary: 430,
      commission_mode: 'percent_sales',
      commission_rate: 1,
    },
    {
      id: DEMO.miembroNueva,
      full_name: 'Rosa Nueva',
      email: 'nueva@ejemplo.test',
      assigned_locations: [DEMO.sucursal],
      department: 'Ventas',
      monthly_salary: 430,
    },
  ];
  // hire_date stands before the spread, so a member who brought one of their own would keep it.
  for (const miembro of equipo) {
    await insertar(tx, 'public.company_users', {
      company_id: DEMO.panaderia,
      hire_date: haceUnAnio,
      ...miembro,
    });
  }

  // This company is not passed to conectarConHacienda, so the environment is set by hand and it
  // gets no credentials or certificate here.
  await insertar(tx, 'public.companies', {
    ...EMPRESA,
    id: DEMO.ferreteria,
    owner_id: DEMO.vecino,
    legal_name: 'Ferretería Vecina',
    nit: '0614-200885-102-3',
    nrc: null,
    giro: 'Venta al por menor de artículos de ferretería',
    giro_code: '47522',
    mh_environment: '00',
  });
  await insertar(tx, 'public.locations', { ...LUGAR, company_id: DEMO.ferreteria });
  // Gives the neighbour stock of its own, so a product query that forgot to filter by company
  // would show a hammer among the bread.
  await insertar(tx, 'public.products', {
    company_id: DEMO.ferreteria,
    name: 'Martillo',
    price: 8.5,
    stock: 12,
    type: 'B',
    tax_type: 'GRAVADO',
  });
}
