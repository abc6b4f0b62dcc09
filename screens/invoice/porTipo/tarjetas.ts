/*
 * Gives the first step a card for each document type and the groups in which the cards are laid
 * out. `TARJETAS` has to hold a row for every type because of its `Record`, but the groups are
 * lists kept by hand. The types at the end therefore compare both at compile time; they leave
 * nothing behind at run time.
 */
import type { TipoDte } from '@/lib/fiscal/tiposDte';
import type { NombreDeIlustracion } from '@/ui/ilustraciones/ilustraciones';
import type { ColorDeCristal } from '@/ui/tokens';

/** How the first step offers a type, under its short name. */
export interface Tarjeta {
  historia: string;
  color: ColorDeCristal;
  dibujo: NombreDeIlustracion;
  /**
   * Only '01' has one.
   */
  cinta?: string;
}

export const TARJETAS: Readonly<Record<TipoDte, Tarjeta>> = {
  '01': {
    historia: 'Estoy vendiendo a un cliente',
    color: 'verde',
    dibujo: 'dte01',
    cinta: 'Más usado',
  },
  '03': {
    historia: 'Estoy trabajando con otra empresa · pide su NRC',
    color: 'azul',
    dibujo: 'dte03',
  },
  '04': {
    historia: 'Traslado mercadería sin vender',
    color: 'amarillo',
    dibujo: 'dte04',
  },
  '05': {
    historia: 'Necesito corregir un error',
    color: 'turquesa',
    dibujo: 'dte05',
  },
  '06': {
    historia: 'Cobro un cargo adicional',
    color: 'violeta',
    dibujo: 'dte06',
  },
  '07': {
    historia: 'Me toca retener IVA',
    color: 'rosa',
    dibujo: 'dte07',
  },
  '08': {
    historia: 'Venta en consignación',
    color: 'indigo',
    dibujo: 'dte08',
  },
  '09': {
    historia: 'Opero por cuenta de un tercero',
    color: 'lima',
    dibujo: 'dte09',
  },
  '11': {
    historia: 'Estoy exportando fuera del país',
    color: 'cian',
    dibujo: 'dte11',
  },
  '14': {
    historia: 'Le compré a alguien sin NRC',
    color: 'naranja',
    dibujo: 'dte14',
  },
  '15': {
    historia: 'Quiero documentar una donación',
    color: 'coral',
    dibujo: 'dte15',
  },
};

/** The usual ones first and large, the donation last. */
export const GRUPOS_DE_TARJETAS = {
  anchas: ['01', '03'],
  otras: ['05', '06', '14', '11', '04', '07', '08', '09'],
  ultima: '15',
} as const satisfies Record<string, TipoDte | readonly TipoDte[]>;

type Grupos = typeof GRUPOS_DE_TARJETAS;
/**
 * Accepts nothing but `never`. Were '04' taken out of `otras`, the `Exclude` below would yield
 * '04', which doesn't extend `never`, and the compiler would stop there.
 */
type Ninguno<T extends never> = T;
/** A type named here stands in no group, and nobody could begin it. */
export type TiposSinGrupo = Ninguno<
  Exclude<TipoDte, Grupos['anchas' | 'otras'][number] | Grupos['ultima']>
>;
