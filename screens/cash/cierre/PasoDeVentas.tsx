import { type Cierre, totalVendido } from '@/lib/caja/cierre';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Campos, Columna, Dos, NoCargo, Raya, Renglon } from '@/ui';
import { e } from '../estilos';
import { type Cuentas, esDeRegistradora } from '../reglas/formularioDeCierre';
import { MontoDelCierre, Pregunta, type PropsDePaso } from './piezas';
import type { DiaPorCerrar } from './useDiaPorCerrar';

interface Props extends PropsDePaso {
  cuentas: Cuentas;
  dia: DiaPorCerrar;
  /** The close that is edited. */
  editado: Cierre | undefined;
}

export function PasoDeVentas({ cuentas, dia, editado, ...paso }: Props) {
  const alCerrar = editado && totalVendido(editado);
  return (
    <>
      <Pregunta titulo="¿Cuánto vendiste?" bajada="El total cobrado a tus clientes, con IVA." />
      {dia.sinLeer && (
        <NoCargo titulo="No pudimos leer tus ventas" alReintentar={dia.recargar} style={e.bloque}>
          Vuelve a intentarlo, o escribe los montos a mano.
        </NoCargo>
      )}
      {esDeRegistradora(paso.f) ? (
        <Aviso titulo="Sólo lo de tu caja registradora" style={e.bloque}>
          Esto se declara al MH con sus tiquetes. No sumes lo que vendiste con DTE o Factura
          Simplificada: se informaría dos veces.
        </Aviso>
      ) : (
        paso.f.calculado && (
          <Aviso compacto titulo="Calculado con tus ventas del día" style={e.bloque} />
        )
      )}
      {alCerrar !== undefined && alCerrar !== cuentas.conocido && (
        <Aviso titulo={`Al cerrar eran ${formatCurrency(alCerrar)}`} style={e.bloque}>
          Ese día cambió después. Guarda los cambios para ponerlo al día.
        </Aviso>
      )}
      <Campos style={e.bloque}>
        <MontoDelCierre {...paso} monto="venta_gravada" etiqueta="Venta gravada (con IVA)" />
        <Dos>
          <Columna>
            <MontoDelCierre {...paso} monto="venta_exenta" etiqueta="Venta exenta" />
          </Columna>
          <Columna>
            <MontoDelCierre {...paso} monto="venta_no_sujeta" etiqueta="Venta no sujeta" />
          </Columna>
        </Dos>
      </Campos>
      <Raya style={[e.raya, e.bloque]} />
      <Renglon total concepto="Total" monto={formatCurrency(cuentas.vendido)} />
    </>
  );
}
