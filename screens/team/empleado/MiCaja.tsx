/*
 * Shows the cash side of a shift: what has been sold since the last cut, a button to make a new
 * one, and the cuts already made today. It gets its data and the reload from `useMiCaja` and adds
 * nothing up itself. Pressing the button hands over to the parent, which opens the confirmation
 * sheet.
 */
import { StyleSheet, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import {
  Ayuda,
  Boton,
  Cargando,
  Carta,
  Cifra,
  Fila,
  Grupo,
  Leyenda,
  NoCargo,
  Pastilla,
  Sec,
  Sobre,
} from '@/ui';
import { app } from '@/ui/tokens';
import { saldoDelCorte } from '../cortes/saldoDelCorte';
import { horaDelAparato } from '../enPalabras';
import type { CajaDelTurno } from './servidor';
import type { MiCajaLeida } from './useMiCaja';

/**
 * The withdrawals have a line of their own with a minus sign, and are not subtracted from the
 * total here. With no sales the button is off, even if there were withdrawals, which matches the
 * confirm button of the sheet.
 */
function Vendido({ datos: { cifras }, alCortar }: { datos: CajaDelTurno; alCortar: () => void }) {
  return (
    <>
      <Carta style={e.carta}>
        <View style={e.cabeza}>
          <Sobre>Vendido en mi turno</Sobre>
          <Pastilla>{contar(cifras.cantidad, 'venta', 'ventas')}</Pastilla>
        </View>
        <Cifra monto={cifras.ventas_total} tam="l" />
        <Leyenda color={app.menta} valor={formatCurrency(cifras.efectivo)}>
          Efectivo
        </Leyenda>
        <Leyenda color={app.azul} valor={formatCurrency(cifras.tarjeta)}>
          Tarjeta
        </Leyenda>
        <Leyenda color={app.ambar} valor={formatCurrency(cifras.transferencia)}>
          Transferencia
        </Leyenda>
        {cifras.retiros > 0 && (
          <Leyenda color={app.rojo} valor={`− ${formatCurrency(cifras.retiros)}`}>
            Retiros
          </Leyenda>
        )}
        <Boton
          variante="suave"
          tamano="m"
          apagado={cifras.cantidad === 0}
          onPress={alCortar}
          style={e.boton}
        >
          Cerrar mi turno
        </Boton>
      </Carta>
      <Ayuda>{`Cuenta tus ventas desde las ${horaDelAparato(cifras.desde)} Tu supervisor verá tu corte.`}</Ayuda>
    </>
  );
}

export function MiCaja({
  caja: { datos, error, recargar },
  alCortar,
}: {
  /**
   * Null data means that the reading is still on its way: the parent draws this card once the
   * shift is loaded and the member may cut, so the case in which the hook skips the reading does
   * not get here.
   */
  caja: MiCajaLeida;
  alCortar: () => void;
}) {
  // An error goes before the figures, so old amounts are not shown as current. The list of cuts
  // tests the data by itself and can stay below the error. The tips are zero unless some cut of
  // today has a balance that they could explain, so their line is absent on other days.
  return (
    <>
      <Sec titulo="Mi caja del turno" />
      {error ? (
        <NoCargo titulo="No pudimos leer tus ventas" alReintentar={recargar}>
          {error}
        </NoCargo>
      ) : datos ? (
        <Vendido datos={datos} alCortar={alCortar} />
      ) : (
        <Cargando alto={74} />
      )}
      {!!datos?.cortes.length && (
        <>
          <Sec titulo="Cortes de hoy" chica />
          <Grupo>
            {datos.cortes.map((corte) => (
              <Fila
                key={corte.id}
                icono="libro"
                color="turquesa"
                titulo={horaDelAparato(corte.closed_at)}
                detalle={corte.notas ?? undefined}
                detalleLibre
                monto={formatCurrency(corte.ventas_total)}
                estado={saldoDelCorte(corte)}
              />
            ))}
          </Grupo>
          {datos.propinas > 0 && (
            <Ayuda>{`Hoy tus mesas dejaron ${formatCurrency(datos.propinas)} de propina en efectivo.`}</Ayuda>
          )}
        </>
      )}
    </>
  );
}

const e = StyleSheet.create({
  carta: { gap: 10 },
  cabeza: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  boton: { marginTop: 6 },
});
