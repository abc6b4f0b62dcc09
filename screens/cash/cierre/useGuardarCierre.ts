import { useState } from 'react';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';
import { yaTieneCierre } from '../reglas/fechasDelCierre';
import type { CamposDelCierre } from '../reglas/formularioDeCierre';
import { cambiarCierre, crearCierre, SIN_PERMISO } from '../servidor';

interface Opciones {
  /** The close that is being edited. */
  editado: string | undefined;
  fecha: string;
  /** Its name. */
  lugar: string | undefined;
  alTerminar: () => void;
}

export function useGuardarCierre({ editado, fecha, lugar, alTerminar }: Opciones) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const [id] = useState(uuid);
  return useAccion(
    async (campos: CamposDelCierre) => {
      if (!empresaId) return false;
      await (editado ? cambiarCierre(editado, campos) : crearCierre(id, empresaId, campos));
      return true;
    },
    {
      alTerminar: (guardado) => {
        if (!guardado) return;
        const botones = [{ text: 'OK', onPress: alTerminar }];
        if (editado)
          showAlert('Cierre actualizado', 'Los cambios se guardaron correctamente.', botones);
        else showAlert('Caja cerrada', 'El cierre del día fue registrado exitosamente.', botones);
      },
      siFalla: 'Error desconocido',
      alFallar: (mensaje) => {
        if (/duplicate key|unique/i.test(mensaje))
          showAlert(
            'Esa caja ya cerró ese día',
            `${yaTieneCierre(lugar, fecha)} Ábrelo desde el historial si quieres corregirlo: no se pierde nada.`,
          );
        else
          showAlert(
            'Error',
            mensaje === SIN_PERMISO ? mensaje : `No se pudo guardar el cierre: ${mensaje}`,
          );
      },
    },
  );
}
