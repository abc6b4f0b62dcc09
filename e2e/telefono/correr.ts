/**
 * Draws every screen and every page of the gallery with the phone's renderer, and touches whatever
 * can be touched. There is no network, so the screens show what they show without one.
 */
import { readFileSync } from 'node:fs';
import { setTimeout as esperar } from 'node:timers/promises';
import { crearAparato } from './aparato';

const MEDIDA = { layout: { x: 0, y: 0, width: 372, height: 120 } };

const fallos = new Map<string, Set<string>>();
let donde = 'start';
const apuntar = (que: unknown) => {
  const texto = String(que instanceof Error ? que.stack : que)
    .split('\n')
    .slice(0, 6)
    .join('\n')
    .replace(/http:\S+?(:\d+:\d+)/g, 'app.js$1');
  fallos.set(donde, (fallos.get(donde) ?? new Set()).add(texto));
};
process.on('unhandledRejection', apuntar);
process.on('uncaughtException', apuntar);

const aparato = crearAparato(apuntar);
aparato.arrancar(readFileSync(process.argv[2]!, 'utf8'));
// A screen that cannot even be loaded must not end the run in silence.
const nombres = await (aparato.mundo.registradas as Promise<string[]>).catch((error) => {
  apuntar(error);
  console.log([...fallos.get(donde)!].join('\n'));
  process.exit(1);
});

for (const [i, nombre] of nombres.entries()) {
  donde = nombre;
  // React Native tells a root by the last digit of its number.
  const raiz = 11 + i * 10;
  const vistas = () => aparato.vistas(raiz);
  aparato.abrir(nombre, raiz);
  for (let veces = 0; veces < 50 && vistas().length === 0; veces++) await esperar(100);
  if (vistas().length === 0) apuntar('It draws nothing.');

  for (const vista of vistas())
    if (vista.props?.onLayout) aparato.avisar(vista, 'topLayout', MEDIDA);
  await esperar(50);
  for (const vista of vistas()) {
    if (!vista.props?.onClick) continue;
    donde = `${nombre} · ${vista.props.accessibilityLabel ?? 'a touch'}`;
    try {
      aparato.avisar(vista, 'topClick');
    } catch (error) {
      apuntar(error);
    }
    await esperar(5);
  }
}

for (const [lugar, textos] of fallos) console.log(`✗ ${lugar}\n${[...textos].join('\n')}`);
const malas = new Set([...fallos.keys()].map((lugar) => lugar.split(' · ')[0]));
console.log(`Pantallas: ${nombres.length - malas.size} passed, ${malas.size} failed`);
process.exit(malas.size ? 1 : 0);
