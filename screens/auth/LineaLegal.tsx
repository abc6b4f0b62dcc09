/*
 * Draws the consent sentence under a form, with two links whose addresses are built on WEB_HOST.
 */
import { StyleSheet, Text } from 'react-native';
import { WEB_HOST } from '@/lib/config';
import { abrirFuera } from '@/lib/device/abrirFuera';
import { Enlace } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

/** What somebody agrees to by asking for a code. */
export function LineaLegal() {
  // JSX drops the space at a line's end, so the explicit one keeps the words apart from the link.
  return (
    <Text style={[tipo.legal, e.linea]}>
      Al continuar, aceptas los{' '}
      <Enlace onPress={() => abrirFuera(`${WEB_HOST}/terminos`)}>Términos</Enlace> y la{' '}
      <Enlace onPress={() => abrirFuera(`${WEB_HOST}/privacidad`)}>Política de privacidad</Enlace>.
    </Text>
  );
}

const e = StyleSheet.create({ linea: { marginTop: 18, marginHorizontal: 2 } });
