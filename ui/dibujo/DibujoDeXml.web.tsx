const direcciones = new Map<string, string>();

/** As an image the document keeps its gradients to itself, and the browser decodes it once. */
function direccion(xml: string) {
  let uri = direcciones.get(xml);
  if (!uri) {
    uri = `data:image/svg+xml,${encodeURIComponent(xml)}`;
    direcciones.set(xml, uri);
  }
  return uri;
}

export function DibujoDeXml({ xml, ancho, alto }: { xml: string; ancho: number; alto: number }) {
  return <img src={direccion(xml)} width={ancho} height={alto} alt="" draggable={false} />;
}
