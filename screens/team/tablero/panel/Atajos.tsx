import { useNavigation } from '@react-navigation/native';
import { contar } from '@/lib/utils/texto/contar';
import { Fila, Grupo, Sec } from '@/ui';
import { venceLaDeclaracion } from '../reglas/venceLaDeclaracion';
import type { LugaresLeidos } from '../VistaDeLugares';

export type Vista = 'caja' | 'analytics' | 'ubicaciones';

type Ruta =
  | 'CompanyUsers'
  | 'Horarios'
  | 'Planilla'
  | 'Comisiones'
  | 'MetodoCobros'
  | 'CierresHistorial'
  | 'DeclaracionEOE'
  | 'ControlInterno'
  | 'Reportes'
  | 'ModoNegocio'
  | 'Explorar';

interface Props {
  hoy: string;
  /** The business has a monthly declaration to make. */
  declara: boolean;
  /** How many, once that is known. */
  miembros: number | undefined;
  lugares: LugaresLeidos;
  abrir: (vista: Vista) => void;
}

function cuantosLugares({ datos, error }: LugaresLeidos): string {
  if (error) return 'No se pudieron leer';
  if (!datos) return '—';
  return datos.length > 0 ? contar(datos.length, 'lugar', 'lugares') : 'Registra tu casa matriz';
}

export function Atajos({ hoy, declara, miembros, lugares, abrir }: Props) {
  const navigation = useNavigation();
  const ir = (ruta: Ruta) => () => navigation.navigate(ruta);
  const personas = miembros === undefined ? '—' : contar(miembros, 'persona', 'personas');
  return (
    <>
      <Sec chica titulo="Tu equipo" />
      <Grupo>
        <Fila
          icono="equipo"
          color="violeta"
          titulo="Equipo"
          detalle={`${personas} · permisos`}
          onPress={ir('CompanyUsers')}
        />
        <Fila
          icono="reloj"
          color="turquesa"
          titulo="Horarios"
          detalle="Turnos y asignaciones"
          onPress={ir('Horarios')}
        />
        <Fila
          icono="planilla"
          color="lima"
          titulo="Planilla"
          detalle="Sueldos, ISSS y AFP"
          onPress={ir('Planilla')}
        />
        <Fila
          icono="porcentaje"
          color="amarillo"
          titulo="Comisiones"
          detalle="Lo que gana cada vendedor"
          onPress={ir('Comisiones')}
        />
        <Fila
          icono="barras"
          color="azul"
          titulo="Horas de la semana"
          detalle="Horas trabajadas y asistencia"
          onPress={() => abrir('analytics')}
        />
      </Grupo>
      <Sec chica titulo="Tu negocio" />
      <Grupo>
        <Fila
          icono="tarjeta"
          color="azul"
          titulo="Métodos de cobro"
          detalle="Tarjeta, link y efectivo"
          onPress={ir('MetodoCobros')}
        />
        <Fila
          icono="ubicacion"
          color="naranja"
          titulo="Lugares"
          detalle={cuantosLugares(lugares)}
          onPress={() => abrir('ubicaciones')}
        />
        <Fila
          icono="libro"
          color="gris"
          titulo="Cierres"
          detalle="El historial de tus cierres de caja"
          onPress={ir('CierresHistorial')}
        />
        {declara && (
          <Fila
            icono="calendario"
            color="rosa"
            titulo="Declaración EOE"
            detalle={`Vence ${venceLaDeclaracion(hoy)}`}
            onPress={ir('DeclaracionEOE')}
          />
        )}
        <Fila
          icono="escudoCheck"
          color="indigo"
          titulo="Control interno"
          detalle="Cortes Z diarios"
          onPress={ir('ControlInterno')}
        />
        <Fila
          icono="grafico"
          color="verde"
          titulo="Reportes"
          detalle="Ventas, IVA y libros"
          onPress={ir('Reportes')}
        />
        <Fila
          icono="ajustes"
          color="turquesa"
          titulo="Modo de negocio"
          detalle="Cómo vende tu negocio y sus correlativos"
          detalleLibre
          onPress={ir('ModoNegocio')}
        />
      </Grupo>
      <Sec chica titulo="Más" />
      <Grupo>
        <Fila
          icono="destello"
          color="violeta"
          titulo="Explorar Quintavela"
          detalle="Todo lo que puedes hacer"
          onPress={ir('Explorar')}
        />
      </Grupo>
    </>
  );
}
