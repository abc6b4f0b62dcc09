/*
 * Shows a cashier the sales since their last cut, takes the cash they hand over and some notes,
 * and saves the cut. Between reading and saving, another sale can come in, so a press first reads
 * the figures again and saves them just when they match those on screen. Otherwise the sheet stays
 * open with the new figures and asks for a second confirmation. The sums themselves are not sent:
 * the row carries the time span, the counted cash and who is cutting.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Boton, Campo, Campos, Chico, HojaEnPantalla, Renglon } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { app } from '@/ui/tokens';
import { guardarCorteDeTurno } from './servidor';
import type { MiCajaLeida } from './useMiCaja';

/**
 * Reads the store at the moment of the press, not at render. Throwing here happens before the
 * insert is called, so no cut goes out without a cashier and a company.
 */
function quienCorta() {
  const { profile, company } = useProfileStore.getState();
  if (!profile || !company) throw new Error('No se pudo cerrar el turno.');
  return {
    company_id: company.id,
    cashier_id: profile.id,
    location_id: lugarDeTrabajo(),
  };
}

/** Records a cut of exactly the figures that the member has seen. */
export function HojaDeCorte({ caja, alCerrar }: { caja: MiCajaLeida; alCerrar: () => void }) {
  // Made once when the sheet mounts and kept through retries, so a repeated press can find the cut
  // that an earlier one recorded.
  const [id] = useState(uuid);
  const [contado, setContado] = useState('');
  const [notas, setNotas] = useState('');
  const [cambiaron, setCambiaron] = useState(false);
  const cifras = caja.datos?.cifras;

  const confirmar = useAccion(
    async () => {
      const ahora = await caja.leer();
      // A press whose answer was lost has recorded it already.
      const yaEsta = ahora.cortes.some((corte) => corte.id === id);
      // Compares the whole set of figures as text. If the sheet shows 120.00 and a sale of 5.00
      // arrives, the fresh total is 125.00, the texts differ and nothing is saved. After a cut
      // that did get through, the figures differ too, which is why `yaEsta` is checked apart.
      const iguales = JSON.stringify(ahora.cifras) === JSON.stringify(cifras);
      if (!yaEsta && iguales) {
        // `closed_at` is the server time up to which the compared figures were added, not the time
        // of the press, so the span saved is the one that was checked.
        await guardarCorteDeTurno({
          id,
          ...quienCorta(),
          opened_at: ahora.cifras.desde,
          closed_at: ahora.hasta,
          efectivo_contado: leerMonto(contado),
          notas: textoONull(notas),
        });
      }
      // Needed in both outcomes: it puts a new cut in the list behind the sheet, or brings in the
      // changed figures that the next press will be compared with.
      await caja.recargar();
      return yaEsta || iguales;
    },
    {
      alTerminar: (cortado) => {
        if (!cortado) return setCambiaron(true);
        alCerrar();
        showAlert(
          'Turno cerrado',
          `Tu corte de turno fue registrado. ¡Buen trabajo!${caja.enTurno ? ' Tu hora de salida se marca aparte, con «Terminar turno».' : ''}`,
        );
      },
      alFallar: (mensaje) => showAlert('Error', mensaje),
      siFalla: 'No se pudo cerrar el turno.',
    },
  );
  // A tap outside must not close the sheet while a cut is being saved, or its outcome would go
  // unseen.
  const cerrar = () => {
    Keyboard.dismiss();
    if (!confirmar.ocupado) alCerrar();
  };

  // Stands below the hooks because React needs them to run in the same order at each render, with
  // or without figures.
  if (!cifras) return null;
  return (
    <HojaEnPantalla
      visible
      alCerrar={cerrar}
      titulo="Cerrar mi turno"
      detalle={`Vendiste ${formatCurrency(cifras.ventas_total)} en ${contar(cifras.cantidad, 'venta', 'ventas')}.`}
      icono="caja"
      pie={
        <Boton
          variante="verde"
          cargando={confirmar.ocupado}
          apagado={cifras.cantidad === 0}
          onPress={confirmar.hacer}
        >
          Confirmar cierre de turno
        </Boton>
      }
    >
      {cambiaron && (
        <Aviso tono="warn" titulo="Tus ventas cambiaron mientras contabas" style={e.aviso}>
          Revisa las cifras nuevas y confirma otra vez.
        </Aviso>
      )}
      <Renglon
        concepto="Efectivo de mis ventas"
        style={e.cifras}
        monto={formatCurrency(cifras.efectivo)}
      />
      {cifras.retiros > 0 && (
        <Renglon concepto="− Retiros" monto={formatCurrency(cifras.retiros)} color={app.rojo} />
      )}
      {cifras.anulado > 0 && (
        <Chico>{`Con ${formatCurrency(cifras.anulado)} de ventas anuladas: si ya los devolviste, entregas menos.`}</Chico>
      )}
      <Campos style={e.campos}>
        <CampoMonto
          grande
          etiqueta="¿Cuánto efectivo entregas? (opcional)"
          placeholder="0.00"
          maxLength={14}
          value={contado}
          onChangeText={setContado}
        />
        <Campo
          etiqueta="Notas (opcional)"
          placeholder="Ej.: se lo entregué a Luis"
          value={notas}
          onChangeText={setNotas}
        />
      </Campos>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  aviso: { marginTop: 16 },
  cifras: { marginTop: 12 },
  campos: { marginVertical: 12 },
});
