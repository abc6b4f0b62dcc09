/*
 * Answers the request to declare a month or to correct a declaration. It settles who calls and for
 * which business, has leerItems check the items, and hands them to declarar. Each refusal comes
 * before declarar, so a refused request sends no event.
 */
import { MES_SIN_TERMINAR } from '@/lib/caja/declaracion';
import { mesDeHoy } from '@/lib/utils/fechas/mes';
import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { negocioDe } from '../_comun/hacienda/negocioDe';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { declarar } from './declarar';
import { leerItems } from './leerItems';

/** Declares a month's simplified invoices or register tickets to the authority, or corrects that. */
export default async function eventoOperacionesEspeciales(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { company_id, items } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, company_id);
  if (!empresa) return rehusar(SIN_ACCESO);
  if (empresa.rol === 'employee')
    return rehusar('Tu usuario no puede declarar. Pídeselo a quien administra el negocio.');

  const declaracion = leerItems(items);
  if ('error' in declaracion) return rehusar(declaracion.error);
  // Months compare as text, year first: if the current month is 2024-05, then 2024-05 is refused
  // and 2024-04 passes. A correction has a null periodo and skips this.
  if (declaracion.periodo && declaracion.periodo >= mesDeHoy()) return rehusar(MES_SIN_TERMINAR);
  // The environment is taken out and put back after the check, which is how the compiler learns
  // that declarar gets one that is not null.
  const { ambiente, ...negocio } = await negocioDe(empresa.id);
  if (!ambiente) return rehusar('Conecta tu negocio con Hacienda antes de declarar.');

  const resultado = await declarar({ ...negocio, ambiente }, declaracion);
  return json({ success: !('error' in resultado), ...resultado });
}
