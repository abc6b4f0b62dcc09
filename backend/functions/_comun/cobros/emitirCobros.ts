import { entorno } from '../entorno';
import { porTurnos } from '../porTurnos';
import { apartarVenta } from './apartarVenta';
import { avisarAlDueno } from './avisos';
import { type Cobro, llevaSuVenta } from './Cobro';
import { emitirCobro } from './emitirCobro';

/** A call ends well before a hosted function is cut off; the next pass goes on. */
const PLAZO_MS = 45_000;
const NEGOCIOS_A_LA_VEZ = 20;

async function reclamarElSiguiente(companyId: string): Promise<Cobro | undefined> {
  // The view's conditions are checked again on the locked row, so a phone's claim of this instant wins.
  const [cobro] = await entorno().consulta<Cobro>(
    `update public.payment_intents
        set reclamado_por = 'backend', reclamado_en = now(), reclamado_sesion = null
      where id = (select id from privado.cobros_por_emitir where company_id = $1
                   order by updated_at limit 1 for update skip locked)
      returning *`,
    [companyId],
  );
  return cobro;
}

/** Only the phone knew its sale: that was left unfinished, or this part was given up and taken otherwise. */
async function avisarDeLaParte(cobro: Cobro): Promise<void> {
  const { consulta, transaccion } = entorno();
  const ajeno = await consulta(
    `select from public.payments p join public.dtes d on d.id = p.venta_id
      where p.id = $1 and p.dte_id is null and d.status in ('accepted', 'transitorio')
        and not coalesce(privado.cubre(d, p.id), false) and not privado.por_devolver(p)`,
    [cobro.id],
  );
  if (ajeno.length > 0) await apartarVenta(cobro);
  await transaccion(async (tx) => {
    const [parte] = await tx.consulta<Pick<Cobro, 'dte_id'>>(
      'update public.payment_intents set atendido_en = now() where id = $1 returning dte_id',
      [cobro.id],
    );
    if (!parte!.dte_id)
      await avisarAlDueno(
        tx,
        cobro,
        'Un pago sigue sin factura',
        'es una parte de un pago dividido, y la factura sale con la última. Si todavía están pagando el resto, no hagas nada. Si la venta quedó a medias, termínala; si esa parte se cobró de otra forma, revisa si hay que devolverlo.',
      );
  });
}

/**
 * Issues a business's paid charges that are the backend's turn, one after the other: a rush of
 * payments must not become a rush at the authority. Whoever is at it already takes the new ones too.
 */
export async function emitirCobrosDe(companyId: string): Promise<void> {
  const hasta = Date.now() + PLAZO_MS;
  const emitirTodos = async () => {
    while (Date.now() < hasta) {
      const cobro = await reclamarElSiguiente(companyId);
      if (!cobro) break;
      const atendido = llevaSuVenta(cobro) ? emitirCobro(cobro) : avisarDeLaParte(cobro);
      await atendido.catch((error) => console.error(`Cobro ${cobro.id}:`, error));
    }
  };
  const quedan = () =>
    entorno().consulta('select from privado.cobros_por_emitir where company_id = $1 limit 1', [
      companyId,
    ]);
  // Asked again after each turn: one that was paid as it ended found it still taken.
  while (Date.now() < hasta && (await quedan()).length > 0) {
    if ((await porTurnos(`cobros:${companyId}`, emitirTodos, 0)) === null) return;
  }
}

export async function emitirCobros(): Promise<void> {
  const negocios = await entorno().consulta<{ company_id: string }>(
    'select company_id from privado.cobros_por_emitir group by 1 order by min(updated_at) limit $1',
    [NEGOCIOS_A_LA_VEZ],
  );
  await Promise.all(negocios.map(({ company_id }) => emitirCobrosDe(company_id)));
}
