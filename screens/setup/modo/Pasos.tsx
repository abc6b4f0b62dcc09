/** The steps of the business-mode wizard that only show or ask. */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { anchoDeColumna } from '@/screens/auth/reglas/anchoDeColumna';
import { FAMILIA } from '@/ui/familia';
import { Bajada, Eleccion, Etapa, Ilustracion, Lista, Nota, Opcion, Titulo } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';
import { MODOS_DE_NEGOCIO, type ModoConRango, type ModoDeNegocio } from './reglas/modos';

function Caja({ descripcion }: { descripcion: string }) {
  const ancho = anchoDeColumna(useWindowDimensions().width);
  return <Ilustracion nombre="caja" ancho={ancho} descripcion={descripcion} style={e.aparte} />;
}

export function Intro({ enElAlta }: { enElAlta: boolean }) {
  return (
    <>
      <Caja descripcion="Tus comprobantes, numerados y listos" />
      {enElAlta && <Etapa style={e.aparte}>Último paso · un minuto</Etapa>}
      <Text accessibilityRole="header" style={[tipo.titularCapitulo, e.aparte]}>
        Configura{'\n'}tu <Text style={e.enfasis}>caja</Text>.
      </Text>
      <Bajada>
        En un minuto dejamos tu Quintavela lista para vender y cumplir con Hacienda. Sin papeles,
        sin contador.
      </Bajada>
    </>
  );
}

interface PropsDeModos {
  elegido: ModoDeNegocio | null;
  alElegir?: (modo: ModoDeNegocio) => void;
}

export function Modos({ elegido, alElegir }: PropsDeModos) {
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel="Cómo vendes"
      style={[e.aparte, e.modos]}
    >
      {MODOS_DE_NEGOCIO.map((modo) => (
        <Eleccion
          key={modo.id}
          icono={modo.icono}
          titulo={modo.title}
          detalle={modo.sub}
          forma={modo.forma}
          activa={modo === elegido}
          onPress={alElegir && (() => alElegir(modo))}
        />
      ))}
    </View>
  );
}

export function Tiene({ modo, ir }: { modo: ModoConRango; ir: (paso: 'rango' | 'guia') => void }) {
  return (
    <>
      <Caja descripcion="Un rango de comprobantes numerados" />
      <Titulo style={e.aparte}>¿Ya tienes correlativos del MH?</Titulo>
      <Bajada>
        Son los números que Hacienda autoriza para tu {modo.documento}. Vienen en una Resolución que
        se pide con el {modo.formulario}.
      </Bajada>
      <Lista>
        <Opcion
          primera
          resaltada
          icono="checkCirculo"
          titulo="Sí, ya los tengo"
          detalle="Ingresás tu rango autorizado."
          onPress={() => ir('rango')}
        />
        <Opcion
          icono="brujula"
          titulo="No, o no estoy seguro"
          detalle="Te llevamos paso a paso. Es gratis."
          onPress={() => ir('guia')}
        />
      </Lista>
    </>
  );
}

export function Guia({ modo }: { modo: ModoConRango }) {
  return (
    <>
      <Titulo>Te ayudamos a sacarlos</Titulo>
      <Bajada>Es un trámite gratis y rápido. Esto es todo lo que necesitas:</Bajada>
      <Lista>
        <Opcion
          quieta
          primera
          icono="documento"
          titulo={`Formulario ${modo.formulario} ${modo.version}`}
          detalle="Lo llenás una vez."
        />
        <Opcion quieta icono="dui" titulo="Tu DUI" detalle="Sólo tu documento de identidad." />
        <Opcion
          quieta
          icono="ubicacion"
          titulo="Centro de Atención Express"
          detalle="16 sucursales. Lun a Vie, 7:30 a.m. – 3:30 p.m."
        />
        <Opcion
          quieta
          icono="reloj"
          titulo="Unos 20 minutos · gratis"
          detalle="Salís con tu Resolución de correlativos en mano."
        />
      </Lista>
      <Nota icono="campana">
        Cuando tengas tu Resolución, la cargás aquí en diez segundos. Te avisamos antes de que se
        acaben tus números.
      </Nota>
    </>
  );
}

const e = StyleSheet.create({
  aparte: { marginTop: 20 },
  enfasis: { fontFamily: FAMILIA.serifItalica },
  modos: { gap: 10 },
});
