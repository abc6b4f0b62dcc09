import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type Svg from 'react-native-svg';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { conMiles } from '@/lib/utils/texto/conMiles';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import { VueltoPorEntregar } from '@/screens/comunes/VueltoPorEntregar';
import { HojaDeEntrega } from '@/screens/documents/entrega/HojaDeEntrega';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Bajada,
  Boton,
  Cab,
  Cifra,
  Cuerpo,
  Dato,
  DosBotones,
  Em,
  Grupo,
  Mitad,
  Pie,
  Redondo,
  Titular,
} from '@/ui';
import { app } from '@/ui/tokens';
import { Cubierta } from '../../venta/Cubierta';
import { useAlto } from '../useAlto';
import { capturarTicketPng } from './capturarTicketPng';
import { Entrada, FONDO_PAGADO, Marca } from './Marca';
import { Tiquete } from './Tiquete';
import { useVentaCompleta } from './useVentaCompleta';
import { diaDeLaVenta, documentoDeEntrega, type VentaLista } from './VentaLista';

function estadoDe({ dteId, sellada, sinFirma, avisoTransitorio, correlativo }: VentaLista): string {
  if (!dteId) return `N° ${correlativo}`;
  if (sinFirma) return 'Guardada, sin firma';
  return sellada ? 'Sellada por Hacienda' : avisoTransitorio ? 'Entregada sin sello' : 'Emitida';
}

interface Props {
  lista: VentaLista;
  /** It was paid through the gateway. */
  pagada: boolean;
  efectivo: EfectivoRecibido | null;
  alOtraVenta: () => void;
}

/** Closes a quick sale: what was sold, its document, and the way to the next one. */
export function VistaDeVentaLista({ lista, pagada, efectivo, alOtraVenta }: Props) {
  const navigation = useNavigation();
  const venta = useVentaCompleta(lista);
  const negocio = useProfileStore((s) => s.company?.legal_name);
  const clientes = useClientStore((s) => s.clients);
  const { compacta } = useAlto();
  const [entregando, setEntregando] = useState(false);
  const tiquete = useRef<Svg>(null);
  const salir = () => navigation.canGoBack() && navigation.goBack();
  const blanco = pagada ? app.blanco : undefined;

  return (
    <>
      <Cubierta alVolver={salir} style={pagada && FONDO_PAGADO}>
        <Cuerpo style={e.cuerpo}>
          <Cab
            titulo="Venta Rápida"
            alVolver={false}
            derecha={
              <Redondo
                icono="cerrar"
                etiqueta="Cerrar"
                fondo={pagada ? app.linea3 : undefined}
                onPress={salir}
              />
            }
          />
          <Entrada desde={0.96} friction={8} tension={60} style={e.contenido}>
            <View style={e.centro}>
              <Marca clara={pagada} chica={compacta} />
              <Titular style={e.titulo}>
                {pagada ? '¡Pago ' : 'Venta '}
                <Em>{pagada ? 'recibido!' : 'lista.'}</Em>
              </Titular>
              <Cifra monto={venta.amount} tam={compacta ? 'l' : 'xl'} colorSuave={blanco} />
              <Bajada style={pagada && e.blanco}>
                {`${etiquetaDe(venta.metodo)} · ${horaSV(venta.fecha)}`}
              </Bajada>
              {efectivo && <VueltoPorEntregar {...efectivo} />}
            </View>
            <Grupo sinRayas style={e.recibo}>
              <Dato enLinea primero etiqueta={venta.dteId ? 'Factura' : 'Factura simplificada'}>
                {estadoDe(venta)}
              </Dato>
              <Dato enLinea etiqueta="Fecha">
                {`${diaDeLaVenta(venta)}, ${horaSV(venta.fecha)}`}
              </Dato>
              {venta.restantes !== undefined && (
                <Dato enLinea etiqueta="Te quedan en el rango">
                  {`${conMiles(venta.restantes)} ${venta.restantes === 1 ? 'número' : 'números'}`}
                </Dato>
              )}
            </Grupo>
            {!!venta.avisoDeAntes && (
              <Aviso tono="warn" titulo="Ya había salido">
                {venta.avisoDeAntes}
              </Aviso>
            )}
            {!!venta.avisoTransitorio && (
              <Aviso titulo={venta.sinFirma ? 'Todavía no la entregues' : 'Va sin sello por ahora'}>
                {venta.avisoTransitorio}
              </Aviso>
            )}
            {!!venta.avisoDeNumeracion && (
              <Aviso titulo="Salió con otro número">{venta.avisoDeNumeracion}</Aviso>
            )}
          </Entrada>
        </Cuerpo>
        <Pie enFlujo>
          <DosBotones>
            {!venta.sinFirma && (
              <Mitad>
                <Boton variante="suave" icono="compartir" onPress={() => setEntregando(true)}>
                  Entregar
                </Boton>
              </Mitad>
            )}
            <Mitad>
              <Boton onPress={alOtraVenta}>Nueva venta</Boton>
            </Mitad>
          </DosBotones>
        </Pie>
      </Cubierta>
      {!venta.dteId && <Tiquete ref={tiquete} venta={venta} negocio={negocio || 'Tu negocio'} />}
      <HojaDeEntrega
        visible={entregando}
        documento={documentoDeEntrega(venta)}
        negocio={{ nombre: negocio }}
        clientes={clientes}
        capturarImagen={() => capturarTicketPng(tiquete.current, venta.correlativo)}
        alCerrar={() => setEntregando(false)}
      />
    </>
  );
}

const e = StyleSheet.create({
  cuerpo: { paddingBottom: 8 },
  contenido: { flexGrow: 1, justifyContent: 'center', gap: 10, paddingTop: 8 },
  centro: { alignItems: 'center', gap: 8, marginBottom: 14 },
  titulo: { marginTop: 10 },
  blanco: { color: app.blanco },
  recibo: { paddingHorizontal: 18, paddingVertical: 4 },
});
