import { Aviso } from '@/ui';

export const DiaSinLeer = ({
  motivo,
  alReintentar,
}: {
  motivo?: string;
  alReintentar: () => void;
}) => (
  <Aviso
    tono="error"
    icono="sinSenal"
    titulo="No se pudo cargar el día"
    accion={{ texto: 'Reintentar', onPress: alReintentar }}
  >
    {`Los números no son cero: no se pudieron leer. ${motivo ?? ''}`.trim()}
  </Aviso>
);
