/** The wizard's closing step: the end of the sign-up journey, or a saved setting. */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { PAGINA_DEL_CERTIFICADO, PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/api/certificado';
import { abrirFuera } from '@/lib/device/abrirFuera';
import { loQueFaltaParaFacturar } from '@/lib/fiscal/emisor/loQueFaltaParaFacturar';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import { useAuthStore } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Fuerte,
  Icono,
  Ilustracion,
  Pantalla,
  Pie,
} from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { AsiEstaTuCaja } from './AsiEstaTuCaja';
import { listaDelAlta, type ModoDeNegocio } from './reglas/modos';

interface Props {
  /** What was saved during this visit. */
  modo: ModoDeNegocio | null;
  alSalir: () => void;
}

const Cierre = ({ titular }: { titular: string }) => (
  <>
    <Ilustracion
      nombre="dte"
      ancho={196}
      descripcion="Tu primera factura, sellada"
      style={e.dibujo}
    />
    <Text accessibilityRole="header" style={tipo.titularCierre}>
      {titular}
    </Text>
  </>
);

/** What stands between the business and its first invoice. */
function loQueSigue(faltas: readonly string[], conCertificado: boolean | null): string {
  const sinFirma = conCertificado === false;
  if (faltas.length > 0)
    return [
      'Para tu primera factura te falta:',
      ...faltas,
      ...(sinFirma ? ['Tu certificado: súbelo desde la web.'] : []),
    ].join('\n· ');
  return sinFirma
    ? 'Falta un paso para tu primera factura: subir tu certificado desde la web.'
    : 'Cada venta que registres sale firmada y sellada por Hacienda.';
}

export function FinDelAlta({
  modo,
  numeracionLista,
  alSalir,
}: Props & { numeracionLista: boolean }) {
  const empresa = useProfileStore((s) => s.company);
  const correo = useAuthStore((s) => s.user?.email ?? '');
  const [conCertificado, setConCertificado] = useState<boolean | null>(null);
  const revisar = useCallback(() => {
    useProfileStore
      .getState()
      .checkProfileCompletion()
      .then(
        ({ certificateValid }) => setConCertificado(certificateValid),
        () => setConCertificado(false),
      );
  }, []);
  useEffect(revisar, [revisar]);
  // The certificate is uploaded in a browser, and its owner comes back to this list.
  useAlVolverAlFrente(revisar);
  const filas = listaDelAlta({
    correo,
    empresa,
    numeracionLista,
    modo,
    conCertificado: !!conCertificado,
  });
  const faltas = empresa ? loQueFaltaParaFacturar(empresa) : [];
  return (
    <Pantalla luz="plena">
      <Cuerpo>
        <Cierre titular="Tu negocio ya está en Quintavela." />
        <Bajada>{loQueSigue(faltas, conCertificado)}</Bajada>
        <View style={e.lista}>
          {filas.map(({ titulo, hecho, detalle }) => (
            <View key={titulo} style={e.fila}>
              <Icono
                nombre={hecho ? 'checkCirculo' : 'circulo'}
                punteado={!hecho}
                color={hecho ? noche.verde : noche.texto3}
              />
              <Text style={[tipo.cuerpo, e.texto]}>
                <Fuerte>{titulo}</Fuerte>
                {detalle && ` · ${detalle}`}
              </Text>
            </View>
          ))}
        </View>
      </Cuerpo>
      <Pie>
        <Boton onPress={alSalir}>Entrar a Quintavela</Boton>
        {conCertificado === false && (
          <Boton variante="texto" onPress={() => abrirFuera(PAGINA_DEL_CERTIFICADO)}>
            {`Subir el certificado en ${PAGINA_DEL_CERTIFICADO_CORTA.split('/')[0]}`}
          </Boton>
        )}
      </Pie>
    </Pantalla>
  );
}

export function CajaLista({ modo, alSalir }: Props) {
  const empresa = useProfileStore((s) => s.company);
  const nombre = empresa?.legal_name.split(' ')[0]?.replace(/[.,]+$/, '');
  return (
    <Pantalla luz="plena">
      <Cuerpo>
        <Cabecera seccion="Tu caja" alVolver={alSalir} />
        <Cierre titular={`Listo, ${nombre || 'tu negocio'}.`} />
        <Bajada>
          {modo?.tipo
            ? 'Tu caja quedó configurada. Cada venta que registres lleva su número del MH, y a fin de mes tu reporte (EOE) se arma solo.'
            : 'Tu caja quedó configurada: cada venta lleva su propia factura electrónica.'}
        </Bajada>
        {empresa && modo?.tipo && <AsiEstaTuCaja empresa={empresa} />}
      </Cuerpo>
      <Pie>
        <Boton onPress={alSalir}>Ir a mi caja</Boton>
      </Pie>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  dibujo: { alignSelf: 'center', marginVertical: 16 },
  lista: { gap: 12, marginTop: 22 },
  fila: { flexDirection: 'row', gap: 12 },
  texto: { flex: 1, color: noche.texto2 },
});
