import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import { leerCajasAbiertas } from '@/lib/api/leerDiaDeCaja';
import type { Cierre } from '@/lib/caja/cierre';
import { diaDelCajon } from '@/lib/caja/noche';
import { useCarga } from '@/lib/hooks/useCarga';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { EnEspera } from '@/screens/pos/enEspera/EnEspera';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Aviso, Boton, Cab, Chico, Cuerpo, DosBotones, Mitad, Pantalla, Pasos, Pie } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { e } from '../estilos';
import { fechaDelAsistente, yaTieneCierre } from '../reglas/fechasDelCierre';
import {
  camposDelCierre,
  cuentasDe,
  dijoLoVendido,
  type FormularioDeCierre,
  formularioDeCierre,
  loQueFaltaParaCerrar,
  montosDelCierre,
  montosDelDia,
  nocheDelCierre,
  revisarNumeros,
} from '../reglas/formularioDeCierre';
import { DiaYCaja } from './DiaYCaja';
import { HojaDeFecha } from './HojaDeFecha';
import { PasoDeCaja } from './PasoDeCaja';
import { PasoDeRecibos } from './PasoDeRecibos';
import { PasoDeVentas } from './PasoDeVentas';
import { useDiaPorCerrar } from './useDiaPorCerrar';
import { useGuardarCierre } from './useGuardarCierre';
import { useRangoDelLibro } from './useRangoDelLibro';

interface Props {
  /** The close that is edited. */
  editCierre: Cierre | undefined;
  alTerminar: () => void;
}

export function Asistente({ editCierre, alTerminar }: Props) {
  const navigation = useNavigation();
  const conRecibos = useProfileStore((s) => s.company?.fiscal_profile !== 'solo_dte');
  const { dirige } = useRol();
  const lugares = useLocationStore((s) => s.locations);
  const empresaId = useProfileStore((s) => s.company?.id);
  const abiertas = useCarga(
    async () => (empresaId ? leerCajasAbiertas(empresaId) : null),
    [empresaId],
  );
  // A phone whose clock runs ahead would propose a day that has not come.
  const hoy = abiertas.datos?.hoy ?? diaSV(Date.now());
  const [elegido, cambiar] = useState(() => formularioDeCierre(editCierre, hoy, lugarDeTrabajo()));
  /** Until then the day is the one whose drawer is open: after midnight that may be yesterday. */
  const [conDia, setConDia] = useState(!!editCierre);
  const abierto = abiertas.datos ? diaDelCajon(abiertas.datos, elegido.lugar) : hoy;
  const fechaDelCierre = conDia && elegido.fecha < hoy ? elegido.fecha : conDia ? hoy : abierto;
  const escrito = { ...elegido, fecha: fechaDelCierre };
  const [indice, setIndice] = useState(0);
  const [eligiendoDia, setEligiendoDia] = useState(false);
  const cuerpo = useRef<ScrollView>(null);

  const dia = useDiaPorCerrar(escrito, !!editCierre);
  const f: FormularioDeCierre = {
    ...escrito,
    conocidos: editCierre
      ? montosDelCierre(editCierre, escrito, dia.dia)
      : dia.dia
        ? montosDelDia(dia.dia, escrito.tipo)
        : {},
    calculado: !editCierre && !!dia.dia,
    propinas: dia.dia?.propinas ?? 0,
    noche: nocheDelCierre(editCierre, dia.dia),
  };
  const sinSaberElDia = !conDia && abiertas.cargando && !abiertas.datos;
  /** Whoever has just counted last night's drawer would close the day that has hardly begun. */
  const apenasEmpieza = !conDia && abiertas.datos?.ya_contadas.includes(elegido.lugar);
  const yaCerro = indice === 0 && dia.cierre?.id !== editCierre?.id && dia.cierre;

  const libro = useRangoDelLibro(f, conRecibos);
  const cuentas = cuentasDe(f);
  const fecha = fechaDelAsistente(f.fecha, hoy);
  const lugar = lugares.find(({ id }) => id === f.lugar)?.name;
  const guardar = useGuardarCierre({ editado: editCierre?.id, fecha: f.fecha, lugar, alTerminar });

  const pasos = conRecibos ? ['Recibos', 'Ventas', 'Caja'] : ['Ventas', 'Caja'];
  const paso = pasos[indice];
  const elegirDia = (fecha: string) => {
    cambiar((antes) => ({ ...antes, fecha }));
    setConDia(true);
  };
  const ir = (cuantos: 1 | -1) => {
    elegirDia(f.fecha);
    setIndice(indice + cuantos);
    cuerpo.current?.scrollTo({ y: 0, animated: false });
  };
  const puedeSeguir =
    paso === 'Recibos' ? !libro.leyendo && revisarNumeros(libro.numeros).sirven : dijoLoVendido(f);
  const falta = paso === 'Caja' && loQueFaltaParaCerrar(f, cuentas);

  const diaYCaja = indice === 0 && (
    <DiaYCaja
      dia={fecha}
      lugar={f.lugar}
      alPedirDia={() => setEligiendoDia(true)}
      alElegirLugar={(lugar) => cambiar((antes) => ({ ...antes, lugar }))}
    />
  );
  return (
    <Pantalla>
      <SobreElTeclado style={e.todo}>
        <Cuerpo ref={cuerpo}>
          <Cab
            titulo={editCierre ? 'Editar el cierre' : 'Cierre de caja'}
            detalle={lugares.length > 1 && lugar ? `${fecha} · ${lugar}` : fecha}
          />
          <Pasos pasos={pasos} actual={indice + 1} avance={1} style={e.bloque} />
          {paso === 'Recibos' && <PasoDeRecibos {...{ f, cambiar, libro, hoy }} />}
          {paso === 'Ventas' && (
            <PasoDeVentas
              f={f}
              cambiar={cambiar}
              cuentas={cuentas}
              dia={dia}
              editado={editCierre}
            />
          )}
          {paso === 'Caja' && <PasoDeCaja {...{ f, cambiar, cuentas, conRecibos, hoy }} />}
          {diaYCaja}
        </Cuerpo>
        <Pie enFlujo>
          {paso === 'Caja' && <EnEspera compacto />}
          {!!falta && <Chico style={e.centrado}>{falta}</Chico>}
          {yaCerro && (
            <Aviso
              tono="warn"
              titulo="Esa caja ya cerró ese día"
              accion={{
                texto: 'Abrir',
                onPress: () => navigation.navigate('CierreDetalle', { cierre: yaCerro }),
              }}
            >
              {`${yaTieneCierre(lugar, f.fecha)} Elige ${lugares.length > 1 ? 'otra caja u otro día' : 'otro día'}${dirige ? ', o ábrelo para corregirlo' : ''}.`}
            </Aviso>
          )}
          {apenasEmpieza && !yaCerro && (
            <Aviso
              titulo="La caja de ayer ya se contó"
              accion={{ texto: 'Ver', onPress: () => navigation.navigate('CierresHistorial') }}
            >
              Este cierre es el de hoy: hazlo cuando termines el día.
            </Aviso>
          )}
          <DosBotones>
            {indice > 0 && (
              <Boton variante="suave" ancho="auto" apagado={guardar.ocupado} onPress={() => ir(-1)}>
                Atrás
              </Boton>
            )}
            <Mitad>
              {paso === 'Caja' ? (
                <Boton
                  key="cerrar"
                  apagado={!!falta}
                  cargando={guardar.ocupado}
                  onPress={() =>
                    guardar.hacer(camposDelCierre(f, conRecibos ? libro.numeros : null))
                  }
                >
                  {editCierre ? 'Guardar cambios' : 'Cerrar la caja'}
                </Boton>
              ) : (
                <Boton
                  apagado={!puedeSeguir || dia.leyendo || sinSaberElDia || !!yaCerro}
                  onPress={() => ir(1)}
                >
                  Siguiente
                </Boton>
              )}
            </Mitad>
          </DosBotones>
        </Pie>
      </SobreElTeclado>
      {eligiendoDia && (
        <HojaDeFecha
          fecha={f.fecha}
          hoy={hoy}
          alElegir={elegirDia}
          alCerrar={() => setEligiendoDia(false)}
        />
      )}
    </Pantalla>
  );
}
