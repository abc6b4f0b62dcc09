import { useNavigation } from '@react-navigation/native';
import { View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import type { Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import { useAccion } from '@/lib/hooks/useAccion';
import { inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { nombreDelDia } from '@/lib/utils/fechas/diasDeLaSemana';
import { diaCortoSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { Accion, Acciones, Boton, Cab, Cargando, Cuerpo, DosBotones, Mitad, Redondo } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { app } from '@/ui/tokens';
import { CortesDelEquipo } from '../../cortes/CortesDelEquipo';
import { DiaSinLeer } from '../DiaSinLeer';
import { e } from '../estilos';
import type { DiaDelNegocio } from '../useDiaDelNegocio';
import { CierresDelMes } from './CierresDelMes';
import { Desglose } from './Desglose';
import { DondeEsta } from './DondeEsta';
import { Pendientes } from './Pendientes';
import { Numeracion, PosicionDelRango } from './SaludFiscal';
import { TotalDeHoy } from './TotalDeHoy';
import { TuCaja } from './TuCaja';
import { useSaludFiscal } from './useSaludFiscal';

interface Props {
  empresa: Empresa;
  hoy: string;
  caja: DiaDelNegocio;
  lugares: readonly Ubicacion[];
  alRegistrar: (que: 'venta' | 'retiro') => void;
  alVolver: () => void;
}

/** Where today's money is, what lacks a document, and how the business stands with the authority. */
export function VistaDeCaja({
  empresa,
  hoy,
  caja: { dia, error, recargar },
  lugares,
  alRegistrar,
  alVolver,
}: Props) {
  const navigation = useNavigation();
  const { declara, posicion, series, mes } = useSaludFiscal(empresa, hoy);
  const actualizar = useAccion(() =>
    Promise.all([recargar(), posicion.recargar(), series.recargar(), mes.recargar()]),
  );
  const cerrar = () => navigation.navigate('CierreDeCaja');
  return (
    <SobreElTeclado style={e.todo}>
      <Cuerpo>
        <Cab
          titulo="Caja del día"
          detalle={`${nombreDelDia(hoy).slice(0, 3)}, ${diaCortoSV(inicioDelDiaSV(hoy))}`}
          alVolver={alVolver}
          derecha={
            <Redondo
              icono="refrescar"
              etiqueta="Actualizar"
              color={actualizar.ocupado ? app.texto3 : app.texto}
              onPress={() => actualizar.hacer()}
            />
          }
        />
        {error && (
          <View style={e.bloque}>
            <DiaSinLeer motivo={error} alReintentar={() => actualizar.hacer()} />
          </View>
        )}
        {!dia && !error && <Cargando />}
        {dia && (
          <>
            <TotalDeHoy dia={dia} />
            <Acciones style={e.bloque}>
              <Accion icono="libro" texto="Cierre" onPress={cerrar} />
              <Accion
                icono="calendario"
                texto="Historial"
                onPress={() => navigation.navigate('CierresHistorial')}
              />
              <Accion
                icono="estadistica"
                texto="Reportes"
                onPress={() => navigation.navigate('Reportes')}
              />
              <Accion
                icono="caja"
                texto="Vender"
                onPress={() => navigation.navigate('PuntoDeVenta')}
              />
            </Acciones>
            <DondeEsta resumen={dia.resumen} />
            <Pendientes dia={dia} recargar={recargar} />
            <Desglose dia={dia} />
          </>
        )}
        <TuCaja empresaId={empresa.id} dia={dia} alAnotar={recargar} />
        {dia && (
          <>
            <DosBotones style={e.bloque}>
              <Mitad>
                <Boton tamano="m" icono="mas" onPress={() => alRegistrar('venta')}>
                  Registrar venta
                </Boton>
              </Mitad>
              <Mitad>
                <Boton
                  tamano="m"
                  variante="suave"
                  icono="flechaArriba"
                  onPress={() => alRegistrar('retiro')}
                >
                  Registrar retiro
                </Boton>
              </Mitad>
            </DosBotones>
            <CortesDelEquipo empresaId={empresa.id} propinas={dia.caja.propinas} />
            {declara && <PosicionDelRango carga={posicion} />}
            <Numeracion carga={series} lugares={lugares} />
            <CierresDelMes
              carga={mes}
              filas={dia.filas}
              deAnoche={dia.deAnoche.length > 0}
              hoy={hoy}
              declara={declara}
              alCerrar={cerrar}
            />
          </>
        )}
      </Cuerpo>
    </SobreElTeclado>
  );
}
