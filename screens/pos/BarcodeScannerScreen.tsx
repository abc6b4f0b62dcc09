import { type BarcodeSettings, CameraView } from 'expo-camera';
import { StyleSheet, Text, View } from 'react-native';
import { textoDelCodigo } from '@/lib/device/lectorDeCodigos';
import type { PropsDe } from '@/lib/navegacion';
import { Boton, Cab, Cuerpo, Giro, NoCargo, Pantalla, Pie, Vacio } from '@/ui';
import { degradado } from '@/ui/dibujo/degradado';
import { letra } from '@/ui/tokens';
import { Hallazgo } from './escaner/Hallazgo';
import { useCamara } from './escaner/useCamara';
import { useLectura } from './escaner/useLectura';
import { Visor } from './escaner/Visor';

const CODIGOS: BarcodeSettings = {
  barcodeTypes: ['ean13', 'ean8', 'qr', 'code128', 'code39', 'upc_a', 'upc_e'],
};

/** Keeps the title and the hint readable over a white label. */
const SOMBRA = degradado({
  colores: ['rgba(0,0,0,0.8)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0.8)'],
  paradas: [0.06, 0.24, 0.76, 0.92],
});

/** Reads a product's barcode: for the sale beneath it, or for the catalogue. */
export function BarcodeScannerScreen({ navigation, route }: PropsDe<'BarcodeScanner'>) {
  const paraVender = route.params?.mode === 'pos';
  const { estado, pedirOtraVez, alFallar } = useCamara();
  const { fase, hallazgo, alLeer, escanearOtro, crear } = useLectura(paraVender, navigation);

  if (estado === 'preguntando')
    return (
      <Pantalla style={[e.negra, e.centro]}>
        <Giro tamano={22} />
      </Pantalla>
    );

  if (estado !== 'lista')
    return (
      <Pantalla>
        <Cuerpo conPie>
          <Cab cierra titulo="Escanear" />
          <View style={e.centro}>
            {estado === 'sinLector' ? (
              <NoCargo
                titulo="No se cargó el lector de códigos"
                alReintentar={pedirOtraVez}
                style={e.ancho}
              >
                Revisa tu conexión e inténtalo de nuevo.
              </NoCargo>
            ) : (
              <Vacio
                titulo="Hace falta la cámara"
                texto="Para leer el código de barras de un producto, Quintavela necesita usar la cámara."
              />
            )}
          </View>
        </Cuerpo>
        {estado === 'sinPermiso' && (
          <Pie>
            <Boton variante="verde" icono="camara" onPress={pedirOtraVez}>
              Dar permiso
            </Boton>
          </Pie>
        )}
      </Pantalla>
    );

  return (
    <Pantalla style={e.negra}>
      <CameraView
        facing="back"
        barcodeScannerSettings={CODIGOS}
        onBarcodeScanned={fase === 'libre' ? (codigo) => alLeer(textoDelCodigo(codigo)) : undefined}
        onMountError={alFallar}
        style={StyleSheet.absoluteFill}
      />
      <View style={[StyleSheet.absoluteFill, SOMBRA]} />
      <Visor ocupado={fase === 'buscando'} />
      <Cuerpo fijo style={e.encima}>
        <Cab cierra titulo={paraVender ? 'Escanear para vender' : 'Escanear producto'} />
        {hallazgo ? (
          <Hallazgo codigo={hallazgo} alOtro={escanearOtro} alCrear={() => crear(hallazgo)} />
        ) : (
          <Text style={[letra.cuerpo, e.pista]}>Apunta la cámara al código de barras</Text>
        )}
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  negra: { backgroundColor: '#000000' },
  centro: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  ancho: { alignSelf: 'stretch' },
  encima: { justifyContent: 'space-between' },
  pista: { textAlign: 'center', marginBottom: 32 },
});
