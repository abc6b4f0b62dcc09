import { useRef, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import { useProfileStore } from '@/stores/useProfileStore';

/**
 * Switches kept in one JSON column of the company, and texts beside them: each moves at once, and
 * goes back when its write fails.
 */
export function useInterruptores(columna: 'pdf_config' | 'fiscal_capabilities', siFalla: string) {
  const guardados = useProfileStore((s) => s.company?.[columna]);
  const [pendientes, setPendientes] = useState<{ clave: string; valor: boolean | string }[]>([]);
  const turno = useRef(Promise.resolve());

  function cambiar(clave: string, valor: boolean | string) {
    const cambio = { clave, valor };
    setPendientes((antes) => [cambio, ...antes]);
    // A write sends the whole object, so each waits for the one before and builds on its answer.
    turno.current = turno.current.then(async () => {
      const { company, updateCompany } = useProfileStore.getState();
      await updateCompany({ [columna]: { ...company?.[columna], [clave]: valor } }).catch(() =>
        showAlert('Error', siFalla),
      );
      setPendientes((antes) => antes.filter((otro) => otro !== cambio));
    });
  }

  const valorDe = (clave: string, porOmision = false): boolean =>
    (pendientes.find((uno) => uno.clave === clave)?.valor ?? guardados?.[clave] ?? porOmision) ===
    true;
  return { valorDe, cambiar };
}
