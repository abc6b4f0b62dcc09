import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { contar } from '@/lib/utils/texto/contar';
import { useProfileStore } from '@/stores/useProfileStore';
import { BorrarBusqueda, Busca, Cab, Cargando, Chico, Chip, Chips, NoCargo, Pantalla } from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { useFadeIn } from '@/ui/movimiento/animaciones';
import { HojaDeEntrega } from './entrega/HojaDeEntrega';
import { AnularSimplificada } from './lista/AnularSimplificada';
import { ALTO_DE_FILA, altoDeLaNota, FilaDeFactura } from './lista/FilaDeFactura';
import { FILTROS, type FilaDeLista, filtrar, TODAS } from './lista/filas';
import { HojaDeSimplificada } from './lista/HojaDeSimplificada';
import { SinDocumentos } from './lista/SinDocumentos';
import { POR_LECTURA } from './lista/servidor';
import { useDocumentos } from './lista/useDocumentos';
import { usePreguntaPorSuDinero } from './suVenta/usePreguntaPorSuDinero';

type Hoja = 'opciones' | 'entrega' | 'anular';

const claveDe = ({ id }: FilaDeLista) => id;

/** What the business has issued, newest first. Simplified invoices are handled here, the rest in their detail. */
export function MisFacturasScreen({ navigation }: PropsDe<'MisFacturas'>) {
  const empresa = useProfileStore((s) => s.company);
  const [busqueda, setBusqueda] = useState('');
  const [filtro, setFiltro] = useState(TODAS);
  const [abierta, setAbierta] = useState<{ id: string; hoja: Hoja } | null>(null);
  const { filas, error, faltas, hayMas, buscando, recargar } = useDocumentos(empresa, busqueda);
  const suDinero = usePreguntaPorSuDinero(recargar);
  const { animatedStyle } = useFadeIn(600, 100);

  const filtradas = useMemo(
    () => filtrar(filas ?? [], filtro, busqueda),
    [filas, filtro, busqueda],
  );
  // The key or the chip answers at once; the rows follow.
  const visibles = useDeferredValue(filtradas);
  const hoy = diaSV(Date.now());
  const abrir = useCallback(
    ({ id, fsv }: FilaDeLista) =>
      fsv
        ? setAbierta({ id, hoja: 'opciones' })
        : navigation.navigate('InvoiceDetail', { invoiceId: id }),
    [navigation],
  );
  const mandar = useCallback(
    ({ id, fsv }: FilaDeLista) =>
      fsv
        ? setAbierta({ id, hoja: 'entrega' })
        : navigation.navigate('InvoiceDetail', { invoiceId: id, autoShare: 'whatsapp' }),
    [navigation],
  );
  const dibujar = useCallback(
    (fila: FilaDeLista) => (
      <FilaDeFactura fila={fila} hoy={hoy} alAbrir={abrir} alMandar={mandar} />
    ),
    [hoy, abrir, mandar],
  );

  const fsv = abierta && filas?.find(({ id }) => id === abierta.id)?.fsv;
  const pasarA = (hoja: Hoja) => () => setAbierta((antes) => antes && { ...antes, hoja });
  const cerrar = () => setAbierta(null);
  const esperando = (!filas && !error) || buscando;
  const sinNada = !!filas && !esperando && filtradas.length === 0;
  return (
    <Pantalla>
      <Animated.View style={[e.llena, animatedStyle]}>
        <ListaLarga
          filas={visibles}
          claveDe={claveDe}
          alto={ALTO_DE_FILA}
          altoDeMas={altoDeLaNota}
          dibujar={dibujar}
          alRecargar={recargar}
          cabeza={
            <View style={e.cabeza}>
              <Cab titulo="Mis facturas" />
              {filas && (
                <>
                  <Busca
                    value={busqueda}
                    onChangeText={setBusqueda}
                    placeholder="Busca por cliente o número"
                    autoCapitalize="none"
                    fin={
                      busqueda !== '' && (
                        <BorrarBusqueda
                          etiqueta="Borrar la búsqueda"
                          onPress={() => setBusqueda('')}
                        />
                      )
                    }
                  />
                  <Chips etiqueta="Filtrar por estado">
                    {FILTROS.map((uno) => (
                      <Chip key={uno.nombre} activo={uno === filtro} onPress={() => setFiltro(uno)}>
                        {uno.nombre}
                      </Chip>
                    ))}
                  </Chips>
                </>
              )}
              {(!!error || faltas.length > 0) && (
                <NoCargo
                  titulo={error ? 'No se pudieron cargar las facturas' : 'La lista está incompleta'}
                  alReintentar={recargar}
                >
                  {error ?? faltas.join(' ')}
                </NoCargo>
              )}
              {visibles.length > 0 && (
                <Chico>{contar(visibles.length, 'documento', 'documentos')}</Chico>
              )}
            </View>
          }
          vacia={
            empresa && sinNada && !faltas.length ? (
              <SinDocumentos empresa={empresa} filtro={filtro} busqueda={busqueda} />
            ) : null
          }
          pie={
            esperando ? (
              <Cargando />
            ) : hayMas && !busqueda.trim() && (sinNada || visibles.length > 0) ? (
              <Chico
                style={e.pie}
              >{`Aquí están los ${POR_LECTURA} más recientes. Los anteriores aparecen al buscarlos por cliente o número.`}</Chico>
            ) : null
          }
        />
      </Animated.View>
      {fsv && abierta.hoja === 'opciones' && (
        <HojaDeSimplificada
          fsv={fsv}
          preguntarPorSuDinero={suDinero.preguntar}
          alEnviar={pasarA('entrega')}
          alAnular={pasarA('anular')}
          alCerrar={cerrar}
        />
      )}
      {fsv && abierta.hoja === 'anular' && (
        <AnularSimplificada
          fsv={fsv}
          recargar={recargar}
          preguntarPorSuDinero={suDinero.preguntar}
          alCerrar={cerrar}
        />
      )}
      {suDinero.hoja}
      <HojaDeEntrega
        visible={abierta?.hoja === 'entrega'}
        documento={
          fsv
            ? {
                tipo: 'fsv',
                id: fsv.id,
                correlativo: fsv.correlativo,
                token: fsv.token,
                monto: fsv.total,
              }
            : null
        }
        negocio={{ nombre: empresa?.legal_name }}
        alEntregar={recargar}
        alCerrar={cerrar}
      />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  cabeza: { gap: 14, marginBottom: 4 },
  pie: { marginTop: 18, textAlign: 'center' },
});
