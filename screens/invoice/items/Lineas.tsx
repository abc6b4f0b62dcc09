import { memo } from 'react';
import { montosDelMotor } from '@/lib/fiscal/precios/montosDelMotor';
import type { ArticuloDelBorrador } from '@/stores/factura/borrador';
import { Grupo, Sec } from '@/ui';
import { ItemRow } from '../resumen/ItemRow';

interface Props {
  items: readonly ArticuloDelBorrador[];
  alEditar: (item: ArticuloDelBorrador) => void;
  alQuitar: (item: ArticuloDelBorrador) => void;
}

/** The draft's lines; not drawn again with every key in the form below them. */
export const Lineas = memo(function Lineas({ items, alEditar, alQuitar }: Props) {
  return (
    <>
      <Sec chica titulo={`En esta factura · ${items.length}`} />
      <Grupo sangria={66}>
        {items.map((item) => (
          <ItemRow
            key={item.id}
            item={item}
            // What a calculator found out holds together: it is taken out and calculated anew.
            onEdit={montosDelMotor(item) ? undefined : () => alEditar(item)}
            onRemove={() => alQuitar(item)}
          />
        ))}
      </Grupo>
    </>
  );
});
