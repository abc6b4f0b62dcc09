/*
 * Guards the gradient ids and the finished markup of the whole catalogue.
 */
import { expect, test } from 'vitest';
import { ILUSTRACIONES } from './ilustraciones';

test('each picture paints with gradients of its own, which no other picture defines', () => {
  const vistos = new Set<string>();
  for (const [nombre, { xml }] of Object.entries(ILUSTRACIONES)) {
    const definidos = [...xml.matchAll(/ id="([^"]+)"/g)].map(([, id]) => id!);
    const usados = [...xml.matchAll(/url\(#([^)]+)\)/g)].map(([, id]) => id!);
    // Equal sets fail both ways: for a fill without its gradient and for a gradient that nothing
    // uses.
    expect(new Set(usados), nombre).toEqual(new Set(definidos));
    for (const id of definidos) {
      expect(vistos.has(id), id).toBe(false);
      vistos.add(id);
    }
    // Traces that a missing argument or failed sum leaves in a template.
    expect(xml, nombre).not.toMatch(/NaN|undefined/);
  }
});
