import { NoCargo } from '@/ui';

export const DiaSinLeer = ({
  motivo,
  alReintentar,
}: {
  motivo?: string;
  alReintentar: () => void;
}) => (
  <NoCargo tono="error" titulo="No se pudo cargar el día" alReintentar={alReintentar}>
    {`Los números no son cero: no se pudieron leer. ${motivo ?? ''}`.trim()}
  </NoCargo>
);
