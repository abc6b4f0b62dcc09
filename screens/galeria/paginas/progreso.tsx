/*
 * Puts the progress indicators and the clocks on one page: a step bar, stages, a numbered list of
 * steps, clocks and a spinner. The states are fixed by props, so nothing here advances from one
 * step to the next.
 */
import {
  Boton,
  Carta,
  Etapa,
  Etapas,
  Giro,
  PasoDeLinea,
  Pasos,
  RelojAnalogico,
  RelojDigital,
} from '@/ui';
import { app } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

export default function ProgresoYRelojes() {
  // Months in the Date constructor count from zero, so 11 is December and the clock with an hour
  // shows 8:15 in local time. The other clocks get no hour. The numbers of the list steps are
  // passed by hand, as is ultimo on the last one: adding a step means moving both.
  return (
    <Hoja titulo="Progreso y relojes">
      <Pasos pasos={['Tipo', 'Cliente', 'Items', 'Revisar']} actual={2} />
      <Muestra de="Etapas">
        <Carta>
          <Etapas>
            <Etapa titulo="Firmada" detalle="10:42:07 a. m." estado="hecha" />
            <Etapa titulo="Enviada a Hacienda" estado="ahora" />
            <Etapa titulo="Sello de recepción" estado="falta" />
          </Etapas>
        </Carta>
      </Muestra>
      <Muestra de="Pasos de una lista">
        <Carta>
          <PasoDeLinea n={1} titulo="Entra al portal" estado="hecho">
            Con tu usuario de Hacienda.
          </PasoDeLinea>
          <PasoDeLinea n={2} titulo="Descarga el certificado" estado="actual">
            Llega en un archivo .crt.
          </PasoDeLinea>
          <PasoDeLinea n={3} titulo="Súbelo aquí" ultimo>
            <Boton tamano="p">Subir</Boton>
          </PasoDeLinea>
        </Carta>
      </Muestra>
      <Muestra de="Relojes" enFila>
        <RelojDigital />
        <RelojAnalogico tamano={160} segundero accessibilityLabel="La hora" />
        <RelojAnalogico hora={new Date(2026, 11, 26, 8, 15)} accessibilityLabel="Entró 8:15" />
        <RelojAnalogico color={app.texto3} accessibilityLabel="Fuera de turno" />
        <Giro tamano={22} />
      </Muestra>
    </Hoja>
  );
}
