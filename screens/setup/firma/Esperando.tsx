/*
 * Shows the wait between sending the link and the certificate's arrival, as three stages with
 * fixed states: done, current and still to come. The view reads nothing by itself; useFirma
 * repeats the reading while a link is out, and the main button asks for one at once through
 * revisar.
 */
import { StyleSheet } from 'react-native';
import { PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/api/certificado';
import {
  Bajada,
  Boton,
  Cab,
  Cuerpo,
  DosBotones,
  Em,
  Etapa,
  Etapas,
  Ilustracion,
  Pie,
  Titular,
} from '@/ui';
import type { Firma } from './useFirma';

/** The link has gone out: this view changes by itself when the certificate is there. */
export function Esperando({ firma, salir }: { firma: Firma; salir: () => void }) {
  // Going back does not leave the setup: it forgets the link, which also stops the repeated
  // reading. "Ahora no" is the way out and leaves the link remembered. Sending again may end in a
  // copy when sharing fails, and the first stage's title then changes to "Enlace copiado".
  return (
    <>
      <Cuerpo conPie={190}>
        <Cab titulo="Tu firma" alVolver={firma.olvidarEnlace} />
        <Ilustracion nombre="firmaCert" ancho={220} style={e.dibujo} />
        <Titular>
          Esperando tu <Em>certificado</Em>
        </Titular>
        <Bajada style={e.bajada}>
          Súbelo desde la computadora. Esta pantalla se actualiza sola.
        </Bajada>
        <Etapas>
          <Etapa
            estado="hecha"
            titulo={firma.enlace === 'copiado' ? 'Enlace copiado' : 'Enlace compartido'}
            detalle="Ábrelo en una computadora"
          />
          <Etapa
            estado="ahora"
            titulo="Esperando el archivo"
            detalle={PAGINA_DEL_CERTIFICADO_CORTA}
          />
          <Etapa
            estado="falta"
            titulo="Confirmar con el código"
            detalle="Llega al correo de tu cuenta"
          />
        </Etapas>
      </Cuerpo>
      <Pie>
        <Boton variante="verde" cargando={firma.revisar.ocupado} onPress={firma.revisar.hacer}>
          Ya lo subí · revisar
        </Boton>
        <DosBotones style={e.dos}>
          <Boton style={e.crece} tamano="m" variante="suave" onPress={firma.compartir}>
            Mandarlo otra vez
          </Boton>
          <Boton style={e.crece} tamano="m" variante="suave" onPress={salir}>
            Ahora no
          </Boton>
        </DosBotones>
      </Pie>
    </>
  );
}

/**
 * A button that doesn't fit wraps to the next row and grows to fill it.
 */
const e = StyleSheet.create({
  // As wide as their words: halves would cut the longer ones on a small phone.
  dos: { flexWrap: 'wrap' },
  crece: { flexGrow: 1 },
  dibujo: { alignSelf: 'center', marginTop: 12, marginBottom: 8 },
  bajada: { marginTop: 8, marginBottom: 28 },
});
