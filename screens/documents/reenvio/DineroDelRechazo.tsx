import { useNavigation } from '@react-navigation/native';
import type { DineroRechazado } from '@/lib/api/leerDineroRechazado';
import { showAlert } from '@/lib/device/showAlert';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { marcarDevuelto } from '@/screens/cash/comprobante/servidor';
import { useRol } from '@/stores/useRol';
import { Aviso } from '@/ui';

interface Props {
  dinero: DineroRechazado;
  releer: () => unknown;
}

/** Where the money of a refused sale is. Whoever runs the business may have handed it back. */
export function DineroDelRechazo({ dinero, releer }: Props) {
  const { monto, devuelto, pagos, desde, en } = dinero;
  const navigation = useNavigation<NavegacionApp>();
  const { dirige } = useRol();
  // Also after a failure: it may have gone on with another document meanwhile.
  const devolver = useAccion(() => Promise.all(pagos.map(marcarDevuelto)).finally(releer), {
    siFalla: 'No se pudo anotar. Revisa tu conexión e inténtalo de nuevo.',
  });
  const preguntar = () =>
    showAlert(
      `¿Le devolviste ${formatCurrency(monto)} a tu cliente?`,
      `Deja de contar como venta.${diaSV(desde) === diaSV(Date.now()) ? '' : ' Lo cobraste otro día: si lo sacaste hoy de tu caja, registra también ese retiro.'} Si después corriges este documento, vuelve a contar.`,
      [
        { text: 'Todavía no', style: 'cancel' },
        { text: 'Ya lo devolví', onPress: () => devolver.hacer() },
      ],
    );

  if (en) {
    const nombre = fichaDte(en.tipo)?.nombres.frase;
    const ver = () => navigation.push('InvoiceDetail', { invoiceId: en.id });
    return (
      <Aviso
        icono="candado"
        titulo="Su dinero pasó a otro documento"
        accion={nombre ? { texto: 'Verlo', onPress: ver } : undefined}
        style={ARRIBA}
      >
        {`Los ${formatCurrency(monto)} que cobraste están en ${nombre ?? 'la Factura Simplificada'} N° ${en.numero?.slice(-6) ?? ''}. Éste ya no se corrige.`}
      </Aviso>
    );
  }
  if (monto > 0)
    return (
      <Aviso
        icono="candado"
        titulo={`Ya cobraste ${formatCurrency(monto)}`}
        accion={dirige ? { texto: 'Devolví el dinero', onPress: preguntar } : undefined}
        style={ARRIBA}
      >
        El dinero está en tu caja, aunque su documento no salió.
      </Aviso>
    );
  return (
    <Aviso
      tono="neutro"
      icono="candado"
      titulo={`Devolviste ${formatCurrency(devuelto)}`}
      style={ARRIBA}
    >
      Ya no cuenta como venta. Si corriges este documento, vuelve a contar.
    </Aviso>
  );
}

const ARRIBA = { marginTop: 20 };
