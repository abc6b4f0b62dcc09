import type { Consultable } from '@/backend/server/base';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { fechaCortaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import type { Cobro } from './Cobro';

const DATOS = { pantalla: 'Home', canal: 'pagos' };

/** To the devices of the owner and of whoever made the charge, while still of the team. */
export const avisarDelPago = (en: Consultable, { company_id, created_by, amount }: Cobro) =>
  en.consulta(
    `select privado.avisar(persona, 'Pago recibido', $3, $4) from (
       select owner_id as persona from public.companies where id = $1
       union select user_id from public.company_users
        where company_id = $1 and user_id = $2 and is_active) personas`,
    [company_id, created_by, `Te pagaron ${formatCurrency(amount)} con Wompi.`, DATOS],
  );

/** What only a person can set right, by mail and on the owner's devices. */
export async function avisarAlDueno(en: Consultable, cobro: Cobro, asunto: string, que: string) {
  const texto = `Cobro de ${formatCurrency(cobro.amount)} del ${fechaCortaSV(cobro.created_at)}: ${que}`;
  await en.consulta(
    `select privado.recordar_al_dueno(id, $2, $3, $4), privado.avisar(owner_id, $3, $4, $5)
       from public.companies where id = $1`,
    [cobro.company_id, `cobro ${cobro.id} ${asunto}`, asunto, texto, DATOS],
  );
}

export const PAGADA_DOS_VECES = [
  'Una venta se pagó dos veces',
  'el dinero entró, pero esa venta ya tenía su documento con otro pago. Quedó anotado sin documento: revisa si hay que devolverlo.',
] as const;
