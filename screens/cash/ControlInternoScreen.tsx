import { useMemo, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { mesDeHoy, mesEnPalabras, nombreDelMes, otroMes } from '@/lib/utils/fechas/mes';
import { contar } from '@/lib/utils/texto/contar';
import { SelectorDeMes } from '@/screens/comunes/SelectorDeMes';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Bajada,
  Boton,
  Cab,
  Cargando,
  Chico,
  H1,
  NoCargo,
  Pantalla,
  Pie,
  Redondo,
  Sec,
  Vacio,
} from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import {
  ALTO_DEL_DIA,
  altoDeMas,
  DesgloseDeLaCaja,
  dibujarDia,
  EstadoDeLaCaja,
  FueraDelMes,
} from './declaraciones/piezasDeLaCaja';
import {
  avisoDeRechazados,
  type MesDeLaCaja,
  mesDeLaCaja,
  variasFechas,
} from './declaraciones/reglas/mesDeLaCaja';
import { leerMesDeLaCaja } from './declaraciones/servidor';
import { confirmar, type TextosDelEnvio, useDeclarar } from './declaraciones/useDeclarar';
import { e } from './estilos';

const TEXTOS: TextosDelEnvio = {
  aceptado: ['Declarado al MH', 'Evento procesado.'],
  rechazado: ['MH rechazó', 'Error desconocido.'],
  siFalla: 'No se pudo declarar.',
};

/** The monthly declaration of an authorised register's tickets. */
export function ControlInternoScreen({ navigation, route }: PropsDe<'ControlInterno'>) {
  const empresa = useProfileStore((s) => s.company);
  const lugares = useLocationStore((s) => s.locations);
  const [mes, setMes] = useState(route.params?.mes ?? mesDeHoy);
  const { datos, cargando, error, recargar } = useCarga(
    async () => empresa && leerMesDeLaCaja(empresa, mes),
    [empresa?.id, empresa?.mh_environment, mes],
  );
  const { enviar, enviando, enDuda } = useDeclarar(TEXTOS, recargar);
  useCambios(['dte_events'], enDuda ? empresa?.id : null, recargar);
  // What was read before a failed or a running read may lack the cut just captured.
  const leido = cargando || error ? null : datos;
  const caja = useMemo(() => leido && mesDeLaCaja(leido, lugares), [leido, lugares]);
  const hayDias = !!caja && caja.dias.length > 0;
  const sinTerminar = mes >= mesDeHoy();

  const declarar = ({ items, rechazados, porEnviar, faltan, cambiaron }: MesDeLaCaja) =>
    confirmar(
      'Declarar al MH — Control Interno',
      `Vas a declarar ${contar(porEnviar.cuantos, 'Z-report', 'Z-reports')} (${formatCurrency(porEnviar.gravadaConIva)}) de ${mesEnPalabras(mes)} como Comprobante de Control Interno. No se puede deshacer.${faltan ? ' Lo ya declarado no se repite.' : ''}${cambiaron.length ? ` De estas fechas no se envía nada, porque Hacienda ya tiene otros datos: ${variasFechas(cambiaron)}.` : ''}`,
      'Declarar',
      () =>
        rechazados.length > 0
          ? showAlert('Hay días que no se pueden declarar', avisoDeRechazados(rechazados))
          : enviar(items),
    );
  const verElLibro = () => navigation.navigate('LibroZ', { mes });
  const capturar = () => navigation.navigate('CapturarCorteZ');
  const alLibro = (
    <Boton variante="suave" icono="libro" onPress={verElLibro} style={hayDias && e.bloque}>
      Ver el libro de cortes Z
    </Boton>
  );

  const cabeza = (
    <>
      <Cab
        titulo="Control interno"
        derecha={<Redondo icono="camara" etiqueta="Capturar corte Z" onPress={capturar} />}
      />
      <H1 style={e.titulo}>Cortes Z del mes</H1>
      <Bajada style={e.bajada}>
        Los comprobantes de tu caja registradora se declaran a Hacienda en un EOE (Art. 113).
      </Bajada>
      <SelectorDeMes mes={mes} alCambiar={setMes} hasta={otroMes(mesDeHoy(), 1)} />
      {cargando && <Cargando />}
      {error && !cargando && (
        <NoCargo titulo="No pudimos leer el mes" alReintentar={recargar} style={e.bloque}>
          {error}
        </NoCargo>
      )}
      {hayDias && (
        <EstadoDeLaCaja caja={caja} sinTerminar={sinTerminar} alVerElLibro={verElLibro} />
      )}
      {caja && <FueraDelMes caja={caja} alCapturar={capturar} />}
      {caja && !hayDias && (
        <Vacio
          titulo="Nada que declarar este mes"
          texto="Y eso es lo normal si no tienes una caja registradora autorizada por el MH. Esto ampara los tiquetes de esa caja (Art. 113 CT): se registran capturando su corte Z o eligiendo «Control Interno» al hacer un cierre. Tus ventas con DTE ya viajan una por una y no se declaran aquí."
          style={e.vacio}
        >
          {alLibro}
        </Vacio>
      )}
      {hayDias && <Sec chica titulo={`Días de ${nombreDelMes(mes)}`} />}
    </>
  );
  const pie = hayDias ? (
    <>
      <DesgloseDeLaCaja caja={caja} />
      {alLibro}
      <Chico style={e.bloque}>
        Consolida tus Comprobantes de Control Interno (Art. 113 CT) en un Evento de Operaciones
        Especiales (tipo 17). Precios sin IVA, como exige el MH. Plazo: los primeros 10 días hábiles
        del mes siguiente.
      </Chico>
    </>
  ) : null;

  return (
    <Pantalla>
      <ListaLarga
        filas={caja?.dias ?? []}
        claveDe={({ id }) => id}
        dibujar={dibujarDia}
        alto={ALTO_DEL_DIA}
        altoDeMas={altoDeMas}
        cabeza={cabeza}
        pie={pie}
      />
      {caja && caja.items.length > 0 && (
        <Pie enFlujo>
          <Boton
            variante="verde"
            apagado={sinTerminar || caja.superaElTope}
            cargando={enviando}
            onPress={() => declarar(caja)}
          >
            Declarar al MH
          </Boton>
        </Pie>
      )}
    </Pantalla>
  );
}
