/*
 * Gathers the readings behind the home screen, each a function of the business. adelantar.ts
 * starts them early under `inicio:` plus the property's name, and the hooks ask for the same keys,
 * so renaming a property here means renaming its key there.
 */
import { leerCertificado } from '@/lib/api/certificado';
import type { Empresa } from '@/lib/api/filas';
import { setCacheValue } from '@/lib/db/baseLocal';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  loadCajaAlert,
  loadContingenciaAlert,
  loadNumeros,
  loadRecientes,
  loadToday,
} from '../servidor';

const CINCO_MINUTOS = 300_000;

const quien = () => useProfileStore.getState().profile?.id ?? 'sin-usuario';

export const copiaDeLosNumeros = (empresa: Empresa | null): string =>
  `numeros_${empresa?.id}_${empresa?.mh_environment}_${quien()}`;

/** What the business owes the authority is its owner's to know: the team has nothing to do about it. */
const siEsDueno =
  <T>(leer: (empresa: Empresa) => Promise<T>) =>
  async (empresa: Empresa) =>
    empresa.owner_id === quien() ? leer(empresa) : null;

/** What the first screen reads of the business. */
export const cargas = {
  // The day travels with the value so that useVentasDeHoy can discard a remembered result once the
  // date has changed.
  hoy: async (empresa: Empresa) => {
    const dia = diaSV(Date.now());
    return { dia, valor: await loadToday(empresa, dia) };
  },
  numeros: async (empresa: Empresa) => {
    // The key is fixed before the wait, so a change of user meanwhile cannot file these figures
    // under someone else.
    const copia = copiaDeLosNumeros(empresa);
    const numeros = await loadNumeros(empresa.id);
    setCacheValue(copia, JSON.stringify(numeros), CINCO_MINUTOS).catch((error) =>
      console.warn('No se guardó la copia de los números:', error),
    );
    return numeros;
  },
  recientes: loadRecientes,
  firma: siEsDueno(async ({ id }) => ({ certificado: await leerCertificado(id) })),
  caja: siEsDueno((empresa) => loadCajaAlert(empresa, new Date())),
  contingencia: siEsDueno(loadContingenciaAlert),
};
