import { useNavigation } from '@react-navigation/native';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import { totalAlCerrar, totalVendido } from '@/lib/caja/cierre';
import type { FilasDelDia } from '@/lib/caja/filasDelDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { formatDiaSV } from '@/lib/utils/fechas/formatFechaSV';
import { Aviso, Boton, Chico, DosBotones, Medidor, Mitad, NoCargo, Renglon, Sec } from '@/ui';
import { COLOR_DE_SENAL, e } from '../estilos';
import { venceLaDeclaracion } from '../reglas/venceLaDeclaracion';
import { Nota } from './Nota';
import type { SaludFiscal } from './useSaludFiscal';

type Mes = NonNullable<SaludFiscal['mes']['datos']>;

function CoberturaDelMes({ mes, hoy }: { mes: Mes | null; hoy: string }) {
  const c = mes?.cobertura;
  return (
    <>
      <Renglon
        concepto="Días con ventas cerrados"
        monto={c ? `${c.diasConCierre}/${c.diasQueDebianCerrar}` : '—'}
      />
      <Medidor
        avance={(c?.porcentaje ?? 100) / 100}
        color={COLOR_DE_SENAL[c?.senal ?? 'verde']}
        alto={8}
        style={e.raya}
      />
      {!!c?.atrasados.length && (
        <Nota>{`${c.dice}: ${c.atrasados.map(formatDiaSV).join(' · ')}`}</Nota>
      )}
      {c?.hoyPendiente && <Chico style={e.junto}>Hoy vendiste y todavía no cierras la caja.</Chico>}
      <Renglon
        concepto="Suma de los cierres"
        monto={mes ? formatCurrency(mes.total) : '—'}
        style={e.junto}
      />
      <Renglon concepto="La declaración vence" monto={venceLaDeclaracion(hoy)} />
    </>
  );
}

interface DeHoy {
  cierres: Mes['deHoy'];
  filas: FilasDelDia;
  deAnoche: boolean;
  alCerrar: () => void;
}

function CierreDeHoy({ cierres, filas, deAnoche, alCerrar }: DeHoy) {
  const [primero, ...otros] = cierres;
  if (!primero)
    return (
      <Boton icono="libro" onPress={alCerrar} style={e.bloque}>
        {deAnoche ? 'Hacer el cierre de anoche' : 'Hacer el cierre de hoy'}
      </Boton>
    );
  const { doc_del, doc_al } = primero;
  const recibos =
    otros.length === 0 && (doc_del || doc_al)
      ? `Recibos ${doc_del || '–'}–${doc_al || '–'} · `
      : '';
  const total = sumarMontos(cierres, totalVendido);
  const ahora = sumarMontos(cierres, (cierre) => {
    const dia = armarDiaDeCaja(filasDelLugar(filas, cierre.location_id));
    return totalAlCerrar(cierre, dia) === null ? totalVendido(cierre) : dia.resumen.total;
  });
  const cambio =
    ahora === total
      ? ''
      : ` al cerrar, y ahora son ${formatCurrency(ahora)}. Para ponerlo al día, ábrelo en el historial y vuelve a contar la caja.`;
  return (
    <Aviso
      tono="ok"
      titulo={otros.length > 0 ? `${cierres.length} cajas cerradas hoy` : 'Caja cerrada hoy'}
      style={e.bloque}
    >
      {recibos + formatCurrency(total) + cambio}
    </Aviso>
  );
}

interface Props {
  carga: SaludFiscal['mes'];
  /** Today's. */
  filas: FilasDelDia;
  /** The drawer that is open is last night's. */
  deAnoche: boolean;
  hoy: string;
  /** The business has a monthly declaration to make. */
  declara: boolean;
  alCerrar: () => void;
}

export function CierresDelMes({
  carga: { datos, error, recargar },
  filas,
  deAnoche,
  hoy,
  declara,
  alCerrar,
}: Props) {
  const navigation = useNavigation();
  const sinLeer = error && (
    <NoCargo
      titulo="No pudimos leer tus cierres"
      alReintentar={recargar}
      style={!declara && e.junto}
    >
      {error}
    </NoCargo>
  );
  return (
    <>
      <Sec titulo={declara ? 'Cierres del mes' : 'Declaración mensual'} />
      {declara ? (
        <>
          {sinLeer || <CoberturaDelMes mes={datos} hoy={hoy} />}
          <DosBotones style={e.junto}>
            <Mitad>
              <Boton
                tamano="m"
                variante="suave"
                onPress={() => navigation.navigate('CierresHistorial')}
              >
                Ver historial
              </Boton>
            </Mitad>
            <Mitad>
              <Boton tamano="m" onPress={() => navigation.navigate('DeclaracionEOE')}>
                Declarar al MH
              </Boton>
            </Mitad>
          </DosBotones>
          <Boton
            variante="texto"
            onPress={() => navigation.navigate('ControlInterno')}
            style={e.junto}
          >
            Control interno (cortes Z)
          </Boton>
        </>
      ) : (
        <>
          <Aviso tono="ok" titulo="Todo facturado">
            Cada venta lleva su propio DTE: no tienes una declaración mensual extra que enviar a
            Hacienda.
          </Aviso>
          {sinLeer}
        </>
      )}
      {/* Unread closes keep nobody from counting: the close itself says when there is one already. */}
      {(datos || error) && (
        <CierreDeHoy cierres={datos?.deHoy ?? []} {...{ filas, deAnoche, alCerrar }} />
      )}
    </>
  );
}
