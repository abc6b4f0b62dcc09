import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { useCarga } from '@/lib/hooks/useCarga';
import { useHoy } from '@/lib/hooks/useHoy';
import type { NavegacionApp } from '@/lib/navegacion';
import { Pantalla } from '@/ui';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { HojaDeRetiro } from './caja/HojaDeRetiro';
import { HojaDeVenta } from './caja/HojaDeVenta';
import { VistaDeCaja } from './caja/VistaDeCaja';
import type { Vista } from './panel/Atajos';
import { Panel } from './panel/Panel';
import { leerUbicaciones } from './servidor';
import { useDiaDelNegocio } from './useDiaDelNegocio';
import { useEquipo } from './useEquipo';
import { VistaDeHoras } from './VistaDeHoras';
import { VistaDeLugares } from './VistaDeLugares';

interface Props {
  empresa: Empresa;
  navigation: NavegacionApp;
  /** Of the route: "caja" opens the day's cash. */
  vistaPedida: string | undefined;
}

/** The owner's dashboard: the panel, and the three views that open from it. */
export function OwnerView({ empresa, navigation, vistaPedida }: Props) {
  const hoy = useHoy();
  const [vista, setVista] = useState<Vista | null>(vistaPedida === 'caja' ? 'caja' : null);
  const [hoja, setHoja] = useState<'venta' | 'retiro' | null>(null);
  const caja = useDiaDelNegocio(empresa, hoy);
  const equipo = useEquipo(empresa.id, hoy);
  const lugares = useCarga(() => leerUbicaciones(empresa.id), [empresa.id]);

  const abrir = (cual: Vista) => {
    setVista(cual);
    if (cual === 'caja') caja.recargar();
    if (cual === 'ubicaciones') lugares.recargar();
  };
  const alPanel = () => {
    Keyboard.dismiss();
    setVista(null);
  };
  useBotonAtras(vista !== null, alPanel);
  useEffect(() => {
    if (vistaPedida !== 'caja') return;
    setVista('caja');
    // Cleared, so that the same request acts again.
    navigation.setParams({ vista: undefined });
  }, [vistaPedida, navigation]);

  const deLasHojas = {
    empresaId: empresa.id,
    alAnotar: caja.recargar,
    alCerrar: () => setHoja(null),
  };
  return (
    <Pantalla>
      {vista === null && <Panel {...{ empresa, hoy, caja, equipo, lugares, abrir }} />}
      {vista === 'caja' && (
        <VistaDeCaja
          {...{ empresa, hoy, caja }}
          lugares={lugares.datos ?? []}
          alRegistrar={setHoja}
          alVolver={alPanel}
        />
      )}
      {vista === 'analytics' && (
        <VistaDeHoras empresaId={empresa.id} equipo={equipo} alVolver={alPanel} />
      )}
      {vista === 'ubicaciones' && (
        <VistaDeLugares empresa={empresa} lugares={lugares} alVolver={alPanel} />
      )}
      <HojaDeVenta visible={hoja === 'venta'} {...deLasHojas} />
      <HojaDeRetiro visible={hoja === 'retiro'} dia={caja.leido} {...deLasHojas} />
    </Pantalla>
  );
}
