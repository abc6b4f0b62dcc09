import { objetoDe } from './pedidoMalo';

/** The JSON object of a request; an empty one where none can be read, so that each field is missing. */
export const cuerpoDe = async (request: Request): Promise<Record<string, unknown>> =>
  objetoDe(await request.text().catch(() => '')) ?? {};
