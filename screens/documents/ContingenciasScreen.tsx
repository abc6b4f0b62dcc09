import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { Aviso, BarraDeAbajo, Cargando, Cuerpo, H1, NoCargo, Pantalla, useSenalDeRed } from '@/ui';
import { EnCalma } from './contingencia/EnCalma';
import { EventoActivo } from './contingencia/EventoActivo';
import { EventosAnteriores } from './contingencia/EventosAnteriores';
import { HojaDeActivacion } from './contingencia/HojaDeActivacion';
import { Informada } from './contingencia/Informada';
import { useContingencias } from './contingencia/useContingencias';

/** The times in which documents go to the client without their seal, and their report to the authority. */
export function ContingenciasScreen({ navigation }: PropsDe<'Contingencia'>) {
  const senal = useSenalDeRed();
  const {
    eventos,
    error,
    loadEvents,
    activo,
    cuenta,
    porSalir,
    informe,
    cerrarProcesada,
    ocupado,
    confirmarContingencia,
    finalizar,
  } = useContingencias();
  const [eligiendo, setEligiendo] = useState(false);
  // Without a signal the screen says just that; otherwise events that were not read are not "all is well".
  const enCalma = !activo && (!!eventos || (!!error && senal === 'espera'));
  const rechazado = eventos?.some(({ end_time, status }) => end_time && status === 'error');

  return (
    <Pantalla>
      {/* Each state begins at its top. */}
      <Cuerpo key={informe ? 'informe' : (activo?.id ?? 'calma')} conBarra>
        {informe ? (
          <Informada
            resultado={informe.resultado}
            alCerrar={cerrarProcesada}
            alVerFacturas={() => {
              cerrarProcesada();
              navigation.navigate('MisFacturas');
            }}
          />
        ) : (
          <>
            {activo ? (
              <EventoActivo
                evento={activo}
                cuenta={cuenta ?? null}
                ocupado={ocupado}
                alFinalizar={() => finalizar(activo)}
              />
            ) : (
              <H1>Contingencia</H1>
            )}
            {!!porSalir && (
              <Aviso
                icono="reloj"
                titulo={
                  porSalir === 1
                    ? 'Queda 1 documento por sellar'
                    : `Quedan ${conMiles(porSalir)} documentos por sellar`
                }
                style={e.aviso}
              >
                {rechazado
                  ? 'Hacienda no aceptó el informe. Toca abajo el evento con error para reintentar.'
                  : 'Se están enviando a Hacienda, también si sales de aquí o cierras la app.'}
              </Aviso>
            )}
            {!eventos && !error && <Cargando alto={320} />}
            {enCalma && (
              <EnCalma
                senal={senal}
                quedanPorSellar={!!porSalir}
                ocupado={ocupado}
                alActivar={() => setEligiendo(true)}
              />
            )}
            {!!error && (
              <NoCargo
                titulo="No se pudieron cargar los eventos de contingencia"
                alReintentar={loadEvents}
                style={e.aviso}
              >
                {error}
              </NoCargo>
            )}
            <EventosAnteriores
              eventos={eventos?.filter(({ end_time }) => end_time) ?? []}
              ocupado={ocupado}
              alReintentar={finalizar}
            />
          </>
        )}
      </Cuerpo>
      <BarraDeAbajo activa="Contingencia" senal={activo ? 'espera' : senal} />
      {eligiendo && (
        <HojaDeActivacion
          alCerrar={() => setEligiendo(false)}
          alActivar={(causa, detalle) => {
            setEligiendo(false);
            confirmarContingencia(causa, detalle);
          }}
        />
      )}
    </Pantalla>
  );
}

const e = StyleSheet.create({ aviso: { marginTop: 18 } });
