/*
 * Lets the user pick one option in a sheet and confirm it with a button. A tap on a row only
 * changes a draft kept in `Abierta`; the button reports it through `alElegir` and then closes.
 * Closing in another way calls `alCerrar` alone, so the draft is dropped with the component.
 */
import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { buscarTexto } from '@/lib/utils/texto/buscarTexto';
import { Boton } from '../controles/Boton';
import { Busca } from '../controles/Busca';
import { FilaRadio } from '../controles/Radio';
import { Chico } from '../marco/textos';
import { app } from '../tokens';
import { HojaEnPantalla } from './HojaEnPantalla';

interface OpcionParaElegir {
  valor: string;
  texto: string;
  detalle?: string;
}

interface Props {
  visible: boolean;
  /** Called whenever the picker closes, also after a choice. */
  alCerrar: () => void;
  titulo: string;
  detalle?: string;
  opciones: readonly OpcionParaElegir[];
  valor?: string | null;
  alElegir: (valor: string) => void;
  /** With more options than this the sheet is tall and can be searched. */
  buscarDesde?: number;
  placeholder?: string;
}

/**
 * The rows are drawn all at once, not as they scroll into view, so their number is capped. With
 * 200 matches the first 60 show, and a line below invites a search among 200.
 */
const MAXIMO_EN_LISTA = 60;

export function HojaParaElegir({ visible, ...resto }: Props) {
  // Each opening, and each new value, begins with an empty search and that value marked.
  return visible ? <Abierta key={resto.valor ?? ''} {...resto} /> : null;
}

function Abierta({
  alCerrar,
  titulo,
  detalle,
  opciones,
  valor,
  alElegir,
  buscarDesde = 12,
  placeholder = 'Buscar',
}: Omit<Props, 'visible'>) {
  const [consulta, setConsulta] = useState('');
  // The empty string stands for no choice yet and keeps the button off.
  const [elegida, setElegida] = useState(valor ?? '');
  // By default 12 options make a plain sheet, and 13 a tall one with a search.
  const alta = opciones.length > buscarDesde;
  // Both the text and the detail are searched. A draft choice survives a search that hides its
  // row, and can still be confirmed.
  const halladas = useMemo(
    () => buscarTexto(opciones, consulta, (o) => `${o.texto} ${o.detalle ?? ''}`),
    [opciones, consulta],
  );
  const seguir = () => {
    alElegir(elegida);
    alCerrar();
  };
  // The button goes in `pie`, outside the scrolling body, so it stays in reach however long the
  // list is.
  return (
    <HojaEnPantalla
      visible
      alCerrar={alCerrar}
      titulo={titulo}
      detalle={detalle}
      icono="etiqueta"
      color="turquesa"
      alta={alta}
      pie={
        <Boton apagado={!elegida} onPress={seguir}>
          {elegida ? 'Seguir' : 'Elegir una opción'}
        </Boton>
      }
    >
      {alta && (
        <Busca
          value={consulta}
          onChangeText={setConsulta}
          placeholder={placeholder}
          accessibilityLabel={`Buscar en ${titulo}`}
          style={{ marginTop: 10, backgroundColor: app.s3 }}
        />
      )}
      <View accessibilityRole="radiogroup" accessibilityLabel={titulo} style={{ marginTop: 8 }}>
        {halladas.slice(0, MAXIMO_EN_LISTA).map((opcion, i) => (
          <FilaRadio
            // By position: two options may share a value or a text.
            key={i}
            titulo={opcion.texto}
            detalle={opcion.detalle}
            activa={opcion.valor === elegida}
            onPress={() => setElegida(opcion.valor)}
          />
        ))}
      </View>
      {halladas.length > MAXIMO_EN_LISTA && (
        <Chico style={{ marginTop: 10, textAlign: 'center' }}>
          Escribe para buscar entre {halladas.length}
        </Chico>
      )}
    </HojaEnPantalla>
  );
}
