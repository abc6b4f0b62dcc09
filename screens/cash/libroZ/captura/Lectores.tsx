/*
 * Fills the form from the tape's own text, which is either pasted into a sheet or recognised in a
 * photo. Both ways end in `aplicarTexto`, which interprets the text, turns down what is no tape to
 * declare, and hands the fields it read to the caller's `llenar`. The paste button only calls
 * `alPegar`, and whoever renders the sheet decides when it is visible. Nothing is stored here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { elegirImagen } from '@/lib/device/elegirImagen';
import { reconocerTexto } from '@/lib/device/reconocerTexto';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { Boton, Campo, DosBotones, Giro, HojaEnPantalla, Mitad, Redondo } from '@/ui';
import { camposLeidos, type Escrito } from '../reglas/formulario';
import { interpretarZ } from '../reglas/interpretarZ';
import { fragmentosDe, lineasDelOcr } from '../reglas/lineasDelOcr';

/**
 * A field missing from `campos` had no reading, so it must not be taken for an emptied one.
 */
type Llenar = (campos: Partial<Escrito>) => void;

/** Fills what a tape tells; false when it is no tape to declare, and nothing was filled. */
function aplicarTexto(texto: string, llenar: Llenar): boolean {
  const lectura = interpretarZ(texto);
  const { veredicto, comprobaciones, faltantes } = lectura;
  if (veredicto === 'otro_reporte' || veredicto === 'ya_es_dte') {
    // The verdict and the check that explains it go by different names: `otro_reporte` is
    // explained by the check `reporte`, `ya_es_dte` by `dte`. Without such a check the alert has
    // its title alone.
    const causa = veredicto === 'otro_reporte' ? 'reporte' : 'dte';
    showAlert(
      'Esta cinta no se declara',
      comprobaciones.find(({ nombre }) => nombre === causa)?.dice,
    );
    return false;
  }
  llenar(camposLeidos(lectura));
  // Missing figures are no refusal: what was read has already been handed over, and the result is
  // still true, so the sheet closes.
  if (faltantes.length > 0)
    showAlert('Leí lo que pude', `Falta completar a mano: ${faltantes.join(', ')}.`);
  return true;
}

/** The text of a photo taken now; null when none was taken. */
async function leerFoto(): Promise<string | null> {
  const foto = await elegirImagen('camara', undefined, 1);
  if (foto.estado === 'sinPermiso')
    showAlert(
      'Sin permiso de cámara',
      'Puedes pegar el texto de la cinta o escribir los números a mano.',
    );
  // Also narrows `reconocerTexto`, which may be absent, before it is called. Text that comes back
  // empty is not null, and the caller tells the two apart.
  if (foto.estado !== 'elegida' || !reconocerTexto) return null;
  return lineasDelOcr(fragmentosDe(await reconocerTexto(foto.direccion)));
}

/** The header's two ways to fill the form from the tape itself. */
export function Lectores({ alPegar, llenar }: { alPegar: () => void; llenar: Llenar }) {
  const leer = useAccion(leerFoto, {
    alTerminar: (texto) => {
      // A text is applied, an empty one asks for a better photo, and null stays silent, because no
      // photo was taken or the missing permission was already announced.
      if (texto) aplicarTexto(texto, llenar);
      else if (texto !== null)
        showAlert('No se leyó nada', 'Prueba con más luz, la cinta plana y la cámara más cerca.');
    },
    alFallar: (mensaje) => showAlert('No se pudo leer', mensaje),
    siFalla: 'Prueba de nuevo o escribe los números a mano.',
  });
  return (
    <View style={e.botones}>
      <Redondo icono="copiar" etiqueta="Pegar el texto de la cinta" onPress={alPegar} />
      {!!reconocerTexto &&
        (leer.ocupado ? (
          <View style={e.leyendo}>
            <Giro tamano={20} />
          </View>
        ) : (
          <Redondo
            icono="camara"
            etiqueta="Leer la cinta con la cámara"
            onPress={() => leer.hacer()}
          />
        ))}
    </View>
  );
}

interface PropsDeHoja {
  visible: boolean;
  alCerrar: () => void;
  llenar: Llenar;
}

/** Keeps its text when it is closed without reading. */
export function HojaDeLaCinta({ visible, alCerrar, llenar }: PropsDeHoja) {
  const [texto, setTexto] = useState('');
  const leer = () => {
    // A refused text stays in the field to be corrected; only an accepted one is cleared.
    if (!aplicarTexto(texto, llenar)) return;
    setTexto('');
    alCerrar();
  };
  return (
    <HojaEnPantalla
      visible={visible}
      alCerrar={alCerrar}
      alta
      icono="copiar"
      titulo="Pega el texto de la cinta"
      detalle="Se leen los números y se llenan los campos. Lo que no se pueda leer queda para completar a mano: nada se inventa."
      pie={
        <DosBotones>
          <Mitad>
            <Boton variante="suave" onPress={alCerrar}>
              Cancelar
            </Boton>
          </Mitad>
          <Mitad>
            <Boton variante="verde" apagado={!texto.trim()} onPress={leer}>
              Leer
            </Boton>
          </Mitad>
        </DosBotones>
      }
    >
      <Campo
        etiqueta="Texto de la cinta"
        placeholder={'CORTE Z No. 145   CAJA 02\nTIQUETES DEL 1240 AL 1389\n...'}
        value={texto}
        onChangeText={setTexto}
        multiline
        numberOfLines={16}
        autoCapitalize="none"
        autoCorrect={false}
        style={e.cinta}
      />
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  botones: { flexDirection: 'row', gap: 8 },
  leyendo: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  cinta: { marginTop: 14 },
});
