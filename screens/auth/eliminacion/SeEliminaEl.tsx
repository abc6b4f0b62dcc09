import { StyleSheet } from 'react-native';
import { Em, Titular } from '@/ui';
import { fechaDeBorrado } from './textos';

/** The headline that names the day, as far as it is known. */
export function SeEliminaEl({ instante }: { instante: string | null | undefined }) {
  // The day stays beside its month when the line breaks.
  const fecha = fechaDeBorrado(instante).replace(' de ', '\u00a0de\u00a0');
  return (
    <Titular style={e.titular}>
      {fecha ? 'Tu cuenta se elimina el ' : 'Tu cuenta está por '}
      <Em>{fecha || 'eliminarse'}</Em>
    </Titular>
  );
}

const e = StyleSheet.create({ titular: { marginTop: 22, textAlign: 'center' } });
