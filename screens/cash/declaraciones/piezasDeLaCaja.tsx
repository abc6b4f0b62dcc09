/*
 * Draws the parts of a register's month: its standing, what is left out, the row of one day and
 * the tax split. They all read the object that `mesDeLaCaja` builds, so the rules on what counts
 * as declared, doubtful or new live there and these parts only choose wording and tone. They hold
 * no state, and the two buttons hand control back through callbacks.
 */
import { MAX_ITEMS_EOE, MES_SIN_TERMINAR } from '@/lib/caja/declaracion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Carta, Fila, Raya, Renglon, Sec, Stats } from '@/ui';
import { e } from '../estilos';
import {
  avisoDeDesplazadas,
  type MesDeLaCaja,
  type RenglonDelMes,
  variasFechas,
} from './reglas/mesDeLaCaja';

interface Props {
  /**
   * The whole month, because the notices draw on its days, its items and its comparison with what
   * was declared.
   */
  caja: MesDeLaCaja;
  /**
   * Decided by the caller; nothing here looks at the calendar.
   */
  sinTerminar: boolean;
  /**
   * Runs from the button of the notice on days that can't be declared, the only notice here with
   * an action.
   */
  alVerElLibro: () => void;
}

/** How a register's month stands, and what there is to know before it is declared. */
export function EstadoDeLaCaja({ caja, sinTerminar, alVerElLibro }: Props) {
  // `faltan` stays at 0 until something of the month has been declared, so its warning appears
  // together with the "already declared" notice and qualifies it.
  const { dias, items, rechazados, superaElTope, declarado, faltan } = caja;
  // Both are lists of dates. `enDuda` holds days waiting for a correction, `cambiaron` days
  // already declared whose tickets or amounts now differ.
  const { enDuda, cambiaron } = caja;
  // Only the first refused day is spelled out; the title gives the count of them. With an empty
  // list this is undefined, and the notice is skipped.
  const [rechazado] = rechazados;
  // The notices don't exclude each other, so several can be stacked. The middle figure counts the
  // items of the whole month, not just those still to send: with 12 declared and 2 new it shows 14
  // while the warning says 2. The last figure adds refused and doubtful days, so 2 and 1 give 3.
  return (
    <>
      <Stats
        style={e.titulo}
        datos={[
          { valor: String(dias.length), etiqueta: dias.length === 1 ? 'Corte' : 'Cortes' },
          { valor: `${items.length}/${MAX_ITEMS_EOE}`, etiqueta: 'Se declaran' },
          { valor: String(rechazados.length + enDuda.length), etiqueta: 'Por resolver' },
        ]}
      />
      {declarado && (
        <Aviso tono="ok" icono="check" titulo="Ya declarado este mes" style={e.bloque}>
          Hacienda ya aceptó un EOE de este período.
        </Aviso>
      )}
      {faltan > 0 && (
        <Aviso
          tono="warn"
          icono="alerta"
          titulo={faltan === 1 ? 'Falta declarar un corte' : `Falta declarar ${faltan} cortes`}
          style={e.junto}
        >
          Lo que se registró después de la declaración no ha llegado a Hacienda. Declara otra vez:
          sólo se envía lo que falta.
        </Aviso>
      )}
      {cambiaron.length > 0 && (
        <Aviso
          tono="error"
          icono="alerta"
          titulo={
            cambiaron.length === 1
              ? 'Un día ya declarado cambió'
              : `${cambiaron.length} días ya declarados cambiaron`
          }
          style={e.junto}
        >
          {`Hacienda recibió otros tiquetes o montos de estas fechas: ${variasFechas(cambiaron)}. Esos tiquetes no se pueden declarar otra vez: revísalo con tu contador.`}
        </Aviso>
      )}
      {enDuda.length > 0 && (
        <Aviso
          tono="warn"
          icono="alerta"
          titulo={
            enDuda.length === 1
              ? 'Un día no se declara todavía'
              : `${enDuda.length} días no se declaran todavía`
          }
          style={e.junto}
        >
          {`El corte Z y el cierre de caja no tienen ningún tiquete en común (${variasFechas(enDuda)}). Si son de dos cajas, captura también el corte Z de la otra; si son de la misma, corrige los números en el cierre. Los demás días sí se declaran.`}
        </Aviso>
      )}
      {sinTerminar && (
        <Aviso tono="warn" icono="calendario" style={e.bloque}>
          {MES_SIN_TERMINAR}
        </Aviso>
      )}
      {rechazado && (
        <Aviso
          tono="error"
          icono="alerta"
          titulo={
            rechazados.length === 1
              ? 'Hay un día que no se puede declarar'
              : `Hay ${rechazados.length} días que no se pueden declarar`
          }
          accion={{ texto: 'Ver', onPress: alVerElLibro }}
          style={e.junto}
        >
          {`${rechazado.fecha}: ${rechazado.motivo}`}
        </Aviso>
      )}
      {superaElTope && (
        <Aviso tono="warn" icono="alerta" titulo={`Más de ${MAX_ITEMS_EOE} ítems`} style={e.junto}>
          {`Un evento admite como máximo ${MAX_ITEMS_EOE}: hay que dividir el período en varios EOE.`}
        </Aviso>
      )}
    </>
  );
}

interface PropsDeFuera {
  /**
   * Narrowed to the three lists of dates used here, so it can be drawn without the rest of the
   * month.
   */
  caja: Pick<MesDeLaCaja, 'desplazadas' | 'yaDeclaradas' | 'enPruebas'>;
  /**
   * Opens the way to enter a Z cut for a day closed in practice. Once a real source tells that
   * day, `mesDeLaCaja` drops it from `enPruebas` and the notice goes away.
   */
  alCapturar: () => void;
}

/** What the month's declaration leaves out, and why. */
export function FueraDelMes({ caja, alCapturar }: PropsDeFuera) {
  const { desplazadas, yaDeclaradas, enPruebas } = caja;
  // Each list has its own notice, and with all three empty nothing is drawn. The first two only
  // inform; the practice one warns, because real sales could be missing from the month.
  return (
    <>
      {desplazadas.length > 0 && (
        <Aviso tono="info" icono="info" titulo="Un mismo día en dos lugares" style={e.junto}>
          {avisoDeDesplazadas(desplazadas)}
        </Aviso>
      )}
      {yaDeclaradas.length > 0 && (
        <Aviso tono="info" icono="info" titulo="Ya declarado con otra fecha" style={e.junto}>
          {`Los tiquetes de estos cortes Z ya llegaron a Hacienda con el cierre de su día: ${variasFechas(yaDeclaradas)}.`}
        </Aviso>
      )}
      {enPruebas.length > 0 && (
        <Aviso
          tono="warn"
          titulo={
            enPruebas.length === 1
              ? 'Un día se cerró en Pruebas'
              : `${enPruebas.length} días se cerraron en Pruebas`
          }
          accion={{ texto: 'Capturar', onPress: alCapturar }}
          style={e.junto}
        >
          {`Quedan fuera, como práctica: ${variasFechas(enPruebas)}. Si hubo ventas de verdad, captura su corte Z y entran en el mes.`}
        </Aviso>
      )}
    </>
  );
}

/**
 * Height of a day's row before extra lines of detail; `altoDeMas` gives what a longer text adds.
 */
export const ALTO_DEL_DIA = 66;
/**
 * Added once per extra line, estimated from the text's length: 20 characters a line for a reason,
 * 27 for a plain detail. A reason of 65 characters gives floor(65 / 20) = 3 lines, so 54 more; a
 * detail of 45 gives floor(45 / 27) = 1, so 18. A change in the row's font or width calls for new
 * divisors.
 */
const ALTO_DEL_RENGLON = 18;

/** The lines of its detail beyond the first, as they break on a narrow phone. */
export const altoDeMas = ({ motivo, detalle }: RenglonDelMes): number =>
  Math.floor(motivo ? motivo.length / 20 : detalle.length / 27) * ALTO_DEL_RENGLON;

/**
 * `motivo` decides icon, colour, text and status together, so a row can't look ready and refused
 * at once. The reason takes the place of the detail instead of joining it, and `altoDeMas`
 * measures by the same choice: change both together.
 */
export const dibujarDia = ({ titulo, motivo, detalle, vendido }: RenglonDelMes) => (
  <Fila
    icono={motivo ? 'alerta' : 'check'}
    color={motivo ? 'rojo' : 'verde'}
    titulo={titulo}
    detalle={motivo ?? detalle}
    detalleLibre
    monto={formatCurrency(vendido)}
    estado={
      motivo ? { tono: 'mal', texto: 'No se puede declarar' } : { tono: 'ok', texto: 'Listo' }
    }
    style={e.todo}
  />
);

/**
 * Shows amounts already worked out by `mesDeLaCaja` and adds nothing up itself, so the lines and
 * the total can't drift apart through a second rounding here.
 */
export function DesgloseDeLaCaja({ caja }: { caja: MesDeLaCaja }) {
  const { baseGravadaTotal, iva, exentaTotal, noSujetaTotal, total } = caja;
  // Taxed sales and IVA are shown even at zero, while exempt and non-subject sales appear only
  // above zero. With 100.00 taxed, 13.00 of IVA and 5.00 exempt, the total reads 118.00 and the
  // non-subject line is absent.
  return (
    <>
      <Sec chica titulo="Desglose fiscal" />
      <Carta>
        <Renglon concepto="Gravada (sin IVA)" monto={formatCurrency(baseGravadaTotal)} />
        <Renglon concepto="IVA 13%" monto={formatCurrency(iva)} />
        {exentaTotal > 0 && <Renglon concepto="Exenta" monto={formatCurrency(exentaTotal)} />}
        {noSujetaTotal > 0 && (
          <Renglon concepto="No sujeta" monto={formatCurrency(noSujetaTotal)} />
        )}
        <Raya style={e.raya} />
        <Renglon total concepto="Total a declarar" monto={formatCurrency(total)} />
      </Carta>
    </>
  );
}
