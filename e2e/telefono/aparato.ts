import vm from 'node:vm';

/**
 * The native half of React Native, as far as drawing needs it. No phone runs here, yet the phone's
 * own renderer does, and it refuses what a browser lets pass: a text outside a text, above all.
 */

export interface Vista {
  tag: number;
  tipo: string;
  props: Record<string, unknown> | null;
  /** React's own handle, to which touches and measurements are told. */
  mango: unknown;
  hijas: Vista[];
}

type Cualquiera = Record<string, unknown>;
const nada = () => {};

/** Whatever a native module is asked for is there: classes under capital names, functions else. */
const modulo = (sabe: Cualquiera = {}) =>
  new Proxy(sabe, {
    has: () => true,
    get(de, nombre) {
      if (nombre in de) return de[nombre as string];
      if (typeof nombre === 'symbol' || nombre === 'then' || nombre === 'toJSON') return undefined;
      if (nombre === 'addListener') return () => ({ remove: nada });
      if (/^[A-Z]/.test(nombre)) return class {};
      return /Async$|^open/.test(nombre) ? async () => {} : nada;
    },
  });

const pantalla = { width: 1082, height: 2402, scale: 2.625, fontScale: 1, densityDpi: 420 };
/** One record answers for the constants of every module. */
const CONSTANTES = {
  reactNativeVersion: { major: 0, minor: 85, patch: 3 },
  Version: 35,
  Dimensions: { windowPhysicalPixels: pantalla, screenPhysicalPixels: pantalla },
  scriptURL: 'http://localhost/index.bundle',
  isRTL: false,
  HEIGHT: 24,
};

class Emisor {
  addListener() {
    return { remove: nada };
  }
}

const DE_REACT: Cualquiera = {
  // All switches of the renderer stand at their first setting.
  NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => () => false }),
  NativeMicrotasksCxx: modulo({ queueMicrotask }),
  NativeDOMCxx: modulo({
    linkRootNode: (tag: number, mango: unknown) => vista(tag, '', null, mango),
  }),
};

const DE_EXPO: Cualquiera = {
  ExpoGo: undefined,
  ExpoUpdates: modulo({
    isEnabled: false,
    manifestString: undefined,
    manifest: undefined,
    commitTime: undefined,
    initialContext: {},
  }),
  ExponentConstants: modulo({ manifest: '{}' }),
  ExpoCrypto: modulo({ randomUUID: () => crypto.randomUUID() }),
  ExpoFont: modulo({ getLoadedFonts: () => [] }),
  ExpoLinking: modulo({ getLinkingURL: () => null }),
  ExpoNetwork: modulo({ getNetworkStateAsync: async () => ({ isConnected: false }) }),
};

interface Tarea {
  anulada?: boolean;
}
type Trabajo = (tarde: boolean) => Trabajo | undefined;
/** React's work, one piece after another. */
const PLANIFICADOR = {
  unstable_ImmediatePriority: 1,
  unstable_UserBlockingPriority: 2,
  unstable_NormalPriority: 3,
  unstable_LowPriority: 4,
  unstable_IdlePriority: 5,
  unstable_getCurrentPriorityLevel: () => 3,
  unstable_now: () => performance.now(),
  unstable_shouldYield: () => false,
  unstable_requestPaint: nada,
  unstable_scheduleCallback(_prioridad: number, trabajo: Trabajo): Tarea {
    const tarea: Tarea = {};
    const seguir = (que: Trabajo) =>
      setImmediate(() => {
        const resto = tarea.anulada ? undefined : que(false);
        if (typeof resto === 'function') seguir(resto);
      });
    seguir(trabajo);
    return tarea;
  },
  unstable_cancelCallback: (tarea: Tarea) => {
    tarea.anulada = true;
  },
};

const vista = (
  tag: number,
  tipo: string,
  props: Cualquiera | null,
  mango: unknown,
  hijas: Vista[] = [],
): Vista => ({ tag, tipo, props, mango, hijas });

export function crearAparato(alFallar: (que: string) => void) {
  const arboles = new Map<number, Vista[]>();
  const llamables: Cualquiera = {};
  let avisar: (mango: unknown, suceso: string, datos: object) => void = nada;

  const contar = (...que: unknown[]) =>
    alFallar(que.map((q) => (q instanceof Object && 'stack' in q ? q.stack : q)).join(' '));

  const dibujante = {
    createNode: (tag: number, tipo: string, _raiz: number, props: Cualquiera, mango: unknown) =>
      vista(tag, tipo, props, mango),
    cloneNode: (v: Vista) => ({ ...v, hijas: [...v.hijas] }),
    cloneNodeWithNewChildren: (v: Vista, hijas: Vista[] = []) => ({ ...v, hijas: [...hijas] }),
    cloneNodeWithNewProps: (v: Vista, props: Cualquiera) => ({
      ...v,
      props: { ...v.props, ...props },
      hijas: [...v.hijas],
    }),
    cloneNodeWithNewChildrenAndProps: (v: Vista, props: Cualquiera) => ({
      ...v,
      props: { ...v.props, ...props },
      hijas: [],
    }),
    createChildSet: () => [],
    appendChildToSet: (hijas: Vista[], v: Vista) => void hijas.push(v),
    appendChild: (madre: Vista, v: Vista) => {
      madre.hijas.push(v);
      return madre;
    },
    completeRoot: (raiz: number, hijas: Vista[]) => void arboles.set(raiz, hijas),
    registerEventHandler: (f: typeof avisar) => {
      avisar = f;
    },
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268435456,
    unstable_getCurrentEventPriority: () => 32,
  };

  const deReact = (nombre: string) =>
    /DevLauncher|DevMenu|DevTools|ExpoGo|ExpoUpdates|PerformanceCxx|ObserverCxx/.test(nombre)
      ? null
      : (DE_REACT[nombre] ??= modulo({
          getConstants: () => CONSTANTES,
          isReduceMotionEnabled: (decir: (si: boolean) => void) => decir(false),
        }));

  const consola = { ...console, log: nada, info: nada, warn: nada, error: contar };
  const mundo: Cualquiera = {
    console: consola,
    setTimeout,
    clearTimeout,
    setInterval,
    clearInterval,
    setImmediate,
    clearImmediate,
    queueMicrotask,
    performance: { now: () => performance.now(), mark: nada, measure: nada },
    fetch: () => Promise.reject(new TypeError('Network request failed')),
    location: { search: '', assign: nada },
    URL,
    URLSearchParams,
    TextEncoder,
    TextDecoder,
    AbortController,
    Headers,
    Request,
    Response,
    FormData,
    Blob,
    Event,
    EventTarget,
    crypto,
    requestAnimationFrame: (f: (t: number) => void) => setTimeout(() => f(performance.now()), 16),
    cancelAnimationFrame: clearTimeout,
    RN$Bridgeless: true,
    RN$enableMicrotasksInReact: true,
    HermesInternal: { hasPromise: () => true },
    RN$registerCallableModule: (nombre: string, dar: () => unknown) => {
      llamables[nombre] = dar;
    },
    RN$handleException: (error: unknown) => {
      contar(error);
      return true;
    },
    __turboModuleProxy: deReact,
    nativeModuleProxy: new Proxy({}, { get: (_, nombre) => deReact(String(nombre)) }),
    __nativeComponentRegistry__hasComponent: () => true,
    nativeRuntimeScheduler: PLANIFICADOR,
    nativeFabricUIManager: modulo(dibujante),
    expo: {
      modules: new Proxy(DE_EXPO, {
        get: (de, nombre: string) => (nombre in de ? de[nombre] : (de[nombre] = modulo())),
      }),
      EventEmitter: Emisor,
      NativeModule: Emisor,
      SharedObject: Emisor,
      SharedRef: Emisor,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  };
  mundo.global = mundo.globalThis = mundo.window = mundo.self = mundo;
  vm.createContext(mundo);

  return {
    mundo,
    arrancar: (codigo: string) => vm.runInContext(codigo, mundo, { filename: 'app.js' }),
    abrir: (nombre: string, rootTag: number) => {
      // biome-ignore lint/suspicious/noExplicitAny: React Native's own entry.
      const registro = (llamables.AppRegistry as () => any)();
      registro.runApplication(nombre, { rootTag, initialProps: {}, fabric: true });
    },
    /** What stands on the screen, from the root down. */
    vistas: (raiz: number): Vista[] => {
      const conLasSuyas = (v: Vista): Vista[] => [v, ...v.hijas.flatMap(conLasSuyas)];
      return (arboles.get(raiz) ?? []).flatMap(conLasSuyas);
    },
    avisar: (v: Vista, suceso: string, datos: object = {}) =>
      avisar(v.mango, suceso, { target: v.tag, ...datos }),
  };
}
