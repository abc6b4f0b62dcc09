/** The steps of the numbering question in the main kit's look. */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import {
  Aviso,
  Ayuda,
  Bajada,
  Boton,
  Campo,
  Campos,
  Carta,
  Chico,
  Disco,
  Fila,
  Giro,
  Grupo,
  H1,
  Redondo,
  Sec,
  toque,
} from '@/ui';
import { app, letra, monoespaciada } from '@/ui/tokens';
import { MAXIMO_DE_DOCUMENTOS } from './reglas/declarados';
import { textoDeSubir, UNO_DE_CADA_TIPO, vistaDeDeclarado } from './reglas/vista';
import type { ConDeclaracion } from './useDeclararNumeracion';

type ConIcono = Pick<ComponentProps<typeof Disco>, 'icono'>;

export function Encabezado({
  icono,
  titulo,
  bajada,
}: ConIcono & { titulo: string; bajada: string }) {
  return (
    <View style={e.encabezado}>
      <Disco color="verde" icono={icono} tamano="g" />
      <H1>{titulo}</H1>
      <Bajada>{bajada}</Bajada>
    </View>
  );
}

export function Apunte({ icono = 'info', texto }: ConIcono & { texto: string }) {
  return (
    <Aviso tono="neutro" icono={icono} style={e.aparte}>
      {texto}
    </Aviso>
  );
}

function Detalle({ numeroControl, children }: { numeroControl: string; children: ReactNode }) {
  return (
    <View style={e.detalle}>
      <Text numberOfLines={1} style={e.numeroControl}>
        {numeroControl}
      </Text>
      {children}
    </View>
  );
}

interface PropsDePregunta extends ConDeclaracion {
  alDecirQueSi: () => void;
  alDecirQueNo: () => void;
}

export function Pregunta({ declaracion, alDecirQueSi, alDecirQueNo }: PropsDePregunta) {
  const { textos, company, trabajando } = declaracion;
  const origen = company?.numeracion_origen;
  const guardando = trabajando === 'desde_cero';
  const conToque = (hacer: () => void) => () => {
    toque();
    hacer();
  };
  return (
    <>
      <Encabezado icono="numeral" titulo={textos.titulo} bajada={textos.bajada} />
      {origen === 'heredada' && (
        <Aviso tono="ok" titulo="Ya continuamos tu numeración" style={e.aparte}>
          Ya continuamos la numeración de tu sistema anterior. Puedes agregar otro documento si
          emitiste alguno después.
        </Aviso>
      )}
      {origen === 'desde_cero' && (
        <Aviso tono="ok" titulo="Empezaste en QUINTAVELA" style={e.aparte}>
          Nos dijiste que esta era tu primera vez. Si no era así, elige «Sí» abajo.
        </Aviso>
      )}
      <Sec chica titulo="Elige una" />
      <Grupo>
        <Fila
          icono="documentoCheck"
          color="azul"
          {...textos.si}
          tituloLibre
          detalleLibre
          onPress={conToque(alDecirQueSi)}
        />
        {origen !== 'heredada' && (
          <Fila
            icono="destello"
            color="verde"
            {...textos.no}
            tituloLibre
            detalleLibre
            derecha={guardando && <Giro />}
            onPress={guardando ? undefined : conToque(alDecirQueNo)}
          />
        )}
      </Grupo>
      <Apunte texto={textos.ayuda} />
    </>
  );
}

export function Documentos({ declaracion }: ConDeclaracion) {
  const { docs, escrito, errorArchivo } = declaracion;
  const leyendo = declaracion.trabajando === 'archivo';
  const mayusculas = { autoCapitalize: 'characters', autoCorrect: false } as const;
  return (
    <>
      <Encabezado
        icono="documento"
        titulo={declaracion.tituloDeDocumentos}
        bajada={declaracion.textos.archivo}
      />
      {docs.length > 0 && (
        <Grupo style={e.aparte}>
          {docs.map((doc) => {
            const { titulo, origen, reparo } = vistaDeDeclarado(doc, String);
            return (
              <Fila
                key={doc.clave}
                icono={reparo ? 'alerta' : 'documento'}
                color={reparo ? 'rojo' : 'azul'}
                titulo={titulo}
                tituloLibre
                detalle={
                  <Detalle numeroControl={doc.numeroControl}>
                    <Chico>{origen}</Chico>
                    {!!reparo && <Chico style={e.reparo}>{reparo}</Chico>}
                  </Detalle>
                }
                derecha={
                  <Redondo
                    icono="cerrar"
                    etiqueta="Quitar"
                    tamano={30}
                    tamanoIcono={14}
                    onPress={() => declaracion.quitar(doc.clave)}
                  />
                }
              />
            );
          })}
        </Grupo>
      )}
      {docs.length < MAXIMO_DE_DOCUMENTOS && (
        <Grupo style={e.aparte}>
          <Fila
            icono="subir"
            color="verde"
            titulo={textoDeSubir(docs)}
            tituloLibre
            detalle={docs.length ? UNO_DE_CADA_TIPO : 'Termina en .json'}
            detalleLibre
            derecha={leyendo && <Giro />}
            onPress={leyendo ? undefined : declaracion.elegirArchivo}
          />
        </Grupo>
      )}
      {!!errorArchivo && <Ayuda tono="mal">{errorArchivo}</Ayuda>}
      {escrito.manual ? (
        <>
          <Sec chica titulo="O escríbela a mano" />
          <Campos>
            <Campo
              etiqueta="Número de control"
              placeholder="DTE-01-M001P001-000000000000341"
              value={escrito.nc}
              onChangeText={escrito.setNc}
              {...mayusculas}
            />
            <Campo
              etiqueta="Código de generación"
              placeholder="XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX"
              value={escrito.cg}
              onChangeText={escrito.setCg}
              onSubmitEditing={escrito.agregarEscrito}
              {...mayusculas}
            />
          </Campos>
          <Ayuda>Los dos vienen impresos arriba, en tu factura.</Ayuda>
          {!!escrito.errorManual && <Ayuda tono="mal">{escrito.errorManual}</Ayuda>}
          <Boton variante="suave" tamano="m" onPress={escrito.agregarEscrito} style={e.aparte}>
            Agregar
          </Boton>
        </>
      ) : (
        <Boton variante="texto" tamano="m" onPress={() => escrito.setManual(true)} style={e.aparte}>
          No tengo el archivo — escribir los números
        </Boton>
      )}
      <Apunte
        icono="escudo"
        texto="No te creemos a ciegas, y es a propósito: le preguntamos a Hacienda por cada documento. Solo si confirma que es tuyo y que fue aceptado, movemos tu numeración."
      />
    </>
  );
}

const MARCAS = {
  confirmado: { icono: 'check', color: 'verde' },
  en_espera: { icono: 'reloj', color: 'amarillo' },
  rehusado: { icono: 'cerrar', color: 'rojo' },
} as const;

export function Revision({ declaracion }: ConDeclaracion) {
  const { bajada, documentos, series, salto, otroTipo } = declaracion.revision;
  return (
    <>
      <Encabezado icono="escudoCheck" titulo="Lo que dijo Hacienda" bajada={bajada} />
      <Grupo style={e.aparte}>
        {documentos.map(({ suerte, titulo, numeroControl, mensaje }, i) => (
          <Fila
            key={i}
            {...MARCAS[suerte]}
            titulo={titulo}
            tituloLibre
            detalle={
              <Detalle numeroControl={numeroControl}>
                <Chico>{mensaje}</Chico>
              </Detalle>
            }
          />
        ))}
      </Grupo>
      {series.map(({ serie, salta, cual, numero, numeroControl, declarado }) => (
        <Carta key={serie} style={[e.aparte, e.serie]}>
          <Chico style={e.centrado}>{salta ? `${cual} será la` : 'Ya vas más adelante'}</Chico>
          <Text style={letra.cifraL}>N.º {numero}</Text>
          {salta && <Text style={[e.numeroControl, e.nuevo]}>{numeroControl}</Text>}
          <Chico style={e.centrado}>
            {salta
              ? `Tu última en el sistema anterior fue la ${declarado}.`
              : `Tu numeración en QUINTAVELA ya pasó de la ${declarado}: no hace falta moverla. Guardamos el documento como prueba.`}
          </Chico>
        </Carta>
      ))}
      {!!otroTipo && (
        <Apunte
          texto={`En QUINTAVELA todos tus documentos avanzan con un mismo contador: tu próximo ${otroTipo} también saldrá desde la ${salto}.`}
        />
      )}
      {!!salto && (
        <Apunte
          icono="alerta"
          texto="Hacienda confirma que el documento existe y es tuyo, pero no puede decirnos si era el ÚLTIMO. Si hiciste facturas después de esa, sube la más reciente. Y si tu próxima factura rebota porque el número ya existe, QUINTAVELA sigue sola hasta el que esté libre."
        />
      )}
    </>
  );
}

const e = StyleSheet.create({
  encabezado: { gap: 12, marginTop: 20, marginBottom: 6 },
  aparte: { marginTop: 14 },
  detalle: { gap: 2, marginTop: 2 },
  numeroControl: { ...letra.chico, ...monoespaciada, fontSize: 11, color: app.texto2 },
  nuevo: { fontSize: 13, color: app.menta },
  reparo: { color: app.rojo },
  serie: { alignItems: 'center', gap: 6 },
  centrado: { textAlign: 'center' },
});
