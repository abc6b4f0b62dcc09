import type { Empresa } from '@/lib/api/filas';
import { totalVendido } from '@/lib/caja/cierre';
import { coberturaDeCierres } from '@/lib/caja/coberturaDeCierres';
import { posicionFiscal } from '@/lib/caja/posicionFiscal';
import { saludSecuencia } from '@/lib/caja/saludSecuencia';
import { AMBIENTE_PRUEBAS, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { leerNumerosEmitidos, leerRangoEnUso, loadCierresData } from '../servidor';

export type SaludFiscal = ReturnType<typeof useSaludFiscal>;

/** Range, numbering and closes: each is read, and may fail, by itself. A sale reads none of them again. */
export function useSaludFiscal(empresa: Empresa, hoy: string) {
  const declara = empresa.fiscal_profile !== 'solo_dte';
  const ambiente = ambienteDeLaEmpresa(empresa) ?? AMBIENTE_PRUEBAS;
  const claves = [empresa.id, ambiente, declara, hoy];

  const posicion = useCarga(
    async () => (declara ? posicionFiscal(await leerRangoEnUso(empresa.id, hoy)) : null),
    claves,
  );
  const series = useCarga(async () => {
    const ejercicio = Number(hoy.slice(0, 4));
    // Each series counts by itself: mixed, they would hide gaps and invent others.
    return (await leerNumerosEmitidos(empresa.id, ejercicio))
      .map(({ serie, correlativos }) => ({
        serie,
        ...saludSecuencia({ correlativos, ambiente, ejercicio }),
      }))
      .filter(({ salud }) => salud !== 'sin_emitir');
  }, claves);
  const mes = useCarga(async () => {
    const { cierres, diasConVentas } = await loadCierresData(empresa, hoy);
    return {
      total: sumarMontos(cierres, totalVendido),
      deHoy: cierres.filter(({ fecha }) => fecha === hoy),
      cobertura: coberturaDeCierres({
        diasConVentas,
        diasConCierre: cierres.map(({ fecha }) => fecha),
        hoy,
      }),
    };
  }, claves);
  return { declara, posicion, series, mes };
}
