/** "Así está tu caja" over a range of 100,000 receipts, whole and with one number missing. */
import { entrarComo } from '@/backend/pruebas/clienteDePrueba';
import { insertar } from '@/backend/seed/crear';
import { DEMO } from '@/backend/seed/ids';
import { ordenarTablas } from '@/backend/server/tareas';
import { conDemo, cronometrar, mediana, recoger } from './banco';

/**
 * Times numeros_del_rango on a range of 200,000 numbers whose first half has receipts, then again
 * with one receipt gone. The first reading must come before the delete, as both use the same rows.
 */
const RECIBOS = 100_000;
const { base, ...respaldo } = await conDemo();
/**
 * The next number, 100,001, follows the last receipt inserted below; both come from RECIBOS and
 * must change together.
 */
const rango = await insertar(base, 'correlative_authorizations', {
  company_id: DEMO.panaderia,
  tipo_documento: '02',
  serie: 'B',
  rango_desde: 1,
  rango_hasta: 2 * RECIBOS,
  siguiente: RECIBOS + 1,
});
await base.consulta(
  `insert into fsv_documentos (company_id, correlativo, serie, total, fecha_sv, documento)
   select $1, i, 'B', 1, current_date, '{}' from generate_series(1, $2::int) i`,
  [DEMO.panaderia, RECIBOS],
);
await ordenarTablas(base);
const cliente = await entrarComo({ base, ...respaldo }, 'duena@ejemplo.test');
const leer = () =>
  mediana(() =>
    cronometrar(() => cliente.rpc('numeros_del_rango', { p_rango: rango.id }).throwOnError()),
  );
const entero = await leer();
// Number 7 leaves a hole between 6 and 8, so the used part keeps its length but is no longer
// unbroken.
await base.consulta(`delete from fsv_documentos where serie = 'B' and correlativo = 7`);
console.table({ entero: { ms: entero }, 'le falta uno': { ms: await leer() } });
await recoger();
