import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  CAUSAS_DE_CONTINGENCIA,
  type CausaDeContingencia,
} from '@/lib/fiscal/catalogos/contingencia';
import { Boton, Campo, FilaRadio, Hoja } from '@/ui';
import { BotonesDeHoja } from '../entrega/BotonesDeHoja';

interface Props {
  alActivar: (causa: CausaDeContingencia, detalle: string) => void;
  alCerrar: () => void;
}

/** Asks for the cause. It lives as long as it is open, so every opening starts empty. */
export function HojaDeActivacion({ alActivar, alCerrar }: Props) {
  const [causa, setCausa] = useState<CausaDeContingencia | null>(null);
  const [detalle, setDetalle] = useState('');
  return (
    <Hoja
      visible
      conCampos
      alCerrar={alCerrar}
      titulo="¿Qué está fallando?"
      detalle="Hacienda necesita saber por qué vas a entregar documentos sin sello. Elige la causa real: es lo que se declara en el Evento de Contingencia."
    >
      <View accessibilityRole="radiogroup" accessibilityLabel="Motivo" style={e.causas}>
        {CAUSAS_DE_CONTINGENCIA.map((una) => (
          <FilaRadio
            key={una.codigo}
            titulo={una.motivo}
            activa={una === causa}
            onPress={() => setCausa(una)}
          />
        ))}
      </View>
      <Campo
        etiqueta="Detalle (opcional)"
        placeholder="Ej. corte de energía en toda la zona"
        value={detalle}
        onChangeText={setDetalle}
        maxLength={140}
      />
      <BotonesDeHoja>
        <Boton variante="ambar" apagado={!causa} onPress={() => causa && alActivar(causa, detalle)}>
          Activar contingencia
        </Boton>
        <Boton variante="texto" onPress={alCerrar}>
          Cancelar
        </Boton>
      </BotonesDeHoja>
    </Hoja>
  );
}

const e = StyleSheet.create({ causas: { marginVertical: 10 } });
