/*
 * Lets the owner choose the business sector and stores it on the company once an alert has been
 * confirmed. Tapping a row only changes local state, so the tick and the notices preview the
 * choice before anything is saved. The footer button hands that choice and the company's activity
 * code to `preguntar`, whose confirm button runs `guardar`. Anyone who is not the owner gets the
 * same list without press handlers or footer.
 */
import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import {
  evaluarSector,
  getSector,
  SECTORES_NEGOCIO,
  type SectorDeNegocio,
} from '@/lib/fiscal/catalogos/sectores';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import {
  Aviso,
  Ayuda,
  Bajada,
  Boton,
  Cab,
  Cuerpo,
  Estado,
  Fila,
  Grupo,
  H1,
  Icono,
  Pantalla,
  Pie,
  Sec,
} from '@/ui';
import { useFadeIn } from '@/ui/movimiento/animaciones';
import { app } from '@/ui/tokens';
import { SonDelDueno } from './negocio/SonDelDueno';

/**
 * Keyed by sector id and spread into each row as its `icono` and `color`. A sector added to the
 * catalogue needs an entry here, or its row gets neither.
 */
const DISCOS = {
  general: { icono: 'tienda', color: 'verde' },
  combustibles: { icono: 'rayo', color: 'naranja' },
  turismo: { icono: 'globo', color: 'azul' },
  armas: { icono: 'escudo', color: 'rojo' },
  bebidas_alcoholicas: { icono: 'taza', color: 'violeta' },
  tabaco: { icono: 'hoja', color: 'amarillo' },
} as const;

/** Weighs the sector against the registered activity; the owner may go ahead all the same. */
function preguntar(sector: SectorDeNegocio, giro: string | undefined, guardar: () => void) {
  // `nivel` shapes the alert but never blocks the save. With 'ninguno' the title names the sector
  // and only the consequence is shown; with another level the title and `dice` of the evaluation
  // come first.
  const { nivel, titulo, dice } = evaluarSector(sector.id, giro);
  // The general sector has its own wording because choosing it switches specific taxes off, so
  // there is no list of taxes to announce.
  const consecuencia =
    sector.id === 'general'
      ? 'Se desactivarán todos los tributos específicos. Tus facturas solo incluirán IVA 13% estándar.'
      : `Se activarán los tributos de: ${sector.descripcionTributos}.\n\nEsto se aplicará a los productos que configures con tributos especiales.`;
  const sinReparo = nivel === 'ninguno';
  showAlert(
    sinReparo ? `Activar: ${sector.nombre}` : titulo,
    sinReparo ? consecuencia : `${dice}\n\n${consecuencia}`,
    [
      { text: 'Cancelar', style: 'cancel' },
      {
        text: nivel === 'no_corresponde' ? 'Activar de todos modos' : 'Confirmar',
        onPress: guardar,
      },
    ],
  );
}

/** The sector decides which specific taxes the app computes beside VAT. */
export function CompanySectorScreen({ navigation }: PropsDe<'CompanySector'>) {
  const empresa = useProfileStore((s) => s.company);
  const { esDueno, esMiembro } = useRol();
  // No company, or one without a sector, counts as 'general'. The rows compare sectors with `===`,
  // so this must be the same object that `SECTORES_NEGOCIO` lists, or no row would be marked.
  const actual = getSector(empresa?.sector ?? 'general')!;
  // Null until a row is tapped; until then the selection follows the stored company, even if that
  // changes while the screen is open.
  const [tocado, setTocado] = useState<SectorDeNegocio | null>(null);
  // With 'general' stored and 'turismo' tapped, the tick moves to 'turismo' and 'general' shows
  // "Actual". Before a tap both are the same sector, and the tick wins over the label.
  const elegido = tocado ?? actual;
  const { animatedStyle } = useFadeIn(500);
  // The rows lose their press handler while this runs, so `elegido` cannot change midway and the
  // success alert names the sector that was sent.
  const guardar = useAccion(
    () => useProfileStore.getState().updateCompany({ sector: elegido.id }),
    {
      // The screen closes from the alert's button, not as soon as the save ends, so the
      // confirmation is read first.
      alTerminar: () =>
        showAlert('Sector actualizado', `Tu sector ha sido configurado como: ${elegido.nombre}.`, [
          { text: '¡Listo!', onPress: navigation.goBack },
        ]),
      // The screen stays open with the choice intact, so the owner can press the button again.
      alFallar: () => showAlert('Error', 'No se pudo guardar la configuración. Intenta de nuevo.'),
    },
  );

  // The notices depend on `elegido`, not `actual`, so they describe the sector about to be saved.
  // `conPie` and the footer share the `esDueno` condition and should change together.
  return (
    <Pantalla>
      <Cuerpo conPie={esDueno}>
        <Animated.View style={animatedStyle}>
          <Cab titulo="Sector del negocio" />
          <H1 style={e.aparte}>Tributos por sector</H1>
          <Bajada style={e.bajada}>
            Elige el giro de tu negocio y QUINTAVELA calcula en cada factura los impuestos
            específicos que exige la ley.
          </Bajada>
          {esMiembro && <SonDelDueno />}
          <Sec chica titulo="Tu sector" />
          <Grupo>
            {SECTORES_NEGOCIO.map((sector) => (
              <Fila
                key={sector.id}
                {...DISCOS[sector.id]}
                titulo={sector.nombre}
                tituloLibre
                detalle={`${sector.descripcion}\n${sector.descripcionTributos}`}
                detalleLibre
                flecha={false}
                derecha={
                  sector === elegido ? (
                    <Icono nombre="checkCirculo" color={app.menta} />
                  ) : (
                    sector === actual && <Estado>Actual</Estado>
                  )
                }
                accessibilityLabel={
                  sector === elegido ? `${sector.nombre}, elegido` : sector.nombre
                }
                onPress={esDueno && !guardar.ocupado ? () => setTocado(sector) : undefined}
                style={sector === elegido && e.elegida}
              />
            ))}
          </Grupo>
          {elegido.id !== 'general' && (
            <Aviso titulo="Qué se calculará" style={e.aparte}>
              {`Al facturar productos con tributos especiales, se calcula y se muestra por separado: ${elegido.descripcionTributos}.\n\nEl IVA (13 %) se calcula sólo sobre el precio base del producto; los tributos específicos se suman al total sin afectar esa base.`}
            </Aviso>
          )}
          {elegido.id === 'combustibles' && (
            <Aviso tono="warn" titulo="El FEFE es sólo de la gasolina" style={e.aparte}>
              El FEFE ($0.16/gal) aplica sólo a la gasolina.
            </Aviso>
          )}
          <Ayuda style={e.aparte}>
            Configuración basada en la legislación tributaria vigente de El Salvador. Consulta a tu
            contador para casos especiales.
          </Ayuda>
        </Animated.View>
      </Cuerpo>
      {esDueno && (
        <Pie>
          <Boton
            variante="verde"
            cargando={guardar.ocupado}
            onPress={() => preguntar(elegido, empresa?.giro_code, guardar.hacer)}
          >
            {`Guardar · ${elegido.nombre}`}
          </Boton>
        </Pie>
      )}
    </Pantalla>
  );
}

/**
 * `elegida` is applied through `&&`; the `false` that the other rows pass is ignored by React
 * Native as a style.
 */
const e = StyleSheet.create({
  aparte: { marginTop: 16 },
  bajada: { marginTop: 8 },
  elegida: { backgroundColor: app.s3 },
});
