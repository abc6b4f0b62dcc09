import { totalesDe } from '@/emission/builders/totalesDe';
import { guardarBorrador } from '@/emission/guardarBorrador';
import { uuid } from '@/lib/device/azar';
import { enReposo } from '@/lib/device/enReposo';
import { type Ambiente, ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import type { DocumentoLiquidado } from '@/lib/fiscal/documentos/solicitud';
import { esTipoDte } from '@/lib/fiscal/tiposDte';
import { crearTienda } from '../crearTienda';
import { lugarDeTrabajo } from '../lugarDeTrabajo';
import { useProfileStore } from '../useProfileStore';
import { publicadorDe } from '../vaciarLaMemoria';
import {
  type ArticuloDelBorrador,
  type Borrador,
  borradorNuevo,
  cambiarArticulo,
  conTotal,
  type LiquidadoDelBorrador,
  type NuevoArticulo,
} from './borrador';
import { conLoPagado } from './loPagado';
import {
  borradorDeLaFila,
  type FilaPorCorregir,
  solicitudDelBorrador,
} from './solicitudDelBorrador';

type Guardado = { success: true; id: string } | { success: false; error: string };

interface InvoiceState {
  /** The one document being composed. Its totals are those that it will be issued with. */
  draft: Borrador | null;
  /** The refused document that the draft corrects. */
  correctionOfDteId: string | null;
  /** The environment that it was begun for, or that somebody has agreed to since. */
  paraAmbiente: Ambiente | null;
  loading: boolean;
  error: string | null;

  createDraft(documentType: string): void;
  /** A sale that was composed and paid elsewhere takes the draft's place, whole. */
  loadDraft(borrador: Borrador): void;
  loadDraftFromRejectedDte(fila: FilaPorCorregir): void;
  clearCorrection(): void;
  updateClient(cambios: Partial<Borrador>): void;
  updateDraftDetails(cambios: Partial<Borrador>): void;
  addItem(articulo: NuevoArticulo): void;
  updateItem(id: string, cambios: Partial<ArticuloDelBorrador>): void;
  removeItem(id: string): void;
  addLCItem(documento: DocumentoLiquidado): void;
  updateLCItem(id: string, cambios: Partial<DocumentoLiquidado>): void;
  removeLCItem(id: string): void;
  calculateTotals(): void;
  /** Keeps the draft as a row that can be issued later, whole. Never throws. */
  submitDraft(companyId: string): Promise<Guardado>;
  clearDraft(): void;
}

/** Where the sale of a draft belongs, as every sale and its money are credited. */
export const lugarDelBorrador = ({ location_id }: Pick<Borrador, 'location_id'>) =>
  lugarDeTrabajo(location_id);

export const ambienteActual = () => ambienteDeLaEmpresa(useProfileStore.getState().company);
const ambiente = () => ambienteActual() ?? undefined;

const totalizado = (borrador: Borrador): Borrador =>
  conLoPagado({
    ...borrador,
    ...totalesDe(solicitudDelBorrador(borrador, { ambiente: ambiente() })),
  });

/** What issues a document is heavy, and comes while the person composes it. */
export const traerLaEmision = () =>
  enReposo(() => void import('@/emission').catch(() => undefined));

const idDe = (clase: 'item' | 'lc') => `${clase}_${uuid()}`;

/** The draft in its new state, unless another one has taken its place meanwhile. */
export function conEstado({ dte_id }: Borrador, status: Borrador['status']) {
  const { draft } = useInvoiceStore.getState();
  return draft?.dte_id === dte_id ? { draft: { ...draft, status, intentado: true } } : {};
}

export const useInvoiceStore = crearTienda<InvoiceState>((set, get, tienda) => {
  /** Every change of the draft totals it anew; without a draft there is nothing to change. */
  const cambiar = (cambio: (borrador: Borrador) => Partial<Borrador>) =>
    set(({ draft }) => (draft ? { draft: totalizado({ ...draft, ...cambio(draft) }) } : {}));

  return {
    draft: null,
    correctionOfDteId: null,
    paraAmbiente: null,
    loading: false,
    error: null,

    createDraft: (documentType) => {
      if (!esTipoDte(documentType))
        return console.error('No existe ese tipo de documento:', documentType);
      set({
        draft: borradorNuevo(documentType, uuid()),
        correctionOfDteId: null,
        paraAmbiente: ambienteActual(),
        error: null,
      });
      traerLaEmision();
    },

    loadDraft: (borrador) =>
      set({
        // One that is made anew says by itself what was paid, if anything was.
        draft: conLoPagado(totalizado(borrador), !borrador.rehace),
        correctionOfDteId: null,
        paraAmbiente: ambienteActual(),
        error: null,
      }),

    loadDraftFromRejectedDte: (fila) => {
      const draft = borradorDeLaFila(fila, () => idDe('item'));
      if (!draft) return get().createDraft(fila.document_type);
      set({
        draft: totalizado(draft),
        correctionOfDteId: fila.id,
        paraAmbiente: fila.environment ?? ambienteActual(),
        error: null,
      });
    },

    clearCorrection: () => set({ correctionOfDteId: null }),

    updateClient: (cambios) => cambiar(() => cambios),
    updateDraftDetails: (cambios) => cambiar(() => cambios),

    addItem: (articulo) =>
      cambiar(({ items, document_type }) => ({
        items: [
          ...items,
          conTotal({ ...articulo, id: articulo.id ?? idDe('item') }, document_type),
        ],
      })),
    updateItem: (id, cambios) =>
      cambiar(({ items, document_type }) => ({
        items: items.map((item) =>
          item.id === id ? cambiarArticulo(item, cambios, document_type) : item,
        ),
      })),
    removeItem: (id) => cambiar(({ items }) => ({ items: items.filter((item) => item.id !== id) })),

    addLCItem: (documento) =>
      cambiar(({ lc_items }) => ({ lc_items: [...lc_items, { id: idDe('lc'), ...documento }] })),
    updateLCItem: (id, cambios) =>
      cambiar(({ lc_items }) => ({
        lc_items: lc_items.map(
          (uno): LiquidadoDelBorrador => (uno.id === id ? { ...uno, ...cambios } : uno),
        ),
      })),
    removeLCItem: (id) =>
      cambiar(({ lc_items }) => ({ lc_items: lc_items.filter((uno) => uno.id !== id) })),

    calculateTotals: () => cambiar(() => ({})),

    submitDraft: async (companyId) => {
      const { draft } = get();
      if (!draft) {
        const error = 'No hay factura para enviar';
        set({ error });
        return { success: false, error };
      }
      const publicar = publicadorDe(set);
      publicar({ loading: true, error: null, ...conEstado(draft, 'submitting') });
      try {
        const locationId = lugarDelBorrador(draft);
        const solicitud = solicitudDelBorrador(draft, {
          companyId,
          ambiente: ambiente(),
          locationId,
        });
        await guardarBorrador(solicitud, draft);
        publicar({ loading: false, ...conEstado(draft, 'submitted') });
        return { success: true, id: draft.dte_id };
      } catch (fallo) {
        console.error('El borrador no se guardó:', fallo);
        const error = 'Error al guardar la factura. Por favor intenta de nuevo.';
        publicar({ loading: false, error, ...conEstado(draft, 'error') });
        return { success: false, error };
      }
    },

    clearDraft: () => set(tienda.getInitialState(), true),
  };
});
