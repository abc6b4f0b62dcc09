/*
 * Shows the larger surfaces, such as slides, tiles, glass cards and rings, with sample texts and a
 * little local state to make some of them react. Three independent state values drive the
 * carousel, the selected glass card and the rings. Pressing the second slide's action shortens the
 * carousel, and the small button moves two rings and the percentage together. The remaining
 * actions share one empty handler.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import {
  Anillo,
  Boton,
  Carrusel,
  CintaCristal,
  CodigoCristal,
  Cristal,
  Feed,
  H2,
  Pastilla,
  Slide,
  Tile,
  Tiles,
} from '@/ui';
import { Ilustracion } from '@/ui/ilustraciones/Ilustracion';
import { app, letra } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

/**
 * For samples that need a handler to look pressable but have nowhere to go.
 */
const nada = () => {};

export default function Tarjetas() {
  // A fraction from 0 up to but not including 1, shared by the first two rings and the text. The
  // button adds 0.35 and wraps with the remainder: 0.72 becomes 1.07 and then 0.07, shown as 7%.
  // Rounding in the text hides the floating point residue such sums leave.
  const [avance, setAvance] = useState(0.72);
  // How many slides the carousel gets. At 3 all are present; the action of the second slide sets
  // 1, which fails both the > 1 and the > 2 test, so two slides go at once, including the one that
  // was pressed. Nothing raises it again until the page is mounted anew. This exercises a carousel
  // whose children shrink while it is on screen.
  const [slides, setSlides] = useState(3);
  // Starts at the value the Factura card compares with, so that card is drawn as chosen from the
  // first render.
  const [tipo, setTipo] = useState('01');
  // The illustration in the large glass card is positioned absolutely and adds no height of its
  // own; the minHeight of 132 is what keeps room for it beside the text. In the row below, flex: 1
  // on both cards gives them equal widths whatever their titles. The locked card still receives an
  // onPress, so its locked look can be compared with an open one under the same conditions. The
  // ring at 0.001 shows the lower end, where hardly any arc is left to draw.
  return (
    <Hoja titulo="Tarjetas">
      <Muestra de="Carrusel">
        <Carrusel etiqueta="Avisos">
          <Slide
            color="ambar"
            etiqueta="Contingencia"
            vivo
            titulo="3 facturas"
            enfasis="por transmitir"
            texto="Hacienda ya volvió. Envíalas antes de las 72 horas."
            accion={{ texto: 'Transmitir', onPress: nada }}
            arte="slideContingencia"
          />
          {slides > 1 && (
            <Slide
              color="violeta"
              etiqueta="Primeros pasos"
              titulo="para sellar"
              enfasis="Tu firma"
              enfasisPrimero
              texto="Sube tu certificado y emite con validez."
              accion={{ texto: 'Subir', onPress: () => setSlides(1) }}
              arte="slideFirma"
            />
          )}
          {slides > 2 && (
            <Slide
              color="verde"
              etiqueta="Diciembre"
              titulo="$12,480.50"
              texto="Facturado este mes"
              arte="slideSemana"
            />
          )}
        </Carrusel>
      </Muestra>
      <Muestra de="Accesos">
        <Tiles>
          <Tile
            ancha
            color="verde"
            titulo="Punto de venta"
            texto="Cobra con tus productos o escribe el monto."
            arte="tilePos"
            onPress={nada}
          />
          <Tile
            color="azul"
            titulo="Facturas"
            texto="Todo lo que has emitido"
            arte="tileFacturas"
            onPress={nada}
          />
          <Tile
            color="violeta"
            titulo="Clientes"
            texto="A quién le vendes"
            arte="tileClientes"
            insignia={<Pastilla tono="info">12</Pastilla>}
            onPress={nada}
          />
          <Tile
            color="naranja"
            titulo="Catálogo"
            texto="Productos y servicios"
            arte="tileCatalogo"
            onPress={nada}
          />
          <Tile
            color="rosa"
            titulo="Reportes"
            texto="Cómo va el mes"
            arte="tileReportes"
            onPress={nada}
          />
        </Tiles>
      </Muestra>
      <Muestra de="Cristal">
        <Cristal
          color="verde"
          elegido={tipo === '01'}
          onPress={() => setTipo('01')}
          accessibilityLabel="Factura"
        >
          <View style={{ padding: 18, minHeight: 132 }}>
            <CintaCristal icono="estrella">Más usado</CintaCristal>
            <H2>Factura</H2>
            <Text style={letra.bajada}>Para consumidor final</Text>
            <Ilustracion
              nombre="dte01"
              ancho={104}
              style={{ position: 'absolute', right: 12, bottom: 8 }}
            />
          </View>
        </Cristal>
        <View style={{ flexDirection: 'row', gap: 10 }}>
          <Cristal
            color="turquesa"
            onPress={nada}
            style={{ flex: 1 }}
            accessibilityLabel="Nota de crédito"
          >
            <CodigoCristal>05</CodigoCristal>
            <View style={{ padding: 14, gap: 8 }}>
              <Ilustracion nombre="dte05" ancho={74} />
              <Text style={letra.filaTitulo}>Nota de crédito</Text>
            </View>
          </Cristal>
          <Cristal
            color="rosa"
            bloqueado
            onPress={nada}
            style={{ flex: 1 }}
            accessibilityLabel="Retención"
          >
            <CodigoCristal candado>07</CodigoCristal>
            <View style={{ padding: 14, gap: 8 }}>
              <Ilustracion nombre="dte07" ancho={74} />
              <Text style={letra.filaTitulo}>Retención</Text>
            </View>
          </Cristal>
        </View>
      </Muestra>
      <Muestra de="Anillo" enFila>
        <Anillo avance={avance} etiqueta="Tiempo que le queda al link">
          <Text style={letra.monto}>{Math.round(avance * 100)}%</Text>
        </Anillo>
        <Anillo avance={avance} tamano={40} grosor={3.5} color={app.menta} />
        <Anillo avance={0.001} tamano={40} grosor={3.5} />
        <Boton tamano="p" variante="suave" onPress={() => setAvance((a) => (a + 0.35) % 1)}>
          Avanzar
        </Boton>
      </Muestra>
      <Muestra de="Explorar">
        <Feed>
          <Slide
            ancha
            color="azul"
            titulo="Emite sin conexión"
            texto="Se envía sola al volver la señal."
            arte="slideContingencia"
          />
          <Slide
            ancha
            color="rosa"
            titulo="Reportes"
            enfasis="que se entienden"
            arte="tileReportes"
          />
        </Feed>
      </Muestra>
    </Hoja>
  );
}
