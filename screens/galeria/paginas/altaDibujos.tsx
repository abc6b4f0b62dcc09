/*
 * Shows the kit's drawings together: the seal in several sizes, a sample receipt and the
 * illustrations at set widths. The receipt and the name field share one state, so typing in the
 * field redraws the name on the receipt at once.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import {
  Boleta,
  BoletaLinea,
  BoletaNombre,
  BoletaVacia,
  Campo,
  Cuerpo,
  Ilustracion,
  Pantalla,
  Sello,
} from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

export default function AltaDibujos() {
  // Starts filled so the receipt opens with a name on it. Clearing the field leaves '', which is
  // falsy, and the receipt swaps the name for a blank bar 88% wide; a single space still counts as
  // a name.
  const [nombre, setNombre] = useState('Panadería La Espiga');
  // The other receipt lines are fixed text, so the field affects just the name.
  return (
    <Pantalla luz="plena">
      <Cuerpo>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <Sello />
          <Text style={tipo.fuerte}>Quintavela</Text>
          <Sello tamano={104} />
          <Sello tamano={44} />
        </View>
        <Boleta titulo="Así sale en tus facturas">
          {nombre ? <BoletaNombre>{nombre}</BoletaNombre> : <BoletaVacia ancho="88%" />}
          <BoletaLinea>NIT 0614-010190-101-3</BoletaLinea>
          <BoletaLinea nuevo>Santa Tecla, La Libertad</BoletaLinea>
          <BoletaVacia />
        </Boleta>
        <Campo
          etiqueta="Nombre"
          value={nombre}
          onChangeText={setNombre}
          style={{ marginTop: 20 }}
        />
        <View style={{ gap: 20, marginTop: 20, alignItems: 'center' }}>
          <Ilustracion nombre="credenciales" ancho={364} descripcion="Tus tres credenciales" />
          <Ilustracion nombre="caja" ancho={364} descripcion="Tus facturas numeradas" />
          <Ilustracion nombre="solicitud" ancho={364} descripcion="Tu solicitud" />
          <Ilustracion nombre="dte" ancho={196} descripcion="Una factura electrónica" />
        </View>
      </Cuerpo>
    </Pantalla>
  );
}
