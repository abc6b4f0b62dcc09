/*
 * Offers what can be done with one simplified invoice, depending on whether it is voided and on
 * the user's role. A live one can be sent and, with permission, annulled; a voided one may instead
 * bring up the question about where its money went. Sending and annulling are only passed on to
 * the parent, while showing the receipt and looking up that question happen here. The receipt can
 * be viewed in either state.
 */
import { StyleSheet } from 'react-native';
import { compartirTexto } from '@/lib/device/compartirTexto';
import { showAlert } from '@/lib/device/showAlert';
import { compartirFSV } from '@/lib/entrega/compartirFSV';
import { enlaceDelRecibo } from '@/lib/entrega/enlaceDelRecibo';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useRol } from '@/stores/useRol';
import { Boton, Campos, Chico, HojaEnPantalla } from '@/ui';
import { discoDelDocumento } from '@/ui/marcas/discoDelDocumento';
import type { PreguntarPorSuDinero } from '../suVenta/usePreguntaPorSuDinero';
import { numeroDe, type Simplificada } from './filas';
import { preguntaPorElRecibo } from './preguntaPorElRecibo';

/**
 * Serves both as the error thrown for a missing link and as the text of the alert.
 */
const SIN_COMPROBANTE =
  'No se pudo descargar el comprobante. Vuelve a intentarlo cuando tengas señal.';

interface Props {
  fsv: Simplificada;
  /**
   * Receives the question just as `preguntaPorElRecibo` built it, with the sale and its draft.
   */
  preguntarPorSuDinero: PreguntarPorSuDinero;
  alEnviar: () => void;
  /**
   * Only tells the parent; nothing is voided by this sheet.
   */
  alAnular: () => void;
  alCerrar: () => void;
}

/** What can be done with a simplified invoice. A sheet, since Android's alerts hold only three buttons. */
export function HojaDeSimplificada({
  fsv,
  preguntarPorSuDinero,
  alEnviar,
  alAnular,
  alCerrar,
}: Props) {
  // Without this right, a live invoice shows a hint to ask the owner instead of the button, and
  // the question about the money is never looked up.
  const { puedeAnular } = useRol();
  const { id, correlativo, token, total, anulado_at, anulado_motivo } = fsv;
  const titulo = `Factura Simplificada N° ${numeroDe(fsv)}`;
  // A success closes the sheet. A failure leaves it open for another try and shows one fixed text,
  // whatever the error said.
  const ver = useAccion(
    () =>
      compartirFSV({
        fsvId: id,
        correlativo,
        // The receipt as plain text, for `compartirFSV` to use: the title and, on the next line,
        // the link.
        compartirTexto: async () => {
          const enlace = enlaceDelRecibo(token);
          // Throws rather than share a title with no link under it.
          if (!enlace) throw new Error(SIN_COMPROBANTE);
          return compartirTexto(`${titulo}\n${enlace}`);
        },
      }),
    { alTerminar: alCerrar, alFallar: () => showAlert('Sin conexión', SIN_COMPROBANTE) },
  );
  // The sale is read only for a voided invoice and a user who may annul; otherwise the answer is
  // null without a request, and the button stays away.
  const { datos: pregunta } = useCarga(
    async () => (anulado_at && puedeAnular ? preguntaPorElRecibo(fsv) : null),
    [id],
  );
  // The detail line holds the amount while the invoice is live. Once voided it gives the reason,
  // if one was noted, and warns that this is final.
  return (
    <HojaEnPantalla
      visible
      alCerrar={alCerrar}
      {...discoDelDocumento('FSV')}
      titulo={titulo}
      detalle={
        anulado_at
          ? `Anulada${anulado_motivo ? `: ${anulado_motivo}` : ''}. Una anulación no se deshace.`
          : formatCurrency(total)
      }
      pie={
        <Campos>
          {!anulado_at && <Boton onPress={alEnviar}>Enviar al cliente</Boton>}
          <Boton variante="suave" cargando={ver.ocupado} onPress={ver.hacer}>
            Ver el comprobante
          </Boton>
          {!anulado_at &&
            (puedeAnular ? (
              <Boton variante="peligro" onPress={alAnular}>
                Anular
              </Boton>
            ) : (
              <Chico style={e.nota}>¿Tu cliente quiere otra? Pídele al dueño que anule ésta.</Chico>
            ))}
          {pregunta && (
            <Boton
              variante="suave"
              onPress={() => {
                // Closes first, so that the question does not open over this sheet.
                alCerrar();
                preguntarPorSuDinero(pregunta);
              }}
            >
              {`¿Qué pasó con los ${formatCurrency(pregunta.venta.monto)}?`}
            </Boton>
          )}
          <Boton variante="texto" onPress={alCerrar}>
            Cerrar
          </Boton>
        </Campos>
      }
    />
  );
}

const e = StyleSheet.create({ nota: { textAlign: 'center' } });
