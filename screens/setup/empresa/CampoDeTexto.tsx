import { type ComponentProps, useId } from 'react';
import { View } from 'react-native';
import { Ayuda, Campo, Icono } from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';
import type { ClaveDelFormulario } from './reglas/formulario';
import type { Formulario } from './useFormulario';

interface Props extends Omit<ComponentProps<typeof Campo>, 'value' | 'onChangeText' | 'onBlur'> {
  formulario: Formulario;
  clave: ClaveDelFormulario;
  ayuda?: string;
  /** A tick as soon as the text will do. */
  conVisto?: boolean;
  /** Turns what is typed into what the form holds. */
  leer?: (texto: string) => string;
  /** And back. */
  mostrar?: (valor: string) => string;
}

const tal = (texto: string) => texto;

/** A field of the company form; its fault takes the place of its help. */
export function CampoDeTexto({
  formulario,
  clave,
  ayuda,
  conVisto,
  leer = tal,
  mostrar = tal,
  ...campo
}: Props) {
  const { datos, cambiar, dejar, errorDe, problemas, buscado } = formulario;
  const error = errorDe(clave);
  const debajo = error ?? ayuda;
  const id = useId();
  return (
    <View>
      <Campo
        autoFocus={clave === buscado}
        {...campo}
        value={mostrar(datos[clave])}
        onChangeText={(texto) => cambiar({ [clave]: leer(texto) })}
        onBlur={() => dejar(clave)}
        error={!!error}
        aria-describedby={debajo ? id : undefined}
        fin={
          conVisto && !problemas[clave] && <Icono nombre="check" tamano={20} color={noche.verde} />
        }
      />
      {!!debajo && (
        <View id={id} accessibilityLiveRegion="polite">
          <Ayuda tono={error ? 'mal' : null}>{debajo}</Ayuda>
        </View>
      )}
    </View>
  );
}
