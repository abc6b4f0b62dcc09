import { fichaDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaDeOperacion } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { nombreDeAlguien } from '@/lib/utils/texto/nombreDeAlguien';
import { puntoFinal } from '@/lib/utils/texto/puntoFinal';
import { adjuntar, mandarCorreo } from '../correo';
import { entorno } from '../entorno';
import { jsonDelDte, nombreDeArchivo } from './archivosDelDte';
import { enlaceDelRecibo } from './enlaceDelRecibo';
import type { DteGuardado } from './leerDte';
import { pdfDeFila } from './pdfDeFila';

function textoPara(fila: DteGuardado, nombre: string, negocio: string): string {
  const { cobra, nombres } = fichaDte(fila.document_type)!;
  const dia = diaEnPalabras(diaDeOperacion(fila.emission_date, fila.created_at));
  return [
    puntoFinal(nombre ? `Hola, ${nombre}` : 'Hola'),
    `${negocio} te envía ${nombres.frase} del ${dia}${cobra ? `, por ${formatCurrency(fila.total)}` : ''}.`,
    ...(fila.status === 'draft'
      ? ['Es un borrador: todavía no es un documento tributario.']
      : [
          'Aquí tienes el PDF y el archivo JSON, que es el que vale ante Hacienda.',
          `También puedes abrir el documento en tu navegador: ${enlaceDelRecibo(fila.token)}`,
        ]),
    '¡Gracias por tu preferencia!',
  ].join('\n\n');
}

/** Mails an issued document, PDF and JSON, and notes to whom. Answers the mail's number. */
export async function mandarDte(
  guardado: DteGuardado,
  para: string,
  quien: unknown,
): Promise<number> {
  const { fila, bytes: pdf } = await pdfDeFila(guardado);

  const negocio = fila.commercial_name || fila.legal_name;
  const nombre = typeof quien === 'string' ? nombreDeAlguien(quien) : '';
  const comoSeLlama = nombreDeArchivo(fila);
  // A draft goes as its marked PDF alone, and is no delivery.
  const esBorrador = fila.status === 'draft';
  const adjuntos = [
    adjuntar(`${comoSeLlama}.pdf`, 'application/pdf', pdf),
    ...(esBorrador ? [] : [adjuntar(`${comoSeLlama}.json`, 'application/json', jsonDelDte(fila)!)]),
  ];
  return entorno().transaccion(async (tx) => {
    const id = await mandarCorreo(
      {
        para,
        responderA: fila.email ?? undefined,
        asunto: `${esBorrador ? 'Borrador: ' : ''}${fichaDte(fila.document_type)!.nombres.oficial} de ${negocio}`,
        texto: textoPara(fila, nombre.slice(0, 80), negocio),
        datos: { dte: fila.id },
        adjuntos,
      },
      tx,
    );
    if (!esBorrador)
      await tx.consulta(
        'update public.dtes set email_sent_at = now(), email_sent_to = $2 where id = $1',
        [fila.id, para],
      );
    return id;
  });
}
