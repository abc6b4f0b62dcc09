import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
  TIPOS_DOCUMENTO,
  validarDocumento,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { DocumentoIdentidadInput } from '@/screens/comunes/DocumentoIdentidadInput';
import {
  Bajada,
  Boton,
  Campo,
  Chico,
  Em,
  HojaEnPantalla,
  Segmento,
  Titular,
  useAltoDelTeclado,
} from '@/ui';
import { app } from '@/ui/tokens';
import type { Comprador } from './borradorDeLaVenta';

interface Props {
  visible: boolean;
  alCerrar: () => void;
  /** The buyer taken before. */
  cliente: Comprador | null;
  alListo: (comprador: Comprador) => void;
}

const DOCUMENTOS = ([TIPO_DOC_DUI, TIPO_DOC_NIT] as const).map((valor) => ({
  valor,
  etiqueta: TIPOS_DOCUMENTO[valor].label,
}));

/** Takes the buyer whom a Factura must identify from the legal amount on. */
export const HojaDelCliente = ({ visible, ...resto }: Props) => visible && <Abierta {...resto} />;

function Abierta({ alCerrar, cliente, alListo }: Omit<Props, 'visible'>) {
  const [nombre, setNombre] = useState(cliente?.nombre ?? '');
  const [tipo, setTipo] = useState<Comprador['tipo']>(cliente?.tipo ?? TIPO_DOC_DUI);
  const [numero, setNumero] = useState(cliente?.numero ?? '');
  const [correo, setCorreo] = useState(cliente?.correo ?? '');
  const sinTeclado = useAltoDelTeclado() === 0;

  const comprador: Comprador = {
    nombre: nombre.replace(/\s+/g, ' ').trim(),
    tipo,
    numero,
    correo: correo.trim().toLowerCase() || null,
  };
  const correoBueno = !comprador.correo || esCorreo(comprador.correo);
  const completo = !!comprador.nombre && validarDocumento(tipo, numero).valido && correoBueno;

  return (
    <HojaEnPantalla
      visible
      alCerrar={alCerrar}
      pie={
        <>
          <Boton variante="verde" apagado={!completo} onPress={() => alListo(comprador)}>
            Listo, ya puedo cobrar
          </Boton>
          {sinTeclado && (
            <Chico style={e.nota}>
              Con correo, la factura le llega sola apenas Hacienda la acepte.
            </Chico>
          )}
        </>
      }
    >
      <View style={e.cuerpo}>
        <Titular style={e.titulo}>
          ¿Quién <Em>compra?</Em>
        </Titular>
        {sinTeclado && (
          <Bajada>
            {`Desde $${MONTO_LEGAL_FE}, Hacienda pide su nombre y su DUI o NIT (Art. 114). La factura sale con ellos.`}
          </Bajada>
        )}
        <Campo
          grande
          obligatorio
          etiqueta="Nombre del cliente"
          placeholder="Nombre y apellido"
          value={nombre}
          onChangeText={setNombre}
          autoCapitalize="words"
          autoCorrect={false}
          maxLength={250}
        />
        <Segmento
          etiqueta="Documento"
          opciones={DOCUMENTOS}
          valor={tipo}
          alCambiar={(otro) => {
            if (otro !== tipo) setNumero('');
            setTipo(otro);
          }}
          style={e.pista}
        />
        <DocumentoIdentidadInput
          tipo={tipo}
          label={TIPOS_DOCUMENTO[tipo].label}
          value={numero}
          onChangeValue={setNumero}
        />
        <Campo
          etiqueta="Correo (opcional)"
          placeholder="cliente@ejemplo.com"
          value={correo}
          onChangeText={setCorreo}
          error={!correoBueno && 'Revisa el correo'}
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
        />
      </View>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  cuerpo: { gap: 12, paddingBottom: 8 },
  titulo: { fontSize: 36, lineHeight: 40 },
  pista: { backgroundColor: app.s1 },
  nota: { textAlign: 'center', marginTop: 8 },
});
