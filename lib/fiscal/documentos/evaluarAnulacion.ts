import { contar } from '@/lib/utils/texto/contar';

export const MOTIVO_MINIMO = 5;
/** For so long a correction event may still name a declared simplified invoice. */
const MESES_PARA_CORREGIR = 3;

interface PorAnular {
  fsv: {
    correlativo: number;
    fecha_sv: string;
    anulado_at?: string | null;
    eoe_event_id?: string | null;
  };
  motivo?: string;
  ahora: Date;
}

function mesesDesde(dia: string, ahora: Date): number {
  const fecha = new Date(`${dia.slice(0, 10)}T12:00:00Z`);
  const meses =
    (ahora.getUTCFullYear() - fecha.getUTCFullYear()) * 12 +
    ahora.getUTCMonth() -
    fecha.getUTCMonth();
  return meses - (ahora.getUTCDate() < fecha.getUTCDate() ? 1 : 0) || 0;
}

function yaDeclarada(dia: string, ahora: Date): string {
  const quedan = MESES_PARA_CORREGIR - mesesDesde(dia, ahora);
  return quedan > 0
    ? `Este documento ya se declaró al MH. Hay que enviar un Evento de Operaciones Especiales de corrección; te quedan ${contar(quedan, 'mes', 'meses')} para hacerlo.`
    : `Este documento ya se declaró y pasaron más de ${MESES_PARA_CORREGIR} meses desde su fecha, que es el plazo para referenciarlo en un EOE de corrección. La anulación queda registrada; hablá con tu contador sobre cómo reflejarla.`;
}

/** Whether a simplified invoice may be invalidated, and what follows from it. */
export function evaluarAnulacion({ fsv, motivo = '', ahora }: PorAnular) {
  let impedimento: string | null = null;
  if (fsv.anulado_at)
    impedimento = 'Esta Factura Simplificada ya está anulada. Una anulación no se deshace.';
  else if (motivo.trim().length < MOTIVO_MINIMO)
    impedimento =
      'Escribe por qué se anula. Es lo que vas a tener que poder explicar si te lo preguntan.';
  return {
    sePuede: !impedimento,
    clase: fsv.eoe_event_id ? 'con_correccion' : 'interna',
    impedimento,
    advertencias: impedimento
      ? []
      : [
          `El correlativo N° ${fsv.correlativo} se queda en el rango. El número ya se emitió y así se le declara al MH.`,
          ...(fsv.eoe_event_id ? [yaDeclarada(fsv.fecha_sv, ahora)] : []),
          'Si ya se la mandaste al cliente, su enlace va a mostrar que está anulada.',
        ],
    conservaCorrelativo: true,
  };
}
