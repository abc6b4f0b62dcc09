import { useState } from 'react';
import { itemDeCorreccion } from '@/lib/caja/declaracion';
import {
  CODIGOS_OPERACION_ESPECIAL,
  TIPO_OE_FSV,
  TIPOS_OPERACION_ESPECIAL,
  type TipoOperacionEspecial,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { brutoDeNetoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaCortoSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { type Mes, nombreDelMes } from '@/lib/utils/fechas/mes';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import {
  Ayuda,
  Bajada,
  Boton,
  Cab,
  Campo,
  Campos,
  Columna,
  Cuerpo,
  Dos,
  Fila,
  Grupo,
  H1,
  Pantalla,
  Pie,
  Sec,
  Segmento,
} from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { e } from '../estilos';
import type { MesDelLibro } from './servidor';
import { confirmar, SIN_MOTIVO, type TextosDelEnvio, useDeclarar } from './useDeclarar';

const TEXTOS: TextosDelEnvio = {
  aceptado: ['Corrección enviada', 'Evento de corrección procesado.'],
  rechazado: ['MH rechazó la corrección', SIN_MOTIVO],
  siFalla: 'No se pudo enviar la corrección. Intenta de nuevo.',
};

const TIPOS = CODIGOS_OPERACION_ESPECIAL.map((valor) => ({
  valor,
  etiqueta: TIPOS_OPERACION_ESPECIAL[valor].labelCorto,
}));

/** Two ranges offer no numbers: between them lie some that nobody issued. */
const formularioDe = ({ resumen: { tramos } }: MesDelLibro) => {
  const [tramo] = tramos.length === 1 ? tramos : [];
  return {
    referencia: '',
    del: String(tramo?.desde ?? ''),
    al: String(tramo?.hasta ?? ''),
    monto: '',
    motivo: '',
  };
};

const cualesAnula = (del: string, al: string) => {
  if (!del || !al) return 'comprobantes';
  return del === al ? `el comprobante N.º ${del}` : `los comprobantes del N.º ${del} al N.º ${al}`;
};

const abreviado = (codigo: string) => `${codigo.slice(0, 8)}…`;

function detalleDe({ created_at, periodo, tipo_documento }: MesDelLibro['recientes'][number]) {
  const dia = `${diaCortoSV(created_at)} ${diaSV(created_at).slice(0, 4)}`;
  const tipo = tipo_documento && TIPOS_OPERACION_ESPECIAL[tipo_documento].labelCorto;
  return periodo && tipo ? `${dia}\n${tipo} de ${nombreDelMes(periodo)}` : dia;
}

interface Props {
  mes: Mes;
  libro: MesDelLibro;
  alEnviar: () => void;
  alVolver: () => void;
}

/** Takes back receipts that an accepted declaration told of. */
export function Correccion({ mes, libro, alEnviar, alVolver }: Props) {
  const [tipo, setTipo] = useState<TipoOperacionEspecial>(TIPO_OE_FSV);
  const [escrito, setEscrito] = useState(() => formularioDe(libro));
  const cambiar = (cambios: Partial<typeof escrito>) =>
    setEscrito((antes) => ({ ...antes, ...cambios }));
  const { enviar, enviando } = useDeclarar(TEXTOS, () => {
    setEscrito(formularioDe(libro));
    alEnviar();
  });
  useBotonAtras(true, alVolver);

  // The numbers on offer are those of the shown month's book: they mean nothing in another declaration.
  const elegir = ({ event_code, periodo, tipo_documento }: MesDelLibro['recientes'][number]) => {
    const { del, al } = formularioDe(libro);
    const ajenos =
      (periodo !== mes || tipo_documento !== TIPO_OE_FSV) &&
      escrito.del === del &&
      escrito.al === al;
    cambiar({ referencia: event_code, ...(ajenos && { del: '', al: '' }) });
    setTipo(tipo_documento ?? tipo);
  };

  const monto = leerMonto(escrito.monto) ?? 0;
  const alReves = !!escrito.del && !!escrito.al && Number(escrito.al) < Number(escrito.del);
  const corregir = () =>
    confirmar(
      'Corregir declaración',
      `Vas a anular ${cualesAnula(escrito.del, escrito.al)} del Evento ${abreviado(escrito.referencia)} por ${formatCurrency(aDolares(brutoDeNetoEnCentavos(aCentavos(monto))))}. Esta acción transmite un Evento de Operaciones Especiales al MH y no se puede deshacer.`,
      'Enviar corrección',
      () => enviar([itemDeCorreccion({ ...escrito, tipo, monto }, diaSV(Date.now()))]),
    );
  const numero = (campo: 'del' | 'al') => ({
    keyboardType: 'number-pad' as const,
    value: escrito[campo],
    onChangeText: (texto: string) => cambiar({ [campo]: soloDigitos(texto).slice(0, 15) }),
  });

  return (
    <Pantalla>
      <SobreElTeclado style={e.todo}>
        <Cuerpo>
          <Cab titulo="Declaración EOE" alVolver={alVolver} />
          <H1 style={e.titulo}>Corregir una declaración</H1>
          <Bajada style={e.bajada}>
            La corrección se refiere al Evento original y sólo se puede enviar dentro de los 3 meses
            posteriores.
          </Bajada>

          <Sec titulo="Declaración a corregir" />
          <Grupo>
            {libro.recientes.map((declaracion) => {
              const referencia = declaracion.event_code;
              const elegida = referencia === escrito.referencia;
              return (
                <Fila
                  key={referencia}
                  icono="documento"
                  color={elegida ? 'verde' : 'gris'}
                  titulo={abreviado(referencia)}
                  detalle={detalleDe(declaracion)}
                  detalleLibre
                  estado={elegida ? { tono: 'ok', texto: 'Elegida' } : null}
                  flecha={false}
                  onPress={() => elegir(declaracion)}
                />
              );
            })}
          </Grupo>

          <Sec chica titulo="Documento" />
          <Segmento
            etiqueta="Tipo de documento que se corrige"
            opciones={TIPOS}
            valor={tipo}
            alCambiar={setTipo}
          />
          <Dos style={e.junto}>
            <Columna>
              <Campo etiqueta="Del número" {...numero('del')} />
            </Columna>
            <Columna>
              <Campo
                etiqueta="Al número"
                error={alReves ? 'Es menor que el primero' : null}
                {...numero('al')}
              />
            </Columna>
          </Dos>

          <Sec chica titulo="Corrección" />
          <Campos>
            <CampoMonto
              etiqueta="Monto gravado corregido (sin IVA)"
              placeholder="0.00"
              value={escrito.monto}
              onChangeText={(texto) => cambiar({ monto: texto })}
            />
            <Campo
              etiqueta="Motivo"
              placeholder="Motivo de la corrección"
              value={escrito.motivo}
              onChangeText={(motivo) => cambiar({ motivo })}
            />
          </Campos>
          <Ayuda>Los montos se reportan en positivo y sin IVA.</Ayuda>
          <Ayuda tono="aviso">
            Hacienda toma la corrección como la anulación de esos números, por ese monto.
          </Ayuda>
        </Cuerpo>
        <Pie enFlujo>
          <Boton
            variante="verde"
            apagado={!escrito.referencia || monto <= 0 || alReves}
            cargando={enviando}
            onPress={corregir}
          >
            Enviar corrección al MH
          </Boton>
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}
