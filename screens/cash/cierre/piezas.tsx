import type { Dispatch, SetStateAction } from 'react';
import { Bajada, H1 } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { e } from '../estilos';
import {
  conMonto,
  type FormularioDeCierre,
  type LoEscrito,
  type Monto,
  textoDe,
} from '../reglas/formularioDeCierre';

export interface PropsDePaso {
  f: FormularioDeCierre;
  cambiar: Dispatch<SetStateAction<LoEscrito>>;
}

export function Pregunta({ titulo, bajada }: { titulo: string; bajada: string }) {
  return (
    <>
      <H1 style={e.titulo}>{titulo}</H1>
      <Bajada style={e.bajada}>{bajada}</Bajada>
    </>
  );
}

export function MontoDelCierre({
  f,
  cambiar,
  monto,
  etiqueta,
}: PropsDePaso & { monto: Monto; etiqueta: string }) {
  return (
    <CampoMonto
      etiqueta={etiqueta}
      placeholder="0.00"
      value={textoDe(f, monto)}
      onChangeText={(texto) => cambiar((antes) => conMonto(antes, monto, texto))}
    />
  );
}
