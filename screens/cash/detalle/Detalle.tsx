import { useCallback, useState } from 'react';
import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import type { Cierre } from '@/lib/caja/cierre';
import { TIPO_OE_CONTROL_INTERNO } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { Chico, Pantalla, Sec } from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { useComprobanteQueFalta } from '../comprobante/useComprobanteQueFalta';
import type { RenglonDelDia } from '../reglas/documentosDelDia';
import { leerCierre } from '../servidor';
import { CabezaDelCierre } from './CabezaDelCierre';
import { CuadreDeCaja } from './CuadreDeCaja';
import { DineroDelDia } from './DineroDelDia';
import { FilaDelDia } from './FilaDelDia';
import { HojaDeConteo } from './HojaDeConteo';
import { PieDelCierre } from './PieDelCierre';
import { PorResolver } from './PorResolver';
import { useDiaDelCierre } from './useDiaDelCierre';

const ALTO_DE_FILA = 66;
/** The invitation to issue takes two more lines. */
const altoDeMas = ({ falta }: RenglonDelDia) => (falta ? 36 : 0);
const claveDe = ({ id }: RenglonDelDia) => id;

function sinDocumentos({ cantidad, tipo_documento }: Cierre): string {
  if (tipo_documento === TIPO_OE_CONTROL_INTERNO)
    return 'Los tiquetes de tu caja registradora no se listan aquí.';
  const declarados = cantidad
    ? ` El cierre guardado declara ${cantidad}; si el número no coincide, vuelve a abrirlo: se recalcula solo.`
    : '';
  return `Este día no tiene documentos.${declarados}`;
}

export function Detalle({ recibido, navigation }: { recibido: Cierre; navigation: NavegacionApp }) {
  const lectura = useDiaDelCierre(recibido);
  const { cierre, dia, renglones } = lectura;
  const [alContar, setAlContar] = useState<DiaDeCaja | null>(null);
  // More may have come in since the last count: what this one is judged by is read before it begins.
  const contar = useAccion(lectura.leerAlContar, { alTerminar: setAlContar });
  const emitir = useComprobanteQueFalta(lectura.recargar).hacer;
  // The wizard writes every figure back, so it starts from those that are stored this moment.
  const editar = useAccion(() => leerCierre(cierre.id), {
    alTerminar: (editCierre) => navigation.navigate('CierreDeCaja', { editCierre }),
  });
  const dibujar = useCallback(
    (renglon: RenglonDelDia) => <FilaDelDia renglon={renglon} alEmitir={emitir} />,
    [emitir],
  );

  return (
    <Pantalla>
      <ListaLarga
        filas={renglones}
        claveDe={claveDe}
        dibujar={dibujar}
        alto={ALTO_DE_FILA}
        altoDeMas={altoDeMas}
        sangria={0}
        cabeza={
          <>
            <CabezaDelCierre lectura={lectura} alEditar={() => editar.hacer()} />
            {dia && (
              <>
                <DineroDelDia dia={dia} />
                <PorResolver resumen={dia.resumen} renglones={renglones} alEmitir={emitir} />
                <CuadreDeCaja cierre={cierre} dia={dia} alContar={() => contar.hacer()} />
                <Sec
                  titulo={
                    renglones.length > 0
                      ? `Documentos del día · ${renglones.length}`
                      : 'Documentos del día'
                  }
                />
              </>
            )}
          </>
        }
        vacia={dia && <Chico>{sinDocumentos(cierre)}</Chico>}
        pie={<PieDelCierre cierre={cierre} />}
      />
      {alContar && (
        <HojaDeConteo
          cierre={cierre}
          dia={alContar}
          alCambiar={lectura.recargar}
          alCerrar={() => setAlContar(null)}
        />
      )}
    </Pantalla>
  );
}
