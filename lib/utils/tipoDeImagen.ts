const FIRMAS = [
  { extension: 'png', tipo: 'image/png', firma: /^\x89PNG/ },
  { extension: 'jpg', tipo: 'image/jpeg', firma: /^\xff\xd8\xff/ },
  { extension: 'webp', tipo: 'image/webp', firma: /^RIFF[\s\S]{4}WEBP/ },
] as const;

/** The kind of a picture by its own first bytes: an address may name another, or none. */
export function tipoDeImagen(bytes: Uint8Array) {
  const inicio = String.fromCharCode(...bytes.subarray(0, 12));
  return FIRMAS.find(({ firma }) => firma.test(inicio)) ?? null;
}
