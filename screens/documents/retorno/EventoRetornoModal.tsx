import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { totalDeLaOperacion } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { etiquetaCorta } from '@/lib/fiscal/precios/tributos';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useRol } from '@/stores/useRol';
import {
  Aviso,
  Ayuda,
  Boton,
  Chico,
  Fila,
  Grupo,
  H2,
  HojaEnPantalla,
  Icono,
  Pasos,
  Renglon,
  useAltoLibre,
} from '@/ui';
import { app } from '@/ui/tokens';
import { FichaDelDocumento } from '../detalle/FichaDelDocumento';
import { plazoDe } from '../detalle/plazoDe';
import type { Documento } from '../detalle/servidor';
import { CAUSAS } from './causas';
import { cuentaDelRetorno, lineasPorDevolver, plazoEnPalabras } from './cuentaDelRetorno';
import { LineaDelRetorno } from './LineaDelRetorno';
import type { RetornoPedido } from './useRetorno';

interface Props {
  documento: Documento;
  /** What earlier returns leave of it. */
  remaining: number;
  /** The summaries of those returns. */
  anteriores: readonly unknown[];
  loading: boolean;
  onConfirm: (pedido: RetornoPedido) => void;
  onCancel: () => void;
}

type Paso = 'triage' | 'anular' | 'cause' | 'items';

/** On a lower screen the document's card gives way to the amounts. */
const ALTO_PARA_TODO = 720;

const NOMBRES = ['Qué pasó', 'Por qué', 'Cuánto'];
const PASOS: Record<
  Paso,
  { n: number; titulo?: string; pista?: string; atras: [texto: string, a: Paso | null] }
> = {
  triage: {
    n: 1,
    titulo: '¿Qué necesitas corregir?',
    pista: 'Te ayudamos a elegir el evento correcto de Hacienda.',
    atras: ['Cancelar', null],
  },
  anular: { n: 1, atras: ['Volver', 'triage'] },
  cause: {
    n: 2,
    titulo: '¿Por qué registras el retorno?',
    pista: 'Elige la causa que corresponde (Normativa 2.0).',
    atras: ['Atrás', 'triage'],
  },
  items: {
    n: 3,
    titulo: '¿Qué se devuelve?',
    pista: 'Marca los artículos y escribe cuánto se devuelve de cada uno.',
    atras: ['Atrás', 'cause'],
  },
};

const QUE_PASO: [titulo: string, detalle: string, sigue: Paso][] = [
  [
    'Un error en los datos del cliente o en la descripción',
    'Se corrige anulando el documento',
    'anular',
  ],
  ['Una devolución de todo el documento', 'Se corrige anulando el documento', 'anular'],
  ['Una devolución o un ajuste de una parte del monto', 'Sigue con el retorno', 'cause'],
];

/** The detail has its button only for whoever may, and only while the document has no return. */
function comoAnular(conRetornos: boolean, puedeAnular: boolean): string {
  if (conRetornos)
    return 'Éste ya tiene un retorno y no se puede anular: lo que falte se devuelve con otro retorno.';
  return puedeAnular
    ? 'Cierra esta hoja y usa «Anular».'
    : 'Pídeselo al dueño, o a quien tenga el permiso.';
}

/** Stands by the button: on a small screen the amounts may lie out of sight, and a return is for good. */
function Cuenta({ impuestos, total, disponible }: ReturnType<typeof cuentaDelRetorno>) {
  return (
    <View style={e.cuenta}>
      {impuestos.map(({ codigo, descripcion, monto }) => (
        <Renglon
          key={codigo}
          concepto={etiquetaCorta(codigo) ?? descripcion}
          monto={`+${formatCurrency(aDolares(monto))}`}
        />
      ))}
      <Renglon total concepto="Total a devolver" monto={formatCurrency(total)} />
      <Chico>{`De ${formatCurrency(disponible)} disponibles para retorno.`}</Chico>
    </View>
  );
}

/** What went back, why and how much. It lives as long as it is open, so every opening starts anew. */
export function EventoRetornoModal({
  documento,
  remaining,
  anteriores,
  loading,
  onConfirm,
  onCancel,
}: Props) {
  const [paso, setPaso] = useState<Paso>('triage');
  const [motivo, setMotivo] = useState('');
  const [lineas, setLineas] = useState(() => lineasPorDevolver(documento));
  const {
    n,
    titulo,
    pista,
    atras: [volver, anterior],
  } = PASOS[paso];
  const tipo = nombreDte(documento.document_type, 'inicio');
  const cuenta = cuentaDelRetorno(lineas, remaining, documento.dte_json ?? {}, anteriores);
  const plazo = plazoDe(documento, new Date());
  const aviso = plazo && plazoEnPalabras(plazo);
  const conRetornos = remaining < totalDeLaOperacion(documento);
  const { puedeAnular } = useRol();
  const baja = useAltoLibre() < ALTO_PARA_TODO;

  return (
    <HojaEnPantalla
      visible
      alCerrar={() => loading || onCancel()}
      icono="atrasFlecha"
      color="violeta"
      titulo="Registrar un retorno"
      detalle="Una devolución o un ajuste de una parte del monto."
      pie={
        <>
          {paso === 'anular' && <Boton onPress={onCancel}>Entendido</Boton>}
          {paso === 'items' && cuenta.montos.length > 0 && <Cuenta {...cuenta} />}
          {paso === 'items' && (
            <Boton
              variante="verde"
              icono="enviar"
              apagado={!cuenta.sePuede}
              cargando={loading}
              onPress={() => onConfirm({ montos: cuenta.montos, total: cuenta.total, motivo })}
            >
              Enviar el retorno a Hacienda
            </Boton>
          )}
          <Boton
            variante="texto"
            apagado={loading}
            onPress={() => (anterior ? setPaso(anterior) : onCancel())}
          >
            {volver}
          </Boton>
        </>
      }
    >
      {(paso !== 'items' || !baja) && (
        <FichaDelDocumento
          documento={documento}
          tipo={tipo}
          cliente={documento.client_name || tipo}
        />
      )}
      <Pasos pasos={NOMBRES} actual={n} />
      {!!titulo && (
        <>
          <H2 style={e.titulo}>{titulo}</H2>
          <Chico>{pista}</Chico>
        </>
      )}
      {paso === 'triage' && (
        <Grupo sangria={16} style={e.bloque}>
          {QUE_PASO.map(([que, detalle, sigue]) => (
            <Fila
              key={que}
              titulo={que}
              tituloLibre
              detalle={detalle}
              onPress={() => setPaso(sigue)}
            />
          ))}
        </Grupo>
      )}
      {paso === 'anular' && (
        <Aviso titulo="Eso se corrige anulando el documento" style={e.titulo}>
          {`Para un error en los datos del cliente o en la descripción, o para una devolución total, Hacienda pide anular (invalidar) el documento, no un retorno. ${comoAnular(conRetornos, puedeAnular)}`}
        </Aviso>
      )}
      {paso === 'cause' && (
        <Grupo style={e.bloque}>
          {CAUSAS.map(({ motivo: suyo, ...causa }) => (
            <Fila
              key={suyo}
              {...causa}
              color="violeta"
              detalleLibre
              derecha={suyo === motivo && <Icono nombre="check" tamano={18} color={app.menta} />}
              onPress={() => {
                setMotivo(suyo);
                setPaso('items');
              }}
            />
          ))}
        </Grupo>
      )}
      {paso === 'items' && (
        <>
          {aviso && (
            <Aviso
              tono={plazo.vencido ? 'warn' : 'neutro'}
              icono="reloj"
              titulo={aviso.titulo}
              style={e.plazo}
            >
              {aviso.texto}
            </Aviso>
          )}
          {lineas.length === 0 && <Ayuda>No se encontraron artículos en este documento.</Ayuda>}
          {lineas.map((linea, i) => (
            <LineaDelRetorno
              key={i}
              linea={linea}
              quieta={loading}
              alCambiar={(cambios) =>
                setLineas((antes) =>
                  antes.map((una, j) => (j === i ? { ...una, ...cambios } : una)),
                )
              }
            />
          ))}
          {cuenta.excede && (
            <Aviso tono="warn" titulo="Supera lo disponible" style={e.bloque}>
              {`Lo más que se puede retornar son ${formatCurrency(cuenta.disponible)}.${cuenta.recortado && conRetornos ? ' Este documento ya tiene retornos anteriores.' : ''}`}
            </Aviso>
          )}
        </>
      )}
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  titulo: { marginTop: 18 },
  bloque: { marginTop: 12 },
  cuenta: { marginBottom: 10 },
  plazo: { marginVertical: 10 },
});
