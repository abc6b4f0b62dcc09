import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { resolucionDeDonatario } from '@/lib/fiscal/emisor/capacidades';
import { useEstable } from '@/lib/hooks/useEstable';
import { Ayuda, Campo } from '@/ui';

interface Props {
  guardada: string;
  /** Written once the field is left. */
  alGuardar: (resolucion: string) => void;
}

/** What each donation's receipt names. */
export function ResolucionDeDonatario({ guardada, alGuardar }: Props) {
  const [texto, setTexto] = useState(guardada);
  const [escribiendo, setEscribiendo] = useState(false);
  const escrita = texto.trim();
  const guardar = useEstable(() => {
    if (escrita !== guardada) alGuardar(escrita);
  });
  // A phone leaves the screen without leaving the field.
  useEffect(() => guardar, [guardar]);
  const vale = resolucionDeDonatario({ fiscal_capabilities: { resolucionDonatario: escrita } });
  return (
    <>
      <Campo
        etiqueta="N.º de tu resolución de donataria"
        placeholder="Como está en tu resolución"
        obligatorio
        maxLength={300}
        value={texto}
        error={!escribiendo && escrita !== '' && !vale && 'Escribe el número completo.'}
        onChangeText={setTexto}
        onFocus={() => setEscribiendo(true)}
        onBlur={() => {
          setEscribiendo(false);
          guardar();
        }}
        style={e.campo}
      />
      <Ayuda>Cada Comprobante de Donación la lleva escrita.</Ayuda>
    </>
  );
}

const e = StyleSheet.create({ campo: { marginTop: 12 } });
