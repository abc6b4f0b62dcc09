import { StyleSheet, Text, View } from 'react-native';
import { esCombustible } from '@/lib/fiscal/precios/montosDelMotor';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import type { ArticuloDelBorrador } from '@/stores/factura/borrador';
import { Redondo, toque } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { app, letra, TINTE, tabular, tinteDe } from '@/ui/tokens';

interface Props {
  item: ArticuloDelBorrador;
  onEdit?: () => void;
  onRemove?: () => void;
  readonly?: boolean;
}

/** A line of the draft with its figures. */
export function ItemRow({ item, onEdit, onRemove, readonly = false }: Props) {
  const { description, quantity, price, discount, depreciacion, total } = item;
  const tinte = TINTE[tinteDe(description)];
  const [inicial = '·'] = description.trim();
  return (
    <View style={e.fila}>
      <View style={[e.plato, { backgroundColor: tinte.fondo }]}>
        <Text style={[e.inicial, { color: tinte.texto }]}>{inicial.toUpperCase()}</Text>
      </View>
      <View style={e.textos}>
        <Text numberOfLines={2} style={letra.filaTitulo}>
          {description}
        </Text>
        <Text style={[letra.filaDetalle, tabular]}>
          {quantity} × {esCombustible(item) ? `$${price.toFixed(4)}` : formatCurrency(price)}
          {!!discount && (
            <Text style={e.descuento}>
              {/* The sign stays with its amount when the line breaks. */}
              {`  ·  −${discount}% (−\u2060${formatCurrency(round2(round2(quantity * price) - total))})`}
            </Text>
          )}
          {!!depreciacion && (
            <Text
              style={e.descuento}
            >{`  ·  depreciación −\u2060${formatCurrency(depreciacion)}`}</Text>
          )}
        </Text>
      </View>
      <View style={e.derecha}>
        <Text style={letra.monto}>{formatCurrency(total)}</Text>
        {!readonly && (onEdit || onRemove) && (
          <View style={e.botones}>
            {onEdit && (
              <Redondo
                icono="lapiz"
                tamano={34}
                etiqueta={`Editar ${description}`}
                onPress={() => {
                  toque();
                  onEdit();
                }}
              />
            )}
            {onRemove && (
              <Redondo
                icono="basura"
                tamano={34}
                color={app.rojo}
                etiqueta={`Quitar ${description}`}
                onPress={() => {
                  toque('medio');
                  onRemove();
                }}
              />
            )}
          </View>
        )}
      </View>
    </View>
  );
}

const e = StyleSheet.create({
  fila: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    paddingVertical: 12,
    paddingHorizontal: 14,
  },
  plato: {
    width: 40,
    height: 40,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
  },
  inicial: { fontFamily: FAMILIA.sansFuerte, fontSize: 17, lineHeight: 22 },
  textos: { flex: 1, minWidth: 0, gap: 2 },
  descuento: { color: app.ambar },
  derecha: { alignItems: 'flex-end', gap: 6 },
  botones: { flexDirection: 'row', gap: 10 },
});
