/*
 * Holds one place while it is edited: its form, its problems, and the actions that save or retire
 * it. The form is checked on every render, but the problems are shown only after the first attempt
 * to save. Saving and retiring end the same way, telling the caller to reload and then closing; a
 * failure shows an alert and leaves the form as it was.
 */
import { useState } from 'react';
import type { Empresa } from '@/lib/api/filas';
import { yaExiste } from '@/lib/api/respuestas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import type { TipoEstablecimiento } from '@/lib/fiscal/catalogos/establecimientos';
import {
  filaParaGuardar,
  type ProblemaDeUbicacion,
  revisarSucursal,
  type Ubicacion,
} from '@/lib/fiscal/emisor/ubicaciones';
import { useAccion } from '@/lib/hooks/useAccion';
import { cambiarLugar, crearLugar } from '../servidor';
import {
  conCodigos,
  type FormularioDeLugar,
  formularioInicial,
  type LugarNuevo,
} from './reglas/formularioDeLugar';

export interface LugarPorEditar {
  onClose: () => void;
  /** A place was added, changed or taken out of service: the caller reads its lists again. */
  onGuardada: () => void;
  empresa: Empresa;
  ubicaciones: readonly Ubicacion[];
  /**
   * Absent or null means a new place, and only then does `inicial` count.
   */
  editando?: Ubicacion | null;
  inicial?: LugarNuevo;
}

/**
 * Takes several fields and gives the message of the first problem in any of them.
 */
export type ErrorDe = (...campos: ProblemaDeUbicacion['campo'][]) => string | undefined;

/** One place while it is edited; saving it or taking it out of service ends the edit. */
export function useEditarLugar({
  onClose,
  onGuardada,
  empresa,
  ubicaciones,
  editando = null,
  inicial = 'sucursal',
}: LugarPorEditar) {
  // The edited place is left out so that it does not clash with its own code. Retired places are
  // left out too, so their codes do not count as taken.
  const otras = ubicaciones.filter(({ id, is_active }) => id !== editando?.id && is_active);
  // Made once for the whole edit, not per attempt: saving again after a failure sends the same id
  // to `crearLugar`.
  const [id] = useState(uuid);
  // Runs on the first render only, so a reload of `ubicaciones` does not overwrite what has been
  // typed.
  const [form, setForm] = useState(() => formularioInicial(empresa, otras, editando, inicial));
  const [intentado, setIntentado] = useState(false);
  // Merges into the latest state, so two changes in the same tick are both kept.
  const cambiar = (cambios: Partial<FormularioDeLugar>) =>
    setForm((antes) => ({ ...antes, ...cambios }));

  const problemas = revisarSucursal(conCodigos(form), otras);
  /** Nothing is marked before the first try to save. */
  const errorDe: ErrorDe = (...campos) =>
    intentado ? problemas.find(({ campo }) => campos.includes(campo))?.mensaje : undefined;

  const alTerminar = () => {
    onGuardada();
    onClose();
  };
  const guardar = useAccion(
    () => {
      // `conCodigos` has removed the territory names, so they are put back here to be stored
      // beside their codes.
      const lugar = {
        ...filaParaGuardar(conCodigos(form)),
        tipo_establecimiento: form.tipo as TipoEstablecimiento,
        department: form.departamento,
        municipality: form.municipio,
        distrito_name: form.distrito,
      };
      return editando ? cambiarLugar(editando.id, lugar) : crearLugar(id, empresa.id, lugar);
    },
    {
      alTerminar,
      // The check in the form knows just the places in `ubicaciones`. A clash that the server
      // finds ends here, with a text about the code instead of the general message.
      alFallar: (mensaje, error) =>
        yaExiste(error)
          ? showAlert(
              'Ese código ya está en uso',
              'Otra ubicación activa ya usa ese código, o ya tienes una casa matriz.',
            )
          : showAlert('No se pudo guardar', mensaje),
    },
  );
  // Retiring only switches `is_active` off; the row is not deleted.
  const darDeBaja = useAccion((cual: string) => cambiarLugar(cual, { is_active: false }), {
    alTerminar,
    alFallar: (mensaje) => showAlert('No se pudo dar de baja', mensaje),
  });
  // Nothing is sent until the destructive button is pressed.
  const preguntarPorLaBaja = (lugar: Ubicacion) =>
    showAlert(
      `¿Dar de baja «${lugar.name}»?`,
      'Deja de aparecer para vender y sus ventas nuevas ya no se anotan ahí. Las facturas que ya emitió no cambian.',
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Dar de baja', style: 'destructive', onPress: () => darDeBaja.hacer(lugar.id) },
      ],
    );

  return {
    otras,
    form,
    cambiar,
    errorDe,
    hayErrores: intentado && problemas.length > 0,
    guardando: guardar.ocupado,
    // `problemas` belongs to the form as rendered, so it can be tested right away, without waiting
    // for `setIntentado`. With problems, the marks appear and no request goes out; without them,
    // the save starts.
    alGuardar() {
      setIntentado(true);
      if (problemas.length === 0) guardar.hacer();
    },
    dandoDeBaja: darDeBaja.ocupado,
    preguntarPorLaBaja,
  };
}
