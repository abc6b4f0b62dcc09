/*
 * Checks the utility sheets by their key counts, a few sample values and the filtering of `tw`.
 */
import { StyleSheet } from 'react-native';
import { expect, test } from 'vitest';
import { bg, border, common, gap, layout, margin, pad, shadow, text, tw } from './estilos';
import { colors, spacing } from './tokens';

test('utility styles follow the tokens', () => {
  const hojas = { layout, pad, margin, gap, bg, text, border, shadow, common };
  // Name of each sheet with its number of styles, so a key added, lost or overwritten by a
  // namesake fails the test.
  const cuantos = Object.fromEntries(
    Object.entries(hojas).map(([nombre, hoja]) => [nombre, Object.keys(hoja).length]),
  );
  expect(cuantos).toEqual({
    layout: 22,
    pad: 27,
    margin: 31,
    gap: 6,
    bg: 14,
    text: 25,
    border: 14,
    shadow: 4,
    common: 7,
  });
  // Spacing keys count fours: 10 gives 40 and 16 gives 64.
  expect(StyleSheet.flatten([pad.px10, margin.mt16, text.text5Xl, border.roundedFull])).toEqual({
    paddingHorizontal: 40,
    marginTop: 64,
    fontSize: 48,
    borderRadius: 9999,
  });
  expect([spacing[24], colors.neutral[950], colors.primary[900]]).toEqual([
    96,
    '#0A0A0A',
    '#14532D',
  ]);
  expect(tw(false, pad.p0, null, undefined, '')).toEqual([pad.p0]);
});
