import { useEffect, useMemo, useState } from 'react';
import { mensajeDe } from '@/lib/api/respuestas';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { cuentaDe } from '../reglas/filas';
import { acomodarElPlano, type Punto } from '../reglas/geometria';
import { armarPlano, type MesaDelPlano } from '../reglas/plano';
import { diaDelTelefono } from '../reglas/reservas';
import { leerSalon, liberarMesa, marcarReserva, ponerMesaEn } from '../servidor';

type Puestos = ReadonlyMap<string, Punto>;

const NINGUNO: Puestos = new Map();

const enSusPuestos = (mesas: MesaDelPlano[], puestos: Puestos) =>
  mesas.map((mesa) => (puestos.has(mesa.id) ? { ...mesa, ...puestos.get(mesa.id) } : mesa));

/** The plan with the places given on this phone since it was read; a table without one gets one. */
function usePuestos(leido: MesaDelPlano[]) {
  const [dados, setDados] = useState({ leido, puestos: NINGUNO });
  const puestos = dados.leido === leido ? dados.puestos : NINGUNO;
  const poner = (nuevos: Iterable<[string, Punto]>) =>
    setDados((antes) => ({
      leido,
      puestos: new Map([...(antes.leido === leido ? antes.puestos : NINGUNO), ...nuevos]),
    }));

  const { plano, acomodadas } = useMemo(() => {
    const mesas = enSusPuestos(leido, puestos);
    const acomodadas = acomodarElPlano(mesas);
    return { plano: enSusPuestos(mesas, acomodadas), acomodadas };
  }, [leido, puestos]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each placement.
  useEffect(() => {
    if (acomodadas.size === 0) return;
    poner(acomodadas);
    // One that is not stored is placed again after the next load.
    for (const [id, punto] of acomodadas) ponerMesaEn(id, punto).catch(() => undefined);
  }, [acomodadas]);

  return { plano, poner };
}

/** The floor as of its last load, and what changes it. */
export function useSalon(empresaId: string) {
  const [aviso, setAviso] = useState<string | null>(null);
  const { datos, cargando, error, recargar } = useCarga(async () => {
    setAviso(null);
    return leerSalon(empresaId, diaDelTelefono(new Date())).catch((fallo) => {
      throw new Error(mensajeDe(fallo, 'No se pudo cargar el salón.'));
    });
  }, [empresaId]);
  // Whether a reservation holds its table is judged here, at each load.
  const leido = useMemo(
    () =>
      datos ? armarPlano(datos.mesas, datos.cuentas, datos.lineas, datos.reservas, new Date()) : [],
    [datos],
  );
  const { plano, poner } = usePuestos(leido);

  // In this order: a load begins by clearing the notice.
  const recargarYAvisar = (texto: string | null) => {
    recargar();
    setAviso(texto);
  };

  async function mover({ id, x, y }: MesaDelPlano, destino: Punto) {
    poner([[id, destino]]);
    await ponerMesaEn(id, destino).catch((fallo) => {
      poner([[id, { x, y }]]);
      recargarYAvisar(`No se pudo guardar la posición: ${mensajeDe(fallo, 'Intenta de nuevo.')}`);
    });
  }

  const marcar = useAccion(marcarReserva, { alTerminar: recargar, alFallar: setAviso });
  const liberar = useAccion(
    (tableId: string) => {
      const filas = datos?.cuentas.filter(({ table_id }) => table_id === tableId) ?? [];
      return liberarMesa({ tableId, cuentas: filas.map(cuentaDe), motivo: 'todas_pagaron' });
    },
    {
      alTerminar: ({ ok, error }) =>
        recargarYAvisar(ok ? null : (error ?? 'No se pudo liberar la mesa.')),
    },
  );

  return {
    plano,
    leido: !!datos,
    intentado: !!(datos || error),
    error: aviso ?? (cargando && datos ? null : error),
    recargar,
    mover,
    marcar: marcar.hacer,
    liberar,
  };
}
