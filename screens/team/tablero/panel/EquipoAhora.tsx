import { useNavigation } from '@react-navigation/native';
import { Fragment, useState } from 'react';
import { tiempoEnTurno } from '@/lib/planilla/turnoEnCurso';
import { contar } from '@/lib/utils/texto/contar';
import {
  Aviso,
  Cargando,
  Chico,
  Fila,
  Lista,
  NoCargo,
  RelojAnalogico,
  Sec,
  Segmento,
  useAhora,
} from '@/ui';
import { app } from '@/ui/tokens';
import { horaDelAparato, marcaDelTurno } from '../../enPalabras';
import { type EnElEquipo, porDepartamento } from '../reglas/equipo';
import type { EquipoEnVivo } from '../useEquipo';

const FORMAS = [
  { valor: 'list', etiqueta: 'Lista' },
  { valor: 'dept', etiqueta: 'Departamentos' },
] as const;

function FilaEnVivo({ companyUser, activeEntry }: EnElEquipo) {
  const ahora = useAhora(15_000);
  const entrada = activeEntry?.clock_in;
  return (
    <Fila
      izquierda={
        <RelojAnalogico
          tamano={44}
          hora={entrada ? new Date(entrada) : ahora}
          color={entrada ? app.menta : app.texto3}
          accessibilityLabel={entrada ? `Entró a las ${horaDelAparato(entrada)}` : 'Fuera de turno'}
        />
      }
      titulo={companyUser.full_name}
      detalle={entrada ? `Entró ${horaDelAparato(entrada)}` : 'Fuera de turno'}
      monto={entrada && tiempoEnTurno(entrada, ahora)}
      estado={marcaDelTurno(!!entrada)}
    />
  );
}

function Miembros({ miembros }: { miembros: readonly EnElEquipo[] }) {
  const grupos = porDepartamento(miembros);
  const [forma, setForma] = useState<'list' | 'dept'>('list');
  const hayVarios = grupos.length > 1;
  const enOrden = [...miembros].sort(
    (uno, otro) => Number(!uno.activeEntry) - Number(!otro.activeEntry),
  );
  return (
    <>
      {hayVarios && (
        <Segmento
          etiqueta="Cómo ver al equipo"
          opciones={FORMAS}
          valor={forma}
          alCambiar={setForma}
        />
      )}
      {hayVarios && forma === 'dept' ? (
        grupos.map((grupo) => (
          <Fragment key={grupo.nombre}>
            <Sec
              chica
              titulo={grupo.nombre}
              derecha={<Chico>{contar(grupo.miembros.length, 'persona', 'personas')}</Chico>}
            />
            <Lista>
              {grupo.miembros.map(({ companyUser: { id, full_name }, activeEntry }) => (
                <Fila
                  key={id}
                  avatar={full_name}
                  titulo={full_name}
                  estado={marcaDelTurno(!!activeEntry)}
                />
              ))}
            </Lista>
          </Fragment>
        ))
      ) : (
        <Lista sangria={58}>
          {enOrden.map((miembro) => (
            <FilaEnVivo key={miembro.companyUser.id} {...miembro} />
          ))}
        </Lista>
      )}
    </>
  );
}

export function EquipoAhora({ equipo: { miembros, error, recargar } }: { equipo: EquipoEnVivo }) {
  const navigation = useNavigation();
  const verEquipo = () => navigation.navigate('CompanyUsers');
  return (
    <>
      <Sec titulo="Tu equipo ahora" ver={{ texto: 'Ver equipo', onPress: verEquipo }} />
      {error && (
        <NoCargo titulo="No pudimos leer tu equipo" alReintentar={recargar}>
          {error}
        </NoCargo>
      )}
      {!miembros && !error && <Cargando alto={68} />}
      {miembros?.length === 0 && (
        <Aviso
          tono="neutro"
          icono="personaMas"
          titulo="Todavía no hay nadie en tu equipo"
          accion={{ texto: 'Agregar', onPress: verEquipo }}
        >
          Suma a quien te ayuda a vender: tendrá su propia entrada.
        </Aviso>
      )}
      {miembros && <Miembros miembros={miembros} />}
    </>
  );
}
