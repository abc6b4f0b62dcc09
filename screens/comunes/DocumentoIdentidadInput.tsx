import { type Ref, useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';
import { TIPOS_DOCUMENTO, validarDocumento } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { app } from '@/ui/tokens';
import { Input, type Veredicto } from './Input';

interface Props {
  /** A code of `TIPOS_DOCUMENTO`; any other is taken as "Otro". */
  tipo: string;
  value: string;
  onChangeValue: (numero: string) => void;
  label?: string;
  vacioPermitido?: boolean;
  /** Told at first and whenever it changes, not at every key. */
  onValidityChange?: (valido: boolean) => void;
  editable?: boolean;
  error?: string;
  hint?: string;
  ref?: Ref<TextInput>;
}

/** The number of an identity document, checked while it is typed. */
export function DocumentoIdentidadInput({
  tipo,
  value,
  onChangeValue,
  label,
  vacioPermitido = false,
  onValidityChange,
  editable = true,
  error,
  hint,
  ref,
}: Props) {
  const reglas = TIPOS_DOCUMENTO[tipo as keyof typeof TIPOS_DOCUMENTO] ?? TIPOS_DOCUMENTO['37'];
  const { numerico, maxLength, placeholder } = reglas;
  const revision = validarDocumento(tipo, value, vacioPermitido);

  const avisar = useRef(onValidityChange);
  avisar.current = onValidityChange;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another kind of document is told anew.
  useEffect(() => avisar.current?.(revision.valido), [revision.valido, tipo]);

  const veredicto = (): Veredicto | null => {
    if (error) return { color: app.ambar, texto: error };
    if (!value) return null;
    const reparo = revision.error ?? revision.advertencia;
    return reparo
      ? { color: app.ambar, texto: reparo }
      : { color: app.menta, texto: 'Formato válido' };
  };
  return (
    <Input
      ref={ref}
      label={label}
      value={value}
      editable={editable}
      placeholder={placeholder}
      hint={hint ?? reglas.hint}
      veredicto={veredicto()}
      keyboardType={numerico ? 'number-pad' : 'default'}
      autoCapitalize={numerico ? 'none' : 'characters'}
      autoCorrect={false}
      // Cut here and not by the field: a pasted number brings its dashes.
      onChange={(texto) =>
        onChangeValue((numerico ? texto.replace(/\D/g, '') : texto).slice(0, maxLength))
      }
    />
  );
}
