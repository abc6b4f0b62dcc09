/*
 * Collects the legal name, the optional trade name and the logo. The two texts go through
 * CampoDeTexto, while the picker reports an image address that is put straight into the form as
 * logoUrl.
 */
import { StyleSheet, Text, View } from 'react-native';
import { ProfileImagePicker } from '@/screens/comunes/ProfileImagePicker';
import { useProfileStore } from '@/stores/useProfileStore';
import { Ayuda } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';
import { CampoDeTexto } from './CampoDeTexto';
import type { PropsDeGrupo } from './useFormulario';

/**
 * The registration passes enfocar, so the legal name takes the focus when its step appears. The
 * editing page leaves it out, as there all groups show at once and the page would open with the
 * keyboard up.
 */
export function CamposDelNombre({ formulario, enfocar }: PropsDeGrupo) {
  // Undefined while the business is not stored yet, as in a first registration; the picker is
  // shown all the same.
  const companyId = useProfileStore((s) => s.company?.id);
  const { datos, cambiar } = formulario;
  return (
    <>
      <CampoDeTexto
        formulario={formulario}
        clave="legalName"
        etiqueta="Nombre legal"
        conVisto
        autoCapitalize="words"
        autoFocus={enfocar}
      />
      <CampoDeTexto
        formulario={formulario}
        clave="commercialName"
        etiqueta="Nombre comercial (opcional)"
        ayuda="Si lo dejás vacío, usamos el nombre legal."
        autoCapitalize="words"
      />
      <View style={e.logo}>
        <ProfileImagePicker
          type="logo"
          lado={72}
          companyId={companyId}
          imageUrl={datos.logoUrl}
          onImageSelected={(logoUrl) => cambiar({ logoUrl })}
        />
        <View style={e.textos}>
          <Text style={tipo.fuerte}>Tu logo (opcional)</Text>
          <Ayuda style={e.ayuda}>
            Sale en el PDF de cada factura. Puedes subirlo después desde Ajustes.
          </Ayuda>
        </View>
      </View>
    </>
  );
}

const e = StyleSheet.create({
  logo: { flexDirection: 'row', alignItems: 'center', gap: 18 },
  textos: { flex: 1, minWidth: 0 },
  ayuda: { marginTop: 2, marginHorizontal: 0 },
});
