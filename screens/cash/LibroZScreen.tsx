import { useMemo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { mesDeHoy } from '@/lib/utils/fechas/mes';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Boton,
  Cab,
  Cargando,
  Cuerpo,
  Estado,
  NoCargo,
  Pantalla,
  Pie,
  Redondo,
  Sec,
  Stats,
  Vacio,
} from '@/ui';
import { useTirar } from '@/ui/marco/useTirar';
import { SelectorDeMes } from '../comunes/SelectorDeMes';
import { Eslabon } from './libroZ/Eslabon';
import { type LibroDelMes, libroDelMes } from './libroZ/reglas/libroDelMes';
import { leerCortesDelMes } from './libroZ/servidor';

type Cadena = LibroDelMes['cadenas'][number];

function Resumen({ libro }: { libro: LibroDelMes }) {
  const { cortes, tiquetes, baseGravadaTotal, hayImposible, problema } = libro;
  return (
    <>
      <Stats
        datos={[
          { valor: String(cortes), etiqueta: cortes === 1 ? 'Corte' : 'Cortes' },
          { valor: conMiles(tiquetes), etiqueta: 'Tiquetes' },
          { valor: formatCurrency(baseGravadaTotal), etiqueta: 'Base al MH' },
        ]}
      />
      {!!problema && (
        <Aviso
          tono={hayImposible ? 'error' : 'warn'}
          titulo={hayImposible ? 'La cadena tiene rangos pisados' : 'La cadena está partida'}
          style={e.problema}
        >
          {problema}
        </Aviso>
      )}
    </>
  );
}

function CabezaDeCadena({ caja, locationId, hayImposible, tiquetesSinDeclarar }: Cadena) {
  const lugar = useLocationStore((s) => s.locations.find(({ id }) => id === locationId)?.name);
  const estado = hayImposible ? (
    <Estado tono="mal">Rangos pisados</Estado>
  ) : tiquetesSinDeclarar > 0 ? (
    <Estado tono="espera">{conMiles(tiquetesSinDeclarar)} sin declarar</Estado>
  ) : (
    <Estado tono="ok">Continua</Estado>
  );
  const nombre = caja ? `Caja ${caja}` : 'Sin número de caja';
  return <Sec chica titulo={lugar ? `${nombre} · ${lugar}` : nombre} derecha={estado} />;
}

const dibujar = ({ item: { cadena, i } }: { item: { cadena: Cadena; i: number } }) => (
  <>
    {i === 0 && <CabezaDeCadena {...cadena} />}
    <Eslabon enlace={cadena.eslabones[i]!} ultimo={i === cadena.eslabones.length - 1} />
  </>
);

/** A month of Z cuts, one chain a register: a missing ticket shows here before it is declared. */
export function LibroZScreen({ navigation, route }: PropsDe<'LibroZ'>) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [mes, setMes] = useState(route.params?.mes ?? mesDeHoy);
  const {
    datos: libro,
    error,
    recargar,
  } = useCarga(
    async () => libroDelMes(empresaId ? await leerCortesDelMes(empresaId, mes) : []),
    [empresaId, mes],
  );
  const tirar = useTirar(recargar);
  const filas = useMemo(
    () => libro?.cadenas.flatMap((cadena) => cadena.eslabones.map((_, i) => ({ cadena, i }))) ?? [],
    [libro],
  );
  const vacio = libro?.cortes === 0 && !error;
  const capturar = () => navigation.navigate('CapturarCorteZ');

  return (
    <Pantalla>
      <Cuerpo fijo style={e.cuerpo}>
        <Cab
          titulo="Libro de cortes Z"
          detalle="La correlatividad, caja por caja"
          derecha={<Redondo icono="camara" etiqueta="Capturar corte Z" onPress={capturar} />}
        />
        <SelectorDeMes mes={mes} alCambiar={setMes} style={e.mes} />
        <FlatList
          data={filas}
          keyExtractor={({ cadena, i }) => cadena.eslabones[i]!.corte.id}
          renderItem={dibujar}
          initialNumToRender={5}
          maxToRenderPerBatch={2}
          windowSize={5}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={e.lista}
          refreshControl={tirar}
          ListHeaderComponent={
            <>
              {!!error && (
                <NoCargo titulo="No se pudo leer el libro" alReintentar={recargar} style={e.fallo}>
                  {error}
                </NoCargo>
              )}
              {!libro && !error && <Cargando />}
              {!!libro?.cortes && <Resumen libro={libro} />}
              {vacio && (
                <Vacio
                  arte="vacioFacturas"
                  titulo="El libro está vacío"
                  texto="Cada corte Z que captures se encadena con el anterior de su caja. Cuando falte un tiquete entre dos, la cadena se va a ver partida, antes de que lo vea Hacienda."
                  style={e.vacio}
                />
              )}
            </>
          }
        />
      </Cuerpo>
      {vacio && (
        <Pie>
          <Boton variante="verde" icono="camara" onPress={capturar}>
            Capturar el primer corte
          </Boton>
        </Pie>
      )}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  cuerpo: { paddingBottom: 0 },
  mes: { marginBottom: 18 },
  lista: { paddingBottom: 48 },
  problema: { marginTop: 20 },
  fallo: { marginBottom: 20 },
  vacio: { marginTop: 32 },
});
