import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { fichaDte, nombreDte } from '@/lib/fiscal/tiposDte';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { contar } from '@/lib/utils/texto/contar';
import { Aviso, Boton, Campo, Campos, Chico, Chip, Chips, HojaEnPantalla, Sec } from '@/ui';
import { FichaDelDocumento } from '../detalle/FichaDelDocumento';
import { plazoDe } from '../detalle/plazoDe';
import type { Documento } from '../detalle/servidor';
import {
  guiaDelSolicitante,
  IDENTIDADES,
  revisarSolicitante,
  type Solicitante,
} from './solicitante';

interface Props {
  documento: Documento;
  loading: boolean;
  onConfirm: (solicitante: Solicitante) => void;
  onCancel: () => void;
}

function AvisoDelPlazo({ documento }: Pick<Props, 'documento'>) {
  const plazo = plazoDe(documento, new Date());
  if (!plazo) return null;
  const { dias, vencido, dosAnios, ultimoDia } = plazo;
  const cuanto = fichaDte(documento.document_type)?.esFactura
    ? `${dosAnios ? '2 años' : '3 meses'} desde el sello`
    : 'primeros 10 días hábiles del mes siguiente';
  const corre =
    dias === 0
      ? 'El plazo para anular vence hoy'
      : `Te quedan unos ${contar(dias, 'día', 'días')} para anular`;
  return (
    <Aviso
      tono={vencido ? 'warn' : 'neutro'}
      icono="reloj"
      titulo={vencido ? 'El plazo para anular ya venció' : corre}
      style={e.bloque}
    >
      {`Plazo de anulación: ${cuanto}. Último día: ${diaEnPalabras(ultimoDia)}.${vencido ? ' Hacienda puede rechazar la invalidación.' : ''}`}
    </Aviso>
  );
}

/** Asks who wants a document invalidated. It lives as long as it is open, so every opening starts empty. */
export function AnulacionModal({ documento, loading, onConfirm, onCancel }: Props) {
  const [nombre, setNombre] = useState('');
  const [clase, setClase] = useState(IDENTIDADES[0]);
  const [numero, setNumero] = useState('');
  const [reclamado, setReclamado] = useState({ nombre: false, numero: false });
  const campoDelNumero = useRef<TextInput>(null);
  const { document_type: tipo, client_name } = documento;
  const esFactura = fichaDte(tipo)?.esFactura;
  const { solicitante, errores, valido } = revisarSolicitante(nombre, clase, numero);

  const escribirNumero = (texto: string) => {
    setNumero(texto);
    setReclamado((antes) => ({ ...antes, numero: false }));
  };
  const enviar = () =>
    valido ? onConfirm(solicitante) : setReclamado({ nombre: true, numero: true });
  return (
    <HojaEnPantalla
      visible
      alCerrar={() => loading || onCancel()}
      icono="documentoAnular"
      color="rojo"
      titulo={esFactura ? '¿Anular esta factura?' : '¿Anular este documento?'}
      detalle="Queda informado a Hacienda y no se puede deshacer."
      pie={
        <>
          <Boton variante="peligro" apagado={!valido} cargando={loading} onPress={enviar}>
            {esFactura ? 'Anular factura' : 'Anular documento'}
          </Boton>
          <Boton variante="texto" apagado={loading} onPress={onCancel}>
            Mejor no
          </Boton>
        </>
      }
    >
      <FichaDelDocumento
        documento={documento}
        tipo={nombreDte(tipo, 'anulacion')}
        cliente={client_name || 'Consumidor Final'}
      />
      <AvisoDelPlazo documento={documento} />
      <Sec chica titulo="Quién solicita la anulación" />
      <Chico>{guiaDelSolicitante(tipo)}</Chico>
      <Campos style={e.bloque}>
        <Campo
          etiqueta="Nombre completo o empresa"
          placeholder="Ej.: Ana Rivas · Empresa, S.A."
          value={nombre}
          onChangeText={(texto) => {
            setNombre(texto);
            setReclamado((antes) => ({ ...antes, nombre: false }));
          }}
          error={reclamado.nombre && errores.nombre}
          maxLength={100}
          autoCapitalize="words"
          returnKeyType="next"
          onSubmitEditing={() => campoDelNumero.current?.focus()}
          editable={!loading}
        />
        <Chips libre etiqueta="Tipo de documento">
          {IDENTIDADES.map((una) => (
            <Chip
              key={una.codigo}
              activo={una === clase}
              apagado={loading}
              onPress={() => {
                if (una !== clase) escribirNumero('');
                setClase(una);
              }}
            >
              {una.nombre}
            </Chip>
          ))}
        </Chips>
        <Campo
          ref={campoDelNumero}
          etiqueta="Número de documento"
          placeholder={clase.ejemplo}
          value={numero}
          onChangeText={(texto) => escribirNumero(clase.filtrar(texto))}
          error={reclamado.numero && errores.numero}
          maxLength={clase.largo}
          keyboardType={clase.digitos ? 'numeric' : 'default'}
          autoCapitalize="characters"
          autoCorrect={false}
          returnKeyType="done"
          onSubmitEditing={enviar}
          editable={!loading}
        />
      </Campos>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({ bloque: { marginTop: 12 } });
