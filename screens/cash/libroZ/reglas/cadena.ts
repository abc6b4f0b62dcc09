/** A register numbers its tickets without a gap, and its Z counter only goes up. */
import { contar } from '@/lib/utils/texto/contar';

/**
 * Both ends of the range belong to the cut, so 1–10 holds ten tickets. `fecha` is compared as
 * text, which follows the calendar only while it is written year, month, day with leading zeros.
 */
export interface Corte {
  numeroZ: number | null;
  docDel: number;
  docAl: number;
  fecha: string;
  caja?: string | null;
  locationId?: string | null;
}

export interface Revision {
  continuidad: 'sin_anterior' | 'fuera_de_orden' | 'imposible' | 'continuo' | 'hueco';
  /**
   * This and `cortesSinRegistrar` are above 0 only in a `hueco`; an `imposible` cut reports 0 for
   * both.
   */
  tiquetesSinDeclarar: number;
  cortesSinRegistrar: number;
  /**
   * Independent of `continuidad`: a cut can be `continuo` and still carry it.
   */
  avisoDeFecha: string | null;
  dice: string;
  queHacer: string | null;
}

export const cortesQueNoEstan = (cuantos: number): string =>
  `${contar(cuantos, 'corte Z no está', 'cortes Z no están')} en el libro.`;

/**
 * The order of the cases matters. A cut wholly before the other also meets `del <=
 * anterior.docAl`, so it must leave first: for 1–99 against 100–200 the overlap would run from 100
 * to 99, which is 0 tickets. Gaps are counted last, once neither count can be negative.
 */
export function revisarContraElAnterior(anterior: Corte | null, corte: Corte): Revision {
  const { docDel: del, docAl: al, numeroZ: z, fecha } = corte;
  // Dates are only compared when the tickets advance; an older or overlapping cut gets its own
  // message.
  const avisoDeFecha =
    anterior && del > anterior.docAl && fecha < anterior.fecha
      ? `Los tiquetes avanzan (${anterior.docAl} → ${del}) pero la fecha retrocede (${anterior.fecha} → ${fecha}). Una de las dos se leyó mal: una fecha equivocada archiva el corte en otro día, y si cambia de mes va en otra declaración.`
      : null;
  const es = (continuidad: Revision['continuidad'], dice: string, queHacer: string | null) => ({
    continuidad,
    tiquetesSinDeclarar: 0,
    cortesSinRegistrar: 0,
    avisoDeFecha,
    dice,
    queHacer,
  });

  if (!anterior)
    return es(
      'sin_anterior',
      `Es el primer corte Z de esta caja en el libro. Del ${del} al ${al}.`,
      del > 1
        ? `El libro arranca en el tiquete ${del}. Los anteriores no están acá — si ya los declaraste, quedan como estaban.`
        : null,
    );
  const rangoAnterior = `${anterior.docDel}–${anterior.docAl}`;
  if (al < anterior.docDel)
    return es(
      'fuera_de_orden',
      `Este corte (${del}–${al}) va antes del último del libro (${rangoAnterior}).`,
      'Puede ser un corte viejo que estás capturando ahora, o que esta caja reinicie su numeración cada día. Si reinicia, sus tiquetes se repiten mes a mes y el MH exige numeración correlativa y única: eso se resuelve con la resolución de la máquina, no acá.',
    );
  if (del <= anterior.docAl) {
    const [desde, hasta] = [Math.max(anterior.docDel, del), Math.min(anterior.docAl, al)];
    return es(
      'imposible',
      `Los tiquetes ${desde}–${hasta} ya están en el corte anterior (${rangoAnterior}). Son ${contar(hasta - desde + 1, 'tiquete repetido', 'tiquetes repetidos')}.`,
      'Revisa la cinta: un tiquete no puede estar en dos cortes. Declararlo así le informa dos veces la misma venta al Ministerio de Hacienda.',
    );
  }
  // Unless both numbers are known the counter says nothing and this is 0. After Z 145, 148 gives
  // 2, 146 gives 0, and a repeated 145 gives -1, the impossible case below.
  const cortesSinRegistrar = z === null || anterior.numeroZ === null ? 0 : z - anterior.numeroZ - 1;
  if (cortesSinRegistrar < 0)
    return es(
      'imposible',
      `Este corte dice ser el Z ${z} y el anterior ya era el Z ${anterior.numeroZ}. El contador de la caja no retrocede.`,
      'Confirma el número de corte en la cinta, o si es de otra caja registradora.',
    );

  const tiquetesSinDeclarar = del - anterior.docAl - 1;
  const empalme = `terminó en ${anterior.docAl} y éste arranca en ${del}.`;
  // A gap in either count is enough. With the tickets in sequence and only cuts missing, the text
  // begins at "Y".
  const faltas = [
    tiquetesSinDeclarar > 0 &&
      `Faltan ${contar(tiquetesSinDeclarar, 'tiquete', 'tiquetes')} entre los dos cortes: el anterior ${empalme}`,
    cortesSinRegistrar > 0 && `Y ${cortesQueNoEstan(cortesSinRegistrar)}`,
  ].filter(Boolean);
  if (faltas.length === 0)
    return es(
      'continuo',
      `Sigue exacto al anterior: ${empalme}${z === null ? '' : ` Corte Z ${z}.`}`,
      null,
    );
  return {
    ...es(
      'hueco',
      faltas.join(' '),
      'Escribe qué pasó con esos números antes de declarar. Si hubo ventas que no están acá, el hueco lo ve una fiscalización.',
    ),
    tiquetesSinDeclarar,
    cortesSinRegistrar,
  };
}

export interface Enlace<C extends Corte> {
  corte: C;
  revision: Revision;
}

/**
 * `fuera_de_orden`, `imposible` and `hueco` are breaks; starting a chain is not.
 */
export const esRotura = ({ revision: { continuidad } }: Enlace<Corte>): boolean =>
  continuidad !== 'continuo' && continuidad !== 'sin_anterior';

/** What breaks these links, summed up. */
export const faltasDe = (eslabones: readonly Enlace<Corte>[]) => ({
  tiquetesSinDeclarar: eslabones.reduce((n, { revision }) => n + revision.tiquetesSinDeclarar, 0),
  cortesSinRegistrar: eslabones.reduce((n, { revision }) => n + revision.cortesSinRegistrar, 0),
  hayImposible: eslabones.some(({ revision }) => revision.continuidad === 'imposible'),
});

/** One chain for each place and register: two shops may both have a "Caja 01". */
export function cadenaDelLibro<C extends Corte>(cortes: readonly C[]) {
  const porCaja = new Map<string, C[]>();
  // Sorts a copy, since `cortes` belongs to the caller. The order is by first ticket and not by
  // date, which is what lets a date that goes back show up as a warning.
  for (const corte of [...cortes].sort((a, b) => a.docDel - b.docDel)) {
    // A null place or register counts as an empty one, so cuts without either share a chain.
    const clave = `${corte.locationId ?? ''}/${corte.caja ?? ''}`;
    if (!porCaja.has(clave)) porCaja.set(clave, []);
    porCaja.get(clave)!.push(corte);
  }
  return [...porCaja]
    .map(([clave, suyos]) => {
      // `suyos` has at least one cut, because a list enters the map together with its first one.
      const { caja = null, locationId = null } = suyos[0]!;
      // Only the neighbour in ticket order is compared; the first cut gets null and becomes
      // `sin_anterior`.
      const eslabones = suyos.map((corte, i) => ({
        corte,
        revision: revisarContraElAnterior(suyos[i - 1] ?? null, corte),
      }));
      return { clave, caja, locationId, eslabones, ...faltasDe(eslabones) };
    })
    .sort((a, b) => (a.caja ?? '').localeCompare(b.caja ?? '') || a.clave.localeCompare(b.clave));
}

export const huecosDelLibro = <C extends Corte>(cortes: readonly C[]): Enlace<C>[] =>
  cadenaDelLibro(cortes).flatMap(({ eslabones }) => eslabones.filter(esRotura));
