import { useState } from 'react';
import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { type Cierre, columnasDelReconteo, cuadreDelCierre } from '@/lib/caja/cierre';
import { cuadreDelDia } from '@/lib/caja/cuadre';
import { useAccion } from '@/lib/hooks/useAccion';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Boton, Campos, HojaEnPantalla } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { AvisoDeCuadre } from '../AvisoDeCuadre';
import { e } from '../estilos';
import { cambiarCierre, SIN_PERMISO } from '../servidor';

const NO_LLEGO =
  'No llegó al servidor. Tu conteo no se guardó: revisa tu conexión y vuelve a intentarlo.';

/** The backend answered, and its sentence says why not. */
const esRechazo = (fallo: unknown): boolean => !!(fallo as { code?: string } | null)?.code;

interface Props {
  cierre: Cierre;
  dia: DiaDeCaja;
  /** The stored close is no longer the one on show. */
  alCambiar: () => Promise<unknown>;
  alCerrar: () => void;
}

/** Mounted while it shows: each opening starts from the stored count. */
export function HojaDeConteo({ cierre, dia, alCambiar, alCerrar }: Props) {
  const { esperado } = cuadreDelCierre(cierre, dia);
  const [texto, setTexto] = useState(String(cierre.efectivo_contado ?? ''));
  const [error, setError] = useState<string | null>(null);
  const contado = leerMonto(texto);
  const handleSaveCount = useAccion(
    async (efectivo_contado: number) => {
      setError(null);
      await cambiarCierre(cierre.id, { efectivo_contado, ...columnasDelReconteo(cierre, dia) });
      await alCambiar();
    },
    {
      alTerminar: alCerrar,
      alFallar: (mensaje, fallo) => {
        setError(esRechazo(fallo) || mensaje === SIN_PERMISO ? mensaje : NO_LLEGO);
        // It may have been declared meanwhile.
        if (esRechazo(fallo)) alCambiar();
      },
    },
  );
  const { ocupado } = handleSaveCount;
  return (
    <HojaEnPantalla
      visible
      alta
      titulo="Cuenta el efectivo"
      detalle={`Debería haber ${formatCurrency(esperado)}`}
      icono="efectivo"
      color="verde"
      alCerrar={() => ocupado || alCerrar()}
      pie={
        <Boton
          apagado={!texto}
          cargando={ocupado}
          onPress={() => contado !== null && handleSaveCount.hacer(contado)}
        >
          Guardar el conteo
        </Boton>
      }
    >
      <Campos style={e.bloque}>
        <CampoMonto
          grande
          autoFocus
          etiqueta="Contaste"
          placeholder="0.00"
          value={texto}
          onChangeText={(nuevo) => {
            setTexto(nuevo);
            setError(null);
          }}
        />
        {contado !== null && (
          <AvisoDeCuadre cuadre={cuadreDelDia({ esperado, contado })} propinas={dia.propinas} />
        )}
        {error && (
          <Aviso tono="error" titulo="No se guardó el conteo">
            {error}
          </Aviso>
        )}
      </Campos>
    </HojaEnPantalla>
  );
}
