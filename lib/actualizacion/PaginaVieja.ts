/** The server has a newer build than the open page, and the files that this one still lacks are gone. */
export class PaginaVieja extends Error {
  override readonly message =
    'Hay una versión nueva de Quintavela. Vuelve a cargar la página para seguir: lo que ya cobraste te espera, y lo que no guardaste se pierde.';
}
