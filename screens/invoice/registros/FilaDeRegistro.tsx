/*
 * Draws one document of a record as a row: title, shortened code, amounts and a button to take it
 * out. The row holds no state; the parent removes the entry.
 */
import { Fila, Redondo, toque } from '@/ui';
import { app } from '@/ui/tokens';

interface Props {
  titulo: string;
  codigo: string;
  montos: string;
  alQuitar: () => void;
}

/**
 * For the eye only. The button's spoken label uses 8 characters, enough to tell apart rows that
 * share a title.
 */
const CODIGO_A_LA_VISTA = 20;

/** A document in a record, with what it counts for. */
export function FilaDeRegistro({ titulo, codigo, montos, alQuitar }: Props) {
  return (
    <Fila
      titulo={titulo}
      detalle={`UUID: ${codigo.slice(0, CODIGO_A_LA_VISTA)}...\n${montos}`}
      detalleLibre
      derecha={
        <Redondo
          icono="cerrar"
          tamano={36}
          tamanoIcono={18}
          color={app.rojo}
          vacio
          etiqueta={`Quitar ${titulo}, ${codigo.slice(0, 8)}`}
          onPress={() => {
            toque('medio');
            alQuitar();
          }}
        />
      }
    />
  );
}
