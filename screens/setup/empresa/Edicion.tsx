/*
 * Edits a stored business on a single page built from the same groups as the registration. Saving
 * runs in two stages: revisar compares the NIT with the one in the signing certificate, then
 * guardar sends the row, at once or after the user confirms a mismatch. The button shows as busy
 * during both. A copy of the last saved data decides whether leaving has to be confirmed. Members
 * see the page but can't change it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { leerCertificado } from '@/lib/api/certificado';
import type { Empresa } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { usePreguntarAlSalir } from '@/screens/comunes/usePreguntarAlSalir';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { Bajada, Cabecera, Cuerpo, Etiqueta, Pantalla, Titulo } from '@/ui/onboarding';
import { GRUPOS } from './grupos';
import { alFallar, SIN_GUARDAR } from './guardarEmpresa';
import { PieDeEmpresa } from './PieDeEmpresa';
import { formalidadDeEmpresa } from './reglas/formalidad';
import { filaDeEmpresa, formularioDe, mismosDatos } from './reglas/formulario';
import { useFormulario } from './useFormulario';

interface Props extends PropsDe<'CompanyInfo'> {
  empresa: Empresa;
}

/** The same fields as the registration, on one page. */
export function Edicion({ navigation, route, empresa }: Props) {
  // Names the field the user was sent here to fill in; it gets the focus below, unless the user
  // may just read.
  const falta = route.params?.falta;
  const formulario = useFormulario(() => ({
    ...formularioDe(empresa),
    // Only a formal business has a field for it.
    ...(falta === 'nrc' && { identidad: 'formal' as const }),
  }));
  const { datos, problemas } = formulario;
  // Starts from the form's own first data, not from empresa. Opening with falta 'nrc' presets
  // identidad to formal, and that preset alone does not count as an unsaved change.
  const [guardados, setGuardados] = useState(datos);
  // A member's touches are switched off, no field is given the focus through buscado, and
  // PieDeEmpresa shows a notice in place of the button.
  const { esMiembro: soloLee } = useRol();

  usePreguntarAlSalir(!mismosDatos(datos, guardados));

  const guardar = useAccion(
    async () => {
      // Judged from the stored business, because identidad in the form may have been switched
      // already. The longer message appears just when informal turns into formal.
      const eraInformal = formalidadDeEmpresa(empresa) === 'informal';
      await useProfileStore.getState().updateCompany(filaDeEmpresa(datos));
      // Hands back the data that was sent, so that what is marked as saved is exactly that, even
      // if the form has changed in the meantime.
      return { enviados: datos, seFormalizo: eraInformal && datos.identidad === 'formal' };
    },
    {
      alTerminar: ({ enviados, seFormalizo }) => {
        // Marked as saved before the alert's button can go back; otherwise leaving would still ask
        // about changes.
        setGuardados(enviados);
        showAlert(
          '✅ Cambios guardados',
          seFormalizo
            ? 'Tu empresa quedó registrada como formal con su NRC. Si además estás autorizado para Factura Simplificada o caja registradora, elígelo en Tesmo → Modo de negocio.'
            : 'La información de tu empresa fue actualizada.',
          [{ text: 'OK', onPress: navigation.goBack }],
        );
      },
      alFallar,
      siFalla: SIN_GUARDAR,
    },
  );

  /** The authority refuses every document whose issuer is not the signature's. */
  const revisar = useAccion(
    async () => (await leerCertificado(empresa.id).catch(() => null))?.nit ?? null,
    {
      alTerminar: (nit) => {
        // Null stands for no certificate NIT or a failed read, and neither holds up the save. The
        // form's NIT may carry dashes, so its digits are compared: 1234-567890-123-4 counts as
        // 12345678901234.
        if (!nit || nit === soloDigitos(datos.nit)) return void guardar.hacer();
        showAlert(
          'Ese NIT no es el de tu firma',
          `Tu certificado es del NIT ${nitConGuiones(nit)}. Con otro, Hacienda rechaza tus facturas hasta que subas su certificado y cambies el usuario en «Credenciales del MH».`,
          [
            { text: 'Corregir', style: 'cancel' },
            { text: 'Guardar así', style: 'destructive', onPress: () => guardar.hacer() },
          ],
        );
      },
    },
  );

  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo>
          <Cabecera seccion="Información de empresa" alVolver={navigation.goBack} />
          <Titulo>Tu empresa</Titulo>
          <Bajada>
            Actualiza los datos legales y fiscales. Los cambios aplican a tus próximas facturas.
          </Bajada>
          <View style={soloLee && e.quieto}>
            {GRUPOS.map(({ titulo, Campos }) => (
              <View key={titulo} style={e.grupo}>
                <Etiqueta>{titulo}</Etiqueta>
                <Campos formulario={{ ...formulario, buscado: soloLee ? undefined : falta }} />
              </View>
            ))}
          </View>
        </Cuerpo>
        <PieDeEmpresa
          texto="Guardar cambios"
          listo={!Object.keys(problemas).length}
          guardando={revisar.ocupado || guardar.ocupado}
          onPress={revisar.hacer}
        />
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  quieto: { pointerEvents: 'none' },
  grupo: { marginTop: 32, gap: 18 },
});
