/*
 * Lists the documents it receives, with a network sign in the heading and a way to see the rest
 * below. An empty list gives way to an invitation to create the first invoice. It reads nothing
 * itself: rows are built from the given documents, and presses return through the callbacks, a row
 * with its document's id.
 */
import { StyleSheet } from 'react-native';
import { estadoDelDocumento, estadoVisible } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaCortoSV, horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { Boton, Estado, Fila, Lista, Sec, Vacio } from '@/ui';
import type { Senal } from '@/ui/marco/useSenalDeRed';
import type { DocumentoReciente } from '../servidor';

/**
 * The hour for an instant of today, the short date for one of another day. Both sides of the
 * comparison come from diaSV, so the day turns at the same moment for the two.
 */
const momentoDe = (instante: string, hoy: string) =>
  diaSV(instante) === hoy ? horaSV(instante) : diaCortoSV(instante);

interface Props {
  documentos: readonly DocumentoReciente[];
  senal: Senal;
  alAbrir: (invoiceId: string) => void;
  alVerTodos: () => void;
  alCrear: () => void;
}

/** The last documents. */
export function LoReciente({ documentos, senal, alAbrir, alVerTodos, alCrear }: Props) {
  // Taken once per render, so that the rows are compared with the same day even if midnight passes
  // while they are drawn.
  const hoy = diaSV(Date.now());
  return (
    <>
      <Sec
        titulo="Lo reciente"
        derecha={
          <Estado vivo tono={senal}>
            {senal === 'ok' ? 'En línea' : 'Sin señal'}
          </Estado>
        }
      />
      {documentos.length === 0 ? (
        <Vacio
          arte="vacioFacturas"
          titulo="Aquí van tus facturas"
          texto="Cuando emitas la primera, la verás aquí con su sello de Hacienda."
        >
          <Boton variante="verde" onPress={alCrear}>
            Crear mi primera factura
          </Boton>
        </Vacio>
      ) : (
        <>
          <Lista>
            {documentos.map((documento) => {
              const { id, document_type, client_name, total, created_at } = documento;
              // The || also catches an empty name, which ?? would let through as a blank title and
              // avatar.
              const cliente = client_name || 'Consumidor final';
              return (
                <Fila
                  key={id}
                  avatar={cliente}
                  titulo={cliente}
                  detalle={[nombreDte(document_type, 'inicio'), momentoDe(created_at, hoy)]
                    .filter(Boolean)
                    .join(' · ')}
                  monto={formatCurrency(Number(total) || 0)}
                  estado={estadoDelDocumento(estadoVisible(documento), 'inicio')}
                  onPress={() => alAbrir(id)}
                />
              );
            })}
          </Lista>
          <Boton variante="texto" onPress={alVerTodos} style={e.todas}>
            Ver todas mis facturas
          </Boton>
        </>
      )}
    </>
  );
}

const e = StyleSheet.create({ todas: { marginTop: 4 } });
