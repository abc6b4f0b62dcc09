/*
 * Shows the overlays of the kit over a scrolling page with a tab bar: sheets, a full-screen sheet,
 * a second one on top of it, a dialog and a long picker. A single string says which is open, and
 * each overlay compares it with its own name. The buttons at the top set that string and the close
 * callbacks clear it or step back. Overlays are placed beside the body, not inside it, so they do
 * not belong to its scrolling content.
 */
import { useState } from 'react';
import {
  BarraDeAbajo,
  Boton,
  Cab,
  Campo,
  Campos,
  Cuerpo,
  Dialogo,
  Fila,
  FilaRadio,
  Hoja,
  HojaEnPantalla,
  HojaParaElegir,
  Pantalla,
} from '@/ui';
import { Muestra } from '../Muestra';

const nada = () => {};
/**
 * A long list for trying the picker's search and scrolling. Entry 700 is the odd one out:
 * 'Usulután' with 'Código 10700' among the numbered activities, an accented word far down the
 * list.
 */
const DISTRITOS = Array.from({ length: 774 }, (_, i) => ({
  valor: String(i),
  texto: i === 700 ? 'Usulután' : `Actividad ${i}`,
  detalle: `Código ${10000 + i}`,
}));

/** Every overlay, and the tab bar under them. */
export default function Hojas() {
  // Empty means nothing is open. 'Dos hojas' has no button at the top: it is reached from inside
  // the product sheet, and keeps that sheet visible while the category one opens above it. Closing
  // the category returns to 'Hoja en pantalla', while closing the product sheet clears the string
  // and hides both.
  const [abierta, setAbierta] = useState('');
  // Holds the option's `valor`, so choosing 'Usulután' prints 700 in the heading. The first option
  // is the text '0', which is truthy, so it prints 0 and not 'nada'.
  const [distrito, setDistrito] = useState('');
  // Shared by the email field of one sheet and the product name of another, so text typed in
  // either is there when the other opens.
  const [nombre, setNombre] = useState('');
  // Passed to most overlays and to their buttons; it clears the open name and leaves the chosen
  // option and the typed text alone.
  const cerrar = () => setAbierta('');
  // The name given here is the key, the label and the value stored on press, so it must match the
  // string compared in `visible` letter by letter, accents included. As a `map` callback it also
  // receives the index and the array, which it ignores.
  const boton = (cual: string) => (
    <Boton key={cual} variante="suave" tamano="m" onPress={() => setAbierta(cual)}>
      {cual}
    </Boton>
  );
  // The back arrow loads a new address, which drops all the state above. Picking an option stores
  // it without closing; the picker closes when it calls `alCerrar`.
  return (
    <Pantalla>
      <Cuerpo conBarra>
        <Cab titulo="Hojas" alVolver={() => window.location.assign('?galeria=')} />
        <Muestra de={`Elegido: ${distrito || 'nada'}`}>
          {['Hoja', 'Hoja con campos', 'Hoja en pantalla', 'Diálogo', 'Elegir'].map(boton)}
        </Muestra>
        {Array.from({ length: 12 }, (_, i) => (
          <Fila key={i} icono="documento" titulo={`Factura ${i + 1}`} monto="$12.00" />
        ))}
      </Cuerpo>
      <BarraDeAbajo activa="Home" senal="espera" alCrear={nada} />

      <Hoja
        visible={abierta === 'Hoja'}
        alCerrar={cerrar}
        titulo="¿Cómo te pagaron?"
        detalle="Queda en tu caja de hoy"
        icono="billete"
        testID="hoja"
      >
        <FilaRadio titulo="Efectivo" activa onPress={nada} />
        <FilaRadio titulo="Tarjeta" onPress={nada} />
        <Boton style={{ marginTop: 14 }} onPress={cerrar}>
          Guardar
        </Boton>
      </Hoja>
      <Hoja
        conCampos
        visible={abierta === 'Hoja con campos'}
        alCerrar={cerrar}
        titulo="Enviar por correo"
        icono="correo"
        color="azul"
      >
        <Campo etiqueta="Correo" value={nombre} onChangeText={setNombre} />
        <Boton style={{ marginTop: 14 }} onPress={cerrar}>
          Enviar
        </Boton>
      </Hoja>
      <HojaEnPantalla
        visible={abierta === 'Hoja en pantalla' || abierta === 'Dos hojas'}
        alCerrar={cerrar}
        titulo="Nuevo producto"
        detalle="Con IVA incluido"
        icono="paquete"
        color="naranja"
        testID="producto"
        pie={
          <>
            <Boton onPress={cerrar}>Guardar</Boton>
            <Boton variante="texto" onPress={() => setAbierta('Dos hojas')}>
              Abrir otra encima
            </Boton>
          </>
        }
      >
        <Campos style={{ marginTop: 12 }}>
          <Campo etiqueta="Nombre" obligatorio value={nombre} onChangeText={setNombre} />
          <Campo etiqueta="Precio" prefijo="$" inputMode="decimal" />
          <Campo etiqueta="Existencias" inputMode="numeric" />
        </Campos>
      </HojaEnPantalla>
      <HojaEnPantalla
        visible={abierta === 'Dos hojas'}
        alCerrar={() => setAbierta('Hoja en pantalla')}
        titulo="Categoría"
        testID="categoria"
      >
        <FilaRadio titulo="Comidas" activa onPress={nada} />
      </HojaEnPantalla>
      <Dialogo
        visible={abierta === 'Diálogo'}
        alCerrar={cerrar}
        icono="alerta"
        titulo="¿Salir sin guardar?"
        botones={
          <>
            <Boton onPress={cerrar}>Seguir editando</Boton>
            <Boton variante="texto" onPress={cerrar}>
              Salir
            </Boton>
          </>
        }
      >
        Perderás los cambios de este cliente.
      </Dialogo>
      <HojaParaElegir
        visible={abierta === 'Elegir'}
        alCerrar={cerrar}
        titulo="Actividad económica"
        opciones={DISTRITOS}
        valor={distrito}
        alElegir={setDistrito}
      />
    </Pantalla>
  );
}
