/*
 * Works out a hotel stay from nights, nightly rate and room type, and offers it as something to
 * add to the invoice. Hospedaje holds the typed texts and derives the stay from them on each
 * render; Calculadora shows its lines and total, or only the fields while the stay is null. On
 * adding, the stay goes to the parent and the mode is switched off, which clears the form. The
 * document type matters twice: to the calculation itself, and to whether the rate is asked for
 * with or without VAT.
 */
import { useState } from 'react';
import {
  type EstanciaDeHotel,
  hotelFromBooking,
  ROOM_TYPES,
  tarifaSinIva,
} from '@/lib/fiscal/precios/hotelFromBooking';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { Ayuda, Campo, Columna, Dos } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { Calculadora, Modo, type PropsDeCalculadora, type RenglonDelCalculo } from './Calculadora';

interface Props extends Pick<PropsDeCalculadora, 'tipoFactura' | 'alCalcular'> {
  /**
   * Receives the whole stay, with its tax figures; lineaDeHospedaje copies them into the draft's
   * line without calculating them again.
   */
  onAddHotelItem: (estancia: EstanciaDeHotel) => void;
}

/**
 * With neta, base and VAT are two lines in their own right. Otherwise the lodging subtotal leads,
 * and the two muted lines only say what it is made of, so they don't count towards the total a
 * second time. The tourism contribution comes last in both cases.
 */
const renglones = (estancia: EstanciaDeHotel, neta: boolean): RenglonDelCalculo[] => [
  ...(neta
    ? [
        { concepto: 'Base alojamiento', monto: formatCurrency(estancia.baseImponible) },
        { concepto: 'IVA 13%', monto: `+${formatCurrency(estancia.iva)}` },
      ]
    : [
        { concepto: 'Subtotal alojamiento', monto: formatCurrency(estancia.subtotalAlojamiento) },
        {
          concepto: '  (base gravada)',
          monto: formatCurrency(estancia.baseImponible),
          tenue: true,
        },
        { concepto: '  (IVA incluido)', monto: formatCurrency(estancia.iva), tenue: true },
      ]),
  { concepto: 'Contrib. Turística 5%', monto: `+${formatCurrency(estancia.contribucionTurismo)}` },
];

function Hospedaje({ tipoFactura, onAddHotelItem, alCalcular }: Props) {
  // The calculation is given the full label of the room type, while its chip shows only the last
  // word of that label.
  const [clase, setClase] = useState<(typeof ROOM_TYPES)[number]>(ROOM_TYPES[0]);
  const [noches, setNoches] = useState('');
  const [tarifa, setTarifa] = useState('');
  // The field keeps digits only, and an empty text gives 0, which counts as no stay yet.
  const nights = Number(noches);
  const dailyRate = leerMonto(tarifa) ?? 0;
  // One flag picks both the breakdown and the hint under the rate, so the two can't disagree about
  // whether VAT is in the price.
  const neta = tarifaSinIva(tipoFactura);
  // Both numbers must be above zero before anything is calculated: 2 nights with an empty rate
  // give null, and neither a total nor a button is drawn.
  const estancia =
    nights > 0 && dailyRate > 0
      ? hotelFromBooking({ nights, dailyRate, tipoFactura, roomType: clase.label })
      : null;
  return (
    <Calculadora
      titulo="Servicio de Alojamiento"
      tipoFactura={tipoFactura}
      clases={ROOM_TYPES}
      clase={clase}
      alElegir={setClase}
      nombreDe={({ label }) => label.split(' ').at(-1)!}
      pide="Ingresa los datos del servicio de hospedaje:"
      calculo={
        estancia && {
          renglones: renglones(estancia, neta),
          total: formatCurrency(estancia.totalPagar),
          agregar: estancia.description,
        }
      }
      alAgregar={() => estancia && onAddHotelItem(estancia)}
      alCalcular={alCalcular}
      nota="🏛️ Ley de Turismo — El 5% se cobra al huésped y se declara mensualmente al MH vía F-06. Solo aplica al servicio de alojamiento."
    >
      <Dos>
        <Columna>
          <Campo
            etiqueta="NOCHES"
            placeholder="2"
            keyboardType="number-pad"
            autoComplete="off"
            value={noches}
            onChangeText={(texto) => setNoches(soloDigitos(texto))}
          />
          <Ayuda>de alojamiento</Ayuda>
        </Columna>
        <Columna>
          <CampoMonto
            etiqueta="TARIFA/NOCHE"
            placeholder="50.00"
            value={tarifa}
            onChangeText={setTarifa}
          />
          <Ayuda>{neta ? 'precio sin IVA' : 'precio con IVA'}</Ayuda>
        </Columna>
      </Dos>
    </Calculadora>
  );
}

/** A stay with its tourism contribution, made a line. */
export const HotelPlugIn = ({ onAddHotelItem, ...resto }: Props) => (
  <Modo
    marca="🏨"
    titulo="Modo Alojamiento"
    apagado="Toca para activar contribución turística 5%"
    activo="Activo — ingresa datos del hospedaje"
  >
    {(apagar) => (
      <Hospedaje
        {...resto}
        onAddHotelItem={(estancia) => {
          // Handed over first, since the next call unmounts the form that the stay was typed in.
          onAddHotelItem(estancia);
          // The next time the mode is switched on, it starts with empty fields and the first room
          // type.
          apagar();
        }}
      />
    )}
  </Modo>
);
