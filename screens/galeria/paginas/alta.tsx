/*
 * Shows one sign-up step filled with sample content, so the onboarding controls can be looked at
 * together in their different states. The backdrop comes from the page's query string, while
 * everything else is fixed in the markup. Two text fields keep what is typed in local state; the
 * buttons and the back arrow lead nowhere, and nothing is sent or saved.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { Boton, Cabecera, Campo, Cuerpo, Icono, Pantalla, Pie, Progreso } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { type NombreDeIcono, TRAZOS } from '@/ui/onboarding/trazos';

/**
 * Stands in where a control takes a handler but the page has nothing to do, such as the back arrow
 * or the Municipio and Distrito selectors.
 */
const nada = () => {};
/**
 * Read once when the module loads, so a changed query needs a page load to show, and
 * `window.location` must exist by then. Without the parameter `get` returns null and `??` falls
 * back to 'paso'. The cast below only satisfies the type checker: the string reaches Pantalla as
 * it was written in the address.
 */
const vista = new URLSearchParams(window.location.search).get('luz');

/** The sign-up kit: `&luz=plena`, `bienvenida`, `acceso` or `ninguna` for another backdrop. */
export default function Alta() {
  // Also decides the green check: any text with an '@' shows it, so 'a@' is enough, while an empty
  // field gives `false` and no icon.
  const [correo, setCorreo] = useState('');
  // The +503 goes to the field as a separate prop and is not part of this initial value.
  const [telefono, setTelefono] = useState('');
  // The icon grid walks the keys of TRAZOS, so a new drawing appears here without an edit. "2 de
  // 6" is plain text and does not follow `paso: 1`; change both together.
  return (
    <Pantalla luz={(vista ?? 'paso') as 'paso'}>
      <Cuerpo>
        <Cabecera
          seccion="Tu acceso"
          derecha="2 de 6"
          alVolver={nada}
          progreso={{ paso: 1, avance: 0.45 }}
        />
        <Text style={[tipo.titulo, { marginTop: 34 }]}>¿Cuál es tu correo?</Text>
        <View style={{ gap: 14, marginTop: 26 }}>
          <Campo
            etiqueta="Correo"
            value={correo}
            onChangeText={setCorreo}
            inputMode="email"
            autoCapitalize="none"
            fin={correo.includes('@') && <Icono nombre="check" color={noche.verde} />}
          />
          <Campo
            etiqueta="Teléfono"
            prefijo="+503"
            value={telefono}
            onChangeText={setTelefono}
            inputMode="tel"
          />
          <Campo etiqueta="NIT" value="0614-010190-101" error />
          <View style={{ flexDirection: 'row', gap: 10 }}>
            <Campo etiqueta="Municipio" alTocar={nada} style={{ flex: 1, paddingHorizontal: 14 }} />
            <Campo
              etiqueta="Distrito"
              alTocar={nada}
              valorDeSelector="Santa Tecla"
              fin={<Icono nombre="abajo" tamano={18} color={noche.texto3} />}
              style={{ flex: 1, paddingHorizontal: 14 }}
            />
          </View>
        </View>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 14, marginTop: 26 }}>
          {(Object.keys(TRAZOS) as NombreDeIcono[]).map((nombre) => (
            <Icono key={nombre} nombre={nombre} tamano={26} />
          ))}
          <Icono nombre="circulo" punteado />
        </View>
        <Progreso paso={3} avance={0.3} total={6} />
      </Cuerpo>
      <Pie>
        <Boton onPress={nada}>Comenzar</Boton>
        <Boton variante="verde" icono={<Icono nombre="adelante" tamano={18} color={noche.tinta} />}>
          Crear mi cuenta
        </Boton>
        <Boton variante="secundario">Iniciar sesión</Boton>
        <View style={{ flexDirection: 'row', gap: 10, alignItems: 'center' }}>
          <Boton chico>Chico</Boton>
          <Boton chico variante="texto">
            Ahora no
          </Boton>
          <Boton chico apagado>
            Apagado
          </Boton>
          <Boton chico variante="verde" cargando>
            Verde
          </Boton>
        </View>
      </Pie>
    </Pantalla>
  );
}
