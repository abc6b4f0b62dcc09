/** What a session's User-Agent says of its device, in words for the person. */
export interface Dispositivo {
  titulo: string;
  detalle: string;
  /** For the middle of a sentence. */
  corto: string;
  /** The same, longer. */
  nombre: string;
  identificado: boolean;
  /**
   * Comes from a trailing " inst/" suffix of 16 to 40 lowercase letters or digits. Null when the
   * text carries none, and also when the device was not identified.
   */
  instalacion: string | null;
}
type Descripcion = Omit<Dispositivo, 'instalacion'>;
type Tabla = readonly (readonly [RegExp, string])[];

/**
 * The first matching row wins, so the order matters here too. An Android agent often also says
 * Linux, and an iPhone's says "like Mac OS X"; with Linux or Mac higher up, those phones would get
 * the wrong name.
 */
const SISTEMAS: Tabla = [
  [/Windows NT/i, 'Windows'],
  [/CrOS/i, 'Chromebook'],
  [/Android/i, 'Android'],
  [/iPhone/i, 'iPhone'],
  [/iPad/i, 'iPad'],
  [/Mac OS X|Macintosh|Darwin/i, 'Mac'],
  [/Linux/i, 'Linux'],
];

/** Most browsers name the ones they descend from too: the order decides. */
const NAVEGADORES: Tabla = [
  [/Edg[A-Z]?\//, 'Edge'],
  [/OPR\/|Opera/, 'Opera'],
  [/Firefox\/|FxiOS\//, 'Firefox'],
  [/Chrome\/|CriOS\//, 'Chrome'],
  [/Safari\//, 'Safari'],
];

const enTabla = (tabla: Tabla, texto: string) => tabla.find(([forma]) => forma.test(texto))?.[1];

const INSTALACION = /\s+inst\/([a-z0-9]{16,40})$/;
/**
 * Captures maker, model, system and an optional extra. A field may be empty but cannot hold a
 * semicolon or a parenthesis; text that starts with the app's name and breaks this shape still
 * matches the looser pattern below.
 */
const DE_LA_APP = /^Quintavela\/[^\s(]+ \(([^;()]*); ([^;()]*); ([^;()]*)(?:; ([^;()]*))?\)/;
const DE_UNA_APP_ANTERIOR = /Quintavela\/|CFNetwork\/|okhttp\/|Expo\//i;

/** The text comes from the device, which may say anything. */
const limpiar = (texto: string, largo: number) =>
  texto
    .replace(/[^ -~]/g, '')
    .replace(/ +/g, ' ')
    .trim()
    .slice(0, largo);

function tipoDeTelefono(sistema: string, modelo: string): string {
  // Either the system or the model is enough to tell an iPad, since an iPad may report its system
  // as plain iOS.
  if (/^(iOS|iPadOS)\b/i.test(sistema))
    return /^iPadOS/i.test(sistema) || /iPad/i.test(modelo) ? 'iPad' : 'iPhone';
  return /^Android\b/i.test(sistema) ? 'Android' : 'un teléfono';
}

function nombreDelModelo(fabricante: string, modelo: string): string {
  const marca = fabricante.toLowerCase();
  // The maker is left out when it is unknown, is Apple or already opens the model: "Google" with
  // "google pixel 8" stays "google pixel 8", while "samsung" with "SM-A546E" gives "Samsung
  // SM-A546E". The empty check also protects the first-letter access below.
  if (!marca || marca === 'apple' || modelo.toLowerCase().startsWith(marca)) return modelo;
  return `${fabricante[0]!.toUpperCase()}${fabricante.slice(1)} ${modelo}`;
}

function deLaApp(campos: readonly (string | undefined)[]): Descripcion {
  // A lone dash stands for an unknown value and becomes empty. A fourth field that did not match
  // arrives undefined and takes the default, so the code below only has to test for empty strings.
  const [fabricante = '', modelo = '', sistema = '', extra = ''] = campos.map((campo) => {
    const texto = campo?.trim();
    return texto === '-' ? '' : texto;
  });
  const tipo = tipoDeTelefono(sistema, modelo);
  const titulo = modelo ? limpiar(nombreDelModelo(fabricante, modelo), 40) : tipo;
  const donde = modelo ? `un ${titulo}` : tipo;
  return {
    titulo,
    detalle: `App de Quintavela${extra && ` (${limpiar(extra, 20)})`}${sistema && ` · ${limpiar(sistema, 30)}`}`,
    corto: modelo ? donde : `la app en ${donde}`,
    nombre: `la app de Quintavela en ${donde}`,
    identificado: true,
  };
}

/** iOS 26 came with Darwin 25; before that the two were six apart. */
function versionDeIOS(agente: string): string {
  // Without a Darwin number this is NaN, which fails both comparisons and yields no version.
  // Darwin 23 gives iOS 17, 25 gives iOS 26, and 19 gives nothing.
  const darwin = Number(/Darwin\/(\d+)/i.exec(agente)?.[1]);
  if (darwin >= 25) return ` · iOS ${darwin + 1}`;
  return darwin >= 20 ? ` · iOS ${darwin - 6}` : '';
}

function deUnaAppAnterior(agente: string): Descripcion {
  const titulo = /okhttp\//i.test(agente)
    ? 'Android'
    : /CFNetwork\/|Darwin/i.test(agente)
      ? 'iPhone'
      : (enTabla(SISTEMAS, agente) ?? 'un teléfono');
  return {
    titulo,
    detalle: `App de Quintavela (versión anterior)${titulo === 'iPhone' ? versionDeIOS(agente) : ''}`,
    corto: `la app en ${titulo}`,
    nombre: `la app de Quintavela en ${titulo}`,
    identificado: true,
  };
}

function deUnNavegador(agente: string): Descripcion | null {
  const navegador = enTabla(NAVEGADORES, agente);
  const sistema = enTabla(SISTEMAS, agente);
  // One of the two names is enough for a description. Null hands the text on to sinIdentificar.
  if (!navegador && !sistema) return null;
  const corto = navegador
    ? `${navegador}${sistema ? ` en ${sistema}` : ''}`
    : `un navegador en ${sistema}`;
  return {
    titulo: navegador ? corto : `Un navegador en ${sistema}`,
    detalle: 'Navegador web',
    corto,
    nombre: corto,
    identificado: true,
  };
}

function sinIdentificar(agente: string): Descripcion {
  const texto = limpiar(agente, 60);
  return {
    titulo: 'Un dispositivo sin identificar',
    detalle: `No dijo qué aparato era${texto && `. Se presentó como «${texto}»`}`,
    corto: 'un dispositivo sin identificar',
    nombre: 'un dispositivo que no se identificó',
    identificado: false,
  };
}

export function describirDispositivo(agente: string | null | undefined): Dispositivo {
  const entero = (agente ?? '').trim();
  const instalacion = INSTALACION.exec(entero)?.[1] ?? null;
  // The suffix goes before the text is matched, so the installation code never shows up in the
  // sentence that quotes an unidentified device.
  const texto = entero.replace(INSTALACION, '').trim();
  const campos = DE_LA_APP.exec(texto)?.slice(1);
  // From the strictest form to the loosest. The older app has to be tried before the browsers:
  // "CFNetwork/1494.0.7 Darwin/23.4.0" also matches the Mac row and would read as a browser on a
  // Mac.
  const descripcion = campos
    ? deLaApp(campos)
    : DE_UNA_APP_ANTERIOR.test(texto)
      ? deUnaAppAnterior(texto)
      : (deUnNavegador(texto) ?? sinIdentificar(texto));
  return { ...descripcion, instalacion: descripcion.identificado ? instalacion : null };
}
