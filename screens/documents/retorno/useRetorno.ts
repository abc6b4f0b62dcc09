import { useEffect, useRef, useState } from 'react';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import type { MontoDevuelto } from '@/lib/fiscal/documentos/impuestosDelRetorno';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCambios } from '@/lib/hooks/useCambios';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { plazoDe } from '../detalle/plazoDe';
import { type Detalle, pedirEvento } from '../detalle/servidor';
import type { Releer } from '../detalle/useDetalle';
import { plazoEnPalabras } from './cuentaDelRetorno';

export interface RetornoPedido {
  /** One for each marked line. The backend works out their VAT and their other taxes. */
  montos: MontoDevuelto[];
  /** With those taxes. Dollars. */
  total: number;
  motivo: string;
}

/** A return of part of a factura. After a failure its sheet stays open with what was typed. */
export function useRetorno({ documento, retornos }: Detalle, releer: Releer) {
  const [visible, setVisible] = useState(false);
  const cerrar = () => setVisible(false);
  // One id until its return shows: however often it is asked for, the backend makes only one.
  const solicitud = useRef('');
  const abrir = () => {
    const plazo = plazoDe(documento, new Date());
    if (plazo?.vencido) {
      const { titulo, texto } = plazoEnPalabras(plazo);
      return showAlert(titulo, texto);
    }
    if (!solicitud.current || retornos?.some((uno) => uno.solicitud === solicitud.current))
      solicitud.current = uuid();
    setVisible(true);
  };

  const registrado = (codigo: string) => {
    cerrar();
    showAlert(
      'Retorno registrado',
      `Hacienda aceptó el evento de retorno.\nCódigo: ${codigo.slice(0, 16)}…${
        fichaDte(documento.document_type)?.cobra
          ? '\n\nSi le devolviste efectivo de tu caja, registra también ese retiro.'
          : ''
      }`,
    );
  };

  // The authority said nothing: the backend asks on, and what it finds is told here.
  const [enDuda, setEnDuda] = useState(false);
  useCambios(['dte_events'], enDuda ? documento.company_id : null, releer);
  const hallado = enDuda && retornos?.find((uno) => uno.solicitud === solicitud.current)?.codigo;
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once.
  useEffect(() => {
    if (!hallado) return;
    setEnDuda(false);
    registrado(hallado);
  }, [hallado]);

  const executeEventoRetorno = useAccion(async ({ montos, total, motivo }: RetornoPedido) => {
    setEnDuda(false);
    const respuesta = await pedirEvento('evento-retorno', {
      dte_id: documento.id,
      items: montos.map(({ numItem, monto }) => ({
        codigoGeneracion: documento.generation_code,
        numItem,
        compra: aDolares(monto),
      })),
      motivo,
      solicitud_id: solicitud.current,
    });
    if (respuesta.clase === 'sinSesion') return showAlert('Error', respuesta.error);
    // The rows know best: the answer may be all that was lost.
    const despues = await releer();
    const suyo = despues?.retornos?.find((uno) => uno.solicitud === solicitud.current);
    if (respuesta.clase === 'aceptado') return registrado(respuesta.codigo);
    if (suyo && aCentavos(suyo.monto) === aCentavos(total)) return registrado(suyo.codigo);
    if (suyo || despues?.documento.status !== 'accepted') cerrar();
    if (respuesta.clase === 'rechazado')
      showAlert(
        'No se pudo registrar el retorno',
        respuesta.error || 'Hacienda rechazó el retorno',
      );
    else if (respuesta.clase === 'sinDesenlace') {
      setEnDuda(true);
      showAlert('Hacienda no ha contestado', respuesta.error);
    } else showAlert('Error', respuesta.error);
  });

  return {
    visible,
    abrir,
    cerrar,
    confirmar: executeEventoRetorno.hacer,
    ocupado: executeEventoRetorno.ocupado,
  };
}
