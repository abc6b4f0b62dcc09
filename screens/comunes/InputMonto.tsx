import { reparoDelMonto } from '@/lib/utils/dinero/reparoDelMonto';
import { useMonto } from '@/ui/controles/useMonto';
import { Input, type PropsDeInput } from './Input';

/** The same field for an amount. It holds a text, which `leerMonto` reads. */
export function InputMonto({ value, onChange, ...resto }: PropsDeInput & { value: string }) {
  const { onChangeText, ...entrada } = useMonto(value, onChange);
  return (
    <Input
      placeholder="0.00"
      keyboardType="decimal-pad"
      autoComplete="off"
      error={reparoDelMonto(value)}
      {...resto}
      {...entrada}
      onChange={onChangeText}
    />
  );
}
