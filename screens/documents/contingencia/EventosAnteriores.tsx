import { useState } from 'react';
import { causaDeContingencia } from '@/lib/fiscal/catalogos/contingencia';
import { sinCortarLaHora } from '@/lib/utils/texto/sinCortarLaHora';
import { Boton, Fila, Lista, Pastilla, Sec } from '@/ui';
import { duracion } from './enPalabras';
import type { Evento } from './servidor';

const A_LA_VISTA = 5;

const ESTADOS = {
  processed: { texto: 'Procesada', tono: 'ok', color: 'verde' },
  error: { texto: 'Con error', tono: 'mal', color: 'rojo' },
  partial: { texto: 'Parcial', tono: 'espera', color: 'amarillo' },
  cerrada: { texto: 'Cerrada', tono: 'nulo', color: 'gris' },
} as const;

interface Props {
  eventos: readonly Evento[];
  ocupado: boolean;
  alReintentar: (evento: Evento) => void;
}

export function EventosAnteriores({ eventos, ocupado, alReintentar }: Props) {
  const [todos, setTodos] = useState(false);
  if (!eventos.length) return null;
  return (
    <>
      <Sec chica titulo="Eventos anteriores" />
      <Lista>
        {(todos ? eventos : eventos.slice(0, A_LA_VISTA)).map((evento) => {
          const { texto, tono, color } = ESTADOS[evento.status ?? 'cerrada'];
          return (
            <Fila
              key={evento.id}
              icono="contingencia"
              color={color}
              titulo={causaDeContingencia(evento.tipo_contingencia)?.titulo ?? 'Contingencia'}
              detalle={sinCortarLaHora(duracion(evento))}
              detalleLibre
              derecha={<Pastilla tono={tono}>{texto}</Pastilla>}
              accessibilityHint="Vuelve a transmitir este evento a Hacienda"
              onPress={
                evento.status === 'error' && !ocupado ? () => alReintentar(evento) : undefined
              }
            />
          );
        })}
      </Lista>
      {!todos && eventos.length > A_LA_VISTA && (
        <Boton
          variante="texto"
          onPress={() => setTodos(true)}
        >{`Ver los ${eventos.length} eventos`}</Boton>
      )}
    </>
  );
}
