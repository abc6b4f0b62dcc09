import { leerPartesCobradas } from '@/lib/api/leerPartesCobradas';
import { type EstadoDeVenta, leerVentas, seDevolvio } from '@/lib/api/leerVentas';
import { claveDeVista, olvidarVistas, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { almacen } from '@/lib/device/almacen';
import { showAlert } from '@/lib/device/showAlert';
import {
  AMBIENTE_PRODUCCION,
  AMBIENTE_PRUEBAS,
  AMBIENTES,
  ambienteDeLaEmpresa,
} from '@/lib/fiscal/ambientes';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { sonDeUnaVenta } from '@/lib/ventas/idReal';
import { crearTienda } from '@/stores/crearTienda';
import type { Borrador } from '@/stores/factura/borrador';
import { useProfileStore } from '@/stores/useProfileStore';
import { mismaMemoria } from '@/stores/vaciarLaMemoria';
import { anotarEncargo, type Encargo, leerEncargos } from '../encargos/servidor';
import { conPartesPagadas, loCobrado } from '../puntoDeVenta/cobro/reparto';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';
import type { VentaRapida } from '../ventaRapida/VentaRapida';

/** What was being sold, as its screen had it. */
type LoVendido =
  /** `borrador`: the document with whatever was mended on its last look. */
  | { clase: 'ticket'; ticket: Ticket; borrador: Borrador | null }
  | { clase: 'rapida'; venta: VentaRapida };

/** A sale whose money was taken and whose document is not known to be out. */
export type VentaEnEspera = LoVendido & {
  /** Its document's id, under which every try goes on. */
  dteId: string;
  /** When its money was first taken, in epoch milliseconds. */
  desde: number;
  total: Centavos;
  /** 0 while its first part is with the gateway: it shows once the register has that money. */
  cobrado: Centavos;
  /** Begun as a test, as far as this phone knew: asked about before it goes out as a real one. */
  dePrueba?: boolean;
};

interface Estado {
  /** Whose sales these are; null until they have been read. */
  de: string | null;
  ventas: VentaEnEspera[];
  /** Of the whole business: orders of which a part has its document, as the phone last heard. */
  encargos: Encargo[];
  /** Those whose document turned out to be out, until it has been shown. */
  salieron: string[];
  /** What the backend said of them. */
  salidas: EstadoDeVenta[];
  /** Just read from the phone: nobody has asked yet which of them are out. */
  sinRevisar: boolean;
}

/**
 * Paid sales that wait for their document. Each is kept on the phone before the first request leaves, so
 * it outlives a closed app, and is read for its own person and business only. Signing out empties the
 * memory and leaves the stored copies to whoever they belong to.
 */
export const useVentasEnEspera = crearTienda<Estado>(() => ({
  de: null,
  ventas: [],
  encargos: [],
  salieron: [],
  salidas: [],
  sinRevisar: false,
}));

const PREFIJO = 'quintavela:en-espera:';

const estaEnVivo = () =>
  ambienteDeLaEmpresa(useProfileStore.getState().company) === AMBIENTE_PRODUCCION;

/**
 * A sale of the test environment must never be issued as a real one. A business that has yet to choose
 * sells too, and begins with tests.
 */
function duenoDeAhora(): string | null {
  const { profile, company } = useProfileStore.getState();
  const ambiente = ambienteDeLaEmpresa(company) ?? AMBIENTE_PRUEBAS;
  return profile && company ? `${profile.id}:${company.id}:${ambiente}` : null;
}

let fila: Promise<unknown> = Promise.resolve();
/** One after the other: a removal never overtakes the write before it. */
function enFila(hacer: () => Promise<unknown>): Promise<void> {
  const turno = fila.then(hacer).then(
    () => undefined,
    (error) => console.warn('Las ventas en espera no se guardaron en el aparato:', error),
  );
  fila = turno;
  return turno;
}

let seAvisoQueNoCabe = false;

/** On a full device, what screens remember gives way: it can be read again, and a paid sale can't. */
async function guardar(clave: string, texto: string) {
  try {
    await almacen.setItem(clave, texto).catch(async () => {
      await olvidarVistas();
      await almacen.setItem(clave, texto);
    });
  } catch (error) {
    if (!seAvisoQueNoCabe)
      showAlert(
        'Tu aparato no tiene espacio',
        'Lo que cobres no queda guardado si la app se cierra. Déjala abierta hasta que salga cada factura, y libera espacio.',
      );
    seAvisoQueNoCabe = true;
    throw error;
  }
}

const sin = (ventas: VentaEnEspera[], dteId: string) =>
  ventas.filter((venta) => venta.dteId !== dteId);

/** Also by the id that its real document has, when it was begun as a test. */
export const ventaEnEspera = (dteId = ''): VentaEnEspera | undefined =>
  useVentasEnEspera.getState().ventas.find((venta) => sonDeUnaVenta(venta.dteId, dteId));

/** Keeps a sale, or its newer state. Wait for the answer before anything is asked of the backend. */
export async function ponerEnEspera(venta: Omit<VentaEnEspera, 'desde'> & LoVendido) {
  const dueno = duenoDeAhora();
  if (!dueno) return;
  const antes = ventaEnEspera(venta.dteId);
  const nueva: VentaEnEspera = {
    ...venta,
    desde: antes?.desde ?? Date.now(),
    dePrueba: venta.dePrueba ?? antes?.dePrueba ?? !estaEnVivo(),
  };
  useVentasEnEspera.setState(({ ventas }) => ({
    ventas: antes ? ventas.map((una) => (una === antes ? nueva : una)) : [...ventas, nueva],
  }));
  await enFila(() => guardar(`${PREFIJO}${dueno}:${venta.dteId}`, JSON.stringify(nueva)));
}

/** Its document is out, or the person gives the sale up. */
export function quitarDeEspera(id: string): void {
  const dueno = duenoDeAhora();
  const venta = ventaEnEspera(id);
  if (!dueno || !venta) return;
  const { dteId } = venta;
  useVentasEnEspera.setState(({ ventas, salieron }) => ({
    ventas: sin(ventas, dteId),
    salieron: salieron.filter((uno) => uno !== dteId),
  }));
  // It may have been kept before the phone heard that the business is live.
  const [persona, empresa] = dueno.split(':');
  for (const ambiente of AMBIENTES)
    void enFila(() => almacen.removeItem(`${PREFIJO}${persona}:${empresa}:${ambiente}:${dteId}`));
}

function leida(texto: string | null): VentaEnEspera[] {
  try {
    const venta = JSON.parse(texto || 'null');
    return typeof venta?.dteId === 'string' ? [venta] : [];
  } catch {
    return [];
  }
}

const SE_PUEDE_PAGAR_MS = 3 * 86_400_000;

/**
 * Without a connection a phone hears late that the business went live, and what it sold meanwhile is no
 * test: the latest sales come along.
 */
async function traerLasDePrueba(dueno: string) {
  const [persona, empresa, ambiente] = dueno.split(':');
  if (ambiente !== AMBIENTE_PRODUCCION) return;
  const prefijo = `${PREFIJO}${persona}:${empresa}:${AMBIENTE_PRUEBAS}:`;
  for (const clave of await almacen.getAllKeys()) {
    if (!clave.startsWith(prefijo)) continue;
    const [venta] = leida(await almacen.getItem(clave));
    if (!venta?.cobrado || Date.now() - venta.desde > SE_PUEDE_PAGAR_MS) continue;
    const suya = `${PREFIJO}${dueno}:${venta.dteId}`;
    // What was written since is newer.
    if (!(await almacen.getItem(suya)))
      await almacen.setItem(suya, JSON.stringify({ ...venta, dePrueba: true }));
    await almacen.removeItem(clave);
  }
}

async function traerDelAparato(dueno: string) {
  const sigue = mismaMemoria();
  await enFila(() => traerLasDePrueba(dueno));
  await enFila(async () => {
    const claves = (await almacen.getAllKeys()).filter((clave) =>
      clave.startsWith(`${PREFIJO}${dueno}:`),
    );
    const guardadas = claves.length ? await almacen.multiGet(claves) : [];
    if (!sigue() || duenoDeAhora() !== dueno) return;
    const { de, ventas } = useVentasEnEspera.getState();
    const deAhora = de === dueno || de === null ? ventas : [];
    const otras = guardadas
      .flatMap(([, texto]) => leida(texto))
      .filter(({ dteId }) => !deAhora.some((venta) => venta.dteId === dteId));
    useVentasEnEspera.setState({
      de: dueno,
      ventas: [...otras, ...deAhora].sort((una, otra) => una.desde - otra.desde),
      encargos: vistaRecordada<Encargo[]>(vistaDeEncargos(dueno)) ?? [],
      salieron: [],
      sinRevisar: true,
    });
  });
}

/** Of a sale whose first part was to be paid when the app, or its screen, closed, the register tells. */
async function verSiSePago(venta: VentaEnEspera): Promise<void> {
  if (venta.clase !== 'ticket' || venta.cobrado > 0) return;
  const { dteId, ticket, total, desde } = venta;
  const partes = await leerPartesCobradas(dteId);
  // It may be on a till that has charged it meanwhile.
  if (ventaEnEspera(dteId) !== venta) return;
  const reparto = conPartesPagadas(ticket.reparto, total, partes);
  if (reparto?.cobradas.length)
    await ponerEnEspera({ ...venta, ticket: { ...ticket, reparto }, cobrado: loCobrado(reparto) });
  else if (Date.now() - desde > SE_PUEDE_PAGAR_MS) quitarDeEspera(dteId);
}

const vistaDeEncargos = (dueno: string) => {
  const [persona, empresa, ambiente] = dueno.split(':');
  return claveDeVista(`encargos${ambiente}`, persona, empresa);
};

const anotados = new Set<string>();

/** Paid in part, and the backend doesn't know of it yet. A table keeps its own, and so does the order of a rest. */
const porAnotar = (venta: VentaEnEspera): boolean =>
  venta.clase === 'ticket' &&
  venta.cobrado > 0 &&
  venta.cobrado < venta.total &&
  !venta.ticket.mesa &&
  !venta.ticket.encargo &&
  !anotados.has(venta.dteId);

/** Tells the backend of sales that are paid in part: that part may get a document of its own. Never throws. */
export async function anotarLosEncargos(): Promise<void> {
  const empresa = useProfileStore.getState().company?.id;
  for (const venta of useVentasEnEspera.getState().ventas.filter(porAnotar))
    if (empresa && venta.clase === 'ticket')
      await anotarEncargo(empresa, venta.ticket, venta.total).then(
        () => void anotados.add(venta.dteId),
        () => undefined,
      );
}

/** The order of a sale that has its document for a part alone: what is left of it is another sale. */
export const encargoDelQueEsParte = (
  { encargos }: Pick<Estado, 'encargos'>,
  dteId: string,
): Encargo | undefined =>
  encargos.find(({ ventas, resto }) => resto !== dteId && ventas.includes(dteId));

/** Looks up what is still owed of orders. Those that began on this phone are the backend's from then on. */
async function revisarLosEncargos(dueno: string, empresaId: string): Promise<void> {
  await anotarLosEncargos();
  const encargos = await leerEncargos(empresaId);
  if (duenoDeAhora() !== dueno) return;
  useVentasEnEspera.setState({ encargos });
  recordarVista(vistaDeEncargos(dueno), encargos);
  for (const { ventas, resto } of encargos)
    for (const id of ventas) if (id !== resto) quitarDeEspera(id);
}

/** Whether a sale would go out as a real one that was begun as a test. */
export const eraDePrueba = (dteId: string): boolean =>
  estaEnVivo() &&
  !!ventaEnEspera(dteId)?.dePrueba &&
  !useVentasEnEspera.getState().salieron.includes(dteId);

/** Brings what waits on this phone, and asks which documents came out meanwhile. Never throws. */
export async function revisarLasQueEsperan(): Promise<void> {
  await revisar();
  if (useVentasEnEspera.getState().sinRevisar) useVentasEnEspera.setState({ sinRevisar: false });
}

async function revisar(): Promise<void> {
  const dueno = duenoDeAhora();
  if (!dueno) return;
  if (useVentasEnEspera.getState().de !== dueno) await traerDelAparato(dueno);
  await Promise.all(useVentasEnEspera.getState().ventas.map(verSiSePago)).catch(() => undefined);
  const empresa = useProfileStore.getState().company;
  if (duenoDeAhora() !== dueno || !empresa) return;
  const sinSaber = await revisarLosEncargos(dueno, empresa.id).catch(() => true);
  if (duenoDeAhora() !== dueno) return;
  // Of one that is paid in part, a document may be out that is only that part's.
  const ventas = useVentasEnEspera
    .getState()
    .ventas.filter((una) => una.cobrado === una.total || !(sinSaber || porAnotar(una)));
  if (!ventas.length) return;
  const ids = ventas.map(({ dteId }) => dteId);
  const suyas = await leerVentas(empresa.id, ids).catch(() => null);
  if (!suyas || duenoDeAhora() !== dueno) return;
  // No document is missing any more.
  for (const una of suyas) if (seDevolvio(una)) quitarDeEspera(una.venta);
  const salidas = suyas.filter(({ documento }) => documento?.salio);
  useVentasEnEspera.setState({ salieron: salidas.map(({ venta }) => venta), salidas });
}
