export interface DeLaAgenda {
  name: string;
  email: string | null;
}

/** The first client with an address whose name or address holds what was typed, two letters at least. */
export function sugerenciaDeCorreo(clientes: readonly DeLaAgenda[], escrito: string) {
  const clave = escrito.trim().toLowerCase();
  if (clave.length < 2) return null;
  const cliente = clientes.find(
    ({ name, email }) => email && `${email}\n${name}`.toLowerCase().includes(clave),
  );
  return cliente?.email ? { nombre: cliente.name, correo: cliente.email } : null;
}
