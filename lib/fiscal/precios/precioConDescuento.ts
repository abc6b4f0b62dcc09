import { aCentavos, aDolares, proporcion } from '@/lib/utils/dinero/centavos';

interface ConDescuento {
  price: number;
  discount_active: boolean;
  discount_percent: number;
}

/** What a product costs today, VAT included: its automatic discount taken off, to the cent. */
export const precioConDescuento = (producto: ConDescuento): number =>
  producto.discount_active && producto.discount_percent > 0
    ? aDolares(proporcion(aCentavos(producto.price), 100 - producto.discount_percent, 100))
    : producto.price;
