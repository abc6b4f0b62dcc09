/** As their rows call them: 17 special operations of a month, 18 return. */
export type ClaseDeEvento = 'invalidacion' | 'contingencia' | '17' | '18';

/** An event as it waits for its answer. */
export interface EventoEnviado {
  id: number;
  company_id: string;
  event_type: ClaseDeEvento;
  asunto: string;
  event_code: string;
  environment: '00' | '01';
  datos: Record<string, unknown>;
}
