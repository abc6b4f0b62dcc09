import { createStore } from 'zustand';
import { mensajeDe } from '@/lib/api/respuestas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { cuentaDe, type FilaDeCuenta, type FilaDeLinea } from '../reglas/filas';
import {
  type Asignacion,
  lineaIgual,
  lineaPorBajar,
  type Plato,
  pagadores,
  porQueNoSeToca,
} from '../reglas/orden';
import * as servidor from '../servidor';
import { seDecideSeguir } from './enOtraCaja';

interface Estado {
  /** A load has ended, well or badly. */
  intentada: boolean;
  /** The rows are the backend's, not just none yet. */
  leida: boolean;
  error: string | null;
  cuentas: FilaDeCuenta[];
  lineas: FilaDeLinea[];
  propinas: number[];
}

/** A write whose answer may be lost: asked for again, it is the same one. */
interface Intento {
  que: string;
  /** Whether the table, read again, shows it. */
  llego: () => boolean;
}

/** How often a quantity is read again while other phones keep changing it. */
const INTENTOS = 8;

const conCambios = <F extends { id: string }>(filas: F[], id: string, cambios: Partial<F>) =>
  filas.map((fila) => (fila.id === id ? { ...fila, ...cambios } : fila));

export type Comanda = ReturnType<typeof abrirComanda>;

/**
 * One table's rows on this phone, and the changes to them. Reads and writes take turns, so each starts
 * from what the one before left: quick taps all count, and no late read undoes a write.
 */
export function abrirComanda(company_id: string, table_id: string) {
  const tienda = createStore<Estado>(() => ({
    intentada: false,
    leida: false,
    error: null,
    cuentas: [],
    lineas: [],
    propinas: [],
  }));
  const { getState: get, setState: set } = tienda;

  let fila: Promise<unknown> = Promise.resolve();
  function enSuTurno<R>(tarea: () => Promise<R>): Promise<R> {
    const hecha = fila.then(tarea);
    fila = hecha.catch(() => undefined);
    return hecha;
  }

  /** False from a failed write until the table is read again. */
  let alDia = true;
  let sinRespuesta: Intento | null = null;
  const poner = (mesa: Awaited<ReturnType<typeof servidor.leerMesa>>) => {
    set({ ...mesa, leida: true });
    alDia = true;
  };
  const releer = () => servidor.leerMesa(table_id).then(poner);

  async function cargar() {
    set({ error: null });
    const [mesa, propinas] = await Promise.allSettled([
      releer(),
      servidor.leerPropinas(company_id),
    ]);
    if (mesa.status === 'rejected')
      set({ error: mensajeDe(mesa.reason, 'No se pudo abrir la mesa.') });
    else if (propinas.status === 'rejected')
      set({
        propinas: [],
        error: `No se pudo leer la propina del negocio: ${mensajeDe(propinas.reason, '')}`,
      });
    else set({ propinas: propinas.value });
    set({ intentada: true });
  }

  /** A failure is told under `titulo`, and the table is read again. */
  const escribir = (
    titulo: string,
    tarea: (intento: Intento) => Promise<unknown>,
    que: string = titulo,
  ) =>
    enSuTurno(async () => {
      const repetido = !alDia && sinRespuesta?.que === que ? sinRespuesta : null;
      const intento = repetido ?? { que, llego: () => false };
      try {
        if (!alDia) await releer();
        if (!repetido?.llego()) await tarea(intento);
      } catch (error) {
        const seguir = () => void escribir(titulo, tarea, que);
        if (seDecideSeguir(error, seguir)) return cargar();
        alDia = false;
        await cargar();
        if (alDia && intento.llego()) return;
        sinRespuesta = intento;
        showAlert(titulo, mensajeDe(error, 'Intenta de nuevo.'));
      }
    });

  const trabada = (linea: FilaDeLinea | undefined) =>
    linea ? porQueNoSeToca(linea, get().cuentas.map(cuentaDe)) : null;
  const lineaPorId = (id: string) => get().lineas.find((linea) => linea.id === id);
  const cambiarLinea = (id: string, cambios: Partial<FilaDeLinea>) =>
    set({ lineas: conCambios(get().lineas, id, cambios) });
  const cambiarCuenta = (id: string, cambios: Partial<FilaDeCuenta>) =>
    set({ cuentas: conCambios(get().cuentas, id, cambios) });

  /** Steps the quantity of the line that `elegir` picks; false when there is none. */
  async function correr(
    paso: 1 | -1,
    intento: Intento,
    elegir: () => FilaDeLinea | undefined,
  ): Promise<boolean> {
    for (let vez = 0; vez < INTENTOS; vez++) {
      const linea = elegir();
      if (!linea) return false;
      const porQueNo = trabada(linea);
      if (porQueNo) throw new Error(porQueNo);
      const cantidad = linea.cantidad + paso;
      intento.llego = () => (lineaPorId(linea.id)?.cantidad ?? 0) === cantidad;
      const guardada = await servidor.cambiarCantidad(linea, cantidad);
      if (!guardada) {
        await releer();
        continue;
      }
      if (cantidad > 0) cambiarLinea(linea.id, guardada);
      else set({ lineas: get().lineas.filter(({ id }) => id !== linea.id) });
      return true;
    }
    throw new Error('Están cambiando ese plato desde otro aparato. Intenta de nuevo.');
  }

  return {
    tienda,
    tableId: table_id,
    cargar: () => enSuTurno(cargar),

    agregar: ({ id: product_id, name, tax_type, ...precio }: Plato, asignacion: Asignacion) =>
      escribir(
        'No se pudo agregar',
        async (intento) => {
          const precio_unitario_centavos = aCentavos(precioConDescuento(precio));
          const plato = { product_id, precio_unitario_centavos, ...asignacion };
          if (await correr(1, intento, () => lineaIgual(get().lineas, plato))) return;
          const id = uuid();
          intento.llego = () => !!lineaPorId(id);
          const nueva = await servidor.crearLinea({
            id,
            company_id,
            table_id,
            descripcion: name,
            gravada: (tax_type ?? 'GRAVADO') === 'GRAVADO',
            ...plato,
          });
          set({ lineas: [...get().lineas, nueva] });
        },
        `+ ${product_id} ${asignacion.cuenta_id ?? asignacion.compartida_con}`,
      ),

    quitar: (productId: string, asignacion: Asignacion | null) =>
      escribir(
        'No se pudo quitar',
        (intento) => correr(-1, intento, () => lineaPorBajar(get().lineas, productId, asignacion)),
        `- ${productId}`,
      ),

    async mover(id: string, asignacion: Asignacion) {
      const antes = lineaPorId(id);
      const porQueNo = trabada(antes);
      if (!antes) return;
      if (porQueNo) return showAlert('No se puede mover', porQueNo);
      cambiarLinea(id, asignacion);
      const pagan = pagadores(asignacion);
      await escribir(
        'No se pudo mover',
        async (intento) => {
          intento.llego = () => pagadores(lineaPorId(id) ?? antes) === pagan;
          try {
            cambiarLinea(id, await servidor.asignarLinea(id, asignacion));
          } catch (error) {
            // The read that follows may fail as well.
            cambiarLinea(id, { cuenta_id: antes.cuenta_id, compartida_con: antes.compartida_con });
            throw error;
          }
        },
        `> ${id} ${pagan}`,
      );
    },

    /** Asks first. */
    borrar(id: string) {
      const linea = lineaPorId(id);
      const porQueNo = trabada(linea);
      if (!linea) return;
      if (porQueNo) return showAlert('No se pudo quitar', porQueNo);
      const quitar = () =>
        escribir(
          'No se pudo quitar',
          (intento) => {
            intento.llego = () => !lineaPorId(id);
            return servidor.borrarLinea(id).then(cargar);
          },
          `x ${id}`,
        );
      showAlert(`¿Quitar ${linea.descripcion}?`, 'Se borra de la orden de esta mesa.', [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Quitar', style: 'destructive', onPress: quitar },
      ]);
    },

    ponerPropina(id: string, propina_centavos: Centavos) {
      const antes = get().cuentas.find((cuenta) => cuenta.id === id)?.propina_centavos;
      cambiarCuenta(id, { propina_centavos });
      return escribir('No se pudo guardar la propina', async () => {
        try {
          cambiarCuenta(id, await servidor.cambiarCuenta(id, { propina_centavos }));
        } catch (error) {
          cambiarCuenta(id, { propina_centavos: antes });
          throw error;
        }
      });
    },

    cerrarCuenta: (id: string) =>
      escribir('No se pudo cerrar', () => servidor.cerrarCuenta(id).then(cargar)),

    /**
     * Marks the account as at this register. Answers the table as it stands now, and the account's
     * document when one was begun and is not out.
     */
    antesDeCobrar: (cuentaId: string) =>
      enSuTurno(async () => {
        const { mesa, partes, empezado, salido } = await servidor.llevarCuentaACaja(
          table_id,
          cuentaId,
        );
        poner(mesa);
        const sinUnir = mesa.cuentas.some(({ id, dte_id }) => id === cuentaId && !dte_id);
        // It went out without a seal, and the phone that issued it never got to say so.
        if (salido && sinUnir)
          await servidor.cambiarCuenta(cuentaId, { dte_id: salido.id }).then(releer);
        return { ...get(), partes, empezado };
      }),
  };
}
