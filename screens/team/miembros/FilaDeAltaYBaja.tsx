/*
 * Shows a member with the actions that fit their state: an active one can be let go, an inactive
 * one can be activated or deleted. Each button first opens a confirmation, and only its second
 * button calls the server, through `escribir` wrapped by `useAccion`. Afterwards `alCambiar` lets
 * the caller refresh its data.
 */
import { StyleSheet, View } from 'react-native';
import { mensajeDe } from '@/lib/api/respuestas';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { Boton, Fila } from '@/ui';
import type { MiembroEditable } from './reglas/miembroEditable';
import { pistaDeRenuncia } from './reglas/sueldo';
import { cambiarMiembro, eliminarMiembro } from './servidor';

const CANCELAR = { text: 'Cancelar', style: 'cancel' } as const;

/** Lets a member go, takes them back or deletes them. A failure is always told. */
export function FilaDeAltaYBaja({
  miembro,
  alCambiar,
}: {
  miembro: MiembroEditable;
  /**
   * Its promise is part of the chain given to `useAccion`, so the action ends only when this
   * settles.
   */
  alCambiar: () => Promise<unknown>;
}) {
  const { id, full_name, is_active } = miembro;
  // `catch` stands before `then`, so `alCambiar` runs after a failure too, once the alert has been
  // raised. `siFalla` is the title of that alert.
  const escribir = (hacer: () => Promise<void>, siFalla: string) =>
    hacer()
      .catch((error) => showAlert(siFalla, mensajeDe(error, 'Inténtalo de nuevo.')))
      .then(alCambiar);
  const { ocupado, hacer } = useAccion(escribir);

  // The hint is worked out on tapping, so it uses the date of that moment and not that of the
  // render.
  const darDeBaja = () =>
    showAlert(
      'Desactivar',
      `¿Desactivar a ${full_name}?\n\n${pistaDeRenuncia(miembro, new Date())}`,
      [
        CANCELAR,
        {
          text: 'Desactivar',
          style: 'destructive',
          onPress: () =>
            hacer(
              () => cambiarMiembro(id, { is_active: false }),
              `No se dio de baja a ${full_name}`,
            ),
        },
      ],
    );
  const activar = () =>
    showAlert('Activar', `¿Activar a ${full_name}?`, [
      CANCELAR,
      {
        text: 'Activar',
        onPress: () =>
          hacer(() => cambiarMiembro(id, { is_active: true }), `No se activó a ${full_name}`),
      },
    ]);
  // Offered only for an inactive member, so an active one has to be let go first.
  const eliminar = () =>
    showAlert(
      'Eliminar de tu equipo',
      `¿Eliminar permanentemente a ${full_name}? Esta acción no se puede deshacer.`,
      [
        CANCELAR,
        {
          text: 'Eliminar',
          style: 'destructive',
          onPress: () => hacer(() => eliminarMiembro(id), `No se eliminó a ${full_name}`),
        },
      ],
    );

  return (
    <Fila
      testID={`alta-${full_name}`}
      titulo={full_name}
      tituloLibre
      detalle={miembro.can_cancel_dtes ? 'Puede anular documentos' : undefined}
      detalleLibre
      derecha={
        is_active ? (
          <Boton tamano="p" variante="suave" cargando={ocupado} onPress={darDeBaja}>
            Dar de baja
          </Boton>
        ) : (
          <View style={e.botones}>
            <Boton tamano="p" apagado={ocupado} onPress={activar}>
              Activar
            </Boton>
            <Boton tamano="p" variante="peligro" apagado={ocupado} onPress={eliminar}>
              Eliminar
            </Boton>
          </View>
        )
      }
    />
  );
}

const e = StyleSheet.create({ botones: { flexDirection: 'row', gap: 8 } });
