/** The documents and the authority's answer, in the look of the sign-up journey. */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { alrededor } from '@/ui/controles/alrededor';
import {
  Ayuda,
  Bajada,
  Boleta,
  BoletaLinea,
  BoletaNombre,
  Boton,
  Campo,
  Icono,
  Nota,
  Tarjeta,
  Titulo,
} from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { MAXIMO_DE_DOCUMENTOS } from './reglas/declarados';
import { textoDeSubir, UNO_DE_CADA_TIPO, vistaDeDeclarado } from './reglas/vista';
import type { ConDeclaracion } from './useDeclararNumeracion';

/**
 * The keys confirmado, en_espera and rehusado match the suerte values that vistaDeRespuesta gives,
 * and RevisionEnElAlta passes them straight in as marca, so a new fate there needs an entry here
 * or that call no longer type-checks. `as const` keeps the icon names as literals and makes `keyof
 * typeof MARCAS` the exact set of marks.
 */
const MARCAS = {
  listado: { nombre: 'documento', color: noche.texto2 },
  confirmado: { nombre: 'checkCirculo', color: noche.verde },
  en_espera: { nombre: 'reloj', color: noche.aviso },
  rehusado: { nombre: 'escudoAviso', color: noche.error },
} as const;

interface PropsDeDocumento {
  marca: keyof typeof MARCAS;
  titulo: string;
  numeroControl: string;
  texto: string;
  /**
   * The text of an objection. When it is absent or empty, neither the extra line nor the coloured
   * border is drawn.
   */
  reparo?: string;
  /**
   * Goes at the end of the row: the list puts its remove button here, the review passes nothing.
   */
  children?: ReactNode;
}

/**
 * The row that the list and the review share. The `!!` before reparo matters: React Native can't
 * render a bare empty string inside a View, while false draws nothing. The control number is held
 * to one line because it runs to 31 characters, as in DTE-01-M001P001-000000000000341.
 */
function Documento({ marca, titulo, numeroControl, texto, reparo, children }: PropsDeDocumento) {
  return (
    <Tarjeta style={[e.documento, !!reparo && e.conReparo]}>
      <Icono {...MARCAS[marca]} />
      <View style={e.textos}>
        <Text style={tipo.fuerte}>{titulo}</Text>
        <Text numberOfLines={1} style={[tipo.ayuda, e.numero]}>
          {numeroControl}
        </Text>
        <Text style={tipo.ayuda}>{texto}</Text>
        {!!reparo && <Text style={[tipo.ayuda, e.reparo]}>{reparo}</Text>}
      </View>
      {children}
    </Tarjeta>
  );
}

/**
 * Keeps no state of its own: the list, both errors and the typed form live in declaracion, and
 * each button calls back into it. A file and typed numbers end up in the same docs list. The file
 * error is drawn outside the count check, so it stays readable even after a ninth document hides
 * the upload button.
 */
export function DocumentosEnElAlta({ declaracion }: ConDeclaracion) {
  const { docs, escrito, errorArchivo } = declaracion;
  // Shared by the two number fields. Both turn red together because errorManual is a single
  // message for the pair. Capitals are only a hint to the keyboard, so pasted lower-case text
  // still arrives as it is and is left to leerEscrito to read. `as const` keeps 'characters' from
  // widening to string.
  const mayusculas = {
    style: e.subir,
    autoCapitalize: 'characters',
    autoCorrect: false,
    error: !!escrito.errorManual,
  } as const;
  return (
    <>
      <Titulo>{declaracion.tituloDeDocumentos}</Titulo>
      <Bajada>{declaracion.textos.archivo}</Bajada>
      {docs.map((doc) => {
        // reparo is the first objection's text, or undefined without any. A document with an
        // objection stays in the list, marked rehusado, so that the person can read why and remove
        // it, though the hook leaves it out of what it sends.
        const { titulo, origen, reparo } = vistaDeDeclarado(doc, conMiles);
        // The key is the generation code, which conDeclarado keeps unique in the list. That is
        // also why quitar(doc.clave) takes away exactly this row.
        return (
          <Documento
            key={doc.clave}
            marca={reparo ? 'rehusado' : 'listado'}
            titulo={titulo}
            numeroControl={doc.numeroControl}
            texto={origen}
            reparo={reparo}
          >
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Quitar este documento"
              {...alrededor(12)}
              onPress={() => declaracion.quitar(doc.clave)}
            >
              <Icono nombre="cerrar" tamano={18} color={noche.texto3} />
            </Pressable>
          </Documento>
        );
      })}
      {docs.length < MAXIMO_DE_DOCUMENTOS && (
        <>
          <Boton
            variante="secundario"
            icono={<Icono nombre="documento" tamano={20} />}
            cargando={declaracion.trabajando === 'archivo'}
            onPress={declaracion.elegirArchivo}
            style={e.subir}
          >
            {textoDeSubir(docs)}
          </Boton>
          <Ayuda style={e.centrada}>
            {docs.length ? UNO_DE_CADA_TIPO : 'Es un archivo que termina en .json'}
          </Ayuda>
        </>
      )}
      {!!errorArchivo && (
        <Ayuda tono="mal" style={e.centrada}>
          {errorArchivo}
        </Ayuda>
      )}
      {escrito.manual ? (
        <>
          <Campo
            etiqueta="Número de control"
            value={escrito.nc}
            onChangeText={escrito.setNc}
            {...mayusculas}
          />
          <Ayuda>Tiene esta forma: DTE-01-M001P001-000000000000341</Ayuda>
          <Campo
            etiqueta="Código de generación"
            value={escrito.cg}
            onChangeText={escrito.setCg}
            onSubmitEditing={escrito.agregarEscrito}
            {...mayusculas}
          />
          <Ayuda>Los dos vienen impresos arriba, en tu factura.</Ayuda>
          {!!escrito.errorManual && <Ayuda tono="mal">{escrito.errorManual}</Ayuda>}
          <Boton chico variante="secundario" onPress={escrito.agregarEscrito} style={e.junto}>
            Agregar
          </Boton>
        </>
      ) : (
        <Boton variante="texto" onPress={() => escrito.setManual(true)} style={e.junto}>
          No tengo el archivo: escribir los números
        </Boton>
      )}
      <Nota>
        Le preguntamos a Hacienda por cada documento. Solo si confirma que es tuyo y que fue
        aceptado movemos tu numeración.
      </Nota>
    </>
  );
}

/**
 * Draws what vistaDeRespuesta worked out. A series going from 1 to 1342 with 1341 declared shows
 * N.º 1,342, its full control number and the previous 1,341; one that stays at 9 with 3 declared
 * shows N.º 9 and says that no move is needed.
 */
export function RevisionEnElAlta({ declaracion }: ConDeclaracion) {
  // otroTipo is set only when some series in use jumps, and salto is then set too, so the note
  // that names both has its number. If the only jump is in a series not in use, salto is undefined
  // and neither note appears.
  const { bajada, documentos, series, salto, otroTipo } = declaracion.revision;
  // Documents can use their index as key because this list comes whole from one answer and is not
  // edited here. Series are keyed by their segment, so the answer must not repeat one.
  return (
    <>
      <Titulo>Lo que dijo Hacienda</Titulo>
      <Bajada>{bajada}</Bajada>
      {documentos.map(({ suerte, titulo, numeroControl, mensaje }, i) => (
        <Documento
          key={i}
          marca={suerte}
          titulo={titulo}
          numeroControl={numeroControl}
          texto={mensaje}
        />
      ))}
      {series.map(({ serie, salta, cual, numero, numeroControl, declarado }) => (
        <Boleta key={serie} titulo={salta ? cual : 'Ya vas más adelante'}>
          <BoletaNombre>N.º {numero}</BoletaNombre>
          {salta && <BoletaLinea nuevo>{numeroControl}</BoletaLinea>}
          <BoletaLinea>
            {salta
              ? `Tu última anterior fue la N.º ${declarado}.`
              : `Tu numeración ya pasó de la N.º ${declarado}: no hace falta moverla. Guardamos el documento como prueba.`}
          </BoletaLinea>
        </Boleta>
      ))}
      {!!otroTipo && (
        <Nota icono="info">
          En Quintavela todos tus documentos avanzan con un mismo contador: tu próximo {otroTipo}{' '}
          también saldrá desde el N.º {salto}.
        </Nota>
      )}
      {!!salto && (
        <Nota icono="info">
          Hacienda confirma que el documento existe y es tuyo, pero no puede decirnos si era el
          último. Si emitiste otras después, sube la más reciente.
        </Nota>
      )}
    </>
  );
}

/**
 * Where these are combined in an array the later style wins: conReparo has to follow documento,
 * and numero and reparo have to follow tipo.ayuda, for their colours to show. The `flex: 1` of
 * textos makes long messages wrap and keeps the remove button at the right edge.
 */
const e = StyleSheet.create({
  documento: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginTop: 14 },
  conReparo: { borderColor: 'rgba(255,138,128,0.45)' },
  textos: { flex: 1, gap: 2 },
  numero: { color: noche.texto2, fontSize: 12 },
  reparo: { color: noche.error },
  subir: { marginTop: 22 },
  junto: { marginTop: 12 },
  centrada: { textAlign: 'center' },
});
