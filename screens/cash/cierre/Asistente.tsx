import { useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Cab, Chico, Cuerpo, DosBotones, Mitad, Pantalla, Pasos, Pie } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { e } from '../estilos';
import { fechaDelAsistente } from '../reglas/fechasDelCierre';
import {
  camposDelCierre,
  conOtraCaja,
  cuentasDe,
  dijoLoVendido,
  formularioDeCierre,
  loQueFaltaParaCerrar,
  type Parametros,
  revisarNumeros,
} from '../reglas/formularioDeCierre';
import { DiaYCaja } from './DiaYCaja';
import { HojaDeFecha } from './HojaDeFecha';
import { PasoDeCaja } from './PasoDeCaja';
import { PasoDeRecibos } from './PasoDeRecibos';
import { PasoDeVentas } from './PasoDeVentas';
import { useGuardarCierre } from './useGuardarCierre';
import { useRangoDelLibro } from './useRangoDelLibro';

interface Props {
  parametros: Parametros;
  alTerminar: () => void;
}

export function Asistente({ parametros, alTerminar }: Props) {
  const { editCierre } = parametros;
  const conRecibos = useProfileStore((s) => s.company?.fiscal_profile !== 'solo_dte');
  const lugares = useProfileStore((s) => s.locations);
  const hoy = diaSV(Date.now());
  const [f, cambiar] = useState(() => formularioDeCierre(parametros, hoy, lugarDeTrabajo()));
  const [indice, setIndice] = useState(0);
  const [eligiendoDia, setEligiendoDia] = useState(false);
  const cuerpo = useRef<ScrollView>(null);

  const libro = useRangoDelLibro(f, conRecibos);
  const cuentas = cuentasDe(f);
  const dia = fechaDelAsistente(f.fecha, hoy);
  const lugar = lugares.find(({ id }) => id === f.lugar)?.name;
  const guardar = useGuardarCierre({ editado: editCierre?.id, dia, lugar, alTerminar });

  const pasos = conRecibos ? ['Recibos', 'Ventas', 'Caja'] : ['Ventas', 'Caja'];
  const paso = pasos[indice];
  const ir = (cuantos: 1 | -1) => {
    setIndice(indice + cuantos);
    cuerpo.current?.scrollTo({ y: 0, animated: false });
  };
  const puedeSeguir =
    paso === 'Recibos' ? !libro.leyendo && revisarNumeros(libro.numeros).sirven : dijoLoVendido(f);
  const falta = paso === 'Caja' && loQueFaltaParaCerrar(f, cuentas);

  const diaYCaja = indice === 0 && (
    <DiaYCaja
      dia={dia}
      lugar={f.lugar}
      alPedirDia={() => setEligiendoDia(true)}
      alElegirLugar={(id) => cambiar((antes) => conOtraCaja(antes, { lugar: id }))}
    />
  );
  return (
    <Pantalla>
      <SobreElTeclado style={e.todo}>
        <Cuerpo ref={cuerpo}>
          <Cab
            titulo={editCierre ? 'Editar el cierre' : 'Cierre de caja'}
            detalle={lugares.length > 1 && lugar ? `${dia} · ${lugar}` : dia}
          />
          <Pasos pasos={pasos} actual={indice + 1} avance={1} style={e.bloque} />
          {paso === 'Recibos' && <PasoDeRecibos f={f} cambiar={cambiar} libro={libro} />}
          {paso === 'Ventas' && <PasoDeVentas f={f} cambiar={cambiar} cuentas={cuentas} />}
          {paso === 'Caja' && (
            <PasoDeCaja f={f} cambiar={cambiar} cuentas={cuentas} conRecibos={conRecibos} />
          )}
          {diaYCaja}
        </Cuerpo>
        <Pie enFlujo>
          {!!falta && <Chico style={e.centrado}>{falta}</Chico>}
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
                <Boton apagado={!puedeSeguir} onPress={() => ir(1)}>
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
          alElegir={(fecha) => cambiar((antes) => conOtraCaja(antes, { fecha }))}
          alCerrar={() => setEligiendoDia(false)}
        />
      )}
    </Pantalla>
  );
}
