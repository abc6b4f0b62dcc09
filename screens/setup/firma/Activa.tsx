/*
 * Shows a signing certificate that is in force: who issued it, the business's NIT, its last day
 * and the time left. When few days remain, the closing notice turns into a warning with buttons
 * that send or copy the upload page's link through the firma object. The footer leads on to a new
 * invoice or out of the setup. It keeps no state of its own: all it shows comes from its props.
 */
import { StyleSheet, View } from 'react-native';
import type { NavegacionApp } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import {
  Aviso,
  Bajada,
  Boton,
  Carta,
  Cuerpo,
  Dato,
  DosBotones,
  Em,
  Fuerte,
  Icono,
  Pie,
  Titular,
} from '@/ui';
import { app } from '@/ui/tokens';
import { Cabeza } from './Cabeza';
import { tiempoRestante } from './tiempoRestante';
import type { Firma } from './useFirma';

/**
 * Inclusive: at 30 days the warning shows, at 31 it doesn't. The calmer notice below promises "un
 * mes antes", so the two have to change together.
 */
const DIAS_DE_AVISO = 30;

/**
 * The NIT comes from the caller, not from the certificate. The header and the last button share
 * salir.
 */
interface Props {
  firma: Firma;
  nit: string;
  navigation: NavegacionApp;
  salir: () => void;
}

/**
 * Render it only once firma.estado has been read: the assertion silences the type check, and a
 * null state would throw on the next line.
 */
export function Activa({ firma, nit, navigation, salir }: Props) {
  const { certificate, daysUntilExpiry: dias } = firma.estado!;
  // Null days mean that the expiry is not known: then there is neither a warning nor a row for the
  // time left.
  const porVencer = dias !== null && dias <= DIAS_DE_AVISO;
  // Rows without a value are dropped before drawing, so that no label stands alone. The index used
  // for primero counts the rows that remain, so the first one shown gets it even if the issuer is
  // missing.
  const filas = [
    ['Emisor', certificate?.issuer],
    ['NIT', nit],
    ['Válido hasta', diaEnPalabras(diaSV(certificate?.valid_until))],
  ].filter(([, valor]) => valor);
  // With 12 days left the row reads "12 días" in amber and the warning "Tu firma vence en 12
  // días". At 0 the title needs its own text, because tiempoRestante already answers with the
  // sentence "Vence hoy", which would not fit after "vence en".
  return (
    <>
      <Cuerpo conPie={170}>
        <Cabeza alCerrar={salir} cierraALaDerecha />
        <View aria-hidden style={e.sello}>
          <View style={e.adentro}>
            <Icono nombre="check" tamano={44} color={app.menta} grosor="grueso" />
          </View>
        </View>
        <Titular style={e.centro}>
          Tu firma está <Em>activa</Em>
        </Titular>
        <Bajada style={[e.centro, e.bajada]}>Ya puedes firmar y enviar facturas a Hacienda.</Bajada>
        <Carta style={e.datos}>
          {filas.map(([etiqueta, valor], i) => (
            <Dato key={etiqueta} etiqueta={etiqueta!} enLinea primero={i === 0}>
              {valor}
            </Dato>
          ))}
          {dias !== null && (
            <Dato etiqueta="Vigencia restante" enLinea>
              <Fuerte style={{ color: porVencer ? app.ambar : app.menta }}>
                {tiempoRestante(dias)}
              </Fuerte>
            </Dato>
          )}
        </Carta>
        {porVencer ? (
          <Aviso
            tono="warn"
            icono="documento"
            titulo={dias > 0 ? `Tu firma vence en ${tiempoRestante(dias)}` : 'Tu firma vence hoy'}
            botones={
              <DosBotones style={e.dos}>
                <Boton style={e.crece} tamano="m" variante="ambar" onPress={firma.compartir}>
                  Mandarme el enlace
                </Boton>
                <Boton style={e.crece} tamano="m" variante="suave" onPress={firma.copiar}>
                  Copiar enlace
                </Boton>
              </DosBotones>
            }
          >
            Renuévala antes, desde una computadora, para no dejar de facturar.
          </Aviso>
        ) : (
          <Aviso icono="campana" titulo="Te avisamos antes de que venza">
            Un mes antes, para que no se te pare la facturación.
          </Aviso>
        )}
      </Cuerpo>
      <Pie>
        <Boton variante="verde" onPress={() => navigation.navigate('InvoiceType')}>
          Crear una factura
        </Boton>
        <Boton variante="texto" onPress={salir}>
          Volver al inicio
        </Boton>
      </Pie>
    </>
  );
}

/**
 * The seal is two circles. The outer radius is half of 132; its border of 2 and padding of 10 on
 * each side leave 108 inside, so a radius of 56, more than half of that, still rounds the dashed
 * one fully.
 */
const e = StyleSheet.create({
  // As wide as their words: halves would cut the longer ones on a small phone.
  dos: { flex: 1, flexWrap: 'wrap' },
  crece: { flexGrow: 1 },
  sello: {
    alignSelf: 'center',
    width: 132,
    height: 132,
    marginTop: 28,
    marginBottom: 20,
    padding: 10,
    borderRadius: 66,
    borderWidth: 2,
    borderColor: app.menta,
    backgroundColor: 'rgba(75,227,138,0.08)',
  },
  adentro: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 56,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: 'rgba(75,227,138,0.45)',
  },
  centro: { textAlign: 'center' },
  bajada: { marginTop: 8 },
  datos: { paddingVertical: 4, marginTop: 24, marginBottom: 14 },
});
