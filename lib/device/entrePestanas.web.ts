const propias = new Map<string, string>();

export function anotarParaTodas(clave: string, valor: string): void {
  propias.set(clave, valor);
  try {
    localStorage.setItem(clave, valor);
  } catch {
    // Storage is blocked: the note holds for this tab.
  }
}

export function notaDeTodas(clave: string): string | null {
  try {
    return localStorage.getItem(clave) ?? propias.get(clave) ?? null;
  } catch {
    return propias.get(clave) ?? null;
  }
}
