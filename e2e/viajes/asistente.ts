import { strict as assert } from 'node:assert';
import { randomUUID } from 'node:crypto';
import { sembrarDemo } from '@/backend/seed/demo';
import { DEMO } from '@/backend/seed/ids';
import { CODIGOS_DTE, type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { enRuta, entrarComo } from '../entrar';
import { irA } from '../irA';
import { hastaQue, manos } from '../manos';
import type { Viaje } from '../viaje';

const DUENA = 'duena@ejemplo.test';
const DESIGNADA = {
  agenteRetencion: true,
  agentePercepcion: true,
  comisionista: true,
  donatario: true,
};

/** The wizard's first step, in the demo's bakery. */
async function empezar({ pagina, respaldo }: Viaje, capacidades = {}, clientId?: string) {
  await sembrarDemo(respaldo);
  await respaldo.base.consulta(
    'update public.companies set fiscal_capabilities = fiscal_capabilities || $2 where id = $1',
    [DEMO.panaderia, capacidades],
  );
  await entrarComo(pagina, respaldo, DUENA);
  await enRuta(pagina, 'Home');
  await irA(pagina, 'InvoiceType', { clientId });
}

const pasos = ({ pagina }: Viaje) => {
  const paso = pagina.getByTestId('ruta-ClientInfo');
  const { boton } = manos(paso);
  return {
    paso,
    boton,
    tarjeta: (tipo: TipoDte) =>
      pagina.getByRole('button', { name: new RegExp(`^${tiposDte[tipo].nombres.corto}\\. `) }),
    campo: (nombre: string) => paso.getByLabel(nombre),
    seguir: boton(/^Continuar a/),
    elegir: async (lista: string, opcion: string) => {
      await boton(new RegExp(`^${lista}.*:`)).click();
      await pagina.getByRole('radio', { name: opcion }).first().click();
    },
  };
};

interface Sellado {
  cliente?: string;
  nit?: string;
  ambiente?: string;
  estado?: string;
  tipo?: string;
  direccion?: object;
}

/** Documents that the authority has sealed, so that notes can refer to them. */
async function sellar({ respaldo }: Viaje, sellados: Sellado[]) {
  for (const [i, uno] of sellados.entries())
    await respaldo.base.consulta(
      `insert into public.dtes (company_id, document_type, status, environment, control_number,
         generation_code, client_name, client_nit, client_nrc, client_cod_actividad,
         client_desc_actividad, total, seal, emission_date, dte_json)
       values ($1, $2, $3, $4, $5, $6, $7, $8, '203311-8', '56101', 'Restaurantes', 113, 'SELLO',
         current_date, $9)`,
      [
        DEMO.panaderia,
        uno.tipo ?? '03',
        uno.estado ?? 'accepted',
        uno.ambiente ?? '00',
        `DTE-03-M001P001-${String(900 + i).padStart(15, '0')}`,
        randomUUID().toUpperCase(),
        uno.cliente ?? 'Restaurante La Ceiba, S.A. de C.V.',
        uno.nit ?? '05112205101019',
        { identificacion: { fecEmi: '2026-12-01' }, receptor: { direccion: uno.direccion } },
      ],
    );
}

/** A cashier's road: the type, perhaps a client, and on. */
export async function unaFacturaNoPideNada(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const { tarjeta, boton, campo, seguir, paso } = pasos(viaje);
  await empezar(viaje);
  await foto('tipos');
  await tarjeta('01').click();
  await foto('cliente');
  await seguir.click();
  await enRuta(pagina, 'AddItems');

  await pagina.goBack();
  await campo('Nombre del cliente').fill('ceiba');
  await paso.getByText('Ya lo tienes guardado').waitFor();
  await boton('Agregar más datos (opcional)').waitFor();
  await boton(/^Usar a Restaurante La Ceiba/).click();
  assert.equal(await campo('NIT del cliente').inputValue(), '05112205101019');
  await seguir.click();
  await enRuta(pagina, 'AddItems');
  await pagina.getByText('Para Restaurante La Ceiba, S.A. de C.V.').waitFor();
}

/** Begun on the page of a client who is known in full, every type leads on at once. */
export async function losOnceTipos(viaje: Viaje) {
  const { pagina, foto } = viaje;
  const { tarjeta, boton, campo, seguir, elegir, paso } = pasos(viaje);
  await empezar(viaje, DESIGNADA, DEMO.cliente(2));
  const direccion = {
    departamento: '06',
    municipio: '23',
    distrito: '14',
    complemento: 'Calle Arce',
  };
  await sellar(viaje, [{ direccion }]);
  const antes: Partial<Record<TipoDte, () => Promise<unknown>>> = {
    '01': () => hastaQue(() => campo('Nombre del cliente').inputValue()),
    '05': () => paso.getByRole('checkbox', { name: /La Ceiba/ }).click(),
    '06': () => paso.getByRole('checkbox', { name: /La Ceiba/ }).click(),
    '11': () => elegir('País del comprador', 'GUATEMALA'),
    '14': async () => {
      await seguir.click();
      await paso.getByText(/NO puede ser sujeto excluido/).waitFor();
      await paso.getByLabel('NIT del vendedor').fill('012345678');
    },
  };
  for (const tipo of CODIGOS_DTE) {
    await tarjeta(tipo).click();
    await enRuta(pagina, 'ClientInfo');
    await antes[tipo]?.();
    await foto(tipo);
    await seguir.click();
    await enRuta(pagina, 'AddItems');
    await pagina.goBack();
    await boton('Volver').click();
    await pagina.getByRole('button', { name: 'Sí, descartar' }).click();
    await enRuta(pagina, 'InvoiceType');
  }
}

/** A company that nobody knows yet, typed in full and kept with its address. */
export async function unaEmpresaNueva(viaje: Viaje) {
  const { pagina, respaldo, foto } = viaje;
  const { tarjeta, boton, campo, seguir, elegir, paso } = pasos(viaje);
  await empezar(viaje);
  await tarjeta('15').click();
  await pagina.getByText('Este documento requiere una designación de Hacienda').waitFor();
  await foto('reservado');
  await pagina.getByRole('button', { name: 'Entendido' }).click();

  await tarjeta('03').click();
  await campo('Nombre del cliente').fill('Ferretería El Progreso');
  await campo('NIT del cliente').fill('0614-010190-10');
  await paso.getByText('El NIT debe tener 9 o 14 dígitos (12 ingresados).').waitFor();
  await campo('NIT del cliente').fill('0614-010190-101-1');
  assert.equal(await campo('NIT del cliente').inputValue(), '06140101901011');
  await campo('NRC').fill('12345-6');
  await boton(/^Actividad económica/).click();
  await pagina.getByLabel('Buscar en actividad económica').fill('47522');
  await pagina.getByRole('radio', { name: /^47522/ }).click();
  await campo('Teléfono').fill('1234-5678');
  await elegir('Departamento', 'San Salvador');
  await elegir('Municipio', 'San Salvador Centro');
  await elegir('Distrito', 'San Salvador');
  assert.equal(await seguir.isEnabled(), false);
  await campo('Dirección').fill('Calle Arce 12');
  await seguir.click();
  await paso.getByText(/Formato de teléfono inválido/).waitFor();
  await foto('telefono');
  await campo('Teléfono').fill('2234-5678');
  await seguir.click();
  await pagina.getByText('¿Guardar cliente?').waitFor();
  await foto('guardar');
  await pagina.getByRole('button', { name: 'Sí, guardar' }).click();
  await enRuta(pagina, 'AddItems');
  const [fila] = await respaldo.base.consulta(
    `select nit, phone, department, municipality, distrito, address from public.clients
      where name = 'Ferretería El Progreso'`,
  );
  assert.deepEqual(fila, {
    nit: '06140101901011',
    phone: '22345678',
    department: '06',
    municipality: '23',
    distrito: '14',
    address: 'Calle Arce 12',
  });
  // Known from now on: nothing is asked again.
  await pagina.goBack();
  await seguir.click();
  await enRuta(pagina, 'AddItems');
}

/** A credit note finds its documents, and only those that it may correct. */
export async function documentosDeUnaNota(viaje: Viaje) {
  const { pagina, foto, errorEsperado } = viaje;
  const { tarjeta, campo, seguir, elegir, paso, boton } = pasos(viaje);
  await empezar(viaje);
  await sellar(viaje, [
    {},
    { tipo: '07' },
    { cliente: '100% "Natural", (S.A.)', nit: '06140101901011' },
    { cliente: 'De otro ambiente', ambiente: '01' },
    { cliente: 'Anulado', estado: 'cancelled' },
    { cliente: 'De una factura', tipo: '01' },
  ]);
  await tarjeta('05').click();
  const documento = (nombre: string | RegExp) => paso.getByRole('checkbox', { name: nombre });
  await documento(/Natural/).waitFor();
  assert.equal(await documento(/./).count(), 3);
  await documento(/La Ceiba/)
    .first()
    .click();
  assert.equal(await campo('NIT del receptor').inputValue(), '0511-220510-101-9');
  await foto('elegido');
  const buscar = campo('Buscar por cliente o número');
  await buscar.fill('100% "natural", (');
  await documento(/La Ceiba/)
    .first()
    .waitFor({ state: 'detached' });
  await documento(/Natural/).click();
  await paso.getByText(/Ese documento es de otro cliente \(100% "Natural", \(S\.A\.\)\)/).waitFor();
  await foto('de-otro');
  await paso.getByText('1 documento seleccionado').waitFor();
  await buscar.fill('%');
  await documento(/Natural/).waitFor();
  assert.equal(await documento(/./).count(), 1);

  errorEsperado(/Failed to load resource/);
  await pagina.route('**/rpc/buscar_documentos*', (pedido) => pedido.abort());
  await buscar.fill('');
  await boton('Reintentar').waitFor();
  await foto('sin-red');
  await pagina.unroute('**/rpc/buscar_documentos*');
  await boton('Reintentar').click();
  await documento(/Natural/).waitFor();

  assert.equal(await seguir.isEnabled(), false);
  await elegir('Departamento', 'La Libertad');
  await elegir('Municipio', 'La Libertad Sur');
  await elegir('Distrito', 'Santa Tecla');
  await campo('Dirección').fill('Paseo El Carmen, local 8');
  await seguir.click();
  await enRuta(pagina, 'AddItems');
}
