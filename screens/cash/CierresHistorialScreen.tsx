/*
 * Reads the company's closes up to today and shows them grouped by month. The load returns both
 * the months and the names that Meses needs, and the body then shows one of three outcomes: a
 * failure, an empty history or the list. Pulling to refresh and the retry button run the same
 * load.
 */
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Cab, Cargando, Cuerpo, H1, NoCargo, Pantalla, Vacio } from '@/ui';
import { e } from './estilos';
import { Meses } from './historial/Meses';
import { mesesDelHistorial } from './reglas/mesesDelHistorial';
import { leerHistorial } from './servidor';

/** The closes month by month, and whether each drawer balanced. */
export function CierresHistorialScreen({ navigation }: PropsDe<'CierresHistorial'>) {
  const empresa = useProfileStore((s) => s.company);
  const { datos, error, recargar } = useCarga(async () => {
    // With no company loaded nothing is read, and the result has the same shape as a real one with
    // no closes.
    if (!empresa) return { meses: [], nombres: {} };
    const historial = await leerHistorial(empresa, diaSV(Date.now()));
    return { meses: mesesDelHistorial(historial), nombres: historial.nombres };
  }, [empresa?.id, empresa?.mh_environment]);

  return (
    <Pantalla>
      <Cuerpo alRecargar={recargar}>
        <Cab titulo="Cierres" />
        {datos || error ? <H1 style={e.titulo}>Historial de cierres</H1> : <Cargando />}
        {error && (
          <NoCargo
            tono="error"
            titulo="No pudimos cargar tus cierres"
            alReintentar={recargar}
            style={e.bloque}
          >
            No es que no tengas cierres: no se pudieron leer. Revisa tu conexión y vuelve a
            intentarlo.
          </NoCargo>
        )}
        {!error && datos?.meses.length === 0 && (
          <Vacio
            arte="slideSemana"
            titulo="Aún no hay cierres"
            texto="Cada día que cierres tu caja aparece aquí, con lo que vendiste y si el cajón cuadró."
          >
            <Boton onPress={() => navigation.navigate('CierreDeCaja')}>
              Hacer mi primer cierre
            </Boton>
          </Vacio>
        )}
        {!error && datos && <Meses {...datos} navigation={navigation} />}
      </Cuerpo>
    </Pantalla>
  );
}
