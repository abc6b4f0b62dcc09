import { formatoDeFecha, leerFecha } from '@/lib/utils/fechas/fechaEscrita';
import { formatoDeCodigoDeGeneracion } from '@/lib/utils/texto/mascaras';
import { Campo } from '@/ui';

interface Props {
  value: string;
  onChangeText: (texto: string) => void;
}

export function CampoCodigo({ value, onChangeText }: Props) {
  return (
    <Campo
      etiqueta="Código de Generación (UUID)"
      placeholder="A1B2C3D4-E5F6-..."
      // Whoever copies it from paper compares it to its last digit.
      multiline
      value={value}
      onChangeText={(texto) => onChangeText(formatoDeCodigoDeGeneracion(texto))}
      autoCapitalize="characters"
      autoCorrect={false}
      autoComplete="off"
    />
  );
}

const LARGO = 'DD/MM/AAAA'.length;

export function CampoFecha({ etiqueta, value, onChangeText }: Props & { etiqueta: string }) {
  return (
    <Campo
      etiqueta={etiqueta}
      placeholder="DD/MM/AAAA"
      value={value}
      error={value.length === LARGO && !leerFecha(value) ? 'Ese día no existe' : null}
      onChangeText={(texto) => onChangeText(formatoDeFecha(texto))}
      keyboardType="number-pad"
      autoComplete="off"
    />
  );
}
