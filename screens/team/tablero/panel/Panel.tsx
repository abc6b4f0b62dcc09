import type { Empresa } from '@/lib/api/filas';
import { BarraDeAbajo, Cuerpo, useSenalDeRed } from '@/ui';
import type { DiaDelNegocio } from '../useDiaDelNegocio';
import type { EquipoEnVivo } from '../useEquipo';
import type { LugaresLeidos } from '../VistaDeLugares';
import { Atajos, type Vista } from './Atajos';
import { CajaDeHoy } from './CajaDeHoy';
import { EquipoAhora } from './EquipoAhora';
import { TarjetaEnVivo } from './TarjetaEnVivo';

interface Props {
  empresa: Empresa;
  hoy: string;
  caja: DiaDelNegocio;
  equipo: EquipoEnVivo;
  lugares: LugaresLeidos;
  abrir: (vista: Vista) => void;
}

/** The business right now, and the way to all that runs it. */
export function Panel({ empresa, hoy, caja, equipo, lugares, abrir }: Props) {
  const senal = useSenalDeRed();
  return (
    <>
      <Cuerpo conBarra>
        <TarjetaEnVivo empresa={empresa} miembros={equipo.miembros} />
        <EquipoAhora equipo={equipo} />
        <CajaDeHoy caja={caja} alAbrir={() => abrir('caja')} />
        <Atajos
          hoy={hoy}
          declara={empresa.fiscal_profile !== 'solo_dte'}
          miembros={equipo.miembros?.length}
          lugares={lugares}
          abrir={abrir}
        />
      </Cuerpo>
      <BarraDeAbajo activa="QuintavelaTesmo" senal={senal} />
    </>
  );
}
