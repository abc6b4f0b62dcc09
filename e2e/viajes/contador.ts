/*
 * Opens the accountant's reports on the web, first with an account that is refused and then as the
 * owner, and goes through one month's books. The figures on screen are compared with the period
 * summary in the database, and the downloaded file is read from disk. Photos are taken at phone,
 * desktop and print sizes.
 */
import { strict as assert } from 'node:assert';
import { readFile } from 'node:fs/promises';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { manos } from '../manos';
import type { Viaje } from '../viaje';

/** Only the owner gets in; a month's books show its VAT position and come down as a file. */
export async function losLibrosDelMes({ pagina, respaldo, foto }: Viaje) {
  const { boton, campo, texto } = manos(pagina);
  await sembrarDemo(respaldo);
  await sembrarDocumentos(respaldo);
  // The code is looked up after its field appears, when the request for it has gone out. The
  // second call works without reloading, so a refused account must leave the form usable.
  const entrar = async (correo: string) => {
    await campo('Correo').fill(correo);
    await boton('Mandarme el código').click();
    await campo('Código de 6 dígitos').waitFor();
    await campo('Código de 6 dígitos').fill(await codigoPara(respaldo, correo));
    await boton('Entrar').click();
  };
  await pagina.goto('/reportes');
  await entrar('caja@ejemplo.test');
  await texto(/Los libros los ve el dueño/).waitFor();
  await entrar('duena@ejemplo.test');
  // The month with the largest debit comes first, and its amount is formatted with the app's own
  // function to match the screen.
  const [mes] = await respaldo.base.consulta<{ period_month: string; debito_fiscal: number }>(
    'select * from fiscal_period_summary where company_id = $1 order by debito_fiscal desc',
    [DEMO.panaderia],
  );
  await campo('Mes').selectOption(mes!.period_month);
  await texto(formatCurrency(mes!.debito_fiscal)).waitFor();
  await foto('telefono');
  await pagina.setViewportSize({ width: 1280, height: 800 });
  await foto('libros');
  const descarga = pagina.waitForEvent('download');
  await boton('Libro de ventas a consumidor final: descargar CSV').click();
  // The leading mark tells spreadsheets that the file is UTF-8; without it the accents may come
  // out garbled.
  assert.match(
    await readFile(await (await descarga).path(), 'utf8'),
    /^\uFEFF"Fecha".*"Débito fiscal"/,
  );
  await boton('Anexos').click();
  await texto('Anexo de documentos anulados').waitFor();
  await pagina.emulateMedia({ media: 'print' });
  await pagina.setViewportSize({ width: 980, height: 800 });
  await foto('impreso');
}
