import { Campo, type PropsDeCampo } from '../controles/Campo';
import { Icono } from '../iconos/Icono';
import { app } from '../tokens';
import { codigoCompleto, ENTRADA_DE_CODIGO, soloCodigo } from './entradaDeCodigo';

interface Props extends PropsDeCampo {
  value: string;
  /** Gets digits only, six at most. */
  onChangeText: (codigo: string) => void;
  /** The keyboard's done key, once the code is complete. */
  alTerminar?: () => void;
}

/**
 * The one field for a six-digit confirmation code inside the app: account deletion, change of
 * address, authority credentials. (Sign-in has `OTPInput`, with a box for each digit; both follow
 * `entradaDeCodigo`.) The button beside it asks `codigoCompleto(value)`.
 */
export function CampoDeCodigo({ value, onChangeText, alTerminar, fin, ...resto }: Props) {
  const completo = codigoCompleto(value);
  const bien = completo && !resto.error;
  return (
    <Campo
      etiqueta="Código de 6 dígitos"
      placeholder="000000"
      returnKeyType="done"
      grande
      fin={fin ?? (bien && <Icono nombre="check" tamano={20} color={app.menta} />)}
      {...ENTRADA_DE_CODIGO}
      {...resto}
      value={value}
      onChangeText={(texto) => onChangeText(soloCodigo(texto))}
      onSubmitEditing={() => completo && alTerminar?.()}
    />
  );
}
