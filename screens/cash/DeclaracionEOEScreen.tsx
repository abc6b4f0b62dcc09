import { useState } from 'react';
import { itemsDelLibro } from '@/lib/caja/declaracion';
import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { mesDeHoy, mesEnPalabras, nombreDelMes, otroMes } from '@/lib/utils/fechas/mes';
import { SelectorDeMes } from '@/screens/comunes/SelectorDeMes';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Bajada,
  Boton,
  Cab,
  Cargando,
  Cuerpo,
  Fila,
  Grupo,
  H1,
  NoCargo,
  Pantalla,
  Pie,
  Vacio,
} from '@/ui';
import { Correccion } from './declaraciones/Correccion';
import { LibroPorDeclarar } from './declaraciones/LibroPorDeclarar';
import { leerMesDelLibro, type MesDelLibro } from './declaraciones/servidor';
import {
  confirmar,
  SIN_MOTIVO,
  type TextosDelEnvio,
  useDeclarar,
} from './declaraciones/useDeclarar';
import { e } from './estilos';

const TEXTOS: TextosDelEnvio = {
  aceptado: ['Declarado al MH', 'Evento de Operaciones Especiales procesado.'],
  rechazado: ['MH rechazó la declaración', SIN_MOTIVO],
  siFalla: 'No se pudo declarar. Intenta de nuevo.',
};

/** The monthly declaration of simplified invoices, made from their book. */
export function DeclaracionEOEScreen({ route }: PropsDe<'DeclaracionEOE'>) {
  const empresa = useProfileStore((s) => s.company);
  const [mes, setMes] = useState(route.params?.mes ?? mesDeHoy);
  const [corrigiendo, setCorrigiendo] = useState(false);
  const { datos, cargando, error, recargar } = useCarga(
    async () => empresa && leerMesDelLibro(empresa, mes),
    [empresa?.id, empresa?.mh_environment, mes],
  );
  const { enviar, enviando, enDuda } = useDeclarar(TEXTOS, recargar);
  useCambios(['dte_events'], enDuda ? empresa?.id : null, recargar);

  if (corrigiendo && datos)
    return (
      <Correccion
        mes={mes}
        libro={datos}
        alEnviar={recargar}
        alVolver={() => setCorrigiendo(false)}
      />
    );

  const declarar = ({ resumen }: MesDelLibro) =>
    confirmar(
      'Declarar al Ministerio de Hacienda',
      `Vas a declarar ${formatCurrency(resumen.totalBruto)} en ventas simplificadas de ${mesEnPalabras(mes)} (${resumen.cantidad} operaciones). Esta acción transmite el Evento de Operaciones Especiales al MH y no se puede deshacer.`,
      'Declarar',
      () => enviar(itemsDelLibro(mes, resumen)),
    );
  // What was read before a failed or a running read may be out of date.
  const libro = cargando || error ? null : datos;
  const hayRecibos = !!libro && libro.resumen.cantidad > 0;
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Declaración EOE" />
        <H1 style={e.titulo}>Declaración mensual</H1>
        <Bajada style={e.bajada}>
          {`Evento de Operaciones Especiales de ${mesEnPalabras(mes).toLowerCase()}.`}
        </Bajada>
        <SelectorDeMes mes={mes} alCambiar={setMes} hasta={otroMes(mesDeHoy(), 1)} />
        {cargando && <Cargando />}
        {error && !cargando && (
          <NoCargo titulo="No pudimos leer el mes" alReintentar={recargar} style={e.bloque}>
            {error}
          </NoCargo>
        )}
        {libro && !hayRecibos && (
          <Vacio
            titulo={`Nada que declarar en ${nombreDelMes(mes)}`}
            texto="No hay Facturas Simplificadas en el libro de este mes. El EOE declara los documentos del libro (Art. 107 inc. 4°), no las ventas sueltas."
            style={e.vacio}
          />
        )}
        {hayRecibos && <LibroPorDeclarar mes={mes} libro={libro} />}
        {libro && libro.recientes.length > 0 && (
          <Grupo style={e.bloque}>
            <Fila
              titulo="¿Declaraste algo mal?"
              valor="Corregir"
              flecha
              onPress={() => setCorrigiendo(true)}
            />
          </Grupo>
        )}
      </Cuerpo>
      {hayRecibos && (
        <Pie enFlujo>
          <Boton
            variante="verde"
            apagado={mes >= mesDeHoy()}
            cargando={enviando}
            onPress={() => declarar(libro)}
          >
            {libro.declarada ? 'Volver a declarar al MH' : 'Declarar al MH'}
          </Boton>
        </Pie>
      )}
    </Pantalla>
  );
}
