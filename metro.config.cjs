const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// The local store runs as WebAssembly in the browser.
config.resolver.assetExts.push('wasm');
// The embedded database and the tests' browser are none of the app's files.
const propias = ['.datos', '.cache', 'dist'].map((carpeta) => path.join(__dirname, carpeta));
config.resolver.blockList = propias.map(
  (carpeta) => new RegExp(`^${carpeta.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}/.*`),
);
// Settings are written into the code: a changed one must not find yesterday's file.
config.cacheVersion += JSON.stringify(
  Object.entries(process.env)
    .filter(([nombre]) => nombre.startsWith('EXPO_PUBLIC_'))
    .sort(),
);
// The animations of React Native for the browser bring its whole lists along, to animate them too.
// Nobody does, and the first screen has none.
const { resolveRequest } = config.resolver;
config.resolver.resolveRequest = (contexto, nombre, plataforma) =>
  plataforma === 'web' && /\/Animated(Flat|Section)List$/.test(nombre)
    ? { type: 'empty' }
    : (resolveRequest ?? contexto.resolveRequest)(contexto, nombre, plataforma);
// In a browser a module runs when it is first used, not when it is imported: the first screen is drawn
// before the backend's client is even made. An import for its effect alone (`import './x'`) runs at once.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (entradas, opciones, ...resto) => {
  const { transform, ...demas } = await getTransformOptions(entradas, opciones, ...resto);
  return { ...demas, transform: { ...transform, inlineRequires: opciones.platform === 'web' } };
};
module.exports = config;
