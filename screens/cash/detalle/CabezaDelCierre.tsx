/*
 * Draws the top of a close's detail page: title, marks, the day's total and the notices around it.
 * The close itself is at hand from the start, while `dia` may be absent, so the header doesn't
 * wait for the reading and only the total depends on it. Being declared locks the close: the edit
 * button goes and the blocking notice appears. Reloading and editing are passed back to the
 * caller.
 */
import { StyleSheet, View } from 'react-native';
import {
  esAutomatico,
  estaDeclarado,
  estadoDelEvento,
  nombreDelLugar,
  totalVendido,
} from '@/lib/caja/cierre';
import { TIPO_OE_CONTROL_INTERNO } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { contar } from '@/lib/utils/texto/contar';
import { useLocationStore } from '@/stores/useLocationStore';
import { Aviso, Bajada, Cab, Cargando, Cifra, Estado, NoCargo, Redondo } from '@/ui';
import { AvisoDeBloqueo } from '../AvisoDeBloqueo';
import { e } from '../estilos';
import { fechaDelDetalle } from '../reglas/fechasDelCierre';
import { TotalAlCerrar } from './TotalAlCerrar';
import type { useDiaDelCierre } from './useDiaDelCierre';

interface Props {
  /**
   * Typed from the hook's own result, so the two can't fall out of step.
   */
  lectura: ReturnType<typeof useDiaDelCierre>;
  alEditar: () => void;
}

/** Which close this is, where it stands, and the day's total. */
export function CabezaDelCierre({
  lectura: { cierre, dia, cargando, sinLeer, recargar },
  alEditar,
}: Props) {
  const lugares = useLocationStore((s) => s.locations);
  // The second argument is today's date in El Salvador, not the device's, so the wording doesn't
  // shift for someone in another time zone.
  const fecha = fechaDelDetalle(cierre.fecha, diaSV(Date.now()));
  const declarado = estaDeclarado(cierre);
  // Can be empty, in which case its mark is left out; the row of marks needs this or `automatico`.
  const evento = estadoDelEvento(cierre);
  const automatico = esAutomatico(cierre);
  // Only amounts above zero count as sales: 12, 0 and -5 count as 1. The total comes from the
  // summary and isn't filtered this way. The 0 used without a day is never displayed, as the count
  // sits inside the `dia` block.
  const ventas = dia?.resumen.ventas.filter(({ monto }) => monto > 0).length ?? 0;
  // A failed reading has its own notice with a retry, so it isn't mistaken for a day without
  // sales. The cash register's amount is told apart from the day's total and isn't added to it.
  return (
    <>
      <Cab
        titulo="Cierre"
        detalle={lugares.length > 0 ? `${fecha} · ${nombreDelLugar(cierre, lugares)}` : fecha}
        derecha={
          !declarado && <Redondo icono="lapiz" etiqueta="Editar el cierre" onPress={alEditar} />
        }
      />
      {(evento || automatico) && (
        <View style={[propios.marcas, e.bloque]}>
          {evento && <Estado tono={evento.tono}>{evento.texto}</Estado>}
          {automatico && <Estado tono="info">Cierre automático</Estado>}
        </View>
      )}
      {cargando && <Cargando />}
      {dia && (
        <View style={[propios.total, e.titulo]}>
          <Cifra monto={dia.resumen.total} />
          <Bajada>{`Total del día · ${contar(ventas, 'venta', 'ventas')}`}</Bajada>
          <TotalAlCerrar cierre={cierre} dia={dia} />
        </View>
      )}
      {cierre.tipo_documento === TIPO_OE_CONTROL_INTERNO && (
        <Aviso
          tono="neutro"
          icono="libro"
          titulo={`Aparte, ${formatCurrency(totalVendido(cierre))} en tu caja registradora`}
          style={e.bloque}
        >
          Sus tiquetes no pasan por la app: el cuadre usa el efectivo que se anotó al cerrar.
        </Aviso>
      )}
      {sinLeer && (
        <NoCargo
          tono="error"
          titulo="No pudimos leer el día"
          alReintentar={recargar}
          style={e.bloque}
        >
          No es que no hayas vendido: no se pudo leer. Revisa tu conexión y vuelve a intentarlo.
        </NoCargo>
      )}
      {declarado && <AvisoDeBloqueo />}
    </>
  );
}

const propios = StyleSheet.create({
  marcas: { flexDirection: 'row', justifyContent: 'center', gap: 16 },
  total: { alignItems: 'center', gap: 4 },
});
