import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { mesDeHoy, nombreDelMes } from '@/lib/utils/fechas/mes';
import { contar } from '@/lib/utils/texto/contar';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import {
  Boton,
  Cab,
  Cargando,
  Chico,
  Cuerpo,
  DosBotones,
  Fila,
  Grupo,
  Mitad,
  NoCargo,
  Pantalla,
  Redondo,
  Segmento,
  Titular,
  Vacio,
} from '@/ui';
import { Bloque, Reintentar } from './reportes/Bloque';
import { PERIODOS, type Periodo } from './reportes/cifras';
import { Comisiones, Jornadas, UltimaPlanilla } from './reportes/Equipo';
import { abrirLibros, IvaDelMes, ParaElContador, ResumenFiscal } from './reportes/Impuestos';
import { Ingresos } from './reportes/Ingresos';
import { LoQueMasMueve } from './reportes/LoQueMasMueve';
import { leerCierresDelMes } from './reportes/servidor';
import { useReporte } from './reportes/useReporte';
import { ComoTePagan, CuandoVendes, TusDocumentos } from './reportes/Ventas';

const OPCIONES = PERIODOS.map(({ etiqueta }, valor) => ({ valor, etiqueta }));

/** The owner's figures of a period; the team sees only the month's cash closes. */
export function ReportesScreen({ navigation }: PropsDe<'Reportes'>) {
  const empresa = useProfileStore((s) => s.company);
  const { esDueno, esMiembro } = useRol();
  const [elegido, setElegido] = useState(1);
  const [dimension, setDimension] = useState(0);
  const periodo: Periodo = PERIODOS[elegido] ?? PERIODOS[1];
  const { analisis, resto, error, recargar } = useReporte(esDueno ? empresa : null, periodo.dias);
  const cierres = useCarga(
    async () => empresa && leerCierresDelMes(empresa),
    [empresa?.id, empresa?.mh_environment],
  );
  const { bloques, vendido } = resto;
  const mes = mesDeHoy();

  const reintentar = () => Promise.all([recargar(), cierres.recargar()]);
  const handleRefresh = async () => {
    await useProfileStore.getState().loadCompany();
    await reintentar();
  };
  const conContenido = esMiembro || !!analisis;
  return (
    <Pantalla>
      <Cuerpo alRecargar={handleRefresh}>
        <Cab
          derecha={
            esDueno && (
              <Redondo
                icono="externo"
                etiqueta="Reportes para tu contador, en la web"
                onPress={abrirLibros}
              />
            )
          }
        />
        <Titular style={e.aparte}>Reportes</Titular>
        {!esMiembro && (
          <Segmento
            etiqueta="Período"
            opciones={OPCIONES}
            valor={elegido}
            alCambiar={setElegido}
            style={e.aparte}
          />
        )}
        {!conContenido && !error && (
          <>
            <Cargando alto={160} />
            <Chico style={e.centrado}>Analizando tus datos…</Chico>
          </>
        )}
        {!conContenido && !!error && (
          <Vacio titulo="No se pudieron cargar tus reportes" texto={error} style={e.fallo}>
            <Boton onPress={reintentar}>Reintentar</Boton>
          </Vacio>
        )}
        <Reintentar value={reintentar}>
          {analisis && (
            <>
              {!!error && (
                <NoCargo
                  titulo="Estas cifras son de la última lectura"
                  alReintentar={reintentar}
                  style={e.aparte}
                >
                  {error}
                </NoCargo>
              )}
              <Ingresos analisis={analisis} periodo={periodo} />
              <IvaDelMes mes={mes} iva={bloques?.iva} />
              <ResumenFiscal resumen={analisis.resumen} frase={periodo.frase} vendido={vendido} />
              <CuandoVendes horas={bloques?.horas} />
              <ComoTePagan pagos={bloques?.pagos} />
              <LoQueMasMueve resto={resto} elegida={dimension} alElegir={setDimension} />
              <TusDocumentos estados={bloques?.estados} />
              <Comisiones vendedores={bloques?.vendedores} />
              {bloques && <Jornadas jornadas={bloques.jornadas} />}
              {bloques && <UltimaPlanilla planilla={bloques.planilla} />}
              <ParaElContador mes={mes} />
            </>
          )}
          {conContenido && (
            <>
              <Bloque
                titulo="Cierres de caja"
                nota={nombreDelMes(mes)}
                datos={cierres.datos ?? (cierres.error ? null : undefined)}
              >
                {({ cuantos, total }) => (
                  <Grupo>
                    <Fila
                      icono="caja"
                      titulo={`${contar(cuantos, 'cierre', 'cierres')} este mes`}
                      tituloLibre
                      detalle="De todas tus cajas"
                      monto={formatCurrency(total)}
                    />
                  </Grupo>
                )}
              </Bloque>
              <DosBotones style={e.aparte}>
                <Mitad>
                  <Boton variante="suave" onPress={() => navigation.navigate('CierresHistorial')}>
                    Ver cierres
                  </Boton>
                </Mitad>
                <Mitad>
                  <Boton onPress={() => navigation.navigate('CierreDeCaja')}>Cerrar hoy</Boton>
                </Mitad>
              </DosBotones>
            </>
          )}
        </Reintentar>
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  aparte: { marginTop: 14 },
  centrado: { textAlign: 'center', marginTop: -56 },
  fallo: { marginTop: 60 },
});
