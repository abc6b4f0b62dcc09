/*
 * Lays out the content pieces of the onboarding kit on one page: headings, option lists, segments,
 * choice cards, a code input, notes and an option sheet. Each interactive piece is controlled by
 * its own state here, so a change goes up through a callback and comes back down as a prop. The
 * department field, the button at the end and the sheet share two states, one for being open and
 * one for the chosen value.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { OTPInput } from '@/ui/codigo/OTPInput';
import {
  Ayuda,
  Bajada,
  Boton,
  Campo,
  Cuenta,
  Cuerpo,
  Eleccion,
  Enlace,
  Etapa,
  Etiqueta,
  Fuerte,
  HojaDeOpciones,
  Lista,
  Nota,
  Opcion,
  Pantalla,
  Reconoce,
  Segmento,
  Tarjeta,
  Titulo,
} from '@/ui/onboarding';

const nada = () => {};
/**
 * The `valor` strings are what the `tipo` state holds, so its initial 'formal' has to stay one of
 * them.
 */
const TIPOS = [
  { valor: 'formal', etiqueta: 'Negocio formal' },
  { valor: 'informal', etiqueta: 'Negocio informal' },
];
/**
 * Order matters, because the two-digit detail is made from the position: 'Ahuachapán' at index 0
 * gets '01', 'San Salvador' at index 5 gets '06' and 'La Unión' at index 13 gets '14'. Inserting
 * or sorting names renumbers the ones after them. `value` equals the label, which lets the field
 * show the stored choice without a lookup.
 */
const DEPARTAMENTOS = [
  'Ahuachapán',
  'Santa Ana',
  'Sonsonate',
  'Chalatenango',
  'La Libertad',
  'San Salvador',
  'Cuscatlán',
  'La Paz',
  'Cabañas',
  'San Vicente',
  'Usulután',
  'San Miguel',
  'Morazán',
  'La Unión',
].map((label, i) => ({ value: label, label, detalle: String(i + 1).padStart(2, '0') }));

export default function AltaContenido() {
  const [tipo, setTipo] = useState('formal');
  // Position of the active card: 0 for a single register, 1 for several. One number for both cards
  // keeps them from being active together.
  const [modo, setModo] = useState(0);
  // Starts with three digits so the input is seen partly filled; `autoFocus={false}` keeps it from
  // asking for focus on a page that shows much else.
  const [codigo, setCodigo] = useState('123');
  // Set to true by both the Departamento field and the Elegir button. Choosing an option just
  // stores it; this goes back to false when the sheet calls `alCerrar`.
  const [abierta, setAbierta] = useState(false);
  // Must match a `value` in DEPARTAMENTOS for the sheet to have a current option; the type also
  // admits null, for no choice.
  const [departamento, setDepartamento] = useState<string | null>('San Salvador');
  return (
    <Pantalla>
      <Cuerpo>
        <Etapa>Último paso</Etapa>
        <Titulo>¿Ya tienes tus credenciales de Hacienda?</Titulo>
        <Bajada>
          Son <Fuerte>tres datos</Fuerte> y los pides una sola vez.{' '}
          <Enlace onPress={nada}>Ver cómo</Enlace>
        </Bajada>
        <Lista>
          <Opcion
            primera
            resaltada
            icono="checkCirculo"
            titulo="Sí, las tengo"
            detalle="Seguimos con los datos de tu negocio"
            onPress={nada}
          />
          <Opcion icono="brujula" titulo="Todavía no" detalle="Te guiamos paso a paso" />
          <Opcion quieta icono="reloj" titulo="Toma unos diez minutos" />
        </Lista>
        <View style={{ marginTop: 26 }}>
          <Etiqueta>Tipo de negocio</Etiqueta>
          <Segmento etiqueta="Tipo de negocio" opciones={TIPOS} valor={tipo} alCambiar={setTipo} />
          <Ayuda tono="aviso">Sin NRC solo emites factura de sujeto excluido.</Ayuda>
        </View>
        <View
          accessibilityRole="radiogroup"
          accessibilityLabel="Modo"
          style={{ gap: 10, marginTop: 26 }}
        >
          <Eleccion
            icono="tienda"
            titulo="Una sola caja"
            detalle="Todas las facturas salen con la misma numeración."
            forma="Lo que usa la mayoría"
            activa={modo === 0}
            onPress={() => setModo(0)}
          />
          <Eleccion titulo="Varias cajas" activa={modo === 1} onPress={() => setModo(1)} />
        </View>
        <Campo
          etiqueta="Departamento"
          alTocar={() => setAbierta(true)}
          valorDeSelector={departamento}
          style={{ marginTop: 26 }}
        />
        <View style={{ marginTop: 26 }}>
          <OTPInput autoFocus={false} value={codigo} onChange={setCodigo} />
        </View>
        <Cuenta>1,250 facturas listas</Cuenta>
        <Reconoce titulo="Tu contraseña queda cifrada">Ni nosotros podemos leerla.</Reconoce>
        <Nota>Hacienda te manda un correo cuando lo aprueba.</Nota>
        <Tarjeta>
          <Ayuda tono="ok">Todo en orden</Ayuda>
        </Tarjeta>
        <Boton onPress={() => setAbierta(true)} style={{ marginTop: 20 }}>
          Elegir
        </Boton>
      </Cuerpo>
      <HojaDeOpciones
        visible={abierta}
        titulo="Departamento"
        opciones={DEPARTAMENTOS}
        valor={departamento}
        alElegir={setDepartamento}
        alCerrar={() => setAbierta(false)}
      />
    </Pantalla>
  );
}
