// Runs after every install. The tag library's Gradle file names a repository that Gradle 9 no longer
// knows, and with it no Android package builds.
import { readFileSync, writeFileSync } from 'node:fs';

const archivo = new URL('../node_modules/react-native-hce/android/build.gradle', import.meta.url);
// Its own build script needs a second repository in that one's place.
writeFileSync(archivo, readFileSync(archivo, 'utf8').replaceAll('jcenter()', 'mavenCentral()'));
