/*
 * Asks for a reason and voids one simplified invoice. Confirming first passes through
 * `evaluarAnulacion`, and only without an impediment does the `anular` action call the server, run
 * `recargar` and look up whether the sale's money is still unexplained. Once it ends, the sheet
 * closes and the outcome is told, either inside the question about the money or in an alert. While
 * it runs, the field and both buttons are held and a request to close is ignored.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { evaluarAnulacion, MOTIVO_MINIMO } from '@/lib/fiscal/documentos/evaluarAnulacion';
import { useAccion } from '@/lib/hooks/useAccion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Boton, Campo, Campos, DosBotones, HojaEnPantalla, Mitad } from '@/ui';
import type { PreguntarPorSuDinero } from '../suVenta/usePreguntaPorSuDinero';
import { numeroDe, type Simplificada } from './filas';
import { preguntaPorElRecibo } from './preguntaPorElRecibo';
import { anularFSV } from './servidor';

interface Props {
  fsv: Simplificada;
  recargar: () => Promise<void>;
  preguntarPorSuDinero: PreguntarPorSuDinero;
  /**
   * The sheet below is rendered with a constant `visible`, so it goes away only when the parent
   * stops rendering it in answer to this call.
   */
  alCerrar: () => void;
}

/** Invalidates a simplified invoice. Nothing goes to the authority now: its number stays in the range. */
export function AnularSimplificada({ fsv, recargar, preguntarPorSuDinero, alCerrar }: Props) {
  // Kept as typed; spaces at the ends are cut both when the button measures it and when it is
  // sent, so blanks cannot make up the minimum length.
  const [motivo, setMotivo] = useState('');
  const anular = useAccion(
    async () => {
      // `finally` runs `recargar` after a failure too, since the invoice may have been voided even
      // if the answer was an error. The action waits for it before it goes on.
      const anulada = await anularFSV(fsv.id, motivo.trim()).finally(recargar);
      // Unread, its sheet asks later.
      return { ...anulada, pregunta: await preguntaPorElRecibo(fsv).catch(() => null) };
    },
    {
      alTerminar: ({ correlativo, requiere_correccion, pregunta }) => {
        // Closes first, so that the question or the alert does not open over this sheet.
        alCerrar();
        const declaracion = requiere_correccion
          ? 'Este documento YA se declaró. Hay que enviar un Evento de Operaciones Especiales de corrección desde la Declaración Mensual.'
          : 'Todavía no se había declarado, así que no hay nada que corregirle al MH.';
        const titulo = 'Factura anulada';
        const detalle = `El correlativo N° ${correlativo} se queda en el rango: el número ya se emitió y así se le declara al MH.\n\n${declaracion}`;
        // The news travels inside the question, so the user gets one dialog instead of two in a
        // row.
        if (pregunta) preguntarPorSuDinero({ ...pregunta, noticia: { titulo, detalle } });
        else showAlert(titulo, detalle);
      },
      alFallar: (mensaje) => showAlert('No se pudo anular', mensaje),
      siFalla: 'Intenta de nuevo.',
    },
  );
  const confirmar = () => {
    // The time is taken at the press, not at render, so a sheet left open for long is judged by
    // the present moment.
    const { impedimento } = evaluarAnulacion({ fsv, motivo, ahora: new Date() });
    if (impedimento) showAlert('No se puede anular', impedimento);
    else anular.hacer();
  };
  // In `alCerrar`, the `||` drops the call while the action is busy; closing then would hide the
  // sheet before its outcome is known.
  return (
    <HojaEnPantalla
      visible
      alCerrar={() => anular.ocupado || alCerrar()}
      icono="documentoAnular"
      color="rojo"
      titulo={`Anular la N.º ${numeroDe(fsv)}`}
      detalle={formatCurrency(fsv.total)}
      pie={
        <DosBotones>
          <Mitad>
            <Boton variante="suave" apagado={anular.ocupado} onPress={alCerrar}>
              Cancelar
            </Boton>
          </Mitad>
          <Mitad>
            <Boton
              variante="peligro"
              apagado={motivo.trim().length < MOTIVO_MINIMO}
              cargando={anular.ocupado}
              onPress={confirmar}
            >
              Anular
            </Boton>
          </Mitad>
        </DosBotones>
      }
    >
      <Campos style={e.campos}>
        <Aviso tono="warn" icono="info" titulo="El correlativo se queda en el rango">
          El número ya se emitió y así se le declara a Hacienda. Si ya se la mandaste al cliente, su
          enlace va a mostrar que está anulada.
        </Aviso>
        <Campo
          etiqueta="¿Por qué se anula?"
          placeholder="Ej.: el cliente devolvió el producto · se cobró de más"
          value={motivo}
          onChangeText={setMotivo}
          editable={!anular.ocupado}
          multiline
          autoFocus
        />
      </Campos>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({ campos: { marginTop: 12 } });
