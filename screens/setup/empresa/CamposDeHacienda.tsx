/*
 * Asks whether the business is formal and for its tax numbers, with the NRC field present just for
 * a formal one. The choice lives in the shared form, so other parts that read identidad follow it
 * at once.
 */
import { View } from 'react-native';
import { formatoDeNit } from '@/lib/utils/texto/mascaras';
import { Ayuda, Segmento } from '@/ui/onboarding';
import { CampoDeTexto } from './CampoDeTexto';
import type { PropsDeGrupo } from './useFormulario';

/**
 * The const assertion keeps the values as the literals 'formal' and 'informal' instead of widening
 * them to string.
 */
const FORMALIDADES = [
  { valor: 'formal', etiqueta: 'Negocio formal' },
  { valor: 'informal', etiqueta: 'Negocio informal' },
] as const;

/**
 * Switching to informal passes identidad alone: the NRC field goes away, but nothing here clears
 * the number typed in it.
 */
export function CamposDeHacienda({ formulario }: PropsDeGrupo) {
  const { datos, cambiar } = formulario;
  return (
    <>
      <View>
        <Segmento
          etiqueta="Cómo opera tu negocio"
          opciones={FORMALIDADES}
          valor={datos.identidad}
          alCambiar={(identidad) => cambiar({ identidad })}
        />
        <Ayuda>
          Esto define los documentos que emites. Puedes formalizarte después en un toque.
        </Ayuda>
        <Ayuda>Formal es el que está registrado en IVA y tiene NRC.</Ayuda>
      </View>
      <CampoDeTexto
        formulario={formulario}
        clave="nit"
        etiqueta="NIT"
        ayuda="Los 14 dígitos de tu tarjeta (0614-…) o los 9 de tu DUI."
        conVisto
        leer={formatoDeNit}
        keyboardType="number-pad"
      />
      {datos.identidad === 'formal' && (
        <CampoDeTexto
          formulario={formulario}
          clave="nrc"
          etiqueta="NRC"
          ayuda="Lo encuentras en tu tarjeta de IVA. Es obligatorio para emitir DTEs."
          conVisto
          keyboardType="numbers-and-punctuation"
        />
      )}
    </>
  );
}
