/*
 * Shows the month's count and amount, and below them the totals since the beginning with a bar by
 * status. numerosDelMes picks the month's figures and says through propios whether they are the
 * person's own, which changes the title and the labels. Loading hides everything but the title;
 * after it, missing numbers give a warning and dashes, and the historical part is left out.
 */
import { StyleSheet, View } from 'react-native';
import { formatCurrency, formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, BarraEstados, Cargando, Leyenda, Sec, Stats } from '@/ui';
import { app } from '@/ui/tokens';
import { numerosDelMes } from '../reglas/numerosDelMes';
import type { NumerosDelNegocio } from '../servidor';

const LILA = '#B8A3FF';
/**
 * Stands where a figure is unknown, so that a failed reading is not taken for a zero.
 */
const NADIE_SABE = '—';

const cuenta = (n: number) => formatNumber(n, 0);

interface Props {
  /** Null while nobody knows them. */
  numeros: NumerosDelNegocio | null;
  /**
   * Wins over numeros: while it is true the spinner is shown even if there are figures.
   */
  cargando: boolean;
}

/** The month and the whole history of the business; a member sees their own month. */
export function TusNumeros({ numeros, cargando }: Props) {
  // Null exactly when there are no numbers to work from, hence the dashes below.
  const mes = numeros && numerosDelMes(numeros);
  return (
    <>
      <Sec titulo={mes?.propios ? 'Mi resumen' : 'Tu negocio en números'} />
      {cargando ? (
        <Cargando />
      ) : (
        <View style={e.todo}>
          {!numeros && (
            <Aviso tono="warn" icono="sinSenal" titulo="No se pudieron leer tus números">
              Los de abajo no son cero: no se pudieron leer. Revisa tu conexión y vuelve a entrar.
            </Aviso>
          )}
          <Stats
            datos={[
              {
                valor: mes ? cuenta(mes.documentos) : NADIE_SABE,
                etiqueta: mes?.propios
                  ? `Mis facturas · de ${numeros?.invoicesCreated} del equipo`
                  : 'Facturas este mes',
              },
              {
                valor: mes ? formatCurrency(mes.facturado) : NADIE_SABE,
                etiqueta: mes?.propios ? 'Mi facturado este mes' : 'Facturado este mes',
              },
            ]}
          />
          {numeros && <DesdeElInicio numeros={numeros} />}
        </View>
      )}
    </>
  );
}

function DesdeElInicio({ numeros }: { numeros: NumerosDelNegocio }) {
  const { allTimeInvoices, allTimeBilled, allTimeByStatus: estados, allTimeRetornos } = numeros;
  // Without a breakdown by status there is neither bar nor legend. Returns come from a field of
  // their own, not from the statuses. The bar receives the five parts, but the legend drops those
  // at zero except the first: 12 accepted, 0 drafts and 1 rejected, with nothing else, give two
  // entries, and a business with no documents still sees "Aceptados 0".
  const tramos = estados && [
    { nombre: 'Aceptados', peso: estados.accepted, color: app.menta },
    { nombre: 'Pendientes', peso: estados.draft, color: app.ambar },
    { nombre: 'Rechazados', peso: estados.rejected, color: app.rojo },
    { nombre: 'Anulados', peso: estados.anulado, color: app.texto3 },
    { nombre: 'Retornos', peso: allTimeRetornos, color: LILA },
  ];
  return (
    <>
      <Stats
        datos={[
          { valor: cuenta(allTimeInvoices), etiqueta: 'Documentos desde el inicio' },
          { valor: formatCurrency(allTimeBilled), etiqueta: 'Facturado en total' },
        ]}
      />
      {tramos && (
        <View style={e.estados}>
          <BarraEstados tramos={tramos} accessibilityLabel="Tus documentos por estado" />
          {tramos
            .filter(({ peso }, i) => i === 0 || peso > 0)
            .map(({ nombre, peso, color }) => (
              <Leyenda key={nombre} color={color} valor={cuenta(peso)}>
                {nombre}
              </Leyenda>
            ))}
        </View>
      )}
    </>
  );
}

const e = StyleSheet.create({
  todo: { gap: 20 },
  estados: { gap: 10 },
});
