import { avisoDelRango } from '@/lib/caja/rangoDelDia';
import {
  CODIGOS_OPERACION_ESPECIAL,
  TIPO_OE_CONTROL_INTERNO,
  TIPOS_OPERACION_ESPECIAL,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { contar } from '@/lib/utils/texto/contar';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import {
  Aviso,
  Ayuda,
  Boton,
  Campo,
  Campos,
  Chico,
  Chip,
  Chips,
  Columna,
  Dos,
  Fila,
  Giro,
  Lista,
  NoCargo,
  Sec,
} from '@/ui';
import { e } from '../estilos';
import { type Numeros, revisarNumeros } from '../reglas/formularioDeCierre';
import { Pregunta, type PropsDePaso } from './piezas';
import type { RangoDelLibro } from './useRangoDelLibro';

const CIFRAS_DE_UN_RECIBO = 15;

type Props = PropsDePaso & { libro: RangoDelLibro };

const documentos = (cuantos: number) => contar(cuantos, 'documento', 'documentos');

function Rango({ f, cambiar, libro: { rango, numeros, leyendo, sinLeer, recargar } }: Props) {
  const escribir = (cambio: Partial<Numeros>) =>
    cambiar((antes) => ({ ...antes, aMano: { ...(antes.aMano ?? numeros), ...cambio } }));
  if (leyendo)
    return (
      <Lista>
        <Fila
          izquierda={<Giro tamano={18} />}
          titulo={<Chico>Leyendo tus documentos del día…</Chico>}
        />
      </Lista>
    );
  if (rango?.desde != null && !f.aMano)
    return (
      <>
        <Lista>
          {rango.tramos.map(({ desde, hasta, emitidos }) => (
            <Fila
              key={desde}
              icono="libro"
              color="azul"
              titulo={desde === hasta ? `N° ${desde}` : `N° ${desde} — ${hasta}`}
              detalle="Tomado de tus documentos de este día"
              detalleLibre
              valor={documentos(emitidos)}
            />
          ))}
        </Lista>
        <Boton variante="texto" onPress={() => escribir({})}>
          Corregir a mano
        </Boton>
      </>
    );

  const revision = revisarNumeros(numeros);
  const campo = (cual: keyof Numeros) => ({
    keyboardType: 'number-pad' as const,
    maxLength: CIFRAS_DE_UN_RECIBO,
    value: numeros[cual],
    onChangeText: (texto: string) => escribir({ [cual]: soloDigitos(texto) }),
  });
  return (
    <>
      <Campos>
        {sinLeer && (
          <NoCargo titulo="No pudimos leer tus recibos" alReintentar={recargar}>
            Si emitiste alguno, vuelve a intentarlo o escribe el rango a mano.
          </NoCargo>
        )}
        {f.tipo === TIPO_OE_CONTROL_INTERNO && (
          <Aviso titulo="Del Z-report de tu caja autorizada">
            Copia el primero y el último tiquete del día.
          </Aviso>
        )}
        <Dos>
          <Columna>
            <Campo etiqueta="Del #" placeholder="001" {...campo('del')} />
          </Columna>
          <Columna>
            <Campo
              etiqueta="Al #"
              placeholder="050"
              error={revision.alReves && 'Tiene que ser mayor o igual al primero.'}
              {...campo('al')}
            />
          </Columna>
        </Dos>
      </Campos>
      {revision.documentos !== null && <Ayuda>{documentos(revision.documentos)}</Ayuda>}
      {!numeros.del && !numeros.al && (
        <Ayuda>Si ese día no emitiste recibos, déjalos vacíos.</Ayuda>
      )}
    </>
  );
}

export function PasoDeRecibos({ hoy, ...props }: Props & { hoy: string }) {
  const { f, cambiar, libro } = props;
  const huecos = libro.rango?.tramos.flatMap((tramo) => avisoDelRango(tramo) ?? []);
  return (
    <>
      <Pregunta
        titulo={`¿Qué recibos emitiste ${f.fecha === hoy ? 'hoy' : 'ese día'}?`}
        bajada="Es el rango que va a tu declaración mensual al MH."
      />
      <Sec chica titulo="Tipo de documento" />
      <Chips libre>
        {CODIGOS_OPERACION_ESPECIAL.map((tipo) => (
          <Chip
            key={tipo}
            activo={tipo === f.tipo}
            onPress={() => cambiar((antes) => ({ ...antes, tipo }))}
          >
            {TIPOS_OPERACION_ESPECIAL[tipo].labelCorto}
          </Chip>
        ))}
      </Chips>
      <Sec chica titulo="Rango" />
      <Rango {...props} />
      {!!huecos?.length && (
        <Aviso tono="warn" titulo="Hay un hueco en el rango" style={e.junto}>
          {huecos.join('\n\n')}
        </Aviso>
      )}
    </>
  );
}
