import type { Borrador } from '@/stores/factura/borrador';
import { CCFContextCard } from './CCFContextCard';
import { RECEPTOR } from './porTipo';

/** Over a note's last steps: which document it is about. */
export function DocumentoQueCorrige({ borrador }: { borrador: Borrador }) {
  const { document_type: tipo, client_name, documentos_relacionados } = borrador;
  if (!RECEPTOR[tipo].referencia) return null;
  return (
    <CCFContextCard
      clientName={client_name}
      documentosRelacionados={documentos_relacionados}
      totalAmount={documentos_relacionados[0]?.totalOriginal}
      ncOrNd={tipo}
    />
  );
}
