/*
 * Checks on a seeded test base that apartar leaves both a rejected document and a draft as
 * rejected, with the response time cleared.
 */
import { afterAll, expect, test } from 'vitest';
import { insertar } from '@/backend/seed/crear';
import { negocioConectado } from '@/emission/pruebas/negocioConectado';

const { respaldo, negocio, filaDe } = await negocioConectado();
/**
 * Imported only once negocioConectado has settled, so that its setup is in place before the module
 * loads.
 */
const { apartar } = await import('./servidor');
afterAll(() => respaldo.cerrar());

test.each(['rejected', 'draft'])(
  'a refused credit sale that was typed anew is set aside, also half corrected: %s',
  async (status) => {
    // The response time is filled in here so that finding null afterwards proves the update.
    const { id } = await insertar<{ id: string }>(respaldo.base, 'dtes', {
      company_id: negocio.empresa.id,
      document_type: '03',
      status,
      solicitud: { paymentCondition: '2' },
      mh_response: {},
      mh_responded_at: new Date(),
    });
    await apartar(id);
    expect(await filaDe(id)).toMatchObject({ status: 'rejected', mh_responded_at: null });
  },
);
