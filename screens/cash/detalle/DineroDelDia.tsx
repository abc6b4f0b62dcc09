import { deMayorAMenor } from '@/lib/caja/agruparMontos';
import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { loQueNoEntro } from '@/lib/caja/loQueNoEntro';
import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { BarraEstados, Chico, Fila, Lista, Raya, Renglon, Sec } from '@/ui';
import { DISCO } from '@/ui/tokens';
import { e } from '../estilos';

const DESTINOS = [
  { destino: 'caja', etiqueta: 'Efectivo en caja', icono: 'efectivo', color: 'verde' },
  { destino: 'banco', etiqueta: 'A tu cuenta', icono: 'banco', color: 'azul' },
  { destino: 'digital', etiqueta: 'Billetera digital', icono: 'pago', color: 'violeta' },
  { destino: 'credito', etiqueta: 'Al crédito (sin cobrar)', icono: 'porCobrar', color: 'gris' },
  { destino: 'desconocido', etiqueta: 'Sin declarar cómo', icono: 'pregunta', color: 'amarillo' },
] as const;

function lineaDe({ etiqueta, cuantas, verificado }: ResumenDelDia['porMetodo'][number]): string {
  const cobros = verificado
    ? contar(cuantas, 'cobro verificado con Wompi', 'cobros verificados con Wompi')
    : contar(cuantas, 'cobro', 'cobros');
  return `${etiqueta} · ${cobros}`;
}

export function DineroDelDia({ dia }: { dia: DiaDeCaja }) {
  const { porDestino, porMetodo, total } = dia.resumen;
  const destinos = deMayorAMenor(
    DESTINOS.map((uno) => ({ ...uno, monto: porDestino[uno.destino] })),
  ).filter(({ monto }) => monto > 0);
  return (
    <>
      <Sec titulo="De dónde viene el dinero" />
      {destinos.length === 0 ? (
        <Chico>Este día no registró ningún cobro.</Chico>
      ) : (
        <>
          <BarraEstados
            tramos={destinos.map(({ monto, color }) => ({
              peso: monto,
              color: DISCO[color].claro,
            }))}
            accessibilityLabel={destinos
              .map(({ etiqueta, monto }) => `${etiqueta}: ${formatCurrency(monto)}`)
              .join(', ')}
          />
          <Lista style={e.bajada}>
            {destinos.map(({ destino, etiqueta, icono, color, monto }) => (
              <Fila
                key={destino}
                icono={icono}
                color={color}
                titulo={etiqueta}
                detalle={porMetodo
                  .filter((metodo) => metodo.destino === destino)
                  .map(lineaDe)
                  .join('\n')}
                detalleLibre
                monto={formatCurrency(monto)}
              />
            ))}
          </Lista>
          <Raya style={e.raya} />
          <Renglon total concepto="Total del día" monto={formatCurrency(total)} />
        </>
      )}
      {loQueNoEntro(dia).map((frase) => (
        <Chico key={frase} style={e.bajada}>
          {frase}
        </Chico>
      ))}
    </>
  );
}
