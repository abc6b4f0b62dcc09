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
module.exports = config;
