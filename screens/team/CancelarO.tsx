import { StyleSheet } from 'react-native';
import { Boton, DosBotones, Mitad } from '@/ui';

interface Props {
  accion: string;
  verde?: boolean;
  ocupado: boolean;
  alHacer: () => void;
  alCancelar: () => void;
}

/** The end of a sheet with a form. */
export function CancelarO({ accion, verde, ocupado, alHacer, alCancelar }: Props) {
  return (
    <DosBotones style={e.botones}>
      <Mitad>
        <Boton variante="suave" apagado={ocupado} onPress={alCancelar}>
          Cancelar
        </Boton>
      </Mitad>
      <Mitad>
        <Boton variante={verde ? 'verde' : 'primario'} cargando={ocupado} onPress={alHacer}>
          {accion}
        </Boton>
      </Mitad>
    </DosBotones>
  );
}

const e = StyleSheet.create({ botones: { marginTop: 22 } });
