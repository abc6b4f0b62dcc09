import { StyleSheet } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { WEB_HOST } from '@/lib/config';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { hayHojaDeCompartir, mandarMensaje } from '@/lib/device/mandarMensaje';
import { showAlert } from '@/lib/device/showAlert';
import { Accion, Acciones, Bajada, Chico, Sec } from '@/ui';
import { MarcoDeQr } from '../cobros/MarcoDeQr';
import { EnlaceConCopiar } from '../cobros/VistaDelLink';

/** The business's permanent pay address. */
export function MiLinkDeCobro({ empresa: { id, legal_name } }: { empresa: Empresa }) {
  const link = `${WEB_HOST}/t/${id}`;
  const copiar = () =>
    copiarTexto(link).then(
      () => showAlert('Copiado', 'Tu Link de Cobro está en el portapapeles.'),
      () => showAlert('No se pudo copiar', `Tu Link de Cobro es ${link}`),
    );
  const compartir = () =>
    hayHojaDeCompartir()
      ? mandarMensaje(`Paga en ${legal_name || 'mi negocio'} con un toque: ${link}`, link)
      : copiar();
  return (
    <>
      <Sec titulo="Mi link de cobro" />
      <Bajada>Cobra sin estar presente: tu cliente abre el link y paga desde su teléfono.</Bajada>
      <MarcoDeQr
        dibujado
        qr={link}
        lado={168}
        etiqueta="Código QR de tu link de cobro"
        style={e.bloque}
      />
      <EnlaceConCopiar url={`${WEB_HOST}/t/${id.slice(0, 8)}…`} copiado={false} alCopiar={copiar} />
      <Acciones style={[e.bloque, e.acciones]}>
        <Accion icono="compartir" texto="Compartir" onPress={compartir} />
        <Accion icono="copiar" texto="Copiar" onPress={copiar} />
      </Acciones>
      <Chico style={e.bloque}>
        Tu dirección de cobro universal y permanente. Imprímela, ponla en tu bio, grábala en un tag
        NFC o deja que el cliente la escanee: siempre resuelve a tu cobro vivo.
      </Chico>
    </>
  );
}

const e = StyleSheet.create({
  bloque: { marginTop: 18 },
  acciones: { justifyContent: 'center' },
});
