import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Link } from '@/lib/cobros/links';
import { cuando, textoCorto, textoLargo } from '@/lib/cobros/tiempos';
import { useAccion } from '@/lib/hooks/useAccion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Accion,
  Acciones,
  Anillo,
  Aviso,
  Bajada,
  Boton,
  Chico,
  Cifra,
  Dialogo,
  HojaEnPantalla,
  Icono,
  Pastilla,
} from '@/ui';
import { app, letra } from '@/ui/tokens';
import { MarcoDeQr } from '../cobros/MarcoDeQr';
import { cancelarCobro } from '../cobros/servidor';
import { useCompartirLink } from '../cobros/useCompartirLink';
import { EnlaceConCopiar } from '../cobros/VistaDelLink';
import { colorDelLink, FINALES } from './aspecto';

const ANILLO = { tamano: 128, grosor: 8, fondo: app.linea2 };

const QUE_SIGUE = {
  pagado: 'Tu cliente lo pagó antes de que se cancelara.',
  vencido: 'Ya no se puede pagar: manda uno nuevo por el mismo monto.',
  cancelado: 'Se canceló: tu cliente ya no puede pagarlo.',
  rechazado: 'El pago de tu cliente no pasó: puedes mandarle uno nuevo.',
};

interface DelLink {
  link: Link;
  ahora: number;
}

function Vivo({ link, ahora }: DelLink) {
  const [conQr, setConQr] = useState(false);
  const { copiado, copiar, mandar } = useCompartirLink(link.monto, link.url);
  const color = colorDelLink(link);
  return (
    <>
      {conQr && link.qr ? (
        <MarcoDeQr
          qr={link.qr}
          lado={168}
          etiqueta={`Código QR del link de ${formatCurrency(link.monto)}`}
        />
      ) : (
        <Anillo
          {...ANILLO}
          avance={link.avance}
          color={color}
          etiqueta={`Le quedan ${textoLargo(link.queda)} para vencer`}
          style={e.centrado}
        >
          <Text style={[letra.h1, link.vencePronto && { color }]}>{textoCorto(link.queda)}</Text>
          <Chico>para que venza</Chico>
        </Anillo>
      )}
      <Cifra monto={link.monto} tam="l" style={e.monto} />
      <Chico style={e.texto}>{cuando(link.creado, ahora)}</Chico>
      <Bajada style={e.texto}>
        {link.cuentaPorCobrar
          ? 'Si lo pagan, la factura sale sola y te avisamos al instante.'
          : 'Cuando lo paguen, te avisamos al instante.'}
      </Bajada>
      <EnlaceConCopiar url={link.url ?? ''} copiado={copiado} alCopiar={copiar} />
      <Acciones style={e.acciones}>
        <Accion icono="whatsapp" texto="Reenviar" onPress={mandar} />
        <Accion
          color="violeta"
          icono={copiado ? 'check' : 'copiar'}
          texto={copiado ? 'Copiado' : 'Copiar link'}
          onPress={copiar}
        />
        {!!link.qr && (
          <Accion
            color="azul"
            icono={conQr ? 'reloj' : 'qr'}
            texto={conQr ? 'Ver tiempo' : 'Mostrar QR'}
            onPress={() => setConQr(!conQr)}
          />
        )}
      </Acciones>
    </>
  );
}

function Terminado({ link, ahora, quisoCancelar }: DelLink & { quisoCancelar: boolean }) {
  if (link.estado === 'vivo') return null;
  const { icono, texto, tono } = FINALES[link.estado];
  const color = colorDelLink(link);
  return (
    <>
      <Anillo {...ANILLO} avance={1} color={color} etiqueta={texto} style={e.centrado}>
        <Icono nombre={icono} tamano={44} color={color} />
      </Anillo>
      <Cifra monto={link.monto} tam="l" style={e.monto} />
      <Pastilla tono={tono} style={[e.centrado, e.pastilla]}>
        {texto}
      </Pastilla>
      <Chico style={e.texto}>{cuando(link.pagadoEn ?? link.creado, ahora)}</Chico>
      {(link.estado !== 'pagado' || quisoCancelar) && (
        <Bajada style={e.texto}>{QUE_SIGUE[link.estado]}</Bajada>
      )}
    </>
  );
}

interface Props extends DelLink {
  recargar: () => Promise<void>;
  alCerrar: () => void;
}

/** One link, as it stands right now: it follows the link when that is paid or ends. */
export function HojaDelLink({ link, ahora, recargar, alCerrar }: Props) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [preguntando, setPreguntando] = useState(false);
  const [fallo, setFallo] = useState<'pagado' | 'sin_respuesta' | null>(null);
  const cancelar = useAccion(
    async () => {
      const final = empresaId ? await cancelarCobro(empresaId, link.id) : 'sin_respuesta';
      await recargar();
      return final;
    },
    {
      alTerminar(final) {
        setPreguntando(false);
        if (final === 'cancelado') alCerrar();
        else setFallo(final);
      },
    },
  );
  const dejarlo = () => {
    if (!cancelar.ocupado) setPreguntando(false);
  };
  const vivo = link.estado === 'vivo';
  return (
    <>
      <HojaEnPantalla visible alCerrar={alCerrar}>
        {vivo ? (
          <Vivo link={link} ahora={ahora} />
        ) : (
          <Terminado link={link} ahora={ahora} quisoCancelar={!!fallo} />
        )}
        <View style={e.botones}>
          {vivo && fallo === 'sin_respuesta' && (
            <Aviso tono="error" titulo="No se canceló" style={e.aviso}>
              El link sigue activo y tu cliente todavía puede pagarlo. Inténtalo otra vez.
            </Aviso>
          )}
          {vivo && (
            <Boton variante="peligro" tamano="m" onPress={() => setPreguntando(true)}>
              Cancelar este link
            </Boton>
          )}
          <Boton variante={vivo ? 'texto' : 'primario'} onPress={alCerrar}>
            Cerrar
          </Boton>
        </View>
      </HojaEnPantalla>
      <Dialogo
        visible={preguntando}
        alCerrar={dejarlo}
        icono="cerrar"
        color="rojo"
        titulo="¿Cancelar este link?"
        botones={
          <>
            <Boton variante="peligro" cargando={cancelar.ocupado} onPress={() => cancelar.hacer()}>
              Sí, cancelarlo
            </Boton>
            <Boton variante="texto" apagado={cancelar.ocupado} onPress={dejarlo}>
              No, dejarlo
            </Boton>
          </>
        }
      >
        {`El link de ${formatCurrency(link.monto)} se desactiva y tu cliente ya no podrá pagarlo.`}
      </Dialogo>
    </>
  );
}

const e = StyleSheet.create({
  centrado: { alignSelf: 'center' },
  monto: { marginTop: 16 },
  pastilla: { marginTop: 10, marginBottom: 4 },
  texto: { marginTop: 6, textAlign: 'center' },
  acciones: { alignItems: 'flex-end', justifyContent: 'space-evenly', marginTop: 18 },
  botones: { gap: 4, marginTop: 20 },
  aviso: { marginBottom: 10 },
});
