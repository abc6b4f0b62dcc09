/*
 * Draws a rim around its children and turns an oversized gradient square behind them; the frame
 * clips that square, so the light shows only where the children leave the frame uncovered. With
 * reduced motion the square is not mounted and the faint rim stays.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { degradado } from '@/ui/dibujo/degradado';
import { Bucle } from '@/ui/movimiento/Bucle';
import { useMovimientoReducido } from '@/ui/movimiento/useMovimientoReducido';
import { vuelta } from '@/ui/progreso/Aro';
import { DISCO } from '@/ui/tokens';

const VUELTA = vuelta(3_200);
const APAGADA = 'rgba(79,224,206,0)';
const LUZ = degradado({
  colores: [APAGADA, APAGADA, DISCO.turquesa.claro, '#D6FFF8', APAGADA],
  paradas: [0, 0.48, 0.62, 0.7, 0.86],
  de: [0, 0.5],
  a: [1, 0.5],
});

/** A light that runs around a card of this side while it waits. */
export function LuzQueGira({ lado, children }: { lado: number; children: ReactNode }) {
  const quieta = useMovimientoReducido();
  const marco = lado + 8;
  // A turning square must still cover the frame's corners, so its side has to exceed the diagonal,
  // about 1.414 times the frame. For lado 100 the frame is 108, the square 162 and its offset -27,
  // which centres it.
  const haz = Math.ceil(marco * 1.5);
  const orilla = (marco - haz) / 2;
  return (
    <View style={[e.marco, { width: marco, height: marco }]}>
      {!quieta && (
        <Bucle
          de={VUELTA}
          style={[e.haz, LUZ, { width: haz, height: haz, left: orilla, top: orilla }]}
        />
      )}
      {children}
    </View>
  );
}

const e = StyleSheet.create({
  marco: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 40,
    overflow: 'hidden',
    backgroundColor: 'rgba(79,224,206,0.16)',
  },
  haz: { position: 'absolute' },
});
