import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { type PasoDeCobros, pasoDeCobros } from '@/lib/cobros/pasoDeCobros';
import { TARIFA_DE_COBROS } from '@/lib/cobros/tarifa';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { aceptarTarifa, leerBanderas, NoSeAceptoLaTarifa, TARIFA_SIN_ACTIVAR } from './servidor';

interface Leido {
  id: string;
  paso: PasoDeCobros;
}

/** How far the business is with card charges, read again whenever the screen comes to the front. */
export function useCobrosConTarjeta() {
  const empresaId = useProfileStore((s) => s.company?.id);
  const guardado = useProfileStore((s) => pasoDeCobros(s.company));
  const { esDueno } = useRol();
  const [leido, setLeido] = useState<Leido | null>(null);
  const [aceptando, setAceptando] = useState(false);
  const ultimo = useRef<Leido | null>(null);

  const anotar = useCallback((nuevo: Leido) => {
    if (ultimo.current?.id === nuevo.id && ultimo.current.paso === nuevo.paso) return;
    ultimo.current = nuevo;
    setLeido(nuevo);
  }, []);

  const recargar = useCallback(async (): Promise<PasoDeCobros> => {
    if (!empresaId) return 'conectar';
    const banderas = await leerBanderas(empresaId).catch(() => null);
    const { company, loadCompany } = useProfileStore.getState();
    if (!banderas)
      return ultimo.current?.id === empresaId ? ultimo.current.paso : pasoDeCobros(company);
    const paso = pasoDeCobros(banderas);
    anotar({ id: empresaId, paso });
    if (
      banderas.payments_enabled !== company?.payments_enabled ||
      banderas.cobros_enabled !== company?.cobros_enabled
    )
      loadCompany();
    return paso;
  }, [empresaId, anotar]);

  useFocusEffect(
    useCallback(() => {
      recargar();
    }, [recargar]),
  );

  /** Null when the fee is accepted, else the sentence to show. */
  const aceptar = useCallback(async (): Promise<string | null> => {
    const usuario = useProfileStore.getState().profile?.id;
    if (!empresaId || !usuario)
      return 'No encontramos tu negocio. Cierra la app y vuelve a entrar.';
    setAceptando(true);
    try {
      await aceptarTarifa(empresaId, usuario);
      await recargar();
      return null;
    } catch (error) {
      return error instanceof NoSeAceptoLaTarifa ? error.message : TARIFA_SIN_ACTIVAR;
    } finally {
      setAceptando(false);
    }
  }, [empresaId, recargar]);

  const paso = leido && leido.id === empresaId ? leido.paso : guardado;
  return { paso, tarifa: TARIFA_DE_COBROS, esDueno, recargar, aceptar, aceptando };
}

export type CobrosConTarjeta = ReturnType<typeof useCobrosConTarjeta>;
