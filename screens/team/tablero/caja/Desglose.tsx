import { View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { contar } from '@/lib/utils/texto/contar';
import { Chico, Fila, Leyenda, Lista, Raya, Renglon, Sec } from '@/ui';
import { app } from '@/ui/tokens';
import { e } from '../estilos';
import type { DiaLeido } from '../useDiaDelNegocio';

/** "María de los Ángeles" is two names, and is not cut after "de". */
const DOS_NOMBRES = /^\S+( (de|del|la|las|los))* \S+/i;

const DOCUMENTOS = [
  ['aceptados', 'Aceptadas', app.menta],
  ['simplificadas', 'Simplificadas', app.azul],
  ['pendientes', 'Pendientes', app.ambar],
  ['anulados', 'Anuladas', app.rojo],
] as const;

/** The day by document, by person, and against what was bought. */
export function Desglose({ dia: { resumen, purchasesTotal: compras } }: { dia: DiaLeido }) {
  const { documentos, porPersona, total } = resumen;
  return (
    <>
      <Sec titulo="Documentos" />
      <View style={e.pila}>
        {DOCUMENTOS.map(([cuales, nombre, color]) => (
          <Leyenda key={cuales} color={color} valor={String(documentos[cuales])}>
            {nombre}
          </Leyenda>
        ))}
      </View>
      {porPersona.length > 0 && <Sec titulo="Por persona" />}
      <Lista>
        {porPersona.map(({ persona, ventas, monto }) => (
          <Fila
            key={persona}
            avatar={persona}
            titulo={persona.match(DOS_NOMBRES)?.[0] ?? persona}
            detalle={contar(ventas, 'venta', 'ventas')}
            monto={formatCurrency(monto)}
          />
        ))}
      </Lista>
      <Sec titulo="Balance estimado" />
      <Renglon concepto="Ventas" monto={formatCurrency(total)} />
      <Renglon concepto="− Compras" monto={compras === null ? '—' : formatCurrency(compras)} />
      <Raya style={e.raya} />
      <Renglon
        total
        concepto="Neto estimado"
        monto={compras === null ? '—' : formatCurrency(round2(total - compras))}
      />
      {compras === null && <Chico>Las compras de hoy no se pudieron leer.</Chico>}
    </>
  );
}
