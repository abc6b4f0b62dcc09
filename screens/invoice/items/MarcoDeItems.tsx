import { useNavigation } from '@react-navigation/native';
import type { ReactNode, Ref } from 'react';
import { type ScrollView, View } from 'react-native';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { Borrador } from '@/stores/factura/borrador';
import { Boton, Em, Titular } from '@/ui';
import { EnLista } from '@/ui/listas/Grupo';
import type { PropsDeListaLarga } from '@/ui/listas/ListaLarga';
import { DocumentoQueCorrige } from '../DocumentoQueCorrige';
import { irAlPaso } from '../irAlPaso';
import { MarcoDelPaso } from '../MarcoDelPaso';
import { ITEMS } from '../porTipo';
import { cuantosLista } from '../resumen/cuantosLista';
import { InvoiceSummary } from '../resumen/InvoiceSummary';

interface Props<T> {
  borrador: Borrador;
  /** The step may end here: its button shows. */
  listo: boolean;
  /** The last checks and writes before the review; false keeps the person here. */
  alRevisar?: () => boolean;
  /** The button of a form that is open: it takes the place of the step's. */
  boton?: ReactNode;
  /** What floats over the step. */
  encima?: ReactNode;
  /** Rows by the thousand, below the content; their `pie` stands above the totals. */
  lista?: PropsDeListaLarga<T>;
  children: ReactNode;
  ref?: Ref<ScrollView>;
}

/** The third step around whatever the document lists. */
export function MarcoDeItems<T>({
  borrador,
  listo,
  alRevisar = () => true,
  boton,
  encima,
  lista,
  children,
  ref,
}: Props<T>) {
  const navigation = useNavigation<NavegacionApp>();
  const { pregunta } = ITEMS[borrador.document_type];
  const totales = cuantosLista(borrador) > 0 && (
    <View style={{ marginTop: 16 }}>
      <InvoiceSummary borrador={borrador} />
    </View>
  );
  return (
    <MarcoDelPaso
      ref={ref}
      paso={3}
      titulo="Ítems"
      detalle={borrador.client_name ? `Para ${borrador.client_name}` : undefined}
      encima={encima}
      lista={
        lista && {
          ...lista,
          pie: (
            <EnLista value={false}>
              {lista.pie}
              {totales}
            </EnLista>
          ),
        }
      }
      pie={
        boton ||
        (listo && (
          <Boton
            cifra={formatCurrency(borrador.total)}
            onPress={() => alRevisar() && irAlPaso(navigation, 'ReviewInvoice')}
          >
            Revisar
          </Boton>
        ))
      }
    >
      <DocumentoQueCorrige borrador={borrador} />
      {pregunta && (
        <Titular style={{ marginBottom: 20 }}>
          {pregunta[0]}
          <Em>{pregunta[1]}</Em>
        </Titular>
      )}
      {children}
      {!lista && totales}
    </MarcoDelPaso>
  );
}
