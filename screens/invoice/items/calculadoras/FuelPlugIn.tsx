/*
 * Turns the two numbers on a pump's display, dollars and gallons, into a dispatch that can be
 * added to the invoice. Despacho keeps both as typed text, calculates again on each render and
 * gives Calculadora the lines to show, or null while there is no dispatch. The add button passes
 * the dispatch up to FuelPlugIn, which hands it to its parent and then switches the mode off. What
 * leaves here is the dispatch itself; lineaDeCombustible makes the draft's line of it.
 */
import { useState } from 'react';
import {
  type DespachoDeCombustible,
  FUEL_TYPES,
  gasFromPump,
} from '@/lib/fiscal/precios/gasFromPump';
import { filtrarLectura } from '@/lib/utils/dinero/filtrarLectura';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Ayuda, Campo, Columna, Dos, Pastilla } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { RESUMEN } from '../../porTipo';
import { Calculadora, Modo, type PropsDeCalculadora, type RenglonDelCalculo } from './Calculadora';

/**
 * The document type decides how the result is broken down on screen; it is not passed to
 * gasFromPump.
 */
interface Props extends Pick<PropsDeCalculadora, 'tipoFactura' | 'alCalcular'> {
  onAddFuelItem: (despacho: DespachoDeCombustible) => void;
}

/**
 * With desglosado, sales and VAT stand as separate lines before the subtotal. Without it the
 * subtotal comes first and the VAT follows as a muted line, which is already inside the subtotal
 * and must not be added again. The two road charges close the list either way.
 */
const renglones = (
  { ventasGravadas, iva, subtotal, fovial, cotrans }: DespachoDeCombustible,
  desglosado: boolean,
): RenglonDelCalculo[] => [
  ...(desglosado
    ? [
        { concepto: 'Ventas gravadas', monto: `$${ventasGravadas.toFixed(5)}` },
        { concepto: 'IVA 13%', monto: `+${formatCurrency(iva)}` },
      ]
    : []),
  { concepto: 'Subtotal gravado', monto: formatCurrency(subtotal) },
  ...(desglosado
    ? []
    : [{ concepto: '  (IVA incluido)', monto: formatCurrency(iva), tenue: true }]),
  { concepto: 'FOVIAL ($0.20/gal)', monto: `+${formatCurrency(fovial)}` },
  { concepto: 'COTRANS ($0.10/gal)', monto: `+${formatCurrency(cotrans)}` },
];

function Despacho({ tipoFactura, onAddFuelItem, alCalcular }: Props) {
  // The type argument admits each entry of FUEL_TYPES, not just the one it starts with.
  const [clase, setClase] = useState<(typeof FUEL_TYPES)[number]>(FUEL_TYPES[0]);
  const [dolares, setDolares] = useState('');
  const [galones, setGalones] = useState('');
  const dollars = leerMonto(dolares) ?? 0;
  // An empty field parses to NaN, which becomes 0 here, just as an unreadable amount does on the
  // line above.
  const gallons = Number.parseFloat(galones) || 0;
  // Derived from the texts, never stored, so it can't lag behind them. A null result hides the
  // total and the button. If both numbers are above zero all the same, the form shows the price
  // they imply: 20 dollars over 0.5 gallons would be told as 40 a gallon.
  const despacho = gasFromPump({ dollars, gallons, fuelType: clase.id });
  return (
    <Calculadora
      titulo="Despacho de Combustible"
      tipoFactura={tipoFactura}
      clases={FUEL_TYPES}
      clase={clase}
      alElegir={setClase}
      nombreDe={({ label }) => label}
      pide="Lee los dos números del panel de la bomba:"
      calculo={
        despacho && {
          renglones: renglones(despacho, RESUMEN[tipoFactura].ivaAparte),
          total: formatCurrency(despacho.total),
          agregar: despacho.fuelDescription,
        }
      }
      alAgregar={() => despacho && onAddFuelItem(despacho)}
      alCalcular={alCalcular}
      nota="✓ Sin configuración previa · Precio calculado en tiempo real · Válido para cualquier gasolinera"
    >
      <Dos>
        <Columna>
          <CampoMonto
            etiqueta="MONTO PAGADO"
            placeholder="20.00"
            value={dolares}
            onChangeText={setDolares}
          />
          <Ayuda>dólares</Ayuda>
        </Columna>
        <Columna>
          <Campo
            etiqueta="GALONES"
            placeholder="5.123"
            keyboardType="decimal-pad"
            autoComplete="off"
            value={galones}
            onChangeText={(texto) => setGalones(filtrarLectura(texto))}
          />
          <Ayuda>del surtidor</Ayuda>
        </Columna>
      </Dos>
      {despacho ? (
        <Pastilla tono="ok" alto={32} style={{ marginTop: 12 }}>
          Precio/gal (auto) ${despacho.priceAll.toFixed(4)}/gal
        </Pastilla>
      ) : (
        dollars > 0 &&
        gallons > 0 && (
          <Ayuda tono="aviso">
            Revisa los dos números: con ellos el galón saldría a {formatCurrency(dollars / gallons)}
            .
          </Ayuda>
        )
      )}
    </Calculadora>
  );
}

/** What a pump's display says, made a line with its road charges. */
export const FuelPlugIn = ({ onAddFuelItem, ...resto }: Props) => (
  <Modo
    marca="⛽"
    titulo="Modo Gasolinera"
    apagado="Toca para activar despacho de combustible"
    activo="Activo — ingresa datos de la bomba"
  >
    {(apagar) => (
      <Despacho
        {...resto}
        onAddFuelItem={(despacho) => {
          // The parent gets the dispatch before the mode goes off. Should this call throw, the
          // switch stays on and the typed numbers are kept.
          onAddFuelItem(despacho);
          // Unmounts Despacho, which empties its fields and, through the cleanup in Calculadora,
          // reports that nothing is left to add.
          apagar();
        }}
      />
    )}
  </Modo>
);
