/*
 * Shows the settings of the business and saves each change as it is made, with no save button for
 * the whole screen. The company in the profile store is the source of what is shown; the PDF
 * options and the capabilities go through two instances of useInterruptores, the classification
 * through updateCompany. A single state decides which of the two sheets is open. Members can look
 * at the settings, but the switches, the logo and the classification answer only to the owner.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import { getSector } from '@/lib/fiscal/catalogos/sectores';
import { OPCIONES_DEL_PDF } from '@/lib/fiscal/documentos/opcionesDelPdf';
import { RESOLUCION_DE_DONATARIO } from '@/lib/fiscal/emisor/capacidades';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { ProfileImagePicker } from '@/screens/comunes/ProfileImagePicker';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import {
  Aviso,
  Bajada,
  Cab,
  Chico,
  Cuerpo,
  Fila,
  FilaRadio,
  Grupo,
  H2,
  Hoja,
  Interruptor,
  Pantalla,
  Sec,
} from '@/ui';
import { CAPACIDADES_DEL_NEGOCIO, CLASIFICACIONES_FISCALES } from './negocio/opciones';
import { ResolucionDeDonatario } from './negocio/ResolucionDeDonatario';
import { SonDelDueno } from './negocio/SonDelDueno';
import { useInterruptores } from './negocio/useInterruptores';

/** The business's own settings: logo, sector, classification, what it may issue, how its PDF looks. */
export function MiNegocioScreen({ navigation }: PropsDe<'MiNegocio'>) {
  // May be empty until the company has loaded, which is why the reads below are optional and have
  // a text to fall back on.
  const empresa = useProfileStore((s) => s.company);
  // The two flags do different work: esDueno unlocks what writes, while esMiembro only brings up
  // the SonDelDueno notice.
  const { esDueno, esMiembro } = useRol();
  // One value for both sheets, so they can't be open together; null closes whichever is showing.
  const [hoja, setHoja] = useState<'pdf' | 'clasificacion' | null>(null);
  const cerrar = () => setHoja(null);
  // Runs at each focus and not just on mount, so coming back from CompanyInfo or CompanySector
  // reloads the company. The callback must keep its identity through useCallback: a new one at
  // each render would run the effect again, and a load that changes the store causes another
  // render. The void keeps the promise from being returned, since useFocusEffect takes a returned
  // value for a clean-up function.
  useFocusEffect(useCallback(() => void useProfileStore.getState().loadCompany(), []));

  // Each instance is tied to one field of the company and has its own failure text. Keys passed to
  // valorDe and cambiar belong to that field, so a PDF option must not go through capacidades, nor
  // the other way round.
  const pdf = useInterruptores('pdf_config', 'No se pudo actualizar cómo se ve tu factura.');
  const capacidades = useInterruptores(
    'fiscal_capabilities',
    'No se pudo actualizar tu perfil fiscal.',
  );
  // Sends the classification alone, so a choice here doesn't write back other fields from a copy
  // of the company that may be out of date.
  const elegirClasificacion = useAccion(
    (fiscal_classification: Empresa['fiscal_classification']) =>
      useProfileStore.getState().updateCompany({ fiscal_classification }),
    {
      alTerminar: cerrar,
      alFallar: () => showAlert('Error', 'No se pudo actualizar la clasificación fiscal.'),
    },
  );
  // Falls back to the first entry while the company is loading or when its value isn't in the
  // list. The row and the radio group can therefore read label and value without a check, and in
  // that case the first option is the one marked as active.
  const clasificacion =
    CLASIFICACIONES_FISCALES.find(({ value }) => value === empresa?.fiscal_classification) ??
    CLASIFICACIONES_FISCALES[0];
  // No sector and the 'general' one look the same in the row: both show the generic text about
  // specific taxes. Another sector with the nombre "X" reads "Tributos especiales: X".
  const sector = getSector(empresa?.sector);

  // What a person who isn't the owner can reach differs by row. The classification row loses its
  // onPress, so that sheet never opens; the PDF sheet does open, with its switches disabled. The
  // field for the resolution shows only to the owner and while 'donatario' is on. Its text is kept
  // in fiscal_capabilities beside the switches and goes through the same cambiar, so that method
  // has to take strings as well as booleans.
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Mi negocio" />
        <View style={e.cabeza}>
          <ProfileImagePicker
            type="logo"
            imageUrl={empresa?.logo_url ?? null}
            companyId={empresa?.id}
            apagado={!esDueno}
          />
          <H2 numberOfLines={2} style={e.centrado}>
            {empresa?.commercial_name || empresa?.legal_name || 'Mi negocio'}
          </H2>
          <Bajada>{empresa?.nit ? `NIT ${empresa.nit}` : 'Sin NIT registrado'}</Bajada>
          {esDueno && (
            <Chico style={e.centrado}>
              Toca el logo para cambiarlo. Es el que sale en tus facturas.
            </Chico>
          )}
        </View>
        {esMiembro && <SonDelDueno />}
        <Sec chica titulo="Tu negocio" />
        <Grupo>
          <Fila
            icono="tienda"
            color="verde"
            titulo="Datos del negocio"
            detalle="Nombre, NIT, dirección y contacto"
            onPress={() => navigation.navigate('CompanyInfo', { editMode: true })}
          />
          <Fila
            icono="banco"
            color="naranja"
            titulo="Sector"
            detalleLibre
            detalle={
              sector && sector.id !== 'general'
                ? `Tributos especiales: ${sector.nombre}`
                : 'Impuestos específicos (FOVIAL, COTRANS…)'
            }
            onPress={() => navigation.navigate('CompanySector')}
          />
          <Fila
            icono="escudoCheck"
            color="indigo"
            titulo="Clasificación fiscal"
            detalle={clasificacion.label}
            onPress={esDueno ? () => setHoja('clasificacion') : undefined}
          />
        </Grupo>
        <Sec chica titulo="Tu factura" />
        <Grupo>
          <Fila
            icono="documentoTexto"
            color="azul"
            titulo="Cómo se ve el PDF"
            detalleLibre
            detalle="Qué campos opcionales salen en cada factura"
            onPress={() => setHoja('pdf')}
          />
        </Grupo>
        <Sec chica titulo="¿Tu negocio hace algo de esto?" />
        <Grupo>
          {CAPACIDADES_DEL_NEGOCIO.map(({ key, label, detail, ...disco }) => (
            <Fila
              key={key}
              {...disco}
              titulo={label}
              tituloLibre
              detalle={detail}
              detalleLibre
              derecha={
                <Interruptor
                  etiqueta={label}
                  apagado={!esDueno}
                  valor={capacidades.valorDe(key)}
                  alCambiar={(valor) => capacidades.cambiar(key, valor)}
                />
              }
            />
          ))}
        </Grupo>
        {esDueno && capacidades.valorDe('donatario') && (
          <ResolucionDeDonatario
            guardada={String(empresa?.fiscal_capabilities?.[RESOLUCION_DE_DONATARIO] ?? '')}
            alGuardar={(resolucion) => capacidades.cambiar(RESOLUCION_DE_DONATARIO, resolucion)}
          />
        )}
        <Aviso titulo="De esto depende qué puedes emitir" style={e.aviso}>
          El Comprobante de Retención sólo está disponible para grandes contribuyentes y agentes de
          retención.
        </Aviso>
      </Cuerpo>
      <Hoja
        desliza
        visible={hoja === 'pdf'}
        alCerrar={cerrar}
        titulo="Cómo se ve el PDF"
        detalle="Lo que se muestra además de lo que exige Hacienda"
      >
        <Grupo style={e.aviso}>
          {OPCIONES_DEL_PDF.map(({ key, title, detail, porOmision }) => (
            <Fila
              key={key}
              titulo={title}
              detalle={detail}
              detalleLibre
              derecha={
                <Interruptor
                  etiqueta={title}
                  apagado={!esDueno}
                  valor={pdf.valorDe(key, porOmision)}
                  alCambiar={(valor) => pdf.cambiar(key, valor)}
                />
              }
            />
          ))}
        </Grupo>
      </Hoja>
      <Hoja
        visible={hoja === 'clasificacion'}
        alCerrar={cerrar}
        titulo="Clasificación fiscal"
        detalle="Como te tiene clasificado Hacienda"
      >
        <View
          accessibilityRole="radiogroup"
          accessibilityLabel="Clasificación fiscal"
          style={e.radios}
        >
          {CLASIFICACIONES_FISCALES.map(({ value, label, detail }) => (
            <FilaRadio
              key={value}
              titulo={label}
              detalle={detail}
              activa={value === clasificacion.value}
              onPress={() => elegirClasificacion.hacer(value)}
            />
          ))}
        </View>
      </Hoja>
    </Pantalla>
  );
}

/**
 * The aviso margin serves both the notice at the foot and the group inside the PDF sheet, so
 * changing it moves both.
 */
const e = StyleSheet.create({
  cabeza: { alignItems: 'center', gap: 6, marginTop: 12 },
  centrado: { textAlign: 'center', marginTop: 4 },
  aviso: { marginTop: 18 },
  radios: { gap: 8, marginTop: 18 },
});
