import { Campo } from '@/ui';

interface Props {
  etiqueta: string;
  /** The usual time. */
  ejemplo: string;
  hora: string;
  alCambiar: (hora: string) => void;
  error?: string | false | null;
}

/** A time of day, typed as "08:00". */
export const CampoDeHora = ({ etiqueta, ejemplo, hora, alCambiar, error }: Props) => (
  <Campo
    etiqueta={etiqueta}
    placeholder={ejemplo}
    keyboardType="numbers-and-punctuation"
    value={hora}
    onChangeText={alCambiar}
    error={error}
  />
);
