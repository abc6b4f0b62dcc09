/*
 * Reads what the owner still has to send or declare and shows it in up to two groups, with rows
 * that lead to the screen for each matter. The hook fetches and the component only draws: whoever
 * calls the hook holds the result and passes it in. Unsent documents appear as an error,
 * undeclared months as a warning, and an empty group is left out with its heading.
 */
import { StyleSheet, View } from 'react-native';
import { TIPO_OE_CONTROL_INTERNO as DE_REGISTRADORA } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { useCarga } from '@/lib/hooks/useCarga';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { mesDeHoy, mesEnPalabras } from '@/lib/utils/fechas/mes';
import { useRol } from '@/stores/useRol';
import { Aviso, Fila, Lista } from '@/ui';
import { leerPendientesConHacienda } from './servidor';
import { cuandoSeDeclara } from './textos';

/**
 * Derived from the reader, so a change in what it returns reaches the hook and the component
 * without a second definition to keep in step.
 */
type Pendientes = Awaited<ReturnType<typeof leerPendientesConHacienda>>;

/** Null until they are read, and for whoever owns no business: the backend judges again. */
export function usePendientesConHacienda(): Pendientes | null {
  // The role is tested inside the loader because a hook may not be called conditionally. Somebody
  // who is not the owner causes no request.
  const { esDueno } = useRol();
  return useCarga(async () => (esDueno ? leerPendientesConHacienda() : null), [esDueno]).datos;
}

interface Props {
  pendientes: Pendientes | null;
  navigation: NavegacionApp;
}

/** What has to reach the authority before the account is gone, each with the way to it. */
export function PendientesConHacienda({ pendientes, navigation }: Props) {
  // Null draws nothing, so a read still under way and a person without a business look alike here.
  // Two empty lists also leave the screen blank.
  if (!pendientes) return null;
  // One month can come twice with different types, so its row key joins both. The type also picks
  // the word and the destination: `DE_REGISTRADORA` gives "tiquetes" and `ControlInterno`, any
  // other gives "simplificadas" and `DeclaracionEOE`.
  const { documentos, meses } = pendientes;
  // Rows for the current month or a later one say from which day they can be declared; earlier
  // months get no detail.
  const hoy = mesDeHoy();
  return (
    <>
      {documentos.length > 0 && (
        <View style={e.grupo}>
          <Aviso tono="error" titulo="Tienes documentos sin enviar a Hacienda">
            La ley obliga a enviarlos antes de eliminar tu cuenta.
          </Aviso>
          <Lista>
            {documentos.map(({ id, document_type, control_number, total }) => (
              <Fila
                key={id}
                icono="documento"
                color="rojo"
                titulo={`${fichaDte(document_type)?.nombres.corto ?? 'Documento'} · ${formatCurrency(total)}`}
                detalle={control_number ?? 'Sin número'}
                onPress={() => navigation.navigate('InvoiceDetail', { invoiceId: id })}
              />
            ))}
          </Lista>
        </View>
      )}
      {meses.length > 0 && (
        <View style={e.grupo}>
          <Aviso tono="warn" titulo="Tienes ventas sin declarar">
            Puedes declararlas hasta el día en que se elimine tu cuenta.
          </Aviso>
          <Lista>
            {meses.map(({ mes, tipo }) => (
              <Fila
                key={mes + tipo}
                icono="calendario"
                color="amarillo"
                titulo={`${mesEnPalabras(mes)} · ${tipo === DE_REGISTRADORA ? 'tiquetes' : 'simplificadas'}`}
                detalle={cuandoSeDeclara(mes, hoy)}
                onPress={() =>
                  navigation.navigate(
                    tipo === DE_REGISTRADORA ? 'ControlInterno' : 'DeclaracionEOE',
                    { mes },
                  )
                }
              />
            ))}
          </Lista>
        </View>
      )}
    </>
  );
}

const e = StyleSheet.create({ grupo: { marginTop: 14, gap: 10 } });
