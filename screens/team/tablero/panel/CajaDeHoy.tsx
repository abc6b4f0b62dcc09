import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { cajonDelDia } from '@/lib/caja/cierre';
import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { contar } from '@/lib/utils/texto/contar';
import { Aviso, Disco, Fila, Grupo, Sec } from '@/ui';
import { DiaSinLeer } from '../DiaSinLeer';
import { e } from '../estilos';
import type { DiaDelNegocio } from '../useDiaDelNegocio';

const FUERA_DEL_CAJON = [
  ['banco', 'Banco'],
  ['digital', 'Digital'],
  ['credito', 'Al crédito'],
] as const;

const elResto = ({ porDestino }: ResumenDelDia): string =>
  FUERA_DEL_CAJON.filter(([destino]) => porDestino[destino] > 0)
    .map(([destino, nombre]) => `${nombre} ${formatCurrency(porDestino[destino])}`)
    .join(' · ') || 'Lo puedes contar ahora';

/** Cash of sales in the drawer that is open. */
function efectivoDeVentas(caja: DiaDeCaja): number {
  const { efectivo, desfase = 0 } = cajonDelDia(caja);
  return round2(efectivo + desfase);
}

export function CajaDeHoy({
  caja: { dia, error, recargar },
  alAbrir,
}: {
  caja: DiaDelNegocio;
  alAbrir: () => void;
}) {
  const sinDocumento = dia?.resumen.pendientes.find(({ clase }) => clase === 'sin_documento');
  return (
    <>
      <Sec titulo="Caja de hoy" ver={{ texto: 'Abrir', onPress: alAbrir }} />
      {error ? (
        <DiaSinLeer alReintentar={recargar} />
      ) : (
        <Grupo>
          <Fila
            izquierda={<Disco icono="efectivo" color="verde" tamano="g" />}
            titulo="En tu caja"
            detalle={dia && elResto(dia.resumen)}
            detalleLibre
            monto={dia ? formatCurrency(efectivoDeVentas(dia.caja)) : '—'}
            onPress={alAbrir}
          />
        </Grupo>
      )}
      {sinDocumento && (
        <Aviso
          tono="warn"
          titulo={sinDocumento.dice}
          accion={{ texto: 'Resolver', onPress: alAbrir }}
          style={e.junto}
        >
          Hacienda sanciona la venta sin documento.
        </Aviso>
      )}
      {!!dia?.porDevolver.length && (
        <Aviso
          tono="warn"
          titulo={`${contar(dia.porDevolver.length, 'pago', 'pagos')} por devolver`}
          accion={{ texto: 'Ver', onPress: alAbrir }}
          style={e.junto}
        >
          Su venta ya tiene documento con otro pago.
        </Aviso>
      )}
    </>
  );
}
