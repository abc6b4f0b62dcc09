/*
 * Lists a document's official codes as copyable rows, skipping those it doesn't have and drawing
 * nothing when none remain.
 */
import { Dato, Grupo } from '@/ui';
import type { DocumentoEmitido } from '../servidor';

interface Props {
  documento: DocumentoEmitido;
  /** Also while it has none. */
  conNumero?: boolean;
}

/** What the authority knows the document by, to be copied. */
export function CodigosDelDocumento({ documento, conNumero }: Props) {
  // With `conNumero` the first row always survives the filter, since a missing number reads
  // 'Pendiente'. Without it the value is null and the row goes.
  const datos = [
    ['Número de control', conNumero ? documento.control_number || 'Pendiente' : null],
    ['Código de generación', documento.generation_code],
    ['Sello de recepción', documento.seal],
  ].filter((dato): dato is [string, string] => !!dato[1]);
  if (!datos.length) return null;
  return (
    <Grupo sinRayas style={{ marginTop: 24, paddingHorizontal: 16 }}>
      {datos.map(([etiqueta, valor], i) => (
        <Dato key={etiqueta} etiqueta={etiqueta} primero={i === 0} copiable>
          {valor}
        </Dato>
      ))}
    </Grupo>
  );
}
