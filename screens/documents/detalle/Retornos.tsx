/*
 * Lists the returns registered on a document and how much of its amount they have used up. The
 * balance arrives already worked out, so it agrees with the rows only if the caller computed it
 * from the same returns.
 */
import type { saldoDeRetornos } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { Ayuda, Fila, Grupo, Pastilla, Sec } from '@/ui';
import type { Retorno } from './servidor';

interface Props {
  retornos: Retorno[];
  saldo: ReturnType<typeof saldoDeRetornos>;
}

/**
 * With retornado 30, operacion 100 and queda 70, the pill reads "$30.00 de $100.00" and the line
 * below offers the remaining $70.00. The whole codigo is the row's key, though only its first
 * eight characters are shown.
 */
export function Retornos({ retornos, saldo: { retornado, operacion, queda, completo } }: Props) {
  return (
    <>
      <Sec
        chica
        titulo="Retornos"
        derecha={
          <Pastilla tono="info">{`${formatCurrency(retornado)} de ${formatCurrency(operacion)}`}</Pastilla>
        }
      />
      <Grupo>
        {retornos.map(({ codigo, monto, creado }) => (
          <Fila
            key={codigo}
            icono="atrasFlecha"
            color="violeta"
            titulo={formatCurrency(monto)}
            detalle={`${diaEnPalabras(diaSV(creado))} · ${codigo.slice(0, 8)}…`}
          />
        ))}
      </Grupo>
      <Ayuda>
        {completo
          ? 'Retornada en su totalidad.'
          : `Disponible para retorno: ${formatCurrency(queda)}`}
      </Ayuda>
    </>
  );
}
