import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { Chico, Icono, Pastilla } from '@/ui';
import { app, letra, medidas, tabular } from '@/ui/tokens';
import { type Enlace, esRotura, type Revision } from './reglas/cadena';
import type { CorteDelLibro } from './reglas/libroDelMes';

const COLORES: Record<Revision['continuidad'], string> = {
  continuo: app.menta,
  imposible: app.rojo,
  sin_anterior: app.texto3,
  hueco: app.ambar,
  fuera_de_orden: app.ambar,
};

function TarjetaDeCorte({ corte }: { corte: CorteDelLibro }) {
  const { fecha, numeroZ, veredicto, origen, notas } = corte;
  return (
    <View style={e.tarjeta}>
      <View style={e.extremos}>
        <View>
          <Text style={letra.filaTitulo}>{fecha}</Text>
          {numeroZ !== null && <Chico>Corte Z {numeroZ}</Chico>}
        </View>
        <View style={e.derecha}>
          <Text style={letra.monto}>{formatCurrency(corte.baseGravada ?? corte.ventaGravada)}</Text>
          <Chico>base gravada</Chico>
        </View>
      </View>
      <View style={e.fila}>
        <Text style={[letra.valor, tabular]}>{conMiles(corte.docDel)}</Text>
        <View style={e.tramo} />
        <Text style={[letra.valor, tabular]}>{conMiles(corte.docAl)}</Text>
        <Pastilla>{conMiles(corte.cantidad)} tiquetes</Pastilla>
      </View>
      {(veredicto === 'revisar' || origen === 'manual' || !!notas) && (
        <View style={e.fila}>
          {veredicto === 'revisar' && (
            <Pastilla tono="espera" icono="alerta">
              a revisar
            </Pastilla>
          )}
          <Pastilla icono={origen === 'foto' ? 'camara' : 'lapiz'}>
            {origen === 'foto' ? 'foto' : 'a mano'}
          </Pastilla>
        </View>
      )}
      {!!notas && <Chico numberOfLines={2}>{notas}</Chico>}
    </View>
  );
}

interface Props {
  enlace: Enlace<CorteDelLibro>;
  ultimo: boolean;
}

/** One cut on its register's chain; where the chain breaks, it says why. */
export const Eslabon = memo(function Eslabon({ enlace, ultimo }: Props) {
  const color = COLORES[enlace.revision.continuidad];
  const roto = esRotura(enlace);
  return (
    <View style={e.eslabon}>
      <View style={e.riel}>
        <View style={[e.aro, { borderColor: color }]} />
        {!ultimo &&
          (roto ? [0, 1, 2, 3] : [0]).map((trazo) => (
            <View key={trazo} style={[e.trazo, roto && { backgroundColor: color }]} />
          ))}
      </View>
      <View style={e.contenido}>
        {roto && (
          <View style={[e.rotura, { borderColor: color }]}>
            <Icono nombre="alerta" tamano={18} color={color} />
            <Chico style={[e.dice, { color }]}>{enlace.revision.dice}</Chico>
          </View>
        )}
        <TarjetaDeCorte corte={enlace.corte} />
      </View>
    </View>
  );
});

const e = StyleSheet.create({
  eslabon: { flexDirection: 'row', gap: 12 },
  riel: { alignItems: 'center', gap: 6, paddingBottom: 6 },
  aro: { width: 14, height: 14, borderRadius: 7, borderWidth: 3 },
  trazo: { flex: 1, width: 2, borderRadius: 1, backgroundColor: app.linea3 },
  contenido: { flex: 1, minWidth: 0, gap: 8, paddingBottom: 12 },
  rotura: {
    flexDirection: 'row',
    gap: 8,
    padding: 12,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderStyle: 'dashed',
  },
  dice: { flex: 1 },
  tarjeta: { gap: 10, padding: 14, borderRadius: medidas.radioAviso, backgroundColor: app.s1 },
  extremos: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  derecha: { alignItems: 'flex-end' },
  fila: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  tramo: { flex: 1, height: 1, backgroundColor: app.linea3 },
});
